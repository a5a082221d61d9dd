using Games.GlobeDefine;

// Stand-in: messages go to the log.
public class LoginMessage
{
    public static void ShowLoginMessageBox(int message, int eventType, GameDefine_Globe.MESSAGEBOX_TYPE eType, int titleDicID) =>
        DebugLogger.LogWaring("Login: {0}", message);
}
