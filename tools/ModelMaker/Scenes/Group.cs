using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>Objects of a scene that appear, disappear or move together during the game. The game finds them by name or tag.</summary>
public sealed record Group(string Name)
{
    public string? Tag { get; init; }
    /// <summary>Whether the group is inactive when the scene is loaded.</summary>
    public bool Hidden { get; init; }
    public Vector3 At { get; init; }
    public Placed[] Parts { get; init; } = [];
    public Emitter[] Emitters { get; init; } = [];
    public Group[] Inside { get; init; } = [];
    public JsonObject[] Components { get; init; } = [];

    public IEnumerable<Placed> AllParts => Parts.Concat(Inside.SelectMany(group => group.AllParts));
    public IEnumerable<Emitter> AllEmitters => Emitters.Concat(Inside.SelectMany(group => group.AllEmitters));
}

/// <summary>Animation clips for the movement of a single object or camera.</summary>
/// <param name="file">The name of the file, without its extension.</param>
/// <param name="moved">The name of the object that the clips move.</param>
public sealed class Flight(string file, string moved)
{
    public string File => file;
    readonly List<Clip> clips = [];

    /// <summary>Adds a clip.</summary>
    /// <param name="pose">Returns the position, pitch and yaw at a point in the clip, from 0 to 1. Angles are in degrees.</param>
    /// <param name="events">Methods that are called on the components of the animated object.</param>
    public Flight Add(string name, float seconds, bool loops, Func<float, (Vector3 At, float Down, float Round)> pose, params (float Time, string Method, int Argument)[] events)
    {
        var frames = (int)MathF.Round(seconds * Clip.Rate) + 1;
        (Vector3 At, float Down, float Round)[] all = [.. Enumerable.Range(0, frames).Select(f => pose(f / (frames - 1f)))];
        const float degree = MathF.PI / 180;
        clips.Add(new Clip(name, seconds, loops, 0, [.. all.Select(p => new[] { Quaternion.CreateFromYawPitchRoll(p.Round * degree, p.Down * degree, 0) })], [.. all.Select(p => p.At)]) { Events = events });
        return this;
    }

    public JsonObject Player(string? first = null)
    {
        var player = new JsonObject { ["type"] = "ClipPlayer", ["always"] = true, ["clips"] = new JsonArray([.. clips.Select(c => (JsonNode)$":{file}/{c.Name}")]) };
        if (first != null) player["default"] = $":{file}/{first}";
        return player;
    }

    public byte[] Write()
    {
        var skeleton = new Skeleton();
        skeleton.Add(moved, null, default);
        var model = new Model(file) { Skeleton = skeleton };
        model.Clips.AddRange(clips);
        return GlbFile.WriteClips(model);
    }
}
