// Stand-in: notices go to the log.
public class CentreNoticeLogic
{
    public static void AddNotice(int dicID, object?[] args) => DebugLogger.Log(GCGame.Utils.GetDicByID(dicID, args));
}
