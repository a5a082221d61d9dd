using System.Collections;
using Engine;
using GCGame.Table;

/// <summary>
/// Dims the window, silences the game and lowers its quality when the player has been away for a while in a game scene, and
/// brings everything back with the next touch. Keys and the mouse count as touches.
/// </summary>
public class PowerSavingWatcher : Component
{
    const int IdleTimeRow = 14, BrightnessRow = 15;
    const int SavingFrameRate = 20, NormalFrameRate = 30;
    const int DeviceBrightness = -1;

    /// <summary>Seconds without a touch until saving begins.</summary>
    public float WaitUserTouchEventTime = 180f;
    /// <summary>Seconds between two looks at the idle time.</summary>
    public int frequency = 10;
    public bool bHasInPowerSavingModel;
    public bool bScreenInDarkModel;
    public int brightnessOldValue;
    public bool bAutoSetBrightness;
    public int WillSetScreenBrightness = 20;
    public bool bGameIsPause;
    public QualityLevel qlCache = QualityLevel.VeryLow;

    /// <summary>Hears touches; there is none before the windows' root.</summary>
    static UIEventDefaultHandler? Touches => UIEventDefaultHandler.Instance;

    public override void OnWake()
    {
        if (TableManager.GetConfigForClientAndServerByID(IdleTimeRow, 0) is { } idle) WaitUserTouchEventTime = idle.Value;
        if (TableManager.GetConfigForClientAndServerByID(BrightnessRow, 0) is { } brightness) WillSetScreenBrightness = brightness.Value;
        StartTask(CheckHasTouchEvent());
    }

    /// <summary>At a desk the player is there as long as a key is held or the pointer moves.</summary>
    public override void OnFrame()
    {
        if (!InputState.Active) return;
        ForgetIdleTime();
        if (bHasInPowerSavingModel) OnUserHaveTouch();
    }

    static void ForgetIdleTime()
    {
        if (Touches != null) Touches.ClearUserTouchTime();
    }

    public IEnumerator CheckHasTouchEvent()
    {
        while (true)
        {
            if (Touches != null && !Touches.HasUserTouchEvent(WaitUserTouchEventTime) && !bGameIsPause) OnUserNoTouch();
            yield return Wait.Seconds(frequency);
        }
    }

    /// <summary>Begins to save, unless the player forbade it, a scene loads or it has begun already.</summary>
    public void OnUserNoTouch()
    {
        if (!PlayerPreferenceData.AutoOpenPowerSaving || GameManager.gameManager.RunningScene < 1 || bHasInPowerSavingModel)
        {
            ForgetIdleTime();
            return;
        }
        bHasInPowerSavingModel = InputState.Asleep = true;
        if (Touches != null) Touches.HasTouchEvent += OnUserHaveTouch;
        // Only an enabled camera can be the main one.
        if (Camera.Main != null) SwitchWindowCameras(false);
        PlayerPreferenceData.BShowNoticeUI = false;
        PlayerPreferenceData.SetCloseBGMCacheValue(true);
        PlayerPreferenceData.SetCloseEffectSoundCache(true);
        PlayerPreferenceData.SetHidePlayerEffectCache(true);
        PlayerPreferenceData.SetHideSceneEffectCache(true);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseBGMSound);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHidePlayerEffect);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHideSceneEffect);
        brightnessOldValue = PlatformHelper.Instance().GetScreenBrightness();
        PlatformHelper.Instance().SetScreenBrightness(Math.Min(brightnessOldValue, WillSetScreenBrightness));
        qlCache = EngineEffectsInterface.GetQualityLevel();
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        App.TargetFrameRate = SavingFrameRate;
        bScreenInDarkModel = true;
    }

    /// <summary>Ends saving. Options that the player has on stay as they are.</summary>
    public void OnUserHaveTouch()
    {
        bHasInPowerSavingModel = InputState.Asleep = false;
        App.TargetFrameRate = NormalFrameRate;
        SwitchWindowCameras(true);
        PlayerPreferenceData.BShowNoticeUI = true;
        EngineEffectsInterface.SetQualityLevelRunTimeData(qlCache);
        PlayerPreferenceData.ValidCloseBGMCacheValue();
        PlayerPreferenceData.ValidCloseEffectSoundCache();
        PlayerPreferenceData.ValidHidePlayerEffectCache();
        PlayerPreferenceData.ValidHideSceneEffectCache();
        if (!PlayerPreferenceData.CloseBGMSound) ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseBGMSound);
        if (!PlayerPreferenceData.CloseEffectSound) ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        if (!PlayerPreferenceData.HidePlayerEffect) ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHidePlayerEffect);
        if (!PlayerPreferenceData.HideSceneEffect) ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHideSceneEffect);
        PlatformHelper.Instance().SetScreenBrightness(DeviceBrightness);
        if (Touches != null) Touches.HasTouchEvent -= OnUserHaveTouch;
        bScreenInDarkModel = false;
    }

    public override void OnFocus(bool focused) => PauseChanged(!focused);
    public override void OnPause(bool paused) => PauseChanged(paused);

    void PauseChanged(bool paused)
    {
        if (paused && bScreenInDarkModel) OnUserHaveTouch();
        if (!paused) ForgetIdleTime();
        bGameIsPause = paused;
    }

    public override void OnQuit()
    {
        if (!bHasInPowerSavingModel) return;
        bHasInPowerSavingModel = false;
        PlatformHelper.Instance().SetScreenBrightness(DeviceBrightness);
        if (Touches != null) Touches.HasTouchEvent -= OnUserHaveTouch;
    }

    static void SwitchWindowCameras(bool on)
    {
        if (!UIManager.Instance.Lives(out var windows)) return;
        if (windows.UICamera.Lives(out var main)) main.Camera.Enabled = on;
        if (windows.UIMsgCamera.Lives(out var messages)) messages.Camera.Enabled = on;
    }
}
