using KRCommon;

/// <summary>Lets messages reach the pool that the game manager holds for their class.</summary>
sealed class MessagePool<T>(BareObjectPool<T> pool) : IMessagePool where T : PacketDistributed, new()
{
    public PacketDistributed Acquire() => pool.Acquire();
    public void Release(PacketDistributed message) => pool.Release((T)message);
}
