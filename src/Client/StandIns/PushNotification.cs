// Stand-in: nothing is pushed.
public class PushNotification
{
    public static void ClearPushNotificationInfo() { }
}
