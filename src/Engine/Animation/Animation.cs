/*
 * Keeps a table of clip states by name for each player and answers lookups from it, without
 * advancing time or moving bones. Add fills the table; Play, Queue and the indexer only look in
 * it, so a caller learns that a clip exists, not that it runs. Playing stays false even after a
 * Play that returned true.
 */
namespace Engine;

// Stand-in: clips are known by name but pose nothing yet.

public enum WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 }
public enum QueueMode { AfterOthers = 0, Now = 2 }

public sealed partial class Clip : EngineObject
{
    public float Length { get; internal set; }
    public WrapMode Wrap { get; set; }
    public void AddEvent(float time, string method, object? arg = null) { }
}

public sealed partial class ClipState
{
    public string Name { get; internal set; } = "";
    /// <summary>
    /// Length reads through this, so it has to be set when the state is created, as Add does.
    /// </summary>
    public Clip Clip { get; internal set; } = null!;
    public float Speed { get; set; } = 1f;
    public float Time { get; set; }
    public float NormalTime { get; set; }
    public float Weight { get; set; }
    public WrapMode Wrap { get; set; }
    public int Layer { get; set; }
    public bool Enabled { get; set; }
    public float Length => Clip.Length;
}

/// <summary>Plays clips by name on the bones below its object.</summary>
public sealed partial class ClipPlayer : Component
{
    private readonly Dictionary<string, ClipState> states = [];

    public Clip? Default { get; set; }
    public bool AutoPlay { get; set; } = true;
    /// <summary>Animates although unseen.</summary>
    public bool Always { get; set; }
    public ClipState? this[string name] => states.GetValueOrDefault(name);
    public int Count => states.Count;
    public IEnumerable<ClipState> States => states.Values;
    public bool Playing => false;
    public bool IsPlaying(string name) => false;
    /// <summary>
    /// Replaces a state of the same name, so the speed, layer and weight set on the old one no
    /// longer apply.
    /// </summary>
    public void Add(Clip clip, string name) => states[name] = new ClipState { Name = name, Clip = clip };
    public void Remove(string name) => states.Remove(name);
    public bool Play(string name, bool stopAll = false) => states.ContainsKey(name);
    public bool Play() => false;
    public void CrossFade(string name, float seconds = 0.3f) { }
    /// <summary>
    /// Returns the state from the table and not a copy, so changing its speed also changes what the
    /// indexer returns.
    /// </summary>
    public ClipState? Queue(string name, QueueMode mode = QueueMode.AfterOthers, float fade = 0f) => this[name];
    public void Stop(string? name = null) { }
    public void Sample() { }
}

public sealed partial class Animator : Component
{
    public void Trigger(string name) { }
    public void Advance(float seconds) { }
}
