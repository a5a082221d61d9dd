/*
 * Defers opening bundles and reading assets until an operation is advanced, then does the work
 * synchronously in that call. Reads share one static queue and one byte budget per frame.
 * Advancing a pending read serves the head of the queue, so it may complete other requests before
 * its own.
 */
namespace Engine;

public sealed class BundleOpen : Operation
{
    readonly Func<Bundle?> open;
    bool opened;

    internal BundleOpen(string path) => open = () => Bundle.Open(path);
    internal BundleOpen(byte[] data) => open = () => Bundle.Open(data);

    public Bundle? Bundle { get; private set; }
    protected override bool WorkDone => opened;

    protected internal override void Advance()
    {
        if (opened) return;
        opened = true;
        Bundle = open();
    }
}

/// <summary>An asset that is being loaded. Each frame loads up to a fixed amount of data so that large requests do not freeze the game.</summary>
public sealed class AssetRead : Operation
{
    const int BytesPerFrame = 4 << 20;

    static readonly List<AssetRead> queue = [];
    static int servedIn, servedBytes;

    readonly Bundle bundle;
    readonly string name;
    readonly Type type;
    readonly int priority;
    bool read;

    internal AssetRead(Bundle bundle, string name, Type type, int priority)
    {
        (this.bundle, this.name, this.type, this.priority) = (bundle, name, type, priority);
        // Inserting before the first lower priority keeps equal ones in request order: adding 3 to
        // 5, 3, 1 gives index 2.
        var at = queue.FindIndex(q => q.priority < priority);
        queue.Insert(at < 0 ? queue.Count : at, this);
    }

    public EngineObject? Asset { get; private set; }
    protected override bool WorkDone => read;

    protected internal override void Advance()
    {
        if (servedIn != Clock.Frame) (servedIn, servedBytes) = (Clock.Frame, 0);
        // The budget is checked before each read, so an asset may overshoot it: after 3 MiB, a 10
        // MiB one is still read.
        while (!read && queue.Count > 0 && servedBytes < BytesPerFrame)
        {
            var next = queue[0];
            queue.RemoveAt(0);
            // Set before reading, so a failed read also completes, with a null Asset.
            next.read = true;
            if (next.bundle == null) continue;
            servedBytes += next.bundle.LengthOf(next.name, next.type);
            next.Asset = next.bundle.Read(next.name, next.type);
        }
    }

    internal static void Clear()
    {
        queue.Clear();
        servedIn = 0;
    }
}
