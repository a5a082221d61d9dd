using System.Numerics;

namespace ModelMaker;

/// <summary>Builds the parts of a person and assigns each of them to the bones that move it.</summary>
public sealed partial class Tailor(Skeleton skeleton, Build build)
{
    public Surface Body { get; } = new("body");
    public Build Build => build;
    public Skeleton Skeleton => skeleton;

    // Skin weights

    /// <summary>Returns skin weights for the nearest of the given bones, with a smooth transition between them.</summary>
    public Func<Vector3, SkinWeights> Near(float sharp, params string[] bones)
    {
        var spans = bones.Select(name => (Bone: skeleton[name], From: skeleton.Bones[skeleton[name]].At,
            To: End(skeleton[name]))).ToArray();
        return p => SkinWeights.Strongest(spans.Select(s =>
        {
            var along = s.To - s.From;
            var t = Math.Clamp(Vector3.Dot(p - s.From, along) / Math.Max(along.LengthSquared(), 1e-6f), 0, 1);
            return (s.Bone, MathF.Pow(Vector3.Distance(p, s.From + along * t) + 0.01f, -sharp));
        }).ToArray() is var all ? all.Select(a => (a.Bone, a.Item2 / all.Sum(x => x.Item2))) : []);
    }

    public Func<Vector3, SkinWeights> Only(string bone) => _ => SkinWeights.Of(skeleton[bone]);

    /// <summary>Returns skin weights for a chain of bones, depending on how far along it a point is.</summary>
    public Func<Vector3, SkinWeights> Along(string start, params string[] chain)
    {
        int[] bones = [skeleton[start], .. chain.Select(c => skeleton[c])];
        return p =>
        {
            for (var i = bones.Length - 1; i > 0; i--)
            {
                Vector3 from = skeleton.Bones[bones[i]].At, to = End(bones[i]), along = to - from;
                var t = Vector3.Dot(p - from, along) / along.LengthSquared();
                if (t > -0.35f) return SkinWeights.Blend(bones[i - 1], bones[i], Math.Clamp((t + 0.35f) / 0.7f, 0, 1));
            }
            return SkinWeights.Of(bones[0]);
        };
    }

    Vector3 End(int bone)
    {
        var chain = skeleton.Chains.Find(c => c.Bones[^1] == bone);
        if (chain != null) return chain.Tip;
        var name = skeleton.Bones[bone].Name;
        var child = name == "Chest" ? skeleton["Neck"] : name == "Bip001" ? skeleton["Spine"] : name.StartsWith("Hand",
            StringComparison.Ordinal) ? -1 : skeleton.Bones.FindIndex(b => b.Parent == bone);
        if (name.StartsWith("Hand", StringComparison.Ordinal)) return skeleton.Bones[bone].At + Side(build.ArmWay, name) * 0.1f;
        if (name == "Head") return skeleton.Bones[bone].At + new Vector3(0, 0.2f, 0);
        if (name.StartsWith("Toe", StringComparison.Ordinal)) return skeleton.Bones[bone].At + new Vector3(0, 0, 0.05f);
        return child < 0 ? skeleton.Bones[bone].At : skeleton.Bones[child].At;
    }

    static Vector3 Side(Vector3 v, string name) => name.EndsWith("_L", StringComparison.Ordinal) ? v with { X = -v.X } : v;

    /// <summary>Adds a part and calculates its normals.</summary>
    /// <param name="both">Whether to add a mirrored copy on the left side.</param>
    public void Piece(Func<Vector3, SkinWeights> follow, float crease, Action<Surface> shape, bool both = false, float lining = 0)
    {
        Body.Follow = follow;
        var mark = Body.Here();
        shape(Body);
        if (lining > 0) Body.Line(mark, lining);
        if (both) Body.Mirror(mark, skeleton.Mirrored);
        Body.Round(crease, mark);
    }

    // Head

    /// <summary>Cross-sections of a head that is 0.235 m high: height above the chin, half the width, front and back.</summary>
    static readonly (float Y, float Wide, float Front, float Back)[] skull =
    [
        (0.236f, 0.002f, -0.008f, -0.014f), (0.229f, 0.034f, 0.030f, -0.052f), (0.210f, 0.060f, 0.062f, -0.078f),
            (0.180f, 0.076f, 0.081f, -0.093f),
        (0.146f, 0.082f, 0.088f, -0.097f), (0.118f, 0.081f, 0.0885f, -0.092f), (0.096f, 0.079f, 0.086f, -0.083f),
            (0.074f, 0.075f, 0.086f, -0.070f),
        (0.052f, 0.067f, 0.084f, -0.055f), (0.032f, 0.055f, 0.080f, -0.036f), (0.013f, 0.036f, 0.072f, -0.014f),
            (0.001f, 0.014f, 0.058f, 0.012f),
    ];

    public Vector3 Chin => new(0, build.Head - 0.028f, 0.008f + build.Hunch);

    public float HeadSize { get; init; } = 1;
    public float Jaw { get; init; } = 1;

    /// <summary>Returns a point on the surface of the head, or at a distance above it.</summary>
    /// <param name="u">The position around the head, from 0 to 1, starting at the back.</param>
    /// <param name="height">The height above the chin, for a head of average size.</param>
    public Vector3 OnHead(float u, float height, float off = 0)
    {
        height = Math.Clamp(height, skull[^1].Y, skull[0].Y);
        var i = 1;
        while (i < skull.Length - 1 && skull[i].Y > height) i++;
        var t = (skull[i - 1].Y - height) / (skull[i - 1].Y - skull[i].Y);
        float wide = float.Lerp(skull[i - 1].Wide, skull[i].Wide, t), front = float.Lerp(skull[i - 1].Front, skull[i].Front, t),
            back = float.Lerp(skull[i - 1].Back, skull[i].Back, t);
        if (height < 0.08f) wide *= float.Lerp(Jaw, 1, height / 0.08f);
        Vector3 centre = new(0, 0.12f, -0.005f);
        var p = Form.OnRing(new Ring(new Vector3(0, height, (front + back) / 2), wide, (front - back) / 2, 0, 2.15f), u);
        if (off != 0) p += Vector3.Normalize(p - centre) * off;
        return Chin + p * HeadSize;
    }

    public void Head(Patch face)
    {
        Piece(Only("Head"), 80, s =>
        {
            var mark = s.Here();
            const int around = 20;
            s.Sheet(around, skull.Length - 1, (u, v) =>
            {
                var row = (int)MathF.Round(v * (skull.Length - 1));
                var p = OnHead(u, skull[row].Y);
                // The middle vertices are moved forward to form the nose. The eyes are slightly set back.
                if (u == 0.5f) p.Z += row switch { 6 => 0.004f, 7 => 0.0125f, 8 => 0.001f, _ => 0 } * HeadSize;
                if (MathF.Abs(MathF.Abs(u - 0.5f) - 2f / around) < 0.001f && row is 5 or 6) p.Z -= 0.002f;
                return p;
            }, face);
            s.Change(mark, v => v with { Uv = OnFace(v.Position) });
        });

        Vector2 OnFace(Vector3 p)
        {
            var local = (p - Chin) / HeadSize;
            if (local.Z < -0.01f) local.X = 0.1f * MathF.Sign(local.X + 0.0001f);      // The back of the head uses the plain edge of the face texture.
            return face.At(Math.Clamp(0.5f - local.X / Face.Span, 0.01f, 0.99f), Math.Clamp(1 - local.Y / Face.Span, 0.01f, 0.99f));
        }
    }

    public void Neck(Patch skin, float thick)
    {
        Vector3 top = new(0, build.Head + 0.02f, 0.002f + build.Hunch), low = new(0, build.Neck - 0.03f, -0.012f + build.Hunch * 0.8f);
        Piece(Near(3, "Neck", "Head", "Chest"), 80, s => s.Tube(10,
            [new Ring(top, thick, thick, 0.3f), new Ring(Vector3.Lerp(top, low, 0.55f), thick * 0.98f, thick, 0.6f),
                new Ring(low, thick * 1.5f, thick * 1.25f, 1)], skin));
    }

    public void Ears(Patch skin) => Piece(Only("Head"), 80, s =>
    {
        var at = OnHead(0.745f, 0.095f) + new Vector3(0.003f, 0, -0.006f);
        s.Ball(at, new Vector3(0.009f, 0.026f, 0.016f) * HeadSize, 1, patch: new Patch(skin.Left, skin.Top, skin.Right, skin.Bottom));
    }, both: true);

    /// <summary>Adds hair that lies close to the head.</summary>
    /// <param name="hairline">Returns the height at which the hair ends at a position around the head.</param>
    public void Scalp(Patch hair, Func<float, float> hairline, float thick, Func<float, float>? volume = null)
    {
        Piece(Only("Head"), 70, s => s.Sheet(20, 7, (u, v) =>
        {
            var low = hairline(u);
            if (v > 0.999f) return OnHead(u, low - 0.004f, -0.003f);       // The edge curves inwards so that there is no visible gap.
            float t = v / (6f / 7), height = float.Lerp(0.236f, low, t * t * (1.6f - 0.6f * t));
            return OnHead(u, height, thick * (volume?.Invoke(u) ?? 1) * (0.55f + 0.45f * MathF.Sin(MathF.PI * Math.Min(1,
                t * 0.75f + 0.2f))));
        }, hair));
    }

    /// <summary>Adds a wide conical hat. It is tilted back so that the face remains visible.</summary>
    /// <param name="above">The distance between the head and the top of the hat, which leaves room for a topknot.</param>
    public void StrawHat(Patch straw, float above) => Piece(Only("Head"), 40, s =>
    {
        var top = OnHead(0, 0.236f) + new Vector3(0, above, -0.005f);
        float[] down = [0, 0.045f, 0.125f, 0.158f], wide = [0.002f, 0.085f, 0.262f, 0.282f];
        s.Sheet(18, 3, (u, v) =>
        {
            var i = (int)MathF.Round(v * 3);
            return Form.OnRing(new Ring(top - new Vector3(0, down[i], 0), wide[i], wide[i], 0), u) is var p
                ? p with { Y = p.Y + (p.Z - top.Z) * 0.22f } : p;
        }, straw);
    }, lining: 0.62f);

    /// <summary>Adds a lock of hair that follows the points and tapers at the end.</summary>
    public void Lock(Func<Vector3, SkinWeights> follow, Patch hair, float wide, float thick, Vector3 outward, Vector3[] points, bool both = false,
        int steps = 6, float fullest = 0.3f)
    {
        Piece(follow, 75, s =>
        {
            var path = new List<(Vector3, float, float, float)>();
            for (var i = 0; i <= steps; i++)
            {
                var t = (float)i / steps;
                var size = t < fullest ? 0.7f + 0.3f * t / fullest : MathF.Pow(Math.Max(0, 1 - (t - fullest) / (1 - fullest)), 0.7f);
                path.Add((Curve(points, t), Math.Max(wide * size, 0.001f), Math.Max(thick * size, 0.0006f), t));
            }
            s.Pipe(6, path, outward, hair, closeStart: true);
        }, both);
    }

    /// <summary>Returns a point on a smooth curve through the points. The curve runs from 0 to 1.</summary>
    public static Vector3 Curve(IReadOnlyList<Vector3> p, float t)
    {
        var at = Math.Clamp(t, 0, 1) * (p.Count - 1);
        var i = Math.Min((int)at, p.Count - 2);
        var f = at - i;
        Vector3 a = p[Math.Max(i - 1, 0)], b = p[i], c = p[i + 1], d = p[Math.Min(i + 2, p.Count - 1)];
        return 0.5f * (2 * b + (c - a) * f + (2 * a - 5 * b + 4 * c - d) * f * f + (3 * b - a - 3 * c + d) * f * f * f);
    }
}
