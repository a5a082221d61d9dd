/*
 * Animates the particles, materials and transforms of effects with independent components that do
 * not call each other. Where something has to be found or measured first, OnWake or OnStart does
 * it once and keeps the result in fields. OnFrame or OnFrameEnd then applies one small step per
 * frame. A component whose lookup failed disables itself or returns early from its frame method,
 * so the frame methods rely on those fields or on their own null checks.
 */
using Engine;

// Small components that effect templates are built from.

public class ShaderFix : Component;

/// <summary>Starts each bolt at a random time in its flicker animation so that several bolts do not flicker in step.</summary>
public class LightningBolt : Component
{
    public override void OnStart()
    {
        if (Get<Renderer>().Lives(out var bolt) && bolt.OwnMaterial.Lives(out var material)) material.Set("_StartSeed", Dice.Value * 1000f);
    }
}

/// <summary>Plays particles only while they are visible.</summary>
public class AutoHideParticleSystem : Component
{
    Particles? particleSystem;
    Renderer? seen;
    bool wasVisible;

    public override void OnWake()
    {
        particleSystem = Get<Particles>();
        seen = Get<Renderer>();
        // Stopping here matches the initial false of wasVisible, so the first visible frame counts
        // as a change and starts the particles.
        if (particleSystem == null) Enabled = false;
        else particleSystem.Stop(false);
    }

    public override void OnFrame()
    {
        if (particleSystem == null || seen == null || seen.Visible == wasVisible) return;
        wasVisible = seen.Visible;
        if (wasVisible)
        {
            particleSystem.Play(false);
            return;
        }
        particleSystem.Stop(false);
        particleSystem.Clear(false);
    }
}

/// <summary>Rotates an effect with the character instead of with the bone it is attached to.</summary>
public class PositionEffect : Component
{
    Transform? m_ModelParent;

    public override void OnStart()
    {
        // Climbs from this object to the nearest one named "Model" and keeps that one's parent.
        // For Hero/Model/Hand/Effect the result is Hero. A "Model" without a parent ends in the
        // same error as no "Model" at all.
        var at = Transform;
        while (at != null && at.Object.Name != "Model") at = at.Parent;
        if (at != null) m_ModelParent = at.Parent;
        if (m_ModelParent == null) DebugLogger.LogError("model is error");
    }

    public override void OnFrame()
    {
        if (m_ModelParent != null) Transform.Rotation = m_ModelParent.Rotation;
    }
}

public class PositionFollow : Component
{
    public Transform? TargetTrans, SourceTrans;
    public Vector3 offset;
    /// <summary>
    /// Null until the first copy, so the first frame with both transforms set does not count as
    /// unchanged.
    /// </summary>
    Vector3? last;

    public override void OnFrame()
    {
        // The target is written only when the source has moved. A new offset therefore takes
        // effect with the next movement of the source.
        if (TargetTrans == null || SourceTrans == null || last == SourceTrans.Position) return;
        last = SourceTrans.Position;
        TargetTrans.Position = SourceTrans.Position + offset;
    }
}

/// <summary>Moves the end of a beam forwards by a fixed distance per frame.</summary>
public class RayObject : Component
{
    static readonly Vector3 m_dir = new(0f, 0f, 1f);

    public Transform? m_TargetTransform;
    public float m_Speed = 1f;

    public override void OnEnabled()
    {
        if (m_TargetTransform != null) m_TargetTransform.LocalPosition = Vector3.Zero;
    }

    public override void OnFrame()
    {
        // The step is not scaled by the frame time: at speed 1, 30 frames move the end 30 local
        // units. It keeps going until OnEnabled puts it back to zero.
        if (m_TargetTransform != null) m_TargetTransform.LocalPosition += m_dir * m_Speed;
    }
}

/// <summary>Drifts towards a random point that changes every second.</summary>
public class RandomGo : Component
{
    const float Radius = 60f, Speed = 0.1f;

    public Vector3 target;
    float next;

    public override void OnFrame()
    {
        next -= Clock.Delta;
        // The countdown starts at 0, so the first frame already draws a target. The point lies
        // around the world origin, not around the object.
        if (next <= 0f) (target, next) = (Dice.InSphere() * Radius, 1f);
        target.y = 0f;
        // A fraction of the remaining way, so the movement slows down near the target. A frame of
        // 0.02 s gives 0.002, which also turns the object by 0.002 of 180 degrees, or 0.36. The
        // clamp prevents overshooting after a very long frame.
        var share = Maths.Clamp01(Clock.Delta * Speed);
        Transform.Position += (target - Transform.Position) * share;
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Transform.Rotation * Quaternion.FromEuler(new Vector3(0f, 180f, 0f)), share);
    }
}

/// <summary>A tail whose segments follow with a delay.</summary>
public class CloudTail : Component
{
    public List<Transform> bones = [];
    public List<float> powers = [];
    readonly List<Vector3> lastPositions = [];

    public override void OnStart()
    {
        // Each bone needs a power at the same index. If the lists do not match, lastPositions
        // stays empty and the loop in OnFrameEnd has nothing to do.
        if (bones.Count != powers.Count || bones.Contains(null!)) Enabled = false;
        else lastPositions.AddRange(bones.Select(static bone => bone.Position));
    }

    public override void OnFrameEnd()
    {
        // The power is the weight of the previous position: 0 follows at once, 1 stays put. With
        // power 0.9, a bone now at 10 that was last at 0 is placed at 1.
        for (var i = 0; i < lastPositions.Count; i++)
            if (bones[i] != null) bones[i].Position = lastPositions[i] = bones[i].Position * (1f - powers[i]) + lastPositions[i] * powers[i];
    }
}

/// <summary>Keeps particles on the ground.</summary>
public class GroundEffect : Component
{
    public float GroundOffset;
    Particles? m_partSys;
    Particle[] m_parts = [];

    public override void OnWake()
    {
        m_partSys = Get<Particles>();
        if (m_partSys == null) Enabled = false;
        else m_parts = new Particle[m_partSys.Maximum];
    }

    public override void OnFrameEnd()
    {
        if (m_partSys == null || m_partSys.Stopped) return;
        var count = m_partSys.Get(m_parts);
        for (var i = 0; i < count; i++)
        {
            // The height lookup needs world coordinates, so locally simulated particles are
            // converted here and back again after the height is set.
            var at = m_partSys.Local ? Transform.World.Point(m_parts[i].Position) : m_parts[i].Position;
            at.y = PathFinder.GetHeight(at.x, at.z) + GroundOffset;
            m_parts[i].Position = m_partSys.Local ? Transform.ToLocal(at) : at;
        }
        m_partSys.Set(m_parts, count);
    }
}

/// <summary>Steps through the frames of a sprite sheet.</summary>
public class UVAnimation : Component
{
    public float speed = 5f;
    public int countX = 4, countY = 4;
    Material? sheet;

    public override void OnStart()
    {
        if (countX < 1 || countY < 1 || !Get<Renderer>().Lives(out var renderer)) return;
        sheet = renderer.OwnMaterial;
        if (sheet != null) sheet.MainScale = new Vector2(1f / countX, 1f / countY);
    }

    public override void OnFrame()
    {
        if (sheet == null) return;
        var frame = MathF.Floor(Clock.Now * speed);
        // The frame number is not wrapped, so the texture has to repeat. In a 4 by 4 sheet, frame
        // 5 gives x = 1.25, which repeats as column 1, and y = -4 / 4 / 4 = -0.25, one row on.
        sheet.MainOffset = new Vector2(frame / countX, -(frame - frame % countX) / countY / countX);
    }
}

/// <summary>Reveals four columns of text from right to left, then fades out.</summary>
public class PoemShow : Component
{
    /// <summary>
    /// The columns start at 0.75, 0.5, 0.25 and 0. The next step gives -0.25, which is below Done
    /// and begins the fade.
    /// </summary>
    const float Column = 0.25f, FirstColumn = 0.75f, Done = -0.1f, Gone = 0.001f, FramesPerSecond = 30f;

    public float YSpeed, FadeTime;
    public bool StartShow;
    float m_fCurX = 1f, m_fCurY = 1f;
    Material? mat;

    public override void OnStart()
    {
        if (!Get<Renderer>().Lives(out var renderer)) return;
        mat = renderer.OwnMaterial;
        m_fCurX = FirstColumn;
        if (mat != null) mat.Set("_MaskX", m_fCurX);
    }

    public override void OnFrame()
    {
        if (!StartShow || mat == null) return;
        if (m_fCurX >= Done)
        {
            // YSpeed is the share of a column revealed per frame and must be above 0 for the text
            // to advance. Below 0, the height returns to 1 and the next column begins.
            m_fCurY -= YSpeed;
            if (m_fCurY < 0f) (m_fCurY, m_fCurX) = (1f, m_fCurX - Column);
            mat.Set("_MaskX", m_fCurX);
            mat.Set("_MaskY", m_fCurY);
            return;
        }
        var tint = mat.GetColour("_TintColor");
        // The step assumes 30 frames per second: a FadeTime of 2 takes 1/60 of the alpha per
        // frame. With 0 or less, the text vanishes in one step.
        tint.a -= FadeTime > 0f ? 1f / (FadeTime * FramesPerSecond) : 1f;
        mat.Set("_TintColor", tint);
        if (tint.a < Gone) Object.Active = false;
    }
}
