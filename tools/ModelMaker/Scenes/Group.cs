using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>Things of a place that come, go or move together while one plays there. The game finds them by name or tag.</summary>
public sealed record Group(string Name)
{
    public string? Tag { get; init; }
    /// <summary>Not there from the start.</summary>
    public bool Hidden { get; init; }
    public Vector3 At { get; init; }
    public Placed[] Parts { get; init; } = [];
    public Emitter[] Emitters { get; init; } = [];
    public Group[] Inside { get; init; } = [];
    public JsonObject[] Components { get; init; } = [];

    public IEnumerable<Placed> AllParts => Parts.Concat(Inside.SelectMany(group => group.AllParts));
    public IEnumerable<Emitter> AllEmitters => Emitters.Concat(Inside.SelectMany(group => group.AllEmitters));
}

/// <summary>Movements of single things and cameras: clips that carry one object of that name from place to place.</summary>
public sealed class Flight(string file, string moved)
{
    public string File => file;
    readonly List<Clip> clips = [];

    /// <param name="name">What the game plays it by.</param>
    /// <param name="seconds">Its length.</param>
    /// <param name="loops">Without end.</param>
    /// <param name="pose">By the part that has passed: where the thing is, and how many degrees it is turned down and round.</param>
    /// <param name="events">Calls to the components of whoever plays it.</param>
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
