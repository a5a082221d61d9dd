using Engine;

namespace WidgetKit;

/// <summary>Moves an object to a position, slowing down as it gets closer. If the object is a panel, its clip region stays in place.</summary>
public sealed class Spring : Component
{
    Panel? panel;
    ScrollArea? area;

    public Vector3 target;
    public float strength = 10f;
    public Action? onFinished;

    public static Spring Begin(SceneObject o, Vector3 to, float strength)
    {
        var spring = o.Get<Spring>();
        if (spring == null) spring = o.Add<Spring>();
        spring.target = to;
        spring.strength = strength;
        spring.onFinished = null;
        spring.Enabled = true;
        return spring;
    }

    public static void Stop(SceneObject o)
    {
        var spring = o.Get<Spring>();
        if (spring != null) spring.Enabled = false;
    }

    /// <summary>
    /// Returns the distance covered in the given time while the velocity decreases, and updates the velocity. Velocities are in units per sixtieth of
    /// a second.
    /// </summary>
    public static Vector3 Dampen(ref Vector3 velocity, float strength, float seconds)
    {
        if (strength <= 0f) return velocity * (seconds * 60f);
        var left = MathF.Exp(-strength * MathF.Min(seconds, 1f));
        var way = velocity * ((1f - left) * 60f / strength);
        velocity *= left;
        return way;
    }

    /// <summary>Returns the share of the remaining distance to cover in the given time.</summary>
    public static float Share(float strength, float seconds) => 1f - MathF.Exp(-strength * MathF.Min(seconds, 1f));

    public override void OnStart()
    {
        panel = Get<Panel>();
        area = Get<ScrollArea>();
    }

    public override void OnFrame()
    {
        var before = Transform.LocalPosition;
        var after = before + (target - before) * Share(strength, Clock.UnscaledDelta);
        var arrived = (after - target).LengthSquared < 0.01f;
        if (arrived) after = target;
        Transform.LocalPosition = after;
        if (panel != null) panel.ClipOffset -= (Vector2)(after - before);
        if (area != null) area.UpdateBars();
        if (!arrived) return;
        Enabled = false;
        var finished = onFinished;
        onFinished = null;
        finished?.Invoke();
    }
}
