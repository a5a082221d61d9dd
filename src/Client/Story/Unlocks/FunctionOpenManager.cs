/*
 * Answers whether a feature is unlocked by translating its ID into a flag and reading that flag
 * from the player's data. The table is indexed by flag, so the constructor builds the reverse
 * index that IsFunctionOpen needs. Changes of flags go the other way, from flag to feature, and on
 * to the scripts.
 */
using GCGame.Table;
using static GlobalDefine;

/// <summary>Features of the game that are unlocked one by one. The server unlocks a feature by changing one of the player's flags.</summary>
public class FunctionOpenManager : Singleton<FunctionOpenManager>
{
    const int FirstFlag = 571, LastFlag = 594;

    readonly Dictionary<int, Tab_GameFunctionOpenFlag> flag2FunctionOpenTableDic = TableTools.GetFunctionOpenFlagWithFlagIndex();
    readonly Dictionary<int, int> functionType2FunctionFlagIndex = [];

    static FunctionOpenManager() => GameStatics.EndWithGame(DestroyInstance);

    public FunctionOpenManager()
    {
        // If two flags share a feature, the first one found is kept and the other is logged.
        foreach (var (flag, row) in flag2FunctionOpenTableDic)
            if (!functionType2FunctionFlagIndex.TryAdd(row.Id, flag)) DebugLogger.LogError($"Feature {row.Id} is unlocked by more than one flag.");
    }

    /// <summary>
    /// An unknown feature or missing player data counts as locked.
    /// </summary>
    public bool IsFunctionOpen(int functionType) =>
        functionType2FunctionFlagIndex.TryGetValue(functionType, out var flag) && ClientCI.GetClientCI() is { } player && player.GetFlag(flag) != 0;

    public bool IsFunctionOpen(FunctionType functionType) => IsFunctionOpen((int)functionType);

    /// <summary>Notifies the scripts when a feature is unlocked or locked.</summary>
    public void HandleFunctionFlagChanged(int flagIndex, byte flagValue)
    {
        if (flag2FunctionOpenTableDic.TryGetValue(flagIndex, out var row)) Scripts.Call("HandleFunctionFlagChanged", row.Id, (int)flagValue);
    }

    public Dictionary<int, bool> GetAllOpenFunctionState()
    {
        var states = new Dictionary<int, bool>();
        var player = ObjManager.Instance.PlayerCha;
        var data = ClientCI.GetClientCI();
        // With a character but no data the result is empty; without a character each listed
        // feature is reported as locked. This return also makes data safe to read below.
        if (player != null && data == null) return states;
        for (var flag = FirstFlag; flag <= LastFlag; flag++)
            if (flag2FunctionOpenTableDic.TryGetValue(flag, out var row)) states[row.Id] = player != null && data!.GetFlag(flag) != 0;
        return states;
    }
}
