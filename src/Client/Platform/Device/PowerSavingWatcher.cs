using System.Collections;
using Engine;
using GCGame.Table;

/// <summary>
/// Saves power while the player is idle in a game scene, by dimming the window, muting the game and lowering the graphics quality. The next touch,
/// key press or mouse movement restores everything.
/// </summary>
public class PowerSavingWatcher : Component
{
    const int IdleTimeRow = 14, BrightnessRow = 15;
    const int SavingFrameRate = 20, NormalFrameRate = 30;
    const int DeviceBrightness = -1;

    /// <summary>The idle time, in seconds, after which power saving starts.</summary>
    public float WaitUserTouchEventTime = 180f;
    /// <summary>The interval between checks of the idle time, in seconds.</summary>
    public int frequency = 10;
    public bool bHasInPowerSavingModel;
    public bool bScreenInDarkModel;
    public int brightnessOldValue;
    public bool bAutoSetBrightness;
    public int WillSetScreenBrightness = 20;
    public bool bGameIsPause;
    public QualityLevel qlCache = QualityLevel.VeryLow;

    /// <summary>Tracks touches. Null until the window root exists.</summary>
    static UIEventDefaultHandler? Touches => UIEventDefaultHandler.Instance;

    public override void OnWake()
    {
        if (TableManager.GetConfigForClientAndServerByID(IdleTimeRow, 0) is { } idle) WaitUserTouchEventTime = idle.Value;
        if (TableManager.GetConfigForClientAndServerByID(BrightnessRow, 0) is { } brightness) WillSetScreenBrightness = brightness.Value;
        StartTask(CheckHasTouchEvent());
    }

    /// <summary>Treats held keys and mouse movement as touches so that power saving does not start while the player is at the keyboard.</summary>
    public override void OnFrame()
    {
        if (!InputState.Active) return;
        ResetIdleTime();
        if (bHasInPowerSavingModel) OnUserHaveTouch();
    }

    static void ResetIdleTime()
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

    /// <summary>Starts power saving, unless the player has turned it off, no game scene is running, or it is already active.</summary>
    public void OnUserNoTouch()
    {
        if (!PlayerPreferenceData.AutoOpenPowerSaving || GameManager.gameManager.RunningScene < 1 || bHasInPowerSavingModel)
        {
            ResetIdleTime();
            return;
        }
        bHasInPowerSavingModel = InputState.Asleep = true;
        if (Touches != null) Touches.HasTouchEvent += OnUserHaveTouch;
        // Skip this while the scene's camera is disabled, because Camera.Main is then null.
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

    /// <summary>Ends power saving. Sounds and effects that the player has turned off stay off.</summary>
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
        if (!paused) ResetIdleTime();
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
