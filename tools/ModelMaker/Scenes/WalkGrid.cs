using System.Numerics;
using System.Text;

namespace ModelMaker;

/// <summary>
/// The walk grid of a scene, with one cell per square metre. The file format is fixed by the game: a header of 40 bytes, 20 bytes for each cell row
/// by row, then the portals.
/// </summary>
public sealed class WalkGrid
{
    /// <summary>
    /// The number of blocked cells along the border. The southern border is wider so that the camera behind the player never shows the end of the
    /// terrain.
    /// </summary>
    public const int Border = 4, South = 11;

    /// <summary>The maximum depth of water that characters can wade through, in metres.</summary>
    public const float Wading = 0.46f;

    readonly float[] heights = new float[Land.Size * Land.Size];
    readonly bool[] blocked = new bool[Land.Size * Land.Size];
    readonly Place place;
    readonly List<Placed> decks;

    public WalkGrid(Place place)
    {
        this.place = place;
        decks = place.All.FindAll(a => a.Thing.Deck != null);
        var deep = new bool[blocked.Length];
        Parallel.For(0, Land.Size, z =>
        {
            for (var x = 0; x < Land.Size; x++)
            {
                var p = new Vector2(x, z);
                var ground = place.Land.At(p);
                var deck = Deck(p, ground);
                var i = z * Land.Size + x;
                heights[i] = Math.Max(deck ?? ground, ground);
                deep[i] = deck == null && place.Land.Depth(x, z) > Wading;
                blocked[i] = x < Border || z < South || x >= Land.Size - Border || z >= Land.Size - Border
                    || (deck == null && place.Land.Slope(x, z) > 0.9f) || place.IsWalled(p) || place.Unseen(p) || !IsSeen(x, z);
            }
        });
        // A cell lies between four corners. If any of them is in deep water, characters could be pulled off a dock or bridge into the lake.
        for (var i = 0; i < blocked.Length - Land.Size - 1; i++) blocked[i] |= deep[i] || deep[i + 1] || deep[i + Land.Size] || deep[i + Land.Size + 1];
        FillIslands();
    }

    public float Height(int x, int z) => heights[z * Land.Size + x];
    public bool Blocked(int x, int z) => blocked[z * Land.Size + x];

    /// <summary>
    /// Whether the camera can see a character in a cell. It looks from the south, and is almost horizontal at its lowest position. A hill between the
    /// camera and the character would hide the character, and the camera must not end up inside a hill beside it.
    /// </summary>
    bool IsSeen(int x, int z)
    {
        const float head = 1.4f, nearestEye = 9, farthest = 15, climb = 0.07f, spare = 0.4f, aside = 1;
        for (var away = 3f; away <= farthest; away += 3)
        {
            var sight = heights[z * Land.Size + x] + head + away * climb - spare;
            if (IsHigher(0, away, sight) || away >= nearestEye && (IsHigher(-aside, away, sight) || IsHigher(aside, away, sight))) return false;
        }
        return true;

        bool IsHigher(float side, float away, float sight) => place.Land.Height(x + 0.5f + side, z + 0.5f - away) > sight;
    }

    float? Deck(Vector2 p, float ground)
    {
        float? best = null;
        foreach (var a in decks)
            if (Vector2.DistanceSquared(p, new Vector2(a.At.X, a.At.Z)) < 900 && a.Thing.Deck!(a.Inside(p)) is { } over
                && a.At.Y + over * a.Scale is var y && y > ground - 0.3f)
                best = Math.Max(best ?? y, y);
        return best;
    }

    /// <summary>Blocks cells that cannot be reached from the entrance or by leaping, because characters placed there would be trapped.</summary>
    void FillIslands()
    {
        var reached = new bool[blocked.Length];
        var open = new Queue<(int X, int Z)>();
        foreach (var start in place.Lookouts.Prepend(place.Entry)) open.Enqueue(((int)start.X, (int)start.Y));
        while (open.TryDequeue(out var c))
        {
            var i = c.Z * Land.Size + c.X;
            if (blocked[i] || reached[i]) continue;     // The border is blocked, so neighbouring cells are always inside the grid.
            reached[i] = true;
            foreach ((var dx, var dz) in new[] { (1, 0), (-1, 0), (0, 1), (0, -1) })
                if (MathF.Abs(Height(c.X + dx, c.Z + dz) - heights[i]) < 1.1f) open.Enqueue((c.X + dx, c.Z + dz));
        }
        for (var i = 0; i < blocked.Length; i++) blocked[i] |= !reached[i];
    }

    public byte[] Write() => Write(place.Name, Land.Size, Height, Blocked, place.Entry);

    public static byte[] Write(string place, int size, Func<int, int, float> height, Func<int, int, bool> blocked, Vector2 entry)
    {
        using var memory = new MemoryStream();
        using var w = new BinaryWriter(memory, Encoding.UTF8);
        w.Write("WALKGRID"u8);
        w.Write(1f);
        foreach (var n in new[] { size, size, 1, 0, 0, 0, 0, 0 }) w.Write((ushort)n);
        w.Write(new byte[12]);
        for (var z = 0; z < size; z++)
            for (var x = 0; x < size; x++)
            {
                w.Write((float)x);
                w.Write(height(x, z));
                w.Write((float)z);
                w.Write((ushort)0);
                w.Write((ushort)0);
                w.Write((sbyte)(blocked(x, z) ? 1 : 0));
                w.Write(new byte[3]);
            }
        var name = Encoding.UTF8.GetBytes(place);
        w.Write(name.Length);
        w.Write(name);
        w.Write((int)entry.X);
        w.Write((int)entry.Y);
        w.Write(new byte[4]);
        return memory.ToArray();
    }
}
