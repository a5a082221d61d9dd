namespace Engine;

public enum WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 }
public enum QueueMode { AfterOthers = 0, Now = 2 }

/// <summary>
/// An animation of a tree of objects, which are identified by path. Keyframes are evenly spaced, so a pose is found without searching. Properties
/// that never change have a single value.
/// </summary>
public sealed partial class Clip : EngineObject
{
    public const float Rate = 30f;

    internal sealed class Track(string path)
    {
        public readonly string Path = path;
        public Vector3[] Positions = [], Scales = [];
        public Quaternion[] Rotations = [];
    }

    internal readonly record struct Event(float Time, string Method, object? Argument);

    internal Track[] Tracks = [];
    internal readonly List<Event> Events = [];

    public float Length { get; internal set; }
    protected internal override long HeldBytes =>
        Tracks.Sum(static track => 12L * (track.Positions.Length + track.Scales.Length) + 16L * track.Rotations.Length);
    public WrapMode Wrap { get; set; }

    /// <summary>Adds an event that calls a method on the components of the animated object each time playback passes the given time.</summary>
    /// <param name="arg">Null, an int, a float or a string.</param>
    public void AddEvent(float time, string method, object? arg = null)
    {
        var at = Events.FindIndex(e => e.Time > time);
        Events.Insert(at < 0 ? Events.Count : at, new Event(time, method, arg));
    }
}
