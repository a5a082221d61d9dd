/*
 * Two timeline events change the scene's lighting and put it back afterwards. Trigger records the
 * present state before changing anything, and End restores from that record and clears it; Stop
 * and OnDestroyed go through End as well. SetTime handles jumps on the timeline: from FireTime up
 * to, but not including, the end it applies the effect, and elsewhere it undoes it. Both events
 * can be triggered or ended repeatedly, since a record that is already present, or absent, turns
 * the call into a no-op for the scene's saved state.
 */
using Engine;

/// <summary>Tints the sun, the sky and the fog for its duration, for example to make it night. Materials that glow keep their colour.</summary>
public class SceneLightEvent : GlobalAction
{
    const string Sun = "mainlight";

    static readonly int skyTint = Shader.PropertyId("_Color");

    /// <summary>
    /// Multiplied with the recorded colours, so white changes nothing.
    /// </summary>
    public Colour tint = Colour.White;

    /// <summary>The time in seconds until the tint reaches its full strength.</summary>
    public float transitionTime;

    Light? sun;
    Material? sky;
    /// <summary>
    /// The colours before the tint. Each update multiplies these and not the current ones,
    /// otherwise the tint would build up frame by frame.
    /// </summary>
    Colour sunColour, skyColour, ambient, ground, fog;
    bool isTinted;

    public override void Trigger()
    {
        // A second recording would store the tinted colours as the ones to restore.
        if (isTinted) return;
        sun = SceneObject.Find(Sun).Lives(out var found) ? found.Get<Light>() : null;
        // A sky material without this colour property is left out, and Apply then skips it.
        sky = RenderSettings.Sky.Lives(out var above) && above.Has(skyTint) ? above : null;
        if (sun != null) sunColour = sun.Colour;
        if (sky != null) skyColour = sky.GetColour(skyTint);
        (ambient, ground, fog, isTinted) = (RenderSettings.Ambient, RenderSettings.AmbientGround, RenderSettings.FogColour, true);
        UpdateTime(0f, 0f);
    }

    public override void UpdateTime(float time, float delta)
    {
        // Fades from white to the tint. With a red part of 0.4 and a transition of 2 seconds, the
        // factor at 0.5 seconds is 1 - 0.6 * 0.25 = 0.85. A transition of 0 skips the division and
        // gives the full tint.
        if (isTinted) Apply(transitionTime > 0f ? Colour.Lerp(Colour.White, tint, Maths.Clamp01(time / transitionTime)) : tint);
    }

    void Apply(Colour light)
    {
        if (sun != null) sun.Colour = sunColour * light;
        if (sky != null) sky.Set(skyTint, skyColour * light);
        (RenderSettings.Ambient, RenderSettings.AmbientGround, RenderSettings.FogColour) = (ambient * light, ground * light, fog * light);
    }

    public override void SetTime(float time, float delta)
    {
        if (time < FireTime || time >= FireTime + Duration)
        {
            End();
            return;
        }
        // Does nothing if the tint is already on, so moving around inside the range keeps the
        // first recording.
        Trigger();
        UpdateTime(time - FireTime, delta);
    }

    public override void End()
    {
        // White gives back exactly the recorded colours.
        if (isTinted) Apply(Colour.White);
        isTinted = false;
    }

    public override void Stop() => End();
    public override void OnDestroyed() => End();
}

/// <summary>Turns off the scene's lamps, lit windows and fireworks for its duration.</summary>
public class LampsOutEvent : GlobalAction
{
    static readonly int glow = Shader.PropertyId("_Glow");
    static readonly Colour sooty = new(0.34f, 0.36f, 0.42f);

    /// <summary>The names or paths of the objects to turn off. Those with a renderer are darkened, and all others are hidden.</summary>
    public string[] lamps = [];

    /// <summary>
    /// Lit holds the materials to give back, and Dark those in use meanwhile, including the copies
    /// that End must destroy.
    /// </summary>
    readonly List<(Renderer Lamp, Material[] Lit, Material[] Dark)> dark = [];
    readonly List<SceneObject> away = [];

    public override void Trigger()
    {
        // Running again would record the dark copies as the original materials.
        if (dark.Count + away.Count > 0) return;
        foreach (var name in lamps)
        {
            if (!SceneObject.Find(name).Lives(out var found)) continue;
            if (!found.Get<Renderer>().Lives(out var lamp))
            {
                found.Active = false;
                away.Add(found);
                continue;
            }
            var lit = lamp.SharedMaterials;
            // Only glowing materials are replaced. Empty slots and other materials stay in place,
            // which keeps the array's order and length.
            lamp.SharedMaterials = Array.ConvertAll(lit, static material => material != null && material.GetFloat(glow) > 0f ? PutOut(material) : material!);
            dark.Add((lamp, lit, lamp.SharedMaterials));
        }
    }

    /// <summary>
    /// Works on a copy because a shared material also affects the other objects that use it.
    /// </summary>
    static Material PutOut(Material lit)
    {
        var glass = new Material(lit);
        glass.Set(glow, 0f);
        glass.Colour = lit.Colour * sooty;
        return glass;
    }

    public override void SetTime(float time, float delta)
    {
        if (time >= FireTime && time < FireTime + Duration) Trigger();
        else End();
    }

    public override void End()
    {
        foreach (var (lamp, lit, glass) in dark)
        {
            if (lamp != null) lamp.SharedMaterials = lit;
            // Dark also contains shared materials that were never copied. Leaving out those in Lit
            // destroys just the copies, even when the lamp itself is gone.
            foreach (var material in glass.Except(lit)) Destroy(material);
        }
        foreach (var thing in away)
            if (thing != null) thing.Active = true;
        dark.Clear();
        away.Clear();
    }

    public override void Stop() => End();
    public override void OnDestroyed() => End();
}
