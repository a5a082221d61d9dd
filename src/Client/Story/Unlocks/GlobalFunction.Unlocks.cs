using GCGame.Table;

public static partial class GlobalFunction
{
    /// <summary>Whether the player's level is high enough for a feature.</summary>
    public static bool CheckLevelFunctionOpen(int functionID) =>
        ClientCI.GetClientCI() is { } player && TableManager.GetWlpLvOpenFuncByID(functionID, 0) is { } row
        && player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level) >= row.Level;
}
