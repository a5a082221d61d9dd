using System.Collections;
using Engine;

/// <summary>Reminders for players who are not in the game. Scripts define them.</summary>
public class LocalPushNotification
{
    const long Week = 604_800_000;

    /// <param name="newDate">The local time of the first reminder, which then repeats every week. Nothing is scheduled if it is in the past.</param>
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

    /// <summary>Does nothing, because this platform removes its notifications itself.</summary>
    public static IEnumerator IOSCleanNotification()
    {
        yield return Wait.Frame;
    }

    public static string GetDefaultSoundName() => "";
}
