namespace Engine;

/// <summary>A bone that swings after its clip has placed it: a plait, a tassel, the end of a belt. Give each bone of a chain one, from the root on.</summary>
public sealed partial class SpringBone : Component
{
    /// <summary>How far a longer frame may pull it.</summary>
    const float LongestStep = 1f / 30f;

    Vector3 tip, speed;
    Quaternion placed, turned;
    bool swings;

    /// <summary>Where the wind blows to.</summary>
    static readonly Vector3 wind = new(0.8f, 0f, 0.6f);

    /// <summary>From the bone to its end, in its own space.</summary>
    public Vector3 Along { get; set; } = new(0f, -0.15f, 0f);
    public float Stiffness { get; set; } = 60f;
    public float Damping { get; set; } = 6f;
    /// <summary>Metres a second gained downwards each second.</summary>
    public float Weight { get; set; } = 3f;
    /// <summary>How much of the swing shows.</summary>
    public float Share { get; set; } = 1f;

    public bool EnableWind { get; set; }
    /// <summary>Metres by which a gust pushes its end aside.</summary>
    public float WindTotalFactor { get; set; }

    public override void OnEnabled() => swings = false;

    public override void OnFrameEnd()
    {
        // While no clip places it anew it swings about where it was.
        if (swings && Transform.LocalRotation.Equals(turned)) Transform.LocalRotation = placed;
        placed = Transform.LocalRotation;
        var here = Transform.Position;
        var rest = Transform.ToWorld(Along);
        if (!swings) (tip, speed, swings) = (rest, default, true);
        var dt = MathF.Min(Clock.Delta, LongestStep);
        speed += ((rest + Gust - tip) * Stiffness - speed * Damping - Vector3.Up * Weight) * dt;
        tip += speed * dt;
        // It swings, but never grows longer.
        tip = here + (tip - here).Normalised * (rest - here).Length;
        var wanted = Vector3.Lerp(rest, tip, Share) - here;
        Transform.Rotation = Quaternion.FromTo(rest - here, wanted) * Transform.Rotation;
        turned = Transform.LocalRotation;
    }

    /// <summary>No two ends flutter alike.</summary>
    Vector3 Gust => EnableWind && WindTotalFactor > 0f ? wind * (WindTotalFactor * (1f + 0.4f * MathF.Sin(Clock.Now * 9f + tip.x * 20f))) : Vector3.Zero;
}

/// <summary>Cloth that hangs on the bones below it. It comes to rest, and to life again, within a moment.</summary>
public sealed partial class Cloth : Component
{
    float wanted = 1f, seconds = 0.5f, share = 1f;

    public void Fade(bool on, float time = 0.5f) => (wanted, seconds) = (on ? 1f : 0f, MathF.Max(time, 0.001f));

    public override void OnFrame()
    {
        if (share == wanted) return;
        share = wanted > share ? MathF.Min(wanted, share + Clock.Delta / seconds) : MathF.Max(wanted, share - Clock.Delta / seconds);
        foreach (var bone in Object.GetAllInTree<SpringBone>()) bone.Share = share;
    }
}
