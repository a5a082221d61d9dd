/*
 * Passes the component's waking, start and destruction on to the script functions Awake, Start and
 * OnDestroy of one table, with the table itself as the argument.
 */
using Engine;
using Scripting;

/// <summary>Notifies the scripts when the monster camp scene starts and ends.</summary>
public class ZhuYaoYingDiLogic : Component
{
    const string LuaTableName = "ZhuYaoYingDiLogic";

    public static ZhuYaoYingDiLogic? Instance;
    public static ScriptTable? SceneLuaTable;

    public override void OnWake()
    {
        Instance = this;
        CallLuaFunction("Awake");
    }

    public override void OnStart() => CallLuaFunction("Start");
    public override void OnDestroyed() => CallLuaFunction("OnDestroy");

    static ZhuYaoYingDiLogic() => GameStatics.EndWithGame(static () => (Instance, SceneLuaTable) = (null, null));

    public void CallLuaFunction(string functionName)
    {
        if (!LuaManager.GetInstance().Lives(out var scripts)) return;
        // The table is fetched on first use and shared by later instances. If it was not found,
        // the next call tries again.
        SceneLuaTable ??= scripts.GetLuaTable(LuaTableName);
        if (SceneLuaTable != null) scripts.CallFunction($"{LuaTableName}.{functionName}", [SceneLuaTable]);
    }
}
