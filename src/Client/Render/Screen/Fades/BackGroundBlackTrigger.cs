using System.Collections;
using Engine;

/// <summary>Darkens the world behind the fighting characters for a moment when it is enabled. It must be on the main camera's object.</summary>
public class BackGroundBlackTrigger : Component
{
    DarkBackground? background;
    Light? mainLight;
    ShadowKind shadowSetting;
    bool hidesShadows;
    TaskHandle? sequence;

    public float waitTime, fadeInAlpha = 1f, fadeInTime, stayTime = 2f, fadeOutTime;

    public Camera? mainCamera => background?.Main;
    public Camera? blackScreenCamera => background?.Figures;
    public SceneObject? blackScreenMask => background?.Mask;
    public float blackScreenSpeed => background?.Speed ?? 0f;
    public float blackScreenCurrAlpha => background?.Alpha ?? 0f;
    public float blackScreenCurrTime => background?.Left ?? 0f;
    public bool blackScreenStarted => background?.Started ?? false;

    public override void OnWake()
    {
        background = Get<MainCameraControl>().Lives(out var control) ? control.background : new DarkBackground();
        background.Init(Get<Camera>());
        if (SceneObject.Find("mainlight").Lives(out var lamp) && lamp.Get<Light>().Lives(out var light)) (mainLight, shadowSetting) = (light, light.Shadows);
    }

    public override void OnEnabled() => sequence = StartTask(Sequence());

    IEnumerator Sequence()
    {
        yield return Wait.Seconds(waitTime);
        BlackScreen(fadeInAlpha, fadeInTime);
        yield return Wait.Seconds(stayTime + fadeInTime);
        BlackScreen(0f, fadeOutTime);
    }

    public void BlackScreen(float toAlpha, float fadeTime)
    {
        background?.Fade(toAlpha, fadeTime);
        SetShadows();
    }

    /// <summary>Disables shadows while the background is dark, because they would fall on the black plane.</summary>
    void SetShadows()
    {
        var isDark = blackScreenCamera != null && blackScreenCamera.Enabled;
        if (isDark == hidesShadows || mainLight == null) return;
        hidesShadows = isDark;
        mainLight.Shadows = isDark ? ShadowKind.None : shadowSetting;
    }

    public override void OnFrame()
    {
        // MainCameraControl updates its own background while it is enabled.
        if (Get<MainCameraControl>() is not { Enabled: true }) background?.Update(Clock.Delta);
        SetShadows();
    }

    public void ForceStopBlackScreen()
    {
        background?.Stop();
        SetShadows();
    }

    public override void OnDisabled()
    {
        StopTask(sequence);
        ForceStopBlackScreen();
    }

    /// <summary>Destroys the second camera, unless <see cref="MainCameraControl"/> still uses it.</summary>
    public override void OnDestroyed()
    {
        if (Get<MainCameraControl>() == null && blackScreenCamera != null) Destroy(blackScreenCamera.Object);
    }
}
