using System.Numerics;

namespace ModelMaker;

/// <summary>
/// The animatable values of a pose. Left and right use the same numbers, because x points away from the body on both sides. Y points up and z
/// forward. Rotations are pitch (positive bends forward), yaw and roll in degrees.
/// </summary>
public enum Part
{
    /// <summary>The offset of the pelvis, relative to the length of the leg.</summary>
    Hips, HipsTurn, Waist, Chest, Neck, Head,
    /// <summary>The position of the wrist relative to the shoulder, rotated with the chest. 1 is the length of the outstretched arm.</summary>
    HandL, HandR,
    /// <summary>The direction in which the elbow points.</summary>
    ElbowL, ElbowR,
    /// <summary>The direction of the weapon, or of the thumb if the hand is empty, rotated with the chest.</summary>
    GripL, GripR,
    /// <summary>The offset of the ankle from its rest position, relative to the length of the leg.</summary>
    FootL, FootR,
    /// <summary>The pitch (toes down) and yaw (outwards) of the foot, and how far the toes bend up.</summary>
    FootTurnL, FootTurnR,
    KneeL, KneeR,
    /// <summary>The rotation of the shoulders in degrees: x forward, y up.</summary>
    ClavicleL, ClavicleR,
    /// <summary>The rotation of the whole character.</summary>
    Whole,
}

public sealed class Pose
{
    static readonly int Count = Enum.GetValues<Part>().Length;
    readonly Vector3[] values = new Vector3[Count];

    public Pose(Pose? from = null) => from?.values.CopyTo(values, 0);

    public Vector3 this[Part part]
    {
        get => values[(int)part];
        set => values[(int)part] = value;
    }

    public (float X, float Y, float Z) HandR { set => this[Part.HandR] = V(value); }
    public (float X, float Y, float Z) HandL { set => this[Part.HandL] = V(value); }
    public (float X, float Y, float Z) GripR { set => this[Part.GripR] = V(value); }
    public (float X, float Y, float Z) GripL { set => this[Part.GripL] = V(value); }
    public (float X, float Y, float Z) ElbowR { set => this[Part.ElbowR] = V(value); }
    public (float X, float Y, float Z) ElbowL { set => this[Part.ElbowL] = V(value); }
    public (float X, float Y, float Z) Hips { set => this[Part.Hips] = V(value); }
    public (float X, float Y, float Z) HipsTurn { set => this[Part.HipsTurn] = V(value); }
    public (float X, float Y, float Z) Waist { set => this[Part.Waist] = V(value); }
    public (float X, float Y, float Z) Chest { set => this[Part.Chest] = V(value); }
    public (float X, float Y, float Z) Neck { set => this[Part.Neck] = V(value); }
    public (float X, float Y, float Z) Head { set => this[Part.Head] = V(value); }
    public (float X, float Y, float Z) FootR { set => this[Part.FootR] = V(value); }
    public (float X, float Y, float Z) FootL { set => this[Part.FootL] = V(value); }
    public (float X, float Y, float Z) FootTurnR { set => this[Part.FootTurnR] = V(value); }
    public (float X, float Y, float Z) FootTurnL { set => this[Part.FootTurnL] = V(value); }
    public (float X, float Y, float Z) KneeR { set => this[Part.KneeR] = V(value); }
    public (float X, float Y, float Z) KneeL { set => this[Part.KneeL] = V(value); }
    public (float X, float Y, float Z) ClavicleR { set => this[Part.ClavicleR] = V(value); }
    public (float X, float Y, float Z) ClavicleL { set => this[Part.ClavicleL] = V(value); }

    public (float X, float Y, float Z) Whole { set => this[Part.Whole] = V(value); }

    static Vector3 V((float X, float Y, float Z) v) => new(v.X, v.Y, v.Z);

    /// <summary>Interpolates smoothly between key poses without overshooting them.</summary>
    public static Pose Between(IReadOnlyList<(float Time, Pose Pose)> keys, float time, bool loops)
    {
        var n = keys.Count;
        var i = 0;
        while (i < n - 2 && keys[i + 1].Time <= time) i++;
        float t0 = keys[i].Time, t1 = keys[i + 1].Time, t = Math.Clamp((time - t0) / (t1 - t0), 0, 1);
        var made = new Pose();
        for (var part = 0; part < Count; part++)
        {
            Vector3 from = keys[i].Pose.values[part], to = keys[i + 1].Pose.values[part];
            Vector3 start = Slope(i, part) * (t1 - t0), end = Slope(i + 1, part) * (t1 - t0);
            float t2 = t * t, t3 = t2 * t;
            made.values[part] = from * (2 * t3 - 3 * t2 + 1) + start * (t3 - 2 * t2 + t) + to * (3 * t2 - 2 * t3) + end * (t3 - t2);
        }
        return made;

        Vector3 Slope(int key, int part)
        {
            if (!loops && (key == 0 || key == n - 1)) return Vector3.Zero;
            int before = key == 0 ? n - 2 : key - 1, after = key == n - 1 ? 1 : key + 1;
            var left = key == 0 ? keys[n - 1].Time - keys[n - 2].Time : keys[key].Time - keys[before].Time;
            var right = key == n - 1 ? keys[1].Time - keys[0].Time : keys[after].Time - keys[key].Time;
            Vector3 a = (keys[key].Pose.values[part] - keys[before].Pose.values[part]) / left,
                b = (keys[after].Pose.values[part] - keys[key].Pose.values[part]) / right;
            return new Vector3(Flat(a.X, b.X), Flat(a.Y, b.Y), Flat(a.Z, b.Z));
        }
        static float Flat(float a, float b) => a * b <= 0 ? 0 : 2 * a * b / (a + b);
    }
}

/// <summary>Calculates the rotation of every bone from a pose, with inverse kinematics for arms and legs.</summary>
public sealed class Solver(Skeleton skeleton)
{
    readonly int count = skeleton.Bones.Count;
    readonly float leg = Vector3.Distance(At(skeleton, "Thigh_R"), At(skeleton, "Calf_R")) + Vector3.Distance(At(skeleton,
        "Calf_R"), At(skeleton, "Foot_R"));
    readonly float arm = Vector3.Distance(At(skeleton, "UpperArm_R"), At(skeleton, "Forearm_R")) + Vector3.Distance(At(skeleton,
        "Forearm_R"), At(skeleton, "Hand_R"));

    public float Leg => leg;

    /// <summary>Returns the rotation of each bone relative to the rest pose, in the character's space, and its resulting position.</summary>
    public (Quaternion[] Turns, Vector3[] Places) Solve(Pose pose)
    {
        var turns = new Quaternion[count];
        var places = new Vector3[count];
        var hips = skeleton["Bip001"];
        for (var b = 0; b < count; b++)
        {
            var bone = skeleton.Bones[b];
            turns[b] = bone.Parent < 0 ? Quaternion.Identity : turns[bone.Parent];
            places[b] = bone.Parent < 0 ? bone.At : places[bone.Parent] + Vector3.Transform(bone.At - skeleton.Bones[bone.Parent].At,
                turns[bone.Parent]);
            if (b == hips)
            {
                turns[b] = Turn(pose[Part.HipsTurn]);
                places[b] = bone.At + pose[Part.Hips] * leg;
            }
            else switch (bone.Name)
                {
                    case "Spine": turns[b] *= Turn(pose[Part.Waist]); break;
                    case "Chest": turns[b] *= Turn(pose[Part.Chest]); break;
                    case "Neck": turns[b] *= Turn(pose[Part.Neck]); break;
                    case "Head": turns[b] *= Turn(pose[Part.Head]); break;
                    case "Clavicle_L": turns[b] *= Shrug(pose[Part.ClavicleL], -1); break;
                    case "Clavicle_R": turns[b] *= Shrug(pose[Part.ClavicleR], 1); break;
                    case "UpperArm_L": Reach(b, -1, pose[Part.HandL], pose[Part.ElbowL], pose[Part.GripL]); break;
                    case "UpperArm_R": Reach(b, 1, pose[Part.HandR], pose[Part.ElbowR], pose[Part.GripR]); break;
                    case "Cape_L": Cover(b, "UpperArm_L"); break;
                    case "Cape_R": Cover(b, "UpperArm_R"); break;
                    case "Thigh_L": Stand(b, -1, pose[Part.FootL], pose[Part.FootTurnL], pose[Part.KneeL]); break;
                    case "Thigh_R": Stand(b, 1, pose[Part.FootR], pose[Part.FootTurnR], pose[Part.KneeR]); break;
                    default:
                        if (set[b] is { } fixedTurn) turns[b] = fixedTurn;
                        break;
                }
        }
        if (pose[Part.Whole] != Vector3.Zero)
        {
            var whole = Turn(pose[Part.Whole]);
            for (var b = 0; b < count; b++) (turns[b], places[b]) = (whole * turns[b], Vector3.Transform(places[b], whole));
        }
        return (turns, places);

        void Reach(int upper, int side, Vector3 hand, Vector3 elbow, Vector3 grip)
        {
            var chest = turns[skeleton["Chest"]];
            var target = places[upper] + Vector3.Transform(Side(hand, side) * arm, chest);
            int fore = upper + 1, wrist = upper + 2;
            Limb(upper, fore, wrist, target, Vector3.Transform(Side(elbow, side), chest), places[upper], out turns[upper],
                out var lower);
            // To point the weapon in the right direction, first twist the forearm, then bend the wrist to make up the rest.
            var way = Vector3.Transform(Side(grip, side), chest);
            var along = Vector3.Normalize(Vector3.Transform(skeleton.Bones[wrist].At - skeleton.Bones[fore].At, lower));
            Vector3 thumb = Vector3.Transform(Vector3.UnitZ, lower), flat = way - along * Vector3.Dot(way, along);
            var twist = flat.Length() < 0.05f ? Quaternion.Identity : FromTo(thumb, Vector3.Normalize(flat), along);
            set[fore] = Quaternion.Slerp(Quaternion.Identity, twist, 0.5f) * lower;
            var straight = twist * lower;
            set[wrist] = Limited(Vector3.Transform(Vector3.UnitZ, straight), Vector3.Normalize(way), 65) * straight;
        }

        // A cape follows the arm below it, but less so the higher the arm is raised. Otherwise it would turn inside out.
        void Cover(int cape, string arm)
        {
            int upper = skeleton[arm];
            var raised = Quaternion.Inverse(turns[cape]) * turns[upper];
            var way = Vector3.Transform(Vector3.Normalize(skeleton.Bones[upper + 1].At - skeleton.Bones[upper].At), raised);
            turns[cape] *= Quaternion.Slerp(Quaternion.Identity, raised, Math.Clamp(0.6f - way.Y, 0, 1));
        }

        void Stand(int thigh, int side, Vector3 foot, Vector3 turn, Vector3 knee)
        {
            int calf = thigh + 1, ankle = thigh + 2, toe = thigh + 3;
            var target = skeleton.Bones[ankle].At + Side(foot, side) * leg;
            var ahead = Vector3.Transform(Vector3.UnitZ + Side(knee, side), Quaternion.Slerp(Quaternion.Identity, turns[hips], 0.6f));
            Limb(thigh, calf, ankle, target, ahead, places[thigh], out turns[thigh], out var lower);
            set[calf] = lower;
            set[ankle] = Turn(new Vector3(turn.X, turn.Y * side, 0));
            set[toe] = set[ankle]!.Value * Turn(new Vector3(-turn.Z, 0, 0));
        }
    }

    readonly Quaternion?[] set = new Quaternion?[skeleton.Bones.Count];

    /// <summary>Solves a limb of two bones that reaches for a target.</summary>
    /// <param name="hint">The direction in which the joint between the bones points.</param>
    void Limb(int upper, int lower, int end, Vector3 target, Vector3 hint, Vector3 from, out Quaternion upperTurn,
        out Quaternion lowerTurn)
    {
        Vector3 a = skeleton.Bones[lower].At - skeleton.Bones[upper].At, b = skeleton.Bones[end].At - skeleton.Bones[lower].At;
        float la = a.Length(), lb = b.Length();
        var way = target - from;
        var reach = Math.Clamp(way.Length(), MathF.Abs(la - lb) + 0.01f, (la + lb) * 0.998f);
        way = Vector3.Normalize(way);
        var bend = hint - way * Vector3.Dot(hint, way);
        bend = bend.Length() < 1e-4f ? Vector3.UnitZ : Vector3.Normalize(bend);
        var cos = (la * la + reach * reach - lb * lb) / (2 * la * reach);
        var joint = way * (cos * la) + bend * (MathF.Sqrt(Math.Max(0, 1 - cos * cos)) * la);
        var hinge = Vector3.Normalize(Vector3.Cross(way, bend));
        var isArm = skeleton.Bones[upper].Name.StartsWith("Upper", StringComparison.Ordinal);     // Elbows bend backwards, knees forwards.
        Vector3 restWay = Vector3.Normalize(a), restHinge = Vector3.Normalize(Vector3.Cross(restWay,
            isArm ? -Vector3.UnitZ : Vector3.UnitZ));
        upperTurn = Frame(restWay, restHinge, Vector3.Normalize(joint), hinge);
        lowerTurn = Frame(Vector3.Normalize(b), restHinge, Vector3.Normalize(way * reach - joint), hinge);
    }

    static Quaternion Frame(Vector3 fromWay, Vector3 fromHinge, Vector3 toWay, Vector3 toHinge)
    {
        static Matrix4x4 Axes(Vector3 x, Vector3 hinge)
        {
            Vector3 z = Vector3.Normalize(Vector3.Cross(x, hinge)), y = Vector3.Cross(z, x);
            return new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1);
        }
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(Matrix4x4.Transpose(Axes(fromWay, fromHinge)) * Axes(toWay,
            toHinge)));
    }

    public static Quaternion FromTo(Vector3 from, Vector3 to, Vector3 axisIfOpposite)
    {
        var dot = Vector3.Dot(from, to);
        if (dot < -0.9999f) return Quaternion.CreateFromAxisAngle(Vector3.Normalize(axisIfOpposite), MathF.PI);
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + dot));
    }

    static Quaternion Limited(Vector3 from, Vector3 to, float degrees)
    {
        var full = FromTo(from, to, Vector3.UnitX);
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(from, to), -1, 1)) * 180 / MathF.PI;
        return angle <= degrees ? full : Quaternion.Slerp(Quaternion.Identity, full, degrees / angle);
    }

    static Vector3 Side(Vector3 v, int side) => v with { X = v.X * side };

    static Quaternion Shrug(Vector3 v, int side) => Turn(new Vector3(0, -v.X * side, v.Y * side));

    public static Quaternion Turn(Vector3 degrees)
    {
        var r = degrees * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(r.Y, r.X, r.Z);
    }

    static Vector3 At(Skeleton s, string name) => s.Bones[s[name]].At;
}
