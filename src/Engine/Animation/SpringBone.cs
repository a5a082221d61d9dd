namespace Engine;

/// <summary>
/// A bone that swings, for example in a plait, a tassel or the end of a belt. It moves after the clips have been applied. In a chain, add one to each
/// bone, starting at the root.
/// </summary>
public sealed partial class SpringBone : Component
{
    /// <summary>The longest simulated time step in seconds. Longer frames would make the bone overshoot.</summary>
    const float LongestStep = 1f / 30f;

    Vector3 tip, speed;
    Quaternion placed, turned;
    bool swings;

    static readonly Vector3 wind = new(0.8f, 0f, 0.6f);

    /// <summary>Gets or sets the vector from the bone to its end, in the bone's space.</summary>
    public Vector3 Along { get; set; } = new(0f, -0.15f, 0f);
    public float Stiffness { get; set; } = 60f;
    public float Damping { get; set; } = 6f;
    /// <summary>The downward acceleration in m/s².</summary>
    public float Weight { get; set; } = 3f;
    /// <summary>How much of the swing is visible, from 0 to 1.</summary>
    public float Share { get; set; } = 1f;

    public bool EnableWind { get; set; }
    /// <summary>How far the wind pushes the end of the bone, in metres. Gusts vary this by up to 40%.</summary>
    public float WindTotalFactor { get; set; }

    public override void OnEnabled() => swings = false;

    public override void OnFrameEnd()
    {
        // If no clip has moved the bone since the last frame, remove the last swing before adding the next.
        if (swings && Transform.LocalRotation.Equals(turned)) Transform.LocalRotation = placed;
        placed = Transform.LocalRotation;
        var here = Transform.Position;
        var rest = Transform.ToWorld(Along);
        if (!swings) (tip, speed, swings) = (rest, default, true);
        var dt = MathF.Min(Clock.Delta, LongestStep);
        speed += ((rest + Gust - tip) * Stiffness - speed * Damping - Vector3.Up * Weight) * dt;
        tip += speed * dt;
        // Keep the length of the bone constant.
        tip = here + (tip - here).Normalised * (rest - here).Length;
        var wanted = Vector3.Lerp(rest, tip, Share) - here;
        Transform.Rotation = Quaternion.FromTo(rest - here, wanted) * Transform.Rotation;
        turned = Transform.LocalRotation;
    }

    /// <summary>The wind depends on the position so that neighbouring bones do not move in step.</summary>
    Vector3 Gust => EnableWind && WindTotalFactor > 0f ? wind * (WindTotalFactor * (1f + 0.4f * MathF.Sin(Clock.Now * 9f + tip.x * 20f))) : Vector3.Zero;
}

/// <summary>Controls a piece of cloth, which consists of the spring bones on this object and below it. Their swing can be faded in and out.</summary>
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
