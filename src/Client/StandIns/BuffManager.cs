// Stand-in: there are no buffs.
public class Buff;

public static class BuffFactory
{
    /// <summary>
    /// Ignores both arguments and returns a new object, not null, so the result can go straight to
    /// AddBuff.
    /// </summary>
    public static Buff CreateBuff(int buffType, ClientCha source) => new();
}

public class BuffManager(ClientCha owner)
{
    public ClientCha ownerCha = owner;
    public void RemoveBalance() { }
    public void AddBuff(Buff buff) { }
    /// <summary>
    /// False even right after AddBuff, which doesn't store its argument.
    /// </summary>
    public bool HasBuff(int buffType) => false;
    public void OnUpdate(float delta) { }
    public void OnModelLoadFinish() { }
    public void OnChaDied() { }
    public void Dispose() { }
}
