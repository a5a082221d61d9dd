using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>
/// A bone. In the rest pose, bones are aligned with the world axes, so a pose consists only of rotations. Only attachment points have a rotation of
/// their own.
/// </summary>
public sealed record Bone(string Name, int Parent, Vector3 At, Quaternion Turn);

/// <summary>A chain of bones for hanging cloth or hair, animated by a simulation.</summary>
/// <param name="Stiff">How well the chain keeps its shape, from 0 to 1.</param>
public sealed record Chain(int[] Bones, Vector3 Tip, float Stiff, float Drag, bool AroundLegs);

public sealed class Skeleton
{
    public List<Bone> Bones { get; } = [];
    public List<Chain> Chains { get; } = [];
    /// <summary>Components that the game adds to bones, in the format of templates.</summary>
    public Dictionary<string, JsonArray> Components { get; } = [];

    public int this[string name] => Bones.FindIndex(b => b.Name == name) is >= 0 and var i ? i : throw new KeyNotFoundException($"There is no bone {name}.");

    public int Add(string name, string? parent, Vector3 at, Quaternion? turn = null)
    {
        Bones.Add(new Bone(name, parent == null ? -1 : this[parent], at, turn ?? Quaternion.Identity));
        return Bones.Count - 1;
    }

    /// <summary>Adds a chain with a bone at every point except the last, which marks the end of the chain.</summary>
    public int[] Hang(string name, string parent, float stiff, float drag, bool aroundLegs, params Vector3[] points)
    {
        var bones = new int[points.Length - 1];
        for (var i = 0; i < bones.Length; i++)
            bones[i] = Add($"{name}_{i + 1}", i == 0 ? parent : $"{name}_{i}", points[i]);
        Chains.Add(new Chain(bones, points[^1], stiff, drag, aroundLegs));
        return bones;
    }

    /// <summary>
    /// Makes a chain swing in the game, in addition to the motion in its clips. It then reacts to the wind, and to the character turning or stopping.
    /// </summary>
    public void Swing(string name)
    {
        var chain = Chains.Single(c => Bones[c.Bones[0]].Name == name + "_1");
        for (var i = 0; i < chain.Bones.Length; i++)
        {
            var bone = Bones[chain.Bones[i]];
            var along = (i + 1 < chain.Bones.Length ? Bones[chain.Bones[i + 1]].At : chain.Tip) - bone.At;
            Components[bone.Name] = [new JsonObject { ["type"] = "SpringBone", ["along"] = new JsonArray(along.X, along.Y, along.Z) }];
        }
        Components[name + "_1"].Add("ClothInterface");
        Components[name + "_1"].Add("DynamicBoneWindController");
    }

    /// <summary>Returns the same bone on the other side of the body, or the bone itself if it is in the middle.</summary>
    public int Mirrored(int bone)
    {
        var name = Bones[bone].Name;
        var other = name.Contains("_L") ? name.Replace("_L", "_R") : name.Replace("_R", "_L");
        var found = Bones.FindIndex(b => b.Name == other);
        return found < 0 ? bone : found;
    }
}

/// <summary>The proportions of a body. Lengths are in metres. Positions of limbs are those of the right side, and are mirrored for the left side.</summary>
public sealed record Build
{
    public static readonly Build Woman = new();
    public static readonly Build Man = new()
    {
        Hip = new(0.092f, 0.925f, 0), Knee = new(0.100f, 0.505f, 0.012f), Ankle = new(0.104f, 0.09f, -0.012f),
        Toe = new(0.110f, 0.027f, 0.115f), Pelvis = 1.0f, Waist = 1.11f, Chest = 1.26f, Neck = 1.50f, Head = 1.575f,
        Collar = new(0.04f, 1.455f, 0), Shoulder = new(0.178f, 1.435f, -0.006f), UpperArm = 0.275f, Forearm = 0.25f, ArmSpread = 36,
        Top = 1.85f,
    };

    public Vector3 Hip { get; init; } = new(0.085f, 0.86f, 0);
    public Vector3 Knee { get; init; } = new(0.088f, 0.47f, 0.012f);
    public Vector3 Ankle { get; init; } = new(0.09f, 0.085f, -0.012f);
    public Vector3 Toe { get; init; } = new(0.095f, 0.025f, 0.105f);
    public float Pelvis { get; init; } = 0.93f;
    public float Waist { get; init; } = 1.04f;
    public float Chest { get; init; } = 1.17f;
    public float Neck { get; init; } = 1.385f;
    public float Head { get; init; } = 1.455f;
    public Vector3 Collar { get; init; } = new(0.035f, 1.345f, 0);
    public Vector3 Shoulder { get; init; } = new(0.138f, 1.325f, -0.005f);
    public float UpperArm { get; init; } = 0.245f;
    public float Forearm { get; init; } = 0.225f;
    /// <summary>The angle between the arms and the body in the rest pose, in degrees.</summary>
    public float ArmSpread { get; init; } = 34;
    public float Top { get; init; } = 1.72f;
    public float Hunch { get; init; }

    public Vector3 ArmWay => new(MathF.Sin(ArmSpread * MathF.PI / 180), -MathF.Cos(ArmSpread * MathF.PI / 180), 0);
    public Vector3 Elbow => Shoulder + ArmWay * UpperArm;
    public Vector3 Wrist => Elbow + ArmWay * Forearm;
    /// <summary>The point where the bent fingers close around a grip.</summary>
    public Vector3 Palm => Wrist + ArmWay * 0.080f + new Vector3(ArmWay.Y, -ArmWay.X, 0) * 0.028f;

    /// <summary>Creates the skeleton. All people have the same bones and differ only in their proportions.</summary>
    public Skeleton Skeleton()
    {
        var s = new Skeleton();
        s.Add("Bip001", null, new Vector3(0, Pelvis, 0));
        s.Add("Spine", "Bip001", new Vector3(0, Waist, Hunch * 0.15f));
        s.Add("Chest", "Spine", new Vector3(0, Chest, Hunch * 0.3f));
        s.Add("Neck", "Chest", new Vector3(0, Neck, -0.012f + Hunch));
        s.Add("Head", "Neck", new Vector3(0, Head, 0.005f + Hunch));
        foreach (var side in new[] { "L", "R" })
        {
            Vector3 S(Vector3 p) => side == "R" ? p : p with { X = -p.X };
            s.Add("Clavicle_" + side, "Chest", S(Collar));
            s.Add("UpperArm_" + side, "Clavicle_" + side, S(Shoulder));
            s.Add("Forearm_" + side, "UpperArm_" + side, S(Elbow));
            s.Add("Hand_" + side, "Forearm_" + side, S(Wrist));
            s.Add("Thigh_" + side, "Bip001", S(Hip));
            s.Add("Calf_" + side, "Thigh_" + side, S(Knee));
            s.Add("Foot_" + side, "Calf_" + side, S(Ankle));
            s.Add("Toe_" + side, "Foot_" + side, S(Toe));
            // Objects in the hand point along the y axis of their attachment point, which faces forward when the arm hangs down.
            s.Add("Weapon_" + side, "Hand_" + side, S(Palm), Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2));
        }
        // The attachment points of damage numbers and effects are not part of the bone hierarchy, so animations do not move them.
        s.Add("DamagePos", null, new Vector3(0, Top + 0.25f, 0));
        s.Add("HitPos", null, new Vector3(0, Chest, 0.05f));
        s.Add("SkillEffectPos0", null, new Vector3(0, Top + 0.2f, 0));
        s.Add("SkillEffectPos2", null, Vector3.Zero);
        return s;
    }
}
