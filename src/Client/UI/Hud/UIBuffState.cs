/// <summary>Notifies the scripted buff bar when the player gains or loses a buff.</summary>
public static class UIBuffState
{
    public static void AddBuff(Buff buff) => Call("UIBuffState.AddOneBuffState", buff.buffType, buff.time, buff.guid);
    public static void RemoveBuff(Buff buff) => Call("UIBuffState.RemoveBuffState", buff.buffType, buff.guid);

    static void Call(string function, params object?[] args)
    {
        if (LuaManager.IsValid()) Scripts.Call(function, [LuaManager.GetInstance().GetLuaTable("UIBuffState"), .. args]);
    }
}
