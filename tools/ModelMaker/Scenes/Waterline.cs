using System.Numerics;

namespace ModelMaker;

/// <summary>Details that blend objects into the water surface: a wet edge with thin foam around it, and a reflection below each lantern.</summary>
public static class Waterline
{
    const string Foam = "foam", Shimmer = "shimmer";

    public static Paint[] Paints => [new(Foam, Clear: true), new(Shimmer, Clear: true) { Extras = { ["glow"] = "0.45" } }];

    public static Thing Of(Place place)
    {
        var t = new Thing("waterline");
        var wet = place.All.FindAll(a => place.Land.Water(a.At.X, a.At.Z) != null);
        t.Add(Foam, 0, s =>
        {
            foreach (var a in wet)
                if (a.Thing.Surfaces.Exists(part => part.Material is Thing.Craft or Thing.Stone) && a.Thing.Name != "floating_lantern") Rim(s, a, place.Land.Water(a.At.X, a.At.Z)!.Value);
        });
        t.Add(Shimmer, 0, s =>
        {
            foreach (var a in wet)
                if (a.Thing.Name == "floating_lantern") Smear(s, a.At);
        });
        foreach (var s in t.Surfaces) s.Change(default, v => v with { Normal = Vector3.UnitY });
        return t;
    }

    /// <summary>Adds foam and a wet edge wherever a triangle of the object crosses the water surface.</summary>
    static void Rim(Surface s, Placed a, float level)
    {
        Vector4 foam = Palette.Hex(0xF2FAF8), dark = Palette.Hex(0x14262B);
        var place = a.Matrix;
        foreach (var part in a.Thing.Surfaces)
            for (var i = 0; i < part.Triangles.Count; i += 3)
            {
                Vector3[] c = [.. Enumerable.Range(i, 3).Select(k => Vector3.Transform(part.Vertices[part.Triangles[k]].Position, place))];
                Vector3[] cut = [.. Enumerable.Range(0, 3).Select(k => (From: c[k], To: c[(k + 1) % 3])).Where(e => e.From.Y > level != e.To.Y > level)
                    .Select(e => Vector3.Lerp(e.From, e.To, (level - e.From.Y) / (e.To.Y - e.From.Y)))];
                if (cut.Length != 2 || Vector3.Distance(cut[0], cut[1]) < 0.02f) continue;
                var face = Vector3.Normalize(Vector3.Cross(c[1] - c[0], c[2] - c[0]));
                var away = face with { Y = 0 };
                if (away.Length() < 0.2f) continue;
                away = Vector3.Normalize(away);
                Vector3 along = Vector3.Normalize(cut[1] - cut[0]), up = Vector3.Normalize(Vector3.UnitY - face * face.Y), over = Vector3.UnitY * 0.012f;
                var wide = 0.13f + 0.05f * Noise.At(cut[0].X * 3, cut[0].Z * 3);
                // The outer edge of each strip of foam is longer than the inner one so that neighbouring strips meet at corners.
                Strip(s, Vector3.UnitY, cut[0] + over, cut[1] + over, cut[1] + over + away * wide + along * wide * 0.6f, cut[0] + over + away * wide - along * wide * 0.6f, foam, 0.6f);
                Strip(s, away, cut[0] + away * 0.012f, cut[1] + away * 0.012f, cut[1] + away * 0.012f + up * 0.24f, cut[0] + away * 0.012f + up * 0.24f, dark, 0.62f);
            }
    }

    /// <summary>Adds a strip that fades from one edge to the other.</summary>
    static void Strip(Surface s, Vector3 front, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector4 colour, float strength)
    {
        var first = s.Add(a, default, colour.Fade(strength));
        s.Add(b, default, colour.Fade(strength));
        s.Add(c, default, colour.Fade(0));
        s.Add(d, default, colour.Fade(0));
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), front) > 0) s.Quad(first, first + 1, first + 2, first + 3);
        else s.Quad(first, first + 3, first + 2, first + 1);
    }

    /// <summary>Adds the reflection of a light. It is stretched towards the viewer, who usually looks north.</summary>
    static void Smear(Surface s, Vector3 at)
    {
        const int corners = 10;
        var light = Palette.Hex(0xFF9440);
        var centre = s.Add(at + new Vector3(0, 0.012f, -0.12f), default, light.Fade(0.7f));
        for (var i = 0; i <= corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / corners);
            s.Add(at + new Vector3(sin * 0.5f, 0.012f, cos < 0 ? cos * 1.9f : cos * 0.45f), default, light.Fade(0));
        }
        for (var i = 0; i < corners; i++) s.Triangle(centre, centre + i + 1, centre + i + 2);
    }
}
