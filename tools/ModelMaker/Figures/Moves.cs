using System.Numerics;

namespace ModelMaker;

/// <summary>Creates the animation clips of a character from key poses.</summary>
/// <param name="back">The height of the central axis of the mount's body, for riders. 0 for everyone else.</param>
public sealed class Moves(Skeleton skeleton, Pose stand, float back = 0)
{
    readonly Solver solver = new(skeleton);
    readonly Cloth cloth = new(skeleton, back);
    readonly float footLength = Vector3.Distance(skeleton.Bones[skeleton["Foot_R"]].At, skeleton.Bones[skeleton["Toe_R"]].At);

    public Clip Walk(string name, Gait gait)
    {
        // A clip contains a whole number of frames. Adjust the length of the cycle to match, or the feet would slide.
        gait = gait with { Cycle = MathF.Round(gait.Cycle * Clip.Rate) / Clip.Rate };
        return Make(name, gait.Cycle, true, gait.Speed, t => gait.At(t / gait.Cycle, stand, solver.Leg, footLength)) with
        {
            Events = [(0.02f, "OnAnimationEvent", 0), (gait.Cycle / 2 + 0.02f, "OnAnimationEvent", 0)],     // Fires whenever a foot touches the ground.
        };
    }

    /// <summary>Creates a clip from key poses, with times in seconds.</summary>
    public Clip Keys(string name, bool loops, params (float Time, Pose Pose)[] keys) =>
        Make(name, keys[^1].Time, loops, 0, t => Pose.Between(keys, t, loops));

    public Clip Make(string name, float length, bool loops, float speed, Func<float, Pose> pose)
    {
        var frames = (int)MathF.Round(length * Clip.Rate) + 1;
        var solved = new (Quaternion[] Turns, Vector3[] Places)[frames];
        for (var f = 0; f < frames; f++) solved[f] = solver.Solve(pose(length * f / (frames - 1)));
        cloth.Bake(solved, loops, speed);
        return new Clip(name, length, loops, speed, [.. solved.Select(Local)], [.. solved.Select(f => f.Places[0])]);
    }

    Quaternion[] Local((Quaternion[] Turns, Vector3[] Places) frame) =>
        [.. skeleton.Bones.Select((bone, b) => bone.Turn != Quaternion.Identity ? bone.Turn
            : bone.Parent < 0 ? frame.Turns[b]
            : Quaternion.Normalize(Quaternion.Inverse(frame.Turns[bone.Parent]) * frame.Turns[b]))];
}
