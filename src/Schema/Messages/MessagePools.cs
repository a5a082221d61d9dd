/// <summary>The pool of a message class.</summary>
public interface IMessagePool
{
    PacketDistributed Acquire();
    void Release(PacketDistributed message);
}

/// <summary>
/// Creates and recycles messages. Pools are not thread-safe, so each thread has its own. On threads without pools, a new object is created each time.
/// </summary>
public static partial class MessagePools
{
    [ThreadStatic] static IMessagePool[]? pools;

    /// <summary>Sets the pools of the current thread.</summary>
    /// <param name="poolsInIdOrder">One pool for each message, in order of their IDs, or null to remove the pools.</param>
    public static void Install(IMessagePool[]? poolsInIdOrder) => pools = poolsInIdOrder;

    internal static PacketDistributed? Acquire(MessageID id)
    {
        var index = (int)id - 1;
        if ((uint)index >= (uint)MessageID.PACKET_SIZE - 1) return null;
        if (pools is { } installed) return installed[index].Acquire();
        PacketDistributed? message = null;
        Construct(id, ref message);
        return message;
    }

    internal static void Release(MessageID id, PacketDistributed message) => pools?[(int)id - 1].Release(message);

    static partial void Construct(MessageID id, ref PacketDistributed? message);
}
