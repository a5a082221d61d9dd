/// <summary>Keeps the idle objects of one message class.</summary>
public interface IMessagePool
{
    PacketDistributed Acquire();
    void Release(PacketDistributed message);
}

/// <summary>
/// Where messages come from and return to. Pools belong to the thread that installed them, as they take no locks;
/// on any other thread, and in programs without pools, messages are ordinary new objects.
/// </summary>
public static partial class MessagePools
{
    [ThreadStatic] static IMessagePool[]? pools;

    /// <summary>Gives this thread's messages their pools, in the order of their ids from 1.</summary>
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
