using System.Numerics;

namespace ModelMaker;

/// <summary>Lets skirts, sleeves and hair swing after the body, and bakes the swing into the clip.</summary>
public sealed class Cloth(Skeleton skeleton)
{
    private const int Steps = 4;    // per frame

    private readonly (int Left, int Right) thighs = (skeleton["Thigh_L"], skeleton["Thigh_R"]),
        arms = (skeleton["UpperArm_L"], skeleton["UpperArm_R"]);
    private readonly (int Spine, int Chest, int Neck) trunk = (skeleton["Spine"], skeleton["Chest"], skeleton["Neck"]);

    /// <param name="frames">Turn and place of every joint, per frame; the chains' joints are filled in here.</param>
    /// <param name="speed">How fast the figure runs forward meanwhile: the air pulls the cloth back.</param>
    public void Bake((Quaternion[] Turns, Vector3[] Places)[] frames, bool loops, float speed)
    {
        foreach (Chain chain in skeleton.Chains) Bake(chain, frames, loops, speed);
    }

    private void Bake(Chain chain, (Quaternion[] Turns, Vector3[] Places)[] frames, bool loops, float speed)
    {
        int n = chain.Bones.Length, anchor = skeleton.Bones[chain.Bones[0]].Parent;
        bool fromHead = skeleton.Bones[anchor].Name == "Head";
        var rest = new Vector3[n + 1];
        for (int i = 0; i < n; i++) rest[i] = skeleton.Bones[chain.Bones[i]].At;
        rest[n] = chain.Tip;
        Vector3[] now = [.. Enumerable.Range(0, n + 1).Select(i => Shape(frames[0], i))], before = [.. now];
        int frameCount = loops ? frames.Length - 1 : frames.Length;     // a loop's last frame repeats the first
        int warm = loops ? frameCount * Math.Max(2, 60 / frameCount) : 40;
        const float dt = 1 / (Clip.Rate * Steps);
        float keep = MathF.Pow(chain.Stiff, 2) * 0.35f, drag = 1 - chain.Drag / Steps;
        var wind = new Vector3(0, 0, -speed) * (chain.Drag * 2.2f);

        for (int f = -warm; f < frameCount; f++)
        {
            int index = loops ? ((f % frameCount) + frameCount) % frameCount : Math.Max(f, 0);
            int previous = loops ? (index + frameCount - 1) % frameCount : Math.Max(index - 1, 0);
            for (int step = 1; step <= Steps; step++)
            {
                float share = (float)step / Steps;
                Vector3 root = Vector3.Lerp(Shape(frames[previous], 0), Shape(frames[index], 0), share), carried = (root - now[0]) * 0.6f;
                for (int i = 1; i <= n; i++)
                {
                    now[i] += carried;      // without this, a quick move leaves the cloth standing in the air
                    before[i] += carried;
                }
                now[0] = root;
                for (int i = 1; i <= n; i++)
                {
                    Vector3 at = now[i], moved = (at - before[i]) * drag;
                    before[i] = at;
                    Vector3 shape = Vector3.Lerp(Shape(frames[previous], i), Shape(frames[index], i), share);
                    Vector3 next = at + moved + (new Vector3(0, -9.8f, 0) + wind) * dt * dt;
                    next += (shape - next) * keep;
                    if (fromHead) next = OffBack(next, frames[index]);
                    next.Y = Math.Max(next.Y, 0.02f);
                    float length = Vector3.Distance(rest[i], rest[i - 1]);
                    Vector3 link = next - now[i - 1];
                    now[i] = now[i - 1] + (link.LengthSquared() < 1e-8f ? new Vector3(0, -length, 0) : Vector3.Normalize(link) * length);
                    if (chain.AroundLegs) now[i] = OverLegs(now[i - 1], now[i], length, frames[index], rest[i]);
                }
            }
            if (f < 0) continue;
            Write(frames[f]);
        }
        if (loops) foreach (int b in chain.Bones) { frames[^1].Turns[b] = frames[0].Turns[b]; frames[^1].Places[b] = frames[0].Places[b]; }

        // Where the point would be if the cloth were stiff.
        Vector3 Shape((Quaternion[] Turns, Vector3[] Places) frame, int i) =>
            frame.Places[anchor] + Vector3.Transform(rest[i] - skeleton.Bones[anchor].At, frame.Turns[anchor]);

        void Write((Quaternion[] Turns, Vector3[] Places) frame)
        {
            Quaternion turn = frame.Turns[anchor];
            for (int i = 0; i < n; i++)
            {
                Vector3 was = Vector3.Transform(Vector3.Normalize(rest[i + 1] - rest[i]), turn),
                    way = Vector3.Normalize(now[i + 1] - now[i]);
                turn = Quaternion.Normalize(Solver.FromTo(was, way, Vector3.UnitX) * turn);
                frame.Turns[chain.Bones[i]] = turn;
                frame.Places[chain.Bones[i]] = now[i];
            }
        }
    }

    /// <summary>Lays a piece of the skirt over the legs: the front over a lifted knee, the back over a leg that is left behind.</summary>
    private Vector3 OverLegs(Vector3 root, Vector3 tip, float length, (Quaternion[] Turns, Vector3[] Places) frame, Vector3 rest)
    {
        Vector3 outward = Vector3.Transform(new Vector3(0, 0, MathF.Sign(rest.Z)), frame.Turns[0]),
            up = Vector3.Transform(Vector3.UnitY, frame.Turns[0]);
        foreach (int thigh in new[] { thighs.Left, thighs.Right })
        {
            tip = Over(root, tip, length, outward, up, frame.Places[thigh], frame.Places[thigh + 1], 0.092f);
            tip = Over(root, tip, length, outward, up, frame.Places[thigh + 1], frame.Places[thigh + 2], 0.085f);
        }
        return tip;
    }

    private static Vector3 Over(Vector3 root, Vector3 tip, float length, Vector3 outward, Vector3 up, Vector3 a, Vector3 b, float radius)
    {
        Vector3 way = Vector3.Normalize(b - a);
        float lean = Vector3.Dot(outward, way), limb = Vector3.Distance(a, b);
        if (lean is < 0 or > 0.999f) return tip;        // a limb that swings the other way touches nothing here
        Vector3 normal = Vector3.Normalize(outward - way * lean), start = a + normal * radius - root;
        // Where on the limb's outer side does a piece of this length end? If past the joint, it lies on the joint.
        float half = Vector3.Dot(start, way), square = half * half - start.LengthSquared() + length * length;
        if (square < 0) return tip;
        float along = -half + MathF.Sqrt(square);
        if (along < 0) return tip;
        Vector3 lies = Vector3.Normalize(start + way * Math.Min(along, limb)) * length, hangs = tip - root;
        float Raised(Vector3 v) => MathF.Atan2(Vector3.Dot(v, outward), -Vector3.Dot(v, up));
        if (Raised(hangs) >= Raised(lies)) return tip;
        Vector3 sideways = Vector3.Cross(up, outward);
        float aside = Vector3.Dot(tip - a, sideways) / 0.24f, share = Math.Clamp(1.25f * (1 - aside * aside), 0, 1);
        lies += sideways * Vector3.Dot(hangs - lies, sideways);
        return root + Vector3.Normalize(Vector3.Lerp(Vector3.Normalize(hangs), Vector3.Normalize(lies), share)) * length;
    }

    /// <summary>Keeps hair off neck, back and shoulders.</summary>
    private Vector3 OffBack(Vector3 p, (Quaternion[] Turns, Vector3[] Places) frame)
    {
        p = Outside(p, frame.Places[trunk.Spine], frame.Places[trunk.Chest], 0.115f);
        p = Outside(p, frame.Places[trunk.Chest], frame.Places[trunk.Neck], 0.12f);
        p = Outside(p, frame.Places[arms.Left], frame.Places[arms.Right], 0.07f);
        return Outside(p, frame.Places[trunk.Neck], frame.Places[trunk.Neck + 1] + Vector3.Transform(new Vector3(0, 0.1f, 0),
            frame.Turns[trunk.Neck + 1]), 0.07f);
    }

    private static Vector3 Outside(Vector3 p, Vector3 a, Vector3 b, float radius)
    {
        Vector3 along = b - a, off = p - (a + along * Math.Clamp(Vector3.Dot(p - a, along) / along.LengthSquared(), 0, 1));
        float distance = off.Length();
        return distance >= radius || distance < 1e-4f ? p : p + off * (radius / distance - 1);
    }
}
