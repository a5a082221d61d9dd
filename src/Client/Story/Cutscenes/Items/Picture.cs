/*
 * Each class is a separate timeline item, and they share a pattern: Trigger makes a change,
 * UpdateTime moves it along where it varies, and End or Stop finishes it. The camera effects first
 * check the quality setting, then use the component on the camera or add one, and destroy it at
 * the end. Fields that hold such a component stay null when the effect is not running, and the
 * other methods test for that. Fog and the weather switch record the earlier state in order to
 * restore it.
 */
using System.Collections;
using AreaTOD;
using Engine;
using static SingleEffectQualityConf;

// Screen effects, fog, weather and other visual changes in a cutscene.

public class DepthOfFieldEvent : GlobalAction
{
    /// <summary>
    /// The end values count only when the matching lerp flag is set; otherwise the first value
    /// holds for the whole duration.
    /// </summary>
    public float focalDistance = 5f, endFocalDistance = 5f, nearBlurScale, endNearBlurScale, farBlurScale = 600f, endFarBlurScale = 600f, sampleWidth = 1f;
    public bool lerpFocalDistance, lerpNearBlurScale, lerpFarBlurScale;
    public int downSample = 1;
    DepthOfFiled? dof;

    public override void Trigger()
    {
        // Below quality 1, or without a camera, dof stays null and the later calls do nothing.
        if (EngineEffectsInterface.GetSingleEffectQualityConf(ScreenDepthOfFieldEnable) < 1 || !CutsceneInit.MainCamera.Lives(out var camera)) return;
        dof = camera.Get<DepthOfFiled>().Lives(out var present) ? present : camera.Object.Add<DepthOfFiled>();
        (dof.downSample, dof.samplerScale) = (downSample, sampleWidth);
    }

    public override void UpdateTime(float time, float delta)
    {
        if (dof == null) return;
        // A duration of 0 goes straight to the end values. With a focal distance from 5 to 20 over
        // 4 seconds, time 1 gives a share of 0.25 and a distance of 8.75.
        var share = Duration > 0f ? Maths.Clamp01(time / Duration) : 1f;
        dof.focalDistance = lerpFocalDistance ? focalDistance + (endFocalDistance - focalDistance) * share : focalDistance;
        dof.nearBlurScale = lerpNearBlurScale ? nearBlurScale + (endNearBlurScale - nearBlurScale) * share : nearBlurScale;
        dof.farBlurScale = lerpFarBlurScale ? farBlurScale + (endFarBlurScale - farBlurScale) * share : farBlurScale;
    }

    public override void End()
    {
        if (dof != null) Destroy(dof);
        // Cleared so that a Stop after End finds nothing left to destroy.
        dof = null;
    }

    public override void Stop() => End();
}

public class FogSettings
{
    public bool showFog = true;
    public Colour fogColor = Colour.White;
    public FogMode fogMode = FogMode.Linear;
    public float fogDensity = 0.01f, fogLinerStart = 10.4f, fogLinerEnd = 378f;

    /// <summary>
    /// Builds a new object from the current render settings, so later changes to them do not alter
    /// it.
    /// </summary>
    internal static FogSettings Present => new()
    {
        showFog = RenderSettings.Fog, fogColor = RenderSettings.FogColour, fogMode = RenderSettings.FogMode, fogDensity = RenderSettings.FogDensity,
        fogLinerStart = RenderSettings.FogStart, fogLinerEnd = RenderSettings.FogEnd,
    };

    internal void Apply()
    {
        (RenderSettings.Fog, RenderSettings.FogColour, RenderSettings.FogMode) = (showFog, fogColor, fogMode);
        (RenderSettings.FogDensity, RenderSettings.FogStart, RenderSettings.FogEnd) = (fogDensity, fogLinerStart, fogLinerEnd);
    }
}

public class FogConfigEvent : GlobalAction
{
    public FogSettings fogSetting = new();
    FogSettings? previousSetting;

    public override void Trigger()
    {
        // Keeps the first recording if Trigger runs again; by then the current fog would be this
        // event's own.
        previousSetting ??= FogSettings.Present;
        fogSetting.Apply();
    }

    /// <summary>
    /// Written again on each update, so fog changes made elsewhere do not last while the event
    /// runs.
    /// </summary>
    public override void UpdateTime(float time, float delta) => fogSetting.Apply();

    public override void End()
    {
        previousSetting?.Apply();
        // Lets the next Trigger record afresh, and makes a second End harmless to fog that was
        // changed since.
        previousSetting = null;
    }

    public override void Stop() => End();
}

public class ScreenBlurEvent : GlobalAction
{
    public float fromBlurStrength = 1f, toBlurStrength;
    public int downSample = 2;
    ScreenBlurEffect? blurEffect;

    public override void Trigger()
    {
        if (EngineEffectsInterface.GetSingleEffectQualityConf(ScreenBlurEnable) < 1 || !MainCameraControl.Instance().Lives(out var camera)) return;
        blurEffect = camera.Get<ScreenBlurEffect>().Lives(out var present) ? present : camera.Object.Add<ScreenBlurEffect>();
        (blurEffect.blurFactor, blurEffect.downSample) = (fromBlurStrength, downSample);
    }

    public override void UpdateTime(float time, float delta)
    {
        // Runs in a straight line between the two strengths. From 1 to 0 over 2 seconds, time 0.5
        // gives 0.75. A duration of 0 gives the end strength.
        if (blurEffect != null) blurEffect.blurFactor = fromBlurStrength + (toBlurStrength - fromBlurStrength) * (Duration > 0f ? Maths.Clamp01(time / Duration) : 1f);
    }

    public override void End()
    {
        if (blurEffect != null) Destroy(blurEffect);
        blurEffect = null;
    }

    public override void Stop() => End();
}

public class CameraRadiusEffectEvent : GlobalEvent
{
    public float CenterRadius = 0.2f, BlurAmount = -1f, BlurTime = 1f, RecoverTime = 1f;
    RadialBlurEffect? rbe;
    /// <summary>
    /// Kept so that Stop can end the task before it has finished.
    /// </summary>
    TaskHandle? blur;

    public override void Trigger()
    {
        if (EngineEffectsInterface.GetSingleEffectQualityConf(ScreenRadialBlurEnable) < 1 || !CutsceneInit.MainCamera.Lives(out var camera)) return;
        rbe = camera.Get<RadialBlurEffect>().Lives(out var present) ? present : camera.Object.Add<RadialBlurEffect>();
        blur = StartTask(Blur());
    }

    /// <summary>
    /// Raises the blur from 0 to BlurAmount, lowers it to 0 again and then cleans up through Stop.
    /// It follows the clock since the scene was loaded, not the cutscene's time.
    /// </summary>
    IEnumerator Blur()
    {
        // With BlurAmount -1 and BlurTime 1, the blur after 0.25 seconds is -0.25. A BlurTime of 0
        // skips the loop, so the division is never reached.
        for (var start = Clock.SinceSceneLoad; Clock.SinceSceneLoad - start is var past && past < BlurTime;)
        {
            Set(BlurAmount * past / BlurTime);
            yield return Wait.Frame;
        }
        // The start time is taken anew for this phase. With RecoverTime 1, 0.25 seconds into it
        // leaves -0.75.
        for (var start = Clock.SinceSceneLoad; Clock.SinceSceneLoad - start is var past && past < RecoverTime;)
        {
            Set(BlurAmount * (RecoverTime - past) / RecoverTime);
            yield return Wait.Frame;
        }
        Stop();
    }

    void Set(float amount)
    {
        // Only the first two parts belong to this event; the other two keep the effect's own
        // values.
        if (rbe != null) rbe.blurFactor = new Vector4(CenterRadius, amount, rbe.blurFactor.z, rbe.blurFactor.w);
    }

    /// <summary>
    /// Reached from outside and from the end of the task, so it clears both fields to be ready for
    /// another Trigger.
    /// </summary>
    public override void Stop()
    {
        StopTask(blur);
        if (rbe != null) Destroy(rbe);
        (rbe, blur) = (null, null);
    }
}

/// <summary>Fades the whole screen to a colour and back.</summary>
public class ColorTransitionX : GlobalAction
{
    /// <summary>
    /// Fully transparent, so the default fade begins and ends with the plain picture.
    /// </summary>
    static readonly Colour nothing = new(0f, 0f, 0f, 0f);

    public Colour From = nothing, To = Colour.Black;

    /// <summary>When the colour is at its strongest, as a fraction of the duration.</summary>
    public float percentage = 0.5f;
    FadeScreenEffect? texture;

    /// <summary>
    /// The overlay lives on an object of its own, which OnDestroyed must remove along with this
    /// event.
    /// </summary>
    public override void OnWake() => texture = new SceneObject("colour").Add<FadeScreenEffect>();

    public override void OnDestroyed()
    {
        if (texture != null) Destroy(texture.Object);
    }

    void Show(Colour colour)
    {
        if (texture == null) return;
        texture.Init();
        texture.EnableBlackScreenEffect(false);
        texture.SetColour(colour);
    }

    void Hide()
    {
        if (texture != null) texture.DisableBlackScreenEffect();
    }

    public override void Trigger() => Show(From);

    public override void UpdateTime(float time, float delta)
    {
        if (texture == null) return;
        var share = Duration > 0f ? time / Duration : 1f;
        // With percentage 0.25 and a duration of 4, time 0.5 gives a share of 0.125, halfway to
        // To. At time 2.5 the share is 0.625, halfway back to From. The checks against 0 and 1
        // avoid dividing by zero when one of the two halves has no length.
        if (share <= percentage) texture.SetColour(Colour.Lerp(From, To, percentage > 0f ? Maths.Clamp01(share / percentage) : 1f));
        else texture.SetColour(Colour.Lerp(To, From, percentage < 1f ? Maths.Clamp01((share - percentage) / (1f - percentage)) : 1f));
    }

    public override void SetTime(float time, float delta)
    {
        if (time - FireTime is var since && since >= 0f && since < Duration)
        {
            // A jump can land here while the overlay is off, so it is switched on before the
            // colour for this time is set.
            Show(From);
            UpdateTime(since, delta);
        }
        else
        {
            Hide();
        }
    }

    public override void End() => Hide();
    public override void Stop() => Hide();
    public override void ReverseTrigger() => Hide();
    public override void ReverseEnd() => Show(To);
}

public class ChangeWeatherEvent : GlobalEvent
{
    public Colour destColor = Colour.Black;
    public float transitionTime = 2f;
    /// <summary>
    /// Applies the change at Stop if it has not happened by then, so a cutscene that stops early
    /// still ends with this weather.
    /// </summary>
    public bool triggerAnyway = true;
    bool hasBeenTriggered;

    /// <summary>
    /// Each run starts unmarked; otherwise an earlier run would suppress the late change in Stop.
    /// </summary>
    public override void Initialize() => hasBeenTriggered = false;

    public override void Trigger()
    {
        // Uses the first global entry. If there is none, the event stays unmarked and Stop may try
        // again.
        if (!EngineEffectsInterface.GetAreaTODManager().Lives(out var areas) || areas.m_GlobalTODs is not { Count: > 0 } weathers || !weathers[0].Lives(out var weather)) return;
        weather.StartColorAdjustment(destColor, transitionTime);
        hasBeenTriggered = true;
    }

    public override void Stop()
    {
        if (!hasBeenTriggered && triggerAnyway) Trigger();
    }
}

/// <summary>
/// The recorded state is static, so all these events work on one record. If one switches the
/// weather off and a later one on, the first Stop restores what was there before either, and the
/// following ones find nothing to do.
/// </summary>
public class TodEnableEvent : GlobalEvent
{
    /// <summary>Whether the weather was on before the cutscene switched it on or off. Null if the cutscene has not done so.</summary>
    static bool? oriTODSystemCfg;

    public bool enableTODSystem;

    static TodEnableEvent() => GameStatics.EndWithGame(static () => oriTODSystemCfg = null);

    public override void Trigger()
    {
        if (!EngineEffectsInterface.GetAreaTODManager().Lives(out var areas)) return;
        // Only the first switch records; a later one would see the state the cutscene itself had
        // set.
        oriTODSystemCfg ??= areas.ActiveAndEnabled;
        areas.switchTOD(enableTODSystem);
    }

    public override void Stop()
    {
        if (oriTODSystemCfg is { } wasOn && EngineEffectsInterface.GetAreaTODManager().Lives(out var areas))
        {
            areas.switchTOD(wasOn);
            // switchTOD only switches the weather on at the highest quality level, so do it here for the other levels.
            if (wasOn) areas.SetRunning(true);
        }
        // Cleared even when the manager is gone, so that an old value cannot reach the next
        // cutscene.
        oriTODSystemCfg = null;
    }
}

/// <summary>Clips a character at a plane, as if it were stepping through a portal.</summary>
public class MagicDoorEvent : ActorAction
{
    const int Body = 0;

    public Vector3 magicDoorPosition, magicDoorRotation;
    public string materialName = "";
    /// <summary>
    /// Carries the plane's position and direction. As a child of the actor it moves along with it.
    /// </summary>
    SceneObject? magicDoorGo;
    ClientCha? clientCha;

    MaterialEffectController? Looks => clientCha != null ? clientCha.materialeffectController : null;

    public override void Trigger(SceneObject actor)
    {
        clientCha = actor.Get<ClientCha>();
        // An actor without a character or a material controller gets no door, and the later calls
        // then have nothing to act on.
        if (Looks is not { } looks) return;
        magicDoorGo = new SceneObject("door");
        (magicDoorGo.Transform.Position, magicDoorGo.Transform.Rotation) = (magicDoorPosition, Quaternion.FromEuler(magicDoorRotation));
        magicDoorGo.Transform.SetParent(actor.Transform, true);
        looks.SetMagicDoorParamEnable(Body, true, materialName);
        Send();
    }

    void Send()
    {
        // The plane's normal is the door's up direction: with no rotation it is (0, 1, 0), a level
        // plane. The values are read again on each update because the door moves with the actor.
        if (magicDoorGo != null) Looks?.SetMagicDoorParam(magicDoorGo.Transform.Rotation * Vector3.Up, magicDoorGo.Transform.Position);
    }

    public override void UpdateTime(SceneObject actor, float time, float delta) => Send();
    /// <summary>
    /// Turns the clipping off but leaves the door object, which Stop removes.
    /// </summary>
    public override void End(SceneObject actor) => Looks?.SetMagicDoorParamEnable(Body, false, materialName);

    public override void Stop(SceneObject actor)
    {
        // Without a door nothing was switched on, or an earlier Stop has already cleaned up.
        if (magicDoorGo == null) return;
        End(actor);
        Destroy(magicDoorGo);
        magicDoorGo = null;
    }
}

public class SceneObjectPlayAnimEvent : GlobalAction
{
    public string SceneObjectName = "", AnimationClipName = "", DefaultClipName = "";
    public bool HideAfterPlayAnim;
    public float PlayAnimSpeed = 1f, FadeTime;
    SceneObject? animationObject;
    ClipPlayer? animationCom;

    public override void Initialize()
    {
        // Inactive objects are searched too, so the event can play on one that is hidden until
        // now.
        if (animationObject == null) animationObject = SceneObject.FindIncludingInactive(SceneObjectName);
        if (animationObject != null) animationCom = animationObject.GetInTree<ClipPlayer>(true);
    }

    public override void Trigger()
    {
        if (animationObject == null || animationCom == null || AnimationClipName.Length == 0) return;
        // The player may sit on a child, so both objects are switched on.
        animationObject.Active = animationCom.Object.Active = true;
        if (animationCom[AnimationClipName] is { } clip) clip.Speed = PlayAnimSpeed;
        animationCom.CrossFade(AnimationClipName, FadeTime);
    }

    public override void End()
    {
        if (animationCom == null) return;
        // Hides only the object with the player; the named object above it stays active.
        animationCom.Object.Active = !HideAfterPlayAnim;
        // An empty name leaves the animation as it is.
        if (DefaultClipName.Length > 0) animationCom.Play(DefaultClipName);
    }

    public override void Stop() => End();
}

public class CreateEffectEvent : GlobalEvent
{
    public int effectID;
    public Vector3 position, rotation, targetPosition;
    public float scale = 1f, lifeTime, movingTime = 1f;
    public bool movingEffect;
    /// <summary>
    /// Filled in by PlayEffect and needed by StopEffect to find this one effect again.
    /// </summary>
    uint globalID;
    bool triggered;
    WidgetKit.TweenPosition? flight;

    public override void Initialize() => triggered = false;

    public override void Trigger()
    {
        if (!GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        // The result decides whether Stop has an effect to end. Move is handed over only for a
        // moving effect, and receives the effect's object as its argument.
        triggered = effects.PlayEffect(effectID, null, position, Quaternion.FromEuler(rotation), lifeTime, out globalID, 0, false, scale, movingEffect ? Move : null);
    }

    /// <summary>
    /// Starts a move to targetPosition that lasts movingTime, and keeps the tween so that Stop can
    /// switch it off.
    /// </summary>
    void Move(SceneObject? effect, object? param)
    {
        if (effect == null) return;
        flight = WidgetKit.TweenPosition.Begin(effect, movingTime, targetPosition);
        flight.worldSpace = true;
    }

    public override void Stop()
    {
        // Stop moving the effect object, because it is reused elsewhere.
        if (flight.Lives(out var way)) way.Enabled = false;
        // Skipped when no effect was started, because globalID then names nothing of this event.
        if (triggered && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.StopEffect(globalID);
        (triggered, flight) = (false, null);
    }
}
