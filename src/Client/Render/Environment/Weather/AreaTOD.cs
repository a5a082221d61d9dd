/*
 * Runs the weather of an area or of the whole scene on top of TODEffect, which both classes
 * initialise on waking and update each frame. The global version also passes its weight on, tints
 * the sky, switches the ripple camera and triggers the wet ground's animation. Its PlayLogic times
 * the lightning by watching the state before and after the base logic. TodTest is separate and
 * only places a rain effect.
 */
using Engine;

namespace AreaTOD;

/// <summary>The weather of one area.</summary>
public class AreaTOD : TODEffect
{
    public override void OnWake() => Initialize();
    public override void OnFrame() => UpdateTOD();

    public void SetEffectWeight(float weight)
    {
        SetWeight(weight);
        UpdateEffect();
    }
}

/// <summary>The weather of the whole scene, including its sky, wet ground and lightning.</summary>
public class GlobalTOD : TODEffect
{
    /// <summary>
    /// The ripple camera runs only while the weather factor is above this value.
    /// </summary>
    const float Seen = 0.01f;

    public float GlobalWeightFactor = 1f;
    public LightningEffect? lightningEffect;
    public Camera? RainRippleCamera;
    public TerrainEffectControl? TerrainEffect;
    public float lightningIntervalTime = 15f, lightningRandomTime = 5f;
    /// <summary>
    /// The early start value means the first interval has already passed: with an interval of 15,
    /// the check succeeds as soon as Now is above -85.
    /// </summary>
    float lastGlobalWeightFactor = 1f, lastLightningTime = -100f, nextLightningTime;
    bool waitNextLightning;

    public override void OnWake()
    {
        Initialize();
        SetSkyColor(Colour.White);
    }

    public override void OnEnabled() => Show(true);

    public override void OnDisabled()
    {
        Show(false);
        // The sky material is shared by the scene, so its tint has to be reset or it would remain
        // after the weather is disabled.
        SetSkyColor(Colour.White);
        if (TerrainEffect != null) TerrainEffect.SetWet(0);
    }

    void Show(bool areShown)
    {
        foreach (var effect in Effects)
            if (effect != null) effect.Object.Active = areShown;
    }

    public override void OnFrame()
    {
        // Calls SetWeight only when the factor differs from the last one passed on.
        if (GlobalWeightFactor != lastGlobalWeightFactor)
        {
            lastGlobalWeightFactor = GlobalWeightFactor;
            SetWeight(GlobalWeightFactor);
        }
        UpdateTOD();
        if (RainRippleCamera != null) RainRippleCamera.Enabled = WeatherFactor > Seen;
        SetSkyColor(GetCurrentColor());
    }

    public static void SetSkyColor(Colour color)
    {
        // A sky material without this property is left alone.
        if (RenderSettings.Sky.Lives(out var sky) && sky.Has("_Color")) sky.Set("_Color", color);
    }

    protected override void TransitionEvent(bool isReverse)
    {
        if (TerrainEffect != null) TerrainEffect.setAnimatorTrigger(isReverse);
    }

    public void StartColorAdjustment(Colour destColor, float transitionTime) => StartTransition(destColor, transitionTime, 1f, false);
    public void ResumeColorAdjustment() => StartTransition(Colour.White, 1f, 1f, false);

    protected override void PlayLogic()
    {
        // Read before the base logic runs, so that a change of state can be told from a state that
        // lasts.
        var before = CurrentState;
        base.PlayLogic();
        if (!LoopPlay) return;
        // Drops a flash still waiting from an earlier rain, so the new rain draws its own delay.
        if (before == TODState.Sunny && CurrentState == TODState.ToRainy) waitNextLightning = false;
        if (before == TODState.Rainy && CurrentState == TODState.Rainy && lightningEffect != null) ScheduleLightning(lightningEffect);
    }

    /// <summary>
    /// Works in two steps: once the interval has passed it draws a random extra delay, and after
    /// that delay it sets ManualSwitch, which LightningEffect reads in OnFrame. If the interval
    /// ends at 20 and Dice.Value gives 0.5, the delay is 0.5 * 5 = 2.5 and the flash comes after
    /// 22.5. The next interval counts from 20, not from the flash.
    /// </summary>
    void ScheduleLightning(LightningEffect lightning)
    {
        if (!waitNextLightning)
        {
            if (Now <= lastLightningTime + lightningIntervalTime) return;
            (lastLightningTime, nextLightningTime, waitNextLightning) = (Now, Dice.Value * lightningRandomTime, true);
        }
        if (Now <= lastLightningTime + nextLightningTime) return;
        (lightning.ManualSwitch, waitNextLightning) = (1, false);
    }
}

/// <summary>Adds rain for testing.</summary>
public class TodTest : Component
{
    static readonly Vector3 above = new(0f, 8f, 0f);

    public override void OnStart() => BundleManager.LoadEffectInQueue("TODRain", true, (_, template, _, _, _) =>
    {
        // The component may have been destroyed by the time the template arrives, so it checks
        // itself first.
        if (this != null && template != null && SceneObject.Copy(template, Transform).Lives(out var rain)) rain.Transform.LocalPosition = above;
    });
}
