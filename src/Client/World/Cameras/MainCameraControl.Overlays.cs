/*
 * Adds darkening, grey, water and photo mode focus effects to the main camera control. The
 * darkening members pass everything on to one DarkBackground, which also owns blackScreenCamera.
 * InitBlackScreen therefore has to run before InitGreySceneEffects, or the second camera gets no
 * grey effect. UpdateBlackScreen and UpdateWaterEffect advance their effects by the seconds they
 * are given.
 */
using System.Collections;
using Engine;

public partial class MainCameraControl
{
    /// <summary>
    /// GreyFade is the length of the fade in seconds. GreyKept is the share of the grey that the
    /// fade removes, so the blend ends at about 0.2.
    /// </summary>
    const float GreyFade = 1.5f, GreyKept = 0.8f;

    internal readonly DarkBackground background = new();
    public float waterEffectTime = 5f;
    public Camera? blackScreenCamera { get => background.Figures; set => background.Figures = value; }
    public SceneObject? blackScreenMask { get => background.Mask; set => background.Mask = value; }
    /// <summary>
    /// Setting the speed, alpha or remaining time calls Aim, which works out the final darkness
    /// from all three: alpha 0.2, speed 0.4 and 1.5 seconds left give 0.8.
    /// </summary>
    public float blackScreenSpeed { get => background.Speed; set { background.Speed = value; background.Aim(); } }
    public float blackScreenCurrAlpha { get => background.Alpha; set { background.SetAlpha(value); background.Aim(); } }
    public float blackScreenCurrTime { get => background.Left; set { background.Left = value; background.Aim(); } }
    public bool blackScreenStarted { get => background.Started; set => background.Started = value; }
    public AmplifyColorGreyScene? mainCamGreySceneEffect, blackScreenCamGreySceneEffect;
    public WaterWaveEffect? waterEffect;

    TaskHandle? greyFade;

    void InitBlackScreen() => background.Init(mainCamera);

    /// <summary>Darkens everything except characters.</summary>
    public void BlackScreen(float toAlpha, float fadeTime) => background.Fade(toAlpha, fadeTime);

    public bool EnableBlackScreenCamera() => background.ShowApart(true);
    public bool DisableBlackScreenCamera() => background.ShowApart(false);
    public void SetBlackScreenAlpha(float alpha) => background.SetAlpha(alpha);
    public void BlackScreenFinish() => background.Finish();
    public void UpdateBlackScreen(float seconds) => background.Update(seconds);
    public void ForceStopBlackScreen() => background.Stop();

    void InitGreySceneEffects()
    {
        mainCamGreySceneEffect = GreyOn(mainCamera);
        blackScreenCamGreySceneEffect = GreyOn(blackScreenCamera);
    }

    static AmplifyColorGreyScene? GreyOn(Camera? camera)
    {
        if (camera == null) return null;
        // An effect that is already on the camera keeps its enabled state, while a new one starts
        // switched off.
        if (!camera.Get<AmplifyColorGreyScene>().Lives(out var grey))
        {
            grey = camera.Object.Add<AmplifyColorGreyScene>();
            grey.Enabled = false;
        }
        grey.BlendAmount = 1f;
        return grey;
    }

    public static void EnableGreySceneEffect(bool isEnabled)
    {
        if (m_Instance != null) m_Instance.GreySceneEffectEnabled(isEnabled);
    }

    /// <summary>Turns the grey effect for the player's death on or off. After it is turned on, most of the colour gradually returns.</summary>
    public void GreySceneEffectEnabled(bool isEnabled)
    {
        if (mainCamGreySceneEffect != null) mainCamGreySceneEffect.Enabled = isEnabled;
        if (blackScreenCamGreySceneEffect != null) blackScreenCamGreySceneEffect.Enabled = isEnabled;
        SetGreySceneBlendAmount(1f);
        // An earlier fade has to stop first, or two tasks would write different blends in the same
        // frame.
        StopTask(greyFade);
        // If the quality setting is not 1, no fade starts and the scene stays fully grey.
        greyFade = isEnabled && EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.ScreenGrayEnable) == 1 ? StartTask(DelayGreyScene(GreyFade)) : null;
    }

    public void SetGreySceneBlendAmount(float blend)
    {
        if (mainCamGreySceneEffect != null) mainCamGreySceneEffect.BlendAmount = blend;
        if (blackScreenCamGreySceneEffect != null) blackScreenCamGreySceneEffect.BlendAmount = blend;
    }

    IEnumerator DelayGreyScene(float total)
    {
        for (var used = 0f; used < total;)
        {
            used += Clock.Delta;
            // After 0.75 of 1.5 seconds, the blend is 1 - 0.8 * 0.5 = 0.6. The last step may pass
            // the total slightly.
            SetGreySceneBlendAmount(1f - GreyKept * used / total);
            yield return Wait.Frame;
        }
    }

    public void EnableWaterEffect()
    {
        if (waterEffect == null)
        {
            // The wave values are set only when the effect is first obtained, and also replace
            // those of an effect already present. The remaining time is not reset here;
            // SetWaterEffect does that.
            waterEffect = Get<WaterWaveEffect>().Lives(out var present) ? present : Object.Add<WaterWaveEffect>();
            (waterEffect.waveFactor, waterEffect.waveExtendSpeed) = (new Vector4(100f, -10f, 0.4f, 1f), 1.2f);
        }
        waterEffect.Enabled = true;
    }

    public void SetWaterEffect(float waterTime) => waterEffectTime = waterTime;

    public void UpdateWaterEffect(float seconds)
    {
        if (waterEffect == null || !waterEffect.ActiveAndEnabled) return;
        // The time is checked before it is reduced, so the effect goes off one update after its
        // time has run out.
        if (waterEffectTime <= 0f) waterEffect.Enabled = false;
        else waterEffectTime -= seconds;
    }

    /// <summary>Keeps the player in focus in photo mode.</summary>
    public void SetDOFParams()
    {
        // The distance is passed as a plain number, so a later zoom needs another call.
        if (GameManager.gameManager != null && GameManager.Photographer.Lives(out var photographer) && photographer.inPose && photographer.ife.Lives(out var filter))
            filter.SetEffectParameter("DepthOfField", "", CurrentDistance + 5f, 0f, 50f, 0f);
    }
}
