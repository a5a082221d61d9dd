using System.Numerics;

namespace ModelMaker;

/// <summary>Animations of the mounts: standing, grazing and galloping. Each leg only moves in a vertical plane, so its rotations are single angles.</summary>
public sealed class SteedMoves(Skeleton skeleton)
{
    /// <summary>
    /// The animatable values of a pose. Pitches are in degrees, and positive values bend forward. Hooves have an offset from their rest position in
    /// metres.
    /// </summary>
    sealed class Pose
    {
        public float Rise, Pitch, Chest, Rump, Neck, NeckTop, Head, Look, Tail, TailBend, Swish;
        public readonly (float Ahead, float Up, float Flex)[] Hooves = new (float, float, float)[4];
    }

    const float Speed = 7, Cycle = 14 / Clip.Rate, OnGround = 0.23f, Wide = 0.44f;

    /// <summary>The upper leg bones: front left, front right, hind left, hind right.</summary>
    static readonly string[] legs = ["Fore_L", "Fore_R", "Hind_L", "Hind_R"];

    /// <summary>The time in the gallop at which each hoof touches the ground, from 0 to 1.</summary>
    static readonly float[] beats = [0.40f, 0.52f, 0, 0.13f];

    public IEnumerable<Clip> All()
    {
        yield return Make("idle", 3.6f, true, 0, Stand);
        yield return Make("idle_look", 4, false, 0, Graze);
        yield return Make("run", Cycle, true, Speed, Gallop) with { Events = [.. beats.Select(beat => (beat * Cycle + 0.01f, "OnAnimationEvent", 0)).Order()] };
    }

    static Pose Stand(float t)
    {
        var breath = MathF.Sin(t * MathF.Tau);
        return new Pose { Rise = 0.004f * breath, Neck = 1.5f * breath, Head = -2 * breath, Look = 5 * MathF.Sin(t * MathF.Tau), Tail = 4, Swish = 14 * MathF.Sin(2 * t * MathF.Tau) };
    }

    /// <summary>Lowers the head to the ground, paws once, and throws the head up again.</summary>
    static Pose Graze(float t)
    {
        float low = Ease(t, 0.05f, 0.3f) - Ease(t, 0.6f, 0.85f), paw = Ease(t, 0.62f, 0.7f) - Ease(t, 0.78f, 0.9f);
        var pose = Stand(t);
        (pose.Neck, pose.NeckTop, pose.Head) = (pose.Neck + 46 * low - 6 * paw, 22 * low, pose.Head - 8 * low + 5 * low * MathF.Sin(t * 40));
        pose.Hooves[1] = (0.16f * paw, 0.16f * paw, 50 * paw);
        return pose;
    }

    static float Ease(float t, float from, float to)
    {
        t = Math.Clamp((t - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>The hind legs push off one after the other, the front legs catch the body, and then all four hooves are briefly in the air.</summary>
    static Pose Gallop(float t)
    {
        var turn = t * MathF.Tau;
        var pose = new Pose
        {
            Rise = -0.075f + 0.035f * MathF.Cos(turn - 0.88f * MathF.Tau), Pitch = 3.2f * MathF.Sin(turn - 0.15f * MathF.Tau),
            Chest = -2 * MathF.Sin(turn - 0.2f * MathF.Tau), Rump = 5 * MathF.Cos(turn - 0.95f * MathF.Tau),
            Neck = 15 + 6 * MathF.Sin(turn - 0.25f * MathF.Tau), NeckTop = 6, Head = -16 - 5 * MathF.Sin(turn - 0.3f * MathF.Tau),
            Tail = 42 + 6 * MathF.Sin(turn), TailBend = 8 + 7 * MathF.Sin(turn - 1.4f), Swish = 5 * MathF.Sin(turn),
        };
        for (var leg = 0; leg < 4; leg++) pose.Hooves[leg] = Hoof(t - beats[leg], leg < 2);
        return pose;
    }

    /// <summary>Returns the position of a hoof. On the ground, it moves backwards as fast as the animal moves forward, so it does not slide.</summary>
    static (float Ahead, float Up, float Flex) Hoof(float at, bool isFront)
    {
        at -= MathF.Floor(at);
        float way = Speed * Cycle * OnGround, front = way * (isFront ? 0.52f : 0.56f);
        if (at < OnGround)
        {
            var back = Math.Clamp(at / OnGround * 3 - 2, 0, 1);
            return (front - way * at / OnGround, 0.02f * back, 20 * back);
        }
        float s = (at - OnGround) / (1 - OnGround), s2 = s * s, s3 = s2 * s, slope = -way / OnGround * (1 - OnGround) * Wide;
        var ahead = (front - way) * (2 * s3 - 3 * s2 + 1) + front * (3 * s2 - 2 * s3) + slope * (2 * s3 - 3 * s2 + s);
        var up = 0.02f * (1 - s) + (isFront ? 0.36f : 0.28f) * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(s, 0.8f)), 1.3f);
        return (ahead, up, 20 * (1 - s) + 52 * MathF.Sin(MathF.PI * MathF.Min(1, s * 1.2f)));
    }

    Clip Make(string name, float length, bool loops, float speed, Func<float, Pose> pose)
    {
        var frames = (int)MathF.Round(length * Clip.Rate) + 1;
        var turns = new Quaternion[frames][];
        var body = new Vector3[frames];
        for (var f = 0; f < frames; f++) (turns[f], body[f]) = Solve(pose((float)f / (frames - 1)));
        return new Clip(name, (frames - 1) / Clip.Rate, loops, speed, turns, body);
    }

    /// <summary>Returns the rotation of each bone relative to its parent, and the position of the body.</summary>
    (Quaternion[] Turns, Vector3 Body) Solve(Pose pose)
    {
        var bones = skeleton.Bones;
        var turns = new Quaternion[bones.Count];
        var places = new Vector3[bones.Count];
        var set = new Quaternion?[bones.Count];
        for (var b = 0; b < bones.Count; b++)
        {
            var bone = bones[b];
            var isTop = bone.Parent < 0;
            turns[b] = isTop ? Quaternion.Identity : turns[bone.Parent];
            places[b] = isTop ? bone.At : places[bone.Parent] + Vector3.Transform(bone.At - bones[bone.Parent].At, turns[bone.Parent]);
            if (b == 0) places[b].Y += pose.Rise;
            turns[b] *= Solver.Turn(bone.Name switch
            {
                "Bip001" => new Vector3(pose.Pitch, 0, 0),
                "Chest" => new Vector3(pose.Chest, 0, 0),
                "Rump" => new Vector3(pose.Rump, 0, 0),
                "Neck_1" => new Vector3(pose.Neck, pose.Look, 0),
                "Neck_2" => new Vector3(pose.NeckTop, pose.Look, 0),
                "Head" => new Vector3(pose.Head, pose.Look, 0),
                "Tail_1" => new Vector3(pose.Tail, 0, pose.Swish),
                "Tail_2" or "Tail_3" => new Vector3(pose.TailBend, 0, pose.Swish * 0.6f),
                _ => Vector3.Zero,
            });
            var leg = Array.IndexOf(legs, bone.Name);
            if (leg >= 0) Stand(b, pose.Hooves[leg], leg < 2 ? 1 : -1);
            else if (set[b] is { } fixedTurn) turns[b] = fixedTurn;
        }
        return ([.. bones.Select((bone, b) => bone.Parent < 0 ? turns[b] : Quaternion.Normalize(Quaternion.Inverse(turns[bone.Parent]) * turns[b]))], places[0]);

        // Solves a leg of three consecutive bones so that the hoof reaches its position. The middle joint bends forwards in the front legs and
        // backwards in the hind legs.
        void Stand(int upper, (float Ahead, float Up, float Flex) hoof, int bends)
        {
            Vector3 knee = bones[upper + 1].At, foot = bones[upper + 2].At, a = knee - bones[upper].At, b = foot - knee;
            float la = new Vector2(a.Y, a.Z).Length(), lb = new Vector2(b.Y, b.Z).Length();
            var way = new Vector2(foot.Y + hoof.Up - places[upper].Y, foot.Z + hoof.Ahead - places[upper].Z);
            var reach = Math.Min(way.Length(), (la + lb) * 0.999f);
            way = Vector2.Normalize(way);
            var cos = (la * la + reach * reach - lb * lb) / (2 * la * reach);
            var joint = way * (cos * la) + new Vector2(way.Y, -way.X) * (bends * MathF.Sqrt(Math.Max(0, 1 - cos * cos)) * la);
            turns[upper] = Pitch(Angle(joint) - Angle(new Vector2(a.Y, a.Z)));
            set[upper + 1] = Pitch(Angle(way * reach - joint) - Angle(new Vector2(b.Y, b.Z)));
            set[upper + 2] = Pitch(hoof.Flex * MathF.PI / 180);
        }
    }

    static float Angle(Vector2 upAhead) => MathF.Atan2(upAhead.Y, upAhead.X);
    static Quaternion Pitch(float radians) => Quaternion.CreateFromAxisAngle(Vector3.UnitX, radians);
}
