using System.Numerics;

namespace ModelMaker;

public sealed partial class Tailor
{
    IReadOnlyList<Ring> torso = [];

    static readonly string[] trunk = ["Bip001", "Spine", "Chest", "Neck", "UpperArm_L", "UpperArm_R", "Clavicle_L", "Clavicle_R"];

    /// <summary>Returns a point on the clothed upper body.</summary>
    /// <param name="u">The position around the body, from 0 to 1, starting at the back.</param>
    /// <param name="height">The height above the ground, in metres.</param>
    public Vector3 OnTorso(float u, float height, float off = 0)
    {
        var i = 1;
        while (i < torso.Count - 1 && torso[i].Centre.Y > height) i++;
        Ring a = torso[i - 1], b = torso[i];
        var t = Math.Clamp((a.Centre.Y - height) / (a.Centre.Y - b.Centre.Y), 0, 1);
        var centre = Vector3.Lerp(a.Centre, b.Centre, t);
        return Form.OnRing(new Ring(centre, float.Lerp(a.Wide, b.Wide, t) + off, float.Lerp(a.Deep, b.Deep, t) + off, 0,
            float.Lerp(a.Square, b.Square, t)), u);
    }

    public void Torso(Patch cloth, IReadOnlyList<Ring> rings)
    {
        torso = rings;
        float top = rings[0].Centre.Y, bottom = rings[^1].Centre.Y;
        Piece(Near(4, trunk), 75, s => s.Tube(20, [.. rings.Select(r => r with { V = (top - r.Centre.Y) / (top - bottom) })], cloth));
    }

    /// <summary>Adds a band of cloth on the upper body, for collars and straps. Each point of the path is a position around the body and a height.</summary>
    public void Band(Patch cloth, float wide, float thick, params (float U, float Height)[] path)
    {
        Vector3[] points = [.. path.Select(p => new Vector3(p.U, p.Height, 0))];
        Piece(Near(4, trunk), 50, s => s.Sheet(2, path.Length * 3, (u, v) =>
        {
            Vector3 at = Curve(points, v), next = Curve(points, Math.Min(v + 0.02f, 1)), before = Curve(points, Math.Max(v - 0.02f, 0));
            Vector3 here = OnTorso(at.X, at.Y, thick), along = Vector3.Normalize(OnTorso(next.X, next.Y, thick) - OnTorso(before.X,
                before.Y, thick));
            var outward = Vector3.Normalize(OnTorso(at.X, at.Y, thick + 0.02f) - here + new Vector3(0, at.Y > build.Shoulder.Y ? 0.02f
                : 0, 0));
            var across = Vector3.Normalize(Vector3.Cross(outward, along));
            var edge = u is 0 or 1 ? -thick * 0.8f : 0;
            return here + across * ((u - 0.5f) * wide) + outward * edge;
        }, cloth), lining: 0);
    }

    /// <summary>Adds a sleeve.</summary>
    /// <param name="cuts">
    /// Cross-sections, with their position between shoulder (0) and hand (1), their width, and how far they hang below the arm. Positions below 0 are
    /// inside the upper body.
    /// </param>
    public void Sleeve(Patch cloth, (float At, float Wide, float Droop)[] cuts, bool lined, int sides = 10)
    {
        Vector3 way = build.ArmWay, hang = new(way.Y, -way.X, 0);      // Perpendicular to the arm, towards the ground.
        var length = build.UpperArm + build.Forearm;
        string[] bones = skeleton.Chains.Exists(c => skeleton.Bones[c.Bones[0]].Name.StartsWith("Sleeve_R", StringComparison.Ordinal))
            ? ["Sleeve_R_1"] : [];
        var arm = Along("Chest", "UpperArm_R", "Forearm_R");
        Piece(p =>
        {
            var off = p - build.Shoulder;
            float below = Vector3.Dot(off, hang), along = Vector3.Dot(off, way);
            if (bones.Length == 0 || along < build.UpperArm * 0.9f) return arm(p);
            return SkinWeights.Blend(skeleton["Forearm_R"], skeleton[bones[0]], Math.Clamp((below - 0.04f) / 0.12f, 0, 1));
        }, 70, s => s.Pipe(sides, [.. cuts.Select(c => (On(c.At) + hang * c.Droop, c.Wide + c.Droop, c.Wide,
            (c.At - cuts[0].At) / (cuts[^1].At - cuts[0].At)))],
            Vector3.UnitZ, cloth), both: true, lining: lined ? 0.55f : 0);

        Vector3 On(float at) => build.Shoulder + (at < 0 ? new Vector3(1, 0.15f, 0) : way) * (length * at);
    }

    /// <summary>Adds a hand with bent fingers, which looks right both empty and around a grip.</summary>
    public void Hands(Patch skin, float size = 1)
    {
        Vector3 way = build.ArmWay, inward = new(way.Y, -way.X, 0);
        (Vector3, float, float, float) P(float along, float bend, float ahead, float wide, float deep, float v) =>
            (build.Wrist + (way * along + inward * bend + new Vector3(0, 0, ahead)) * size, wide * size, deep * size, v);
        Piece(Only("Hand_R"), 60, s =>
        {
            s.Pipe(8, [P(-0.03f, 0, 0, 0.019f, 0.022f, 0), P(0, 0, 0, 0.018f, 0.024f, 0.2f), P(0.035f, 0, 0.002f, 0.016f, 0.034f, 0.4f),
                P(0.074f, 0.002f, 0.002f, 0.014f, 0.036f, 0.6f)], Vector3.UnitZ, skin);
            for (var finger = 0; finger < 4; finger++)
            {
                float z = 0.026f - finger * 0.0172f, reach = finger switch { 0 => 0.96f, 1 => 1.04f, 2 => 1, _ => 0.88f };
                s.Pipe(4, [P(0.066f, 0, z, 0.0105f, 0.0095f, 0.6f), P(0.102f * reach, 0.006f, z, 0.0100f, 0.0095f, 0.75f),
                    P(0.109f * reach, 0.036f, z * 0.96f, 0.0090f, 0.0090f, 0.9f), P(0.086f, 0.052f, z * 0.92f, 0.0070f, 0.0075f, 1)],
                        Vector3.UnitZ,
                    skin, closeEnd: true);
            }
            s.Pipe(4, [P(0.012f, 0.004f, 0.024f, 0.012f, 0.011f, 0.4f), P(0.044f, 0.022f, 0.043f, 0.0105f, 0.0095f, 0.7f),
                P(0.074f, 0.046f, 0.034f, 0.007f, 0.007f, 1)], Vector3.UnitZ, skin, closeEnd: true);
        }, both: true);
    }

    /// <summary>Adds a leg from the hip into the boot, with its widths at the hip, above the knee, at the knee and at the calf.</summary>
    /// <param name="low">The lower end, as a fraction of the distance from the ankle to the knee.</param>
    public void Legs(Patch cloth, float hip, float thigh, float knee, float calf, float low)
    {
        Vector3 a = build.Hip, b = build.Knee, c = build.Ankle;
        Piece(Along("Bip001", "Thigh_R", "Calf_R"), 75, s => s.Pipe(8,
            [(Vector3.Lerp(a, b, 0.08f), hip, hip * 1.05f, 0.1f), (Vector3.Lerp(a, b, 0.6f), thigh, thigh, 0.35f),
                (b + new Vector3(0, 0.03f, 0), knee, knee * 1.05f, 0.5f),
             (b - new Vector3(0, 0.04f, 0), knee * 0.97f, knee, 0.57f), (Vector3.Lerp(c, b, low), calf, calf, 1)], Vector3.UnitZ, cloth),
                 both: true);
    }

    /// <summary>Adds boots with a cuff.</summary>
    /// <param name="shaft">The height of the shaft, as a fraction of the distance from the ankle to the knee.</param>
    public void Boots(Patch leather, Patch sole, float shaft, float wide, float cuff, float size = 1)
    {
        Vector3 a = build.Ankle, k = build.Knee;
        var top = Vector3.Lerp(a, k, shaft);
        Piece(Along("Thigh_R", "Calf_R", "Foot_R"), 70, s => s.Pipe(8,
            [(top + new Vector3(0, -0.004f, 0), wide * 0.9f, wide * 0.9f, 0.02f), (top + new Vector3(0, 0.006f, 0), wide + cuff,
                wide + cuff, 0.03f), (top - new Vector3(0, 0.035f, 0), wide + cuff * 0.9f, wide + cuff * 0.9f, 0.16f),
                (top - new Vector3(0, 0.037f, 0), wide, wide, 0.18f),
             (Vector3.Lerp(a, k, shaft * 0.5f) + new Vector3(0, 0, -0.004f), wide * 0.95f, wide, 0.5f),
                 (a + new Vector3(0, 0.045f, 0.002f), wide * 0.68f, wide * 0.8f, 0.8f), (a + new Vector3(0, -0.02f, 0.01f), wide * 0.7f,
                 wide * 0.95f, 1)], Vector3.UnitZ, leather), both: true);
        Piece(p => SkinWeights.Blend(skeleton["Foot_R"], skeleton["Toe_R"], Math.Clamp((p.Z - build.Toe.Z + 0.03f) / 0.05f, 0, 1)), 55, s =>
        {
            // Cross-sections from heel to toe: flat at the bottom, rounded at the top, and with a slightly raised tip.
            (float Z, float Wide, float Top, float Low)[] cuts = [(-0.066f, 0.001f, 0.03f, 0.028f), (-0.063f, 0.018f, 0.058f, 0.008f),
                (-0.052f, 0.030f, 0.085f, 0), (-0.01f, 0.036f, 0.105f, 0), (0.04f, 0.038f, 0.088f, 0), (0.09f, 0.043f, 0.062f, 0),
                (0.135f, 0.038f, 0.047f, 0.003f), (0.168f, 0.022f, 0.038f, 0.012f), (0.178f, 0.002f, 0.027f, 0.025f)];
            var x = build.Ankle.X;
            s.Sheet(8, cuts.Length - 1, (u, v) =>
            {
                var cut = cuts[(int)MathF.Round(v * (cuts.Length - 1))];
                float angle = u * MathF.Tau, side = -MathF.Sin(angle), up = -MathF.Cos(angle);
                var y = up < 0 ? cut.Low : cut.Low + (cut.Top - cut.Low) * MathF.Pow(up, 0.8f);
                if (up < -0.3f) side *= 0.85f;
                return new Vector3(x + side * cut.Wide * size * (up < 0 ? 1 : MathF.Sqrt(1 - up * up * 0.7f)) * (MathF.Abs(side) < 0.01f ? 0
                    : 1), y * size, (cut.Z - 0.012f) * size + build.Ankle.Z + 0.012f);
            }, sole);
        }, both: true);
    }

    /// <summary>
    /// Adds a skirt or coat tail that follows the "Skirt" chains, between two positions around the body. 0.5 is the front, and 0 and 1 are the back.
    /// </summary>
    /// <param name="cut">The height, width and depth of each row from the waist down. The height can be different at the front.</param>
    public void Skirt(Patch cloth, (float Back, float Front, float Wide, float Deep)[] cut, float from, float to, int pleats, float pleat,
        int sides = 24, int rows = 5, float lining = 0.6f)
    {
        Piece(OnSkirt, 65, s => s.Sheet(sides, rows, (u, v) =>
        {
            var at = v * (cut.Length - 1);
            var i = Math.Min((int)at, cut.Length - 2);
            var t = at - i;
            var (a, b) = (cut[i], cut[i + 1]);
            var round = float.Lerp(from, to, u);
            float front = 0.5f - 0.5f * MathF.Cos(round * MathF.Tau), fold = 1 + pleat * v * MathF.Cos(round * MathF.Tau * pleats);
            var height = float.Lerp(float.Lerp(a.Back, a.Front, front), float.Lerp(b.Back, b.Front, front), t);
            return Form.OnRing(new Ring(new Vector3(0, height, -0.004f - 0.02f * v), float.Lerp(a.Wide, b.Wide, t) * fold,
                float.Lerp(a.Deep, b.Deep, t) * fold, 0), round - MathF.Floor(round));
        }, cloth), lining: lining);
    }

    /// <summary>Returns skin weights for the two nearest skirt chains, and for the bones at this height.</summary>
    public SkinWeights OnSkirt(Vector3 p)
    {
        List<Chain> chains = [.. skeleton.Chains.Where(c => c.AroundLegs)];
        var round = MathF.Atan2(-p.X, -p.Z) / MathF.Tau;
        round = ((round + 1) % 1 * chains.Count + chains.Count - 0.5f) % chains.Count;
        int left = (int)round % chains.Count, right = (left + 1) % chains.Count;
        var share = round - (int)round;
        share = share * share * (3 - 2 * share);
        var all = new Dictionary<int, float>();
        foreach (var (chain, part) in new[] { (chains[left], 1 - share), (chains[right], share) })
        {
            float top = skeleton.Bones[chain.Bones[0]].At.Y, middle = skeleton.Bones[chain.Bones[1]].At.Y;
            float first = Math.Clamp((top + 0.03f - p.Y) / 0.12f, 0, 1), second = Math.Clamp((middle + 0.07f - p.Y) / 0.14f, 0, 1);
            void Add(int bone, float weight) => all[bone] = all.GetValueOrDefault(bone) + weight * part;
            Add(skeleton["Bip001"], 1 - first);
            Add(chain.Bones[0], first * (1 - second));
            Add(chain.Bones[1], first * second);
        }
        return SkinWeights.Strongest(all.Select(x => (x.Key, x.Value)));
    }

    /// <summary>Adds the bones of a skirt, a ring of hanging chains.</summary>
    public static void SkirtJoints(Skeleton s, int count, float top, float middle, float low, float wideTop, float wideLow, float stiff)
    {
        for (var i = 0; i < count; i++)
        {
            var angle = (i + 0.5f) * MathF.Tau / count;      // Offset by half a step so that two chains hang in front of the legs instead of one between them.
            Vector3 At(float y, float r) => new(-MathF.Sin(angle) * r, y, -MathF.Cos(angle) * r * 0.92f);
            s.Hang($"Skirt_{i}", "Bip001", stiff, 0.09f, true, At(top, wideTop), At(middle, float.Lerp(wideTop, wideLow, 0.5f)), At(low, wideLow));
        }
    }

    /// <summary>Adds a belt around the upper body.</summary>
    public void Belt(Patch cloth, float top, float bottom, float thick) => Piece(Near(4, "Bip001", "Spine", "Chest"), 50,
        s => s.Sheet(18, 3, (u, v) =>
    {
        var off = v is 0 or 1 ? -0.002f : thick;
        return OnTorso(u, float.Lerp(top, bottom, v is 0 or 1 ? v : v < 0.5f ? 0.04f : 0.96f), off);
    }, cloth));
}
