using System.Text.Json;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Imports handwritten camera flights for cutscenes: <c>{ "keys": [ [seconds, x, y, z, x, y, z], … ] }</c>. Each key contains the position of the
/// camera and the point it looks at. Two keys with the same time make a cut.
/// </summary>
sealed class FlightImporter : IAssetImporter
{
    const int Numbers = 7;

    readonly record struct Key(float Time, Vector3 Place, Vector3 Goal);

    public IReadOnlyList<string> Extensions => [".flight.json"];

    public void Import(SourceAsset source)
    {
        var keys = Read(source);
        var count = (int)MathF.Round(keys[^1].Time * Clip.Rate) + 1;
        var places = new Vector3[count];
        var turns = new Quaternion[count];
        for (var i = 0; i < count; i++)
        {
            var (place, goal) = At(keys, i / Clip.Rate);
            (places[i], turns[i]) = (place, Quaternion.Look(goal - place));
        }
        var clip = new Clip { Wrap = WrapMode.ClampForever };
        clip.SetTrack("", places, turns, []);
        source.Add(Clip.Kind, clip.Pack());
    }

    static Key[] Read(SourceAsset source)
    {
        try
        {
            using var json = JsonDocument.Parse(source.Bytes, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            Key[] keys = [.. json.RootElement.GetProperty("keys").EnumerateArray().Select(static row => row.EnumerateArray().Select(static n => n.GetSingle()).ToArray())
                .Select(n => n.Length == Numbers ? new Key(n[0], new(n[1], n[2], n[3]), new(n[4], n[5], n[6])) : throw source.Fault($"each key needs {Numbers} numbers"))];
            for (var i = 1; i < keys.Length; i++)
                if (keys[i].Time < keys[i - 1].Time) throw source.Fault("the keys must be sorted by time");
            return keys.Length > 1 ? keys : throw source.Fault("a flight needs at least two keys");
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or KeyNotFoundException)
        {
            throw source.Fault(e.Message);
        }
    }

    /// <summary>Returns the camera's position and the point it looks at. The camera speeds up after each cut and slows down before the next one.</summary>
    static (Vector3 Place, Vector3 Goal) At(Key[] keys, float time)
    {
        var next = Math.Clamp(Array.FindIndex(keys, key => key.Time > time), 1, keys.Length - 1);
        if (time >= keys[^1].Time) return (keys[^1].Place, keys[^1].Goal);
        int first = next - 1, last = next;
        while (first > 0 && keys[first - 1].Time < keys[first].Time) first--;
        while (last < keys.Length - 1 && keys[last + 1].Time > keys[last].Time) last++;
        var t = (time - keys[next - 1].Time) / (keys[next].Time - keys[next - 1].Time);
        return (Mix(static key => key.Place), Mix(static key => key.Goal));

        Vector3 Mix(Func<Key, Vector3> of)
        {
            Vector3 a = of(keys[next - 1]), b = of(keys[next]), before = next - 1 > first ? of(keys[next - 2]) : b, after = next < last ? of(keys[next + 1]) : a;
            Vector3 leaving = (b - before) * 0.5f, coming = (after - a) * 0.5f;
            float t2 = t * t, t3 = t2 * t;
            return a * (2f * t3 - 3f * t2 + 1f) + leaving * (t3 - 2f * t2 + t) + b * (3f * t2 - 2f * t3) + coming * (t3 - t2);
        }
    }
}
