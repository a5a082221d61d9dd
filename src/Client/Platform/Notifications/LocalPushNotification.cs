using System.Collections;
using Engine;

/// <summary>Reminders for the time when nobody plays. Scripts decide which ones there are.</summary>
public class LocalPushNotification
{
    const long Week = 604_800_000;

    /// <param name="newDate">Local time. From then on it comes every week; nothing happens when it has passed.</param>
    public static void NotificationMessage(int id, string title, string message, string soundName, DateTime newDate)
    {
        var now = DateTime.Now;
        if (newDate <= now) return;
        LocalNotificationAndroid.SendRepeatingNotification(id, (long)(newDate - now).TotalMilliseconds, Week, title, message, Colour.FromBytes(255, 68, 68), true, true, true, "");
    }

    public static void CleanNotification(int id) => LocalNotificationAndroid.CancelNotification(id);

    public static void CleanAllNotification()
    {
        if (GameManager.gameManager != null) GameManager.gameManager.CleanAllNotification();
    }

    /// <summary>Here the phone itself puts away what it has shown.</summary>
    public static IEnumerator IOSCleanNotification()
    {
        yield return Wait.Frame;
    }

    public static string GetDefaultSoundName() => "";
}
