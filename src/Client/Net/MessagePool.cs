using KRCommon;

/// <summary>Gives messages access to the game manager's pool for their class.</summary>
sealed class MessagePool<T>(BareObjectPool<T> pool) : IMessagePool where T : PacketDistributed, new()
{
    public PacketDistributed Acquire() => pool.Acquire();
    public void Release(PacketDistributed message) => pool.Release((T)message);
}
