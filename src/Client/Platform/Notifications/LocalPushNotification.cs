using System.Collections;

// Stand-in: the platform shows no notifications.
public class LocalPushNotification
{
    public static IEnumerator IOSCleanNotification()
    {
        yield break;
    }
}
