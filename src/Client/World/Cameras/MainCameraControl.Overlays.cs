using System.Collections;
using Engine;

public partial class MainCameraControl
{
    const float GreyFade = 1.5f, GreyKept = 0.8f;
    static readonly string[] figureLayers = ["BackLayer", "CityCha", "CollisionCha"];
    static readonly int transparency = Shader.PropertyId("_Transparent");

    public Camera? blackScreenCamera;
    public SceneObject? blackScreenMask;
    public float blackScreenSpeed, blackScreenCurrAlpha = 1f, blackScreenCurrTime, waterEffectTime = 5f;
    public bool blackScreenStarted;
    public AmplifyColorGreyScene? mainCamGreySceneEffect, blackScreenCamGreySceneEffect;
    public WaterWaveEffect? waterEffect;

    float blackScreenGoal;
    TaskHandle? greyFade;

    /// <summary>A second camera for the figures, with a black plane between them and the rest.</summary>
    void InitBlackScreen()
    {
        if (mainCamera == null || blackScreenCamera != null) return;
        var holder = new SceneObject("BlackScreenCamera");
        holder.Transform.SetParent(mainCamera.Transform, false);
        blackScreenMask = ResourceManager.InstantiateResource("Prefab/Effect/FlashPlane");
        if (blackScreenMask == null)
        {
            DestroyNow(holder);
            return;
        }
        blackScreenCamera = holder.Add<Camera>();
        (blackScreenCamera.Far, blackScreenCamera.Near, blackScreenCamera.FieldOfView) = (mainCamera.Far, mainCamera.Near, mainCamera.FieldOfView);
        (blackScreenCamera.Background, blackScreenCamera.Clear, blackScreenCamera.CullingMask) = (Colour.Clear, ClearMode.Depth, 0);
        blackScreenCamera.Enabled = false;
        blackScreenMask.Transform.SetParent(holder.Transform, false);
        blackScreenMask.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
        blackScreenMask.Layer = Layers.Number("BackLayer");
        blackScreenMask.Active = false;
        SetBlackScreenAlpha(0f);
    }

    /// <summary>Darkens everything but the figures.</summary>
    public void BlackScreen(float toAlpha, float fadeTime)
    {
        if (DramaAnimManager.isPlayingCutscene || !EnableBlackScreenCamera()) return;
        blackScreenGoal = Maths.Clamp01(toAlpha);
        if (fadeTime <= 0f)
        {
            SetBlackScreenAlpha(blackScreenGoal);
            blackScreenStarted = false;
            BlackScreenFinish();
            return;
        }
        blackScreenCurrTime = fadeTime;
        blackScreenSpeed = (toAlpha - blackScreenCurrAlpha) / fadeTime;
        blackScreenStarted = true;
        blackScreenMask!.Active = true;
    }

    public bool EnableBlackScreenCamera() => ShowFiguresApart(true);
    public bool DisableBlackScreenCamera() => ShowFiguresApart(false);

    bool ShowFiguresApart(bool apart)
    {
        if (mainCamera == null || blackScreenCamera == null) return false;
        var figures = Layers.Mask(figureLayers);
        if (apart) mainCamera.CullingMask &= ~figures;
        else mainCamera.CullingMask |= figures;
        blackScreenCamera.CullingMask = apart ? figures : 0;
        blackScreenCamera.Enabled = apart;
        return true;
    }

    public void SetBlackScreenAlpha(float alpha)
    {
        blackScreenCurrAlpha = Maths.Clamp01(alpha);
        if (blackScreenMask != null && blackScreenMask.GetInTree<Renderer>(true).Lives(out var plane) && plane.OwnMaterial.Lives(out var material))
            material.Set(transparency, blackScreenCurrAlpha);
    }

    public void BlackScreenFinish()
    {
        var dark = blackScreenCurrAlpha > 0f;
        if (!dark) DisableBlackScreenCamera();
        if (blackScreenMask != null) blackScreenMask.Active = dark;
    }

    public void UpdateBlackScreen(float seconds)
    {
        if (!blackScreenStarted) return;
        blackScreenCurrTime -= seconds;
        if (blackScreenCurrTime > 0f)
        {
            SetBlackScreenAlpha(blackScreenCurrAlpha + blackScreenSpeed * seconds);
            return;
        }
        blackScreenStarted = false;
        SetBlackScreenAlpha(blackScreenGoal);
        BlackScreenFinish();
    }

    public void ForceStopBlackScreen()
    {
        blackScreenStarted = false;
        blackScreenCurrTime = 0f;
        SetBlackScreenAlpha(0f);
        DisableBlackScreenCamera();
    }

    void InitGreySceneEffects()
    {
        mainCamGreySceneEffect = GreyOn(mainCamera);
        blackScreenCamGreySceneEffect = GreyOn(blackScreenCamera);
    }

    static AmplifyColorGreyScene? GreyOn(Camera? camera)
    {
        if (camera == null) return null;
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

    /// <summary>The world loses its colours when the player falls, and regains most of them.</summary>
    public void GreySceneEffectEnabled(bool isEnabled)
    {
        if (mainCamGreySceneEffect != null) mainCamGreySceneEffect.Enabled = isEnabled;
        if (blackScreenCamGreySceneEffect != null) blackScreenCamGreySceneEffect.Enabled = isEnabled;
        SetGreySceneBlendAmount(1f);
        StopTask(greyFade);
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
            SetGreySceneBlendAmount(1f - GreyKept * used / total);
            yield return Wait.Frame;
        }
    }

    public void EnableWaterEffect()
    {
        if (waterEffect == null)
        {
            waterEffect = Get<WaterWaveEffect>().Lives(out var present) ? present : Object.Add<WaterWaveEffect>();
            (waterEffect.waveFactor, waterEffect.waveExtendSpeed) = (new Vector4(100f, -10f, 0.4f, 1f), 1.2f);
        }
        waterEffect.Enabled = true;
    }

    public void SetWaterEffect(float waterTime) => waterEffectTime = waterTime;

    public void UpdateWaterEffect(float seconds)
    {
        if (waterEffect == null || !waterEffect.ActiveAndEnabled) return;
        if (waterEffectTime <= 0f) waterEffect.Enabled = false;
        else waterEffectTime -= seconds;
    }

    /// <summary>Photos keep the player sharp.</summary>
    public void SetDOFParams()
    {
        if (GameManager.gameManager != null && GameManager.Photographer.Lives(out var photographer) && photographer.inPose && photographer.ife.Lives(out var filter))
            filter.SetEffectParameter("DepthOfField", "", CurrentDistance + 5f, 0f, 50f, 0f);
    }
}
