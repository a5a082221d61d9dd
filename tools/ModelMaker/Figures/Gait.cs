using System.Numerics;

namespace ModelMaker;

/// <summary>A walk or run cycle. While a foot is on the ground, it moves backwards as fast as the character moves forward, so it does not slide.</summary>
public sealed record Gait
{
    public required float Speed { get; init; }
    /// <summary>The time for two steps, in seconds.</summary>
    public required float Cycle { get; init; }
    /// <summary>The fraction of the cycle during which a foot is on the ground.</summary>
    public required float Ground { get; init; }
    /// <summary>The fraction of a foot's time on the ground during which it is in front of the body.</summary>
    public float Ahead { get; init; } = 0.42f;
    public float Lift { get; init; } = 0.14f;
    public float Bob { get; init; } = 0.03f;
    public float Crouch { get; init; } = 0.03f;
    public float Lean { get; init; } = 4;
    public float Sway { get; init; } = 5;
    public float ArmSwing { get; init; } = 0.35f;
    public float ArmBend { get; init; } = 0.1f;
    public float HeelKick { get; init; } = 20;
    public float Apart { get; init; } = -0.03f;

    /// <summary>Returns the pose at a point in the cycle.</summary>
    /// <param name="at">The time in the cycle, from 0 to 1.</param>
    public Pose At(float at, Pose stand, float legLength, float footLength)
    {
        var turn = at * MathF.Tau;
        var pose = new Pose(stand);
        (var right, var rightTurn) = Foot(at, legLength, footLength);
        (var left, var leftTurn) = Foot(at + 0.5f, legLength, footLength);
        pose[Part.FootR] = right;
        pose[Part.FootL] = left;
        pose[Part.FootTurnR] = rightTurn;
        pose[Part.FootTurnL] = leftTurn;
        pose[Part.KneeR] = pose[Part.KneeL] = new Vector3(0.08f, 0, 0);
        // The body is lowest while a foot supports it, and highest in between.
        var carry = MathF.Cos(2 * (turn - Ground * MathF.PI));
        var swing = MathF.Cos(turn - 0.1f);       // 1 while the right foot is in front.
        pose[Part.Hips] = new Vector3(0.012f * MathF.Sin(turn), Height(at, legLength, footLength), 0);
        pose[Part.HipsTurn] = new Vector3(Lean * 0.5f, -Sway * 0.6f * swing, 1.6f * MathF.Sin(turn));
        pose[Part.Waist] = new Vector3(Lean * 0.6f, Sway * 0.6f * swing, -1.2f * MathF.Sin(turn));
        pose[Part.Chest] = new Vector3(Lean * 0.4f + carry * 1.5f, Sway * 1.1f * swing, 0);
        pose[Part.Head] = new Vector3(-Lean * 1.2f - carry * 1.2f, -Sway * swing, 0);
        pose[Part.HandR] += new Vector3(0, ArmBend + 0.06f * MathF.Max(0, -swing), -ArmSwing * swing + ArmBend * 0.5f);
        pose[Part.HandL] += new Vector3(0, ArmBend + 0.06f * MathF.Max(0, swing), ArmSwing * swing + ArmBend * 0.5f);
        return pose;
    }

    /// <summary>Returns the height of the pelvis. It is smoothed, and limited so that both feet can reach the ground.</summary>
    float Height(float at, float leg, float footLength)
    {
        const int around = 3;
        int[] near = [.. Enumerable.Range(-around, 2 * around + 1)];
        return near.Average(i => near.Min(j => Highest(at + (i + j) * 0.025f)));

        float Highest(float time) => Math.Min(-Crouch - Bob * MathF.Cos(2 * (time * MathF.Tau - Ground * MathF.PI)),
            Math.Min(Reaching(Foot(time, leg, footLength).Shift), Reaching(Foot(time + 0.5f, leg, footLength).Shift)));
        static float Reaching(Vector3 foot) => MathF.Sqrt(Math.Max(0.97f - foot.Z * foot.Z, 0)) - 1 + foot.Y;
    }

    (Vector3 Shift, Vector3 Turn) Foot(float at, float leg, float length)
    {
        at -= MathF.Floor(at);
        float way = Speed * Cycle * Ground / leg, front = way * Ahead, back = way - front;     // How far a foot moves backwards relative to the body while it is on the ground. 1 is the length of the leg.
        if (at < Ground)
        {
            float t = at / Ground, off = Math.Clamp((t - 0.55f) / 0.45f, 0, 1), heel = 42 * off * off,
                strike = -14 * Math.Clamp(1 - t * 5, 0, 1);
            var rad = heel * MathF.PI / 180;
            return (new Vector3(Apart, MathF.Sin(rad) * length / leg, front - way * t + (1 - MathF.Cos(rad)) * length / leg),
                new Vector3(heel + strike, 3, heel));
        }
        float s = (at - Ground) / (1 - Ground), s2 = s * s, s3 = s2 * s;
        var slope = -way / Ground * (1 - Ground) * 0.55f;
        var ahead = -back * (2 * s3 - 3 * s2 + 1) + front * (3 * s2 - 2 * s3) + slope * (2 * s3 - 3 * s2 + s);
        var start = MathF.Sin(42 * MathF.PI / 180) * length / leg;
        var up = start * (1 - s) * (1 - s) + Lift * MathF.Sin(MathF.PI * MathF.Pow(s, 0.8f));
        var pitch = float.Lerp(42, -14, s * s * (3 - 2 * s)) + HeelKick * MathF.Sin(MathF.PI * MathF.Min(1, s * 1.5f));
        return (new Vector3(Apart, up, ahead), new Vector3(pitch, 3, 42 * Math.Max(0, 1 - s * 4)));
    }
}
