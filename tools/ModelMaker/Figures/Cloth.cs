using System.Numerics;

namespace ModelMaker;

/// <summary>Simulates the secondary motion of skirts, sleeves and hair, and bakes it into animation clips.</summary>
/// <param name="back">The height of the central axis of the mount's body, for riders whose skirts spread over it. 0 for everyone else.</param>
public sealed class Cloth(Skeleton skeleton, float back = 0)
{
    const int Steps = 4;    // Simulation steps per frame.

    readonly (int Left, int Right) thighs = (skeleton["Thigh_L"], skeleton["Thigh_R"]),
        arms = (skeleton["UpperArm_L"], skeleton["UpperArm_R"]);
    readonly (int Spine, int Chest, int Neck) trunk = (skeleton["Spine"], skeleton["Chest"], skeleton["Neck"]);

    /// <summary>Calculates the movement of all chains of bones.</summary>
    /// <param name="frames">The rotation and position of every bone, by frame. Those of the chains are filled in here.</param>
    /// <param name="speed">The speed at which the character moves forward in this clip. The airflow pushes the cloth back accordingly.</param>
    public void Bake((Quaternion[] Turns, Vector3[] Places)[] frames, bool loops, float speed)
    {
        foreach (var chain in skeleton.Chains) Bake(chain, frames, loops, speed);
    }

    void Bake(Chain chain, (Quaternion[] Turns, Vector3[] Places)[] frames, bool loops, float speed)
    {
        int n = chain.Bones.Length, anchor = skeleton.Bones[chain.Bones[0]].Parent;
        var fromHead = skeleton.Bones[anchor].Name == "Head";
        var rest = new Vector3[n + 1];
        for (var i = 0; i < n; i++) rest[i] = skeleton.Bones[chain.Bones[i]].At;
        rest[n] = chain.Tip;
        Vector3[] now = [.. Enumerable.Range(0, n + 1).Select(i => Shape(frames[0], i))], before = [.. now];
        var frameCount = loops ? frames.Length - 1 : frames.Length;     // The last frame of a loop is the same as the first.
        var warm = loops ? frameCount * Math.Max(2, 60 / frameCount) : 40;
        const float dt = 1 / (Clip.Rate * Steps);
        float keep = MathF.Pow(chain.Stiff, 2) * 0.35f, drag = 1 - chain.Drag / Steps;
        var wind = new Vector3(0, 0, -speed) * (chain.Drag * 2.2f);

        for (var f = -warm; f < frameCount; f++)
        {
            var index = loops ? ((f % frameCount) + frameCount) % frameCount : Math.Max(f, 0);
            var previous = loops ? (index + frameCount - 1) % frameCount : Math.Max(index - 1, 0);
            for (var step = 1; step <= Steps; step++)
            {
                var share = (float)step / Steps;
                Vector3 root = Vector3.Lerp(Shape(frames[previous], 0), Shape(frames[index], 0), share), carried = (root - now[0]) * 0.6f;
                for (var i = 1; i <= n; i++)
                {
                    now[i] += carried;      // Move the cloth along with the body. Otherwise it would lag far behind quick movements.
                    before[i] += carried;
                }
                now[0] = root;
                for (var i = 1; i <= n; i++)
                {
                    Vector3 at = now[i], moved = (at - before[i]) * drag;
                    before[i] = at;
                    var shape = Vector3.Lerp(Shape(frames[previous], i), Shape(frames[index], i), share);
                    var next = at + moved + (new Vector3(0, -9.8f, 0) + wind) * dt * dt;
                    next += (shape - next) * keep;
                    if (fromHead) next = OffBack(next, frames[index]);
                    next.Y = Math.Max(next.Y, 0.02f);
                    var length = Vector3.Distance(rest[i], rest[i - 1]);
                    var link = next - now[i - 1];
                    now[i] = now[i - 1] + (link.LengthSquared() < 1e-8f ? new Vector3(0, -length, 0) : Vector3.Normalize(link) * length);
                    if (!chain.AroundLegs) continue;
                    var lies = OverLegs(now[i - 1], now[i], length, frames[index], rest[i]);
                    if (back > 0) lies = OverBack(lies, frames[index]);
                    before[i] += lies - now[i];     // Also move the previous position, so the leg lifts the cloth without giving it any speed.
                    now[i] = lies;
                }
            }
            if (f < 0) continue;
            Write(frames[f]);
        }
        if (loops) foreach (var b in chain.Bones) { frames[^1].Turns[b] = frames[0].Turns[b]; frames[^1].Places[b] = frames[0].Places[b]; }

        // Returns the position that a joint would have if the cloth were stiff.
        Vector3 Shape((Quaternion[] Turns, Vector3[] Places) frame, int i) =>
            frame.Places[anchor] + Vector3.Transform(rest[i] - skeleton.Bones[anchor].At, frame.Turns[anchor]);

        void Write((Quaternion[] Turns, Vector3[] Places) frame)
        {
            var turn = frame.Turns[anchor];
            for (var i = 0; i < n; i++)
            {
                Vector3 was = Vector3.Transform(Vector3.Normalize(rest[i + 1] - rest[i]), turn),
                    way = Vector3.Normalize(now[i + 1] - now[i]);
                turn = Quaternion.Normalize(Solver.FromTo(was, way, Vector3.UnitX) * turn);
                frame.Turns[chain.Bones[i]] = turn;
                frame.Places[chain.Bones[i]] = now[i];
            }
        }
    }

    /// <summary>Lifts a part of the skirt over the legs: the front over a raised knee, and the back over a leg that is stretched out behind.</summary>
    Vector3 OverLegs(Vector3 root, Vector3 tip, float length, (Quaternion[] Turns, Vector3[] Places) frame, Vector3 rest)
    {
        Vector3 outward = Vector3.Transform(new Vector3(0, 0, MathF.Sign(rest.Z)), frame.Turns[0]),
            up = Vector3.Transform(Vector3.UnitY, frame.Turns[0]), sideways = Vector3.Cross(up, outward), hangs = tip - root;
        float aside = Vector3.Dot(hangs, sideways), reach = MathF.Sqrt(Math.Max(length * length - aside * aside, 0));
        var upright = Math.Clamp((up.Y - 0.78f) / 0.15f, 0, 1);     // When the character sits or lies, the cloth spreads on the ground instead.
        float angle = MathF.Atan2(Vector3.Dot(hangs, outward), -Vector3.Dot(hangs, up)), raised = angle;
        foreach (var thigh in new[] { thighs.Left, thighs.Right })
            for (var limb = thigh; limb < thigh + 2; limb++)
            {
                // Cloth spans the gap between the legs, so a leg has less effect the further it is to the side.
                float off = Vector3.Dot(tip - frame.Places[thigh], sideways) / 0.24f,
                    share = Math.Clamp(1.25f * (1 - off * off), 0, 1) * upright;
                if (share == 0) continue;
                var clear = Lifted(angle, reach, Flat(frame.Places[limb]), Flat(frame.Places[limb + 1]), MathF.Abs(rest.Z));
                raised = Math.Max(raised, float.Lerp(angle, clear, share));
            }
        return root + sideways * aside + (outward * MathF.Sin(raised) - up * MathF.Cos(raised)) * reach;

        Vector2 Flat(Vector3 p) => new(Vector3.Dot(p - root, outward), Vector3.Dot(p - root, up));
    }

    /// <summary>Keeps a rider's skirt from cutting into the mount's body or the rider's legs.</summary>
    Vector3 OverBack(Vector3 p, (Quaternion[] Turns, Vector3[] Places) frame)
    {
        p = Outside(p, new Vector3(0, back, -0.9f), new Vector3(0, back, 0.4f), Steed.Barrel + 0.07f);
        foreach (var thigh in new[] { thighs.Left, thighs.Right })
            for (var limb = thigh; limb < thigh + 2; limb++) p = Outside(p, frame.Places[limb], frame.Places[limb + 1], 0.145f);
        return p;
    }

    /// <summary>
    /// Returns the angle to which a piece of cloth that hangs from the origin must be raised to clear a limb. The x axis points away from the body.
    /// </summary>
    /// <param name="still">The distance between the cloth and the limb at rest.</param>
    static float Lifted(float angle, float length, Vector2 a, Vector2 b, float still)
    {
        const float highest = 1.9f, step = 0.1f;
        // Cloth can hang as close to a vertical leg as it does at rest. A swinging leg needs more room.
        float radius = Math.Min(0.12f, still + 0.2f * MathF.Abs(b.X - a.X)), atRoot = Away(default, a, b);
        if (Clears(angle)) return angle;
        float blocked = angle, free = angle;
        while (free < highest && !Clears(free += step)) blocked = free;
        if (free >= highest) return angle;
        for (var i = 0; i < 5; i++)
        {
            var middle = (blocked + free) / 2;
            if (Clears(middle)) free = middle;
            else blocked = middle;
        }
        return free;

        bool Clears(float at)
        {
            var way = new Vector2(MathF.Sin(at), -MathF.Cos(at)) * length;
            for (var i = 1; i <= 5; i++)
            {
                var p = way * (i / 5f);
                if (Away(p, a, b) < Math.Min(radius, atRoot + 0.3f * p.Length()) - 0.001f) return false;
                var height = (p.Y - a.Y) / (b.Y - a.Y);
                if (height is > 0 and < 1 && float.Lerp(a.X, b.X, height) > p.X) return false;      // The cloth would pass through the leg and hang on its inner side.
            }
            return true;
        }
        static float Away(Vector2 p, Vector2 a, Vector2 b) =>
            Vector2.Distance(p, a + (b - a) * Math.Clamp(Vector2.Dot(p - a, b - a) / (b - a).LengthSquared(), 0, 1));
    }

    /// <summary>Keeps hair outside the neck, back and shoulders.</summary>
    Vector3 OffBack(Vector3 p, (Quaternion[] Turns, Vector3[] Places) frame)
    {
        p = Outside(p, frame.Places[trunk.Spine], frame.Places[trunk.Chest], 0.115f);
        p = Outside(p, frame.Places[trunk.Chest], frame.Places[trunk.Neck], 0.12f);
        p = Outside(p, frame.Places[arms.Left], frame.Places[arms.Right], 0.07f);
        return Outside(p, frame.Places[trunk.Neck], frame.Places[trunk.Neck + 1] + Vector3.Transform(new Vector3(0, 0.1f, 0),
            frame.Turns[trunk.Neck + 1]), 0.07f);
    }

    static Vector3 Outside(Vector3 p, Vector3 a, Vector3 b, float radius)
    {
        Vector3 along = b - a, off = p - (a + along * Math.Clamp(Vector3.Dot(p - a, along) / along.LengthSquared(), 0, 1));
        var distance = off.Length();
        return distance >= radius || distance < 1e-4f ? p : p + off * (radius / distance - 1);
    }
}
