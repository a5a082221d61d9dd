// Stand-in: nothing is pushed.
public class PushNotification
{
    public static void ClearAllLocalNotifications() { }
    public static void ClearPushNotificationInfo() { }
}
