/*
 * Maps preference keys to handlers that push a stored player preference into the live game:
 * effects, quality, sound, head labels and the recording window. A handler receives no value, so
 * the caller must store the preference first and then report its key. Handlers that need a value
 * read it back from the preferences, and several skip targets that do not exist yet. The reset
 * follows the same path, one setting at a time.
 */
using Engine;

/// <summary>
/// Applies changed settings to the running game. Code that changes a preference must call <see cref="OnPlayerPreferenceDataChange"/> with its key.
/// </summary>
public class ConfigGameSetting
{
    /// <summary>
    /// The first entry is a lambda so that the instance is looked up when the handler runs, not
    /// when this table is built. The empty entry marks a setting that needs no action when it
    /// changes. A null key is not ignored like an unknown one: the lookup throws.
    /// </summary>
    static readonly Dictionary<string, Action> allHandler = new()
    {
        [PlayerPreferenceData.keyMaxPlayerNum] = () => AutoHideChaHandler.Instance.OnHidePlayerNumChanged(),
        [PlayerPreferenceData.keyHidePlayerEffect] = ShowPlayerEffects,
        [PlayerPreferenceData.keyHideSceneEffect] = EngineEffectsInterface.SetSceneEffectActiveByConf,
        [PlayerPreferenceData.keyGameQualityLevel] = ApplyQuality,
        [PlayerPreferenceData.keyCloseBGMSound] = SwitchMusic,
        [PlayerPreferenceData.keyHidePlayerTongFlag] = ShowGuilds,
        [PlayerPreferenceData.keyHidePlayerTitle] = ShowTitles,
        [PlayerPreferenceData.keyCloseEffectSound] = SwitchSounds,
        [PlayerPreferenceData.keyHideSelfEffect] = ShowOwnEffects,
        [PlayerPreferenceData.keyDonotFastFriendRequest] = () => { },
        [PlayerPreferenceData.keyReplayKit] = SwitchRecording,
    };

    /// <summary>Applies the setting with this key. Keys without a handler are ignored.</summary>
    public static void OnPlayerPreferenceDataChange(string key) => allHandler.GetValueOrDefault(key)?.Invoke();

    /// <summary>
    /// Resets all settings that have a handler to their defaults, and applies them. The quality level also sets the number of visible players.
    /// </summary>
    public static void SetDefaultSetting()
    {
        // Each value is stored before its key is reported, because the handlers read the stored
        // value. This pair comes before the quality step, so a player count set by that step is
        // the one that remains.
        PlayerPreferenceData.MaxPlayerNum = PlayerPreferenceData.PlayerNum_Max;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyMaxPlayerNum);
        PlayerPreferenceData.HidePlayerEffect = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHidePlayerEffect);
        PlayerPreferenceData.HideSceneEffect = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHideSceneEffect);
        // Stored as a number, which ApplyQuality casts back to the enum.
        PlayerPreferenceData.GameQualityLevel = (int)QualityLevel.VeryLow;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyGameQualityLevel);
        PlayerPreferenceData.CloseBGMSound = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseBGMSound);
        PlayerPreferenceData.CloseEffectSound = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        PlayerPreferenceData.HidePlayerTongFlag = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHidePlayerTongFlag);
        PlayerPreferenceData.HidePlayerTitle = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHidePlayerTitle);
        PlayerPreferenceData.HideSelfEffect = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHideSelfEffect);
        PlayerPreferenceData.DonotFastFriendRequest = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyDonotFastFriendRequest);
        // With the value false, the handler takes its closing branch, so a reset also closes the
        // recording window.
        PlayerPreferenceData.EnableReplayKit = false;
        OnPlayerPreferenceDataChange(PlayerPreferenceData.keyReplayKit);
    }

    static void ShowPlayerEffects()
    {
        var show = !PlayerPreferenceData.HidePlayerEffect;
        foreach (var player in AutoHideChaHandler.Instance.ShowModelListInView.Values)
            if (player != null) player.HideOrShowEffect(show);
        // The same handlers are visited for the player's own effects. Only the second argument
        // differs: false here, true in ShowOwnEffects.
        foreach (var handler in RideAndWeaponEffectHandler.allEffectHandler) handler.HandleEffect(show, false);
    }

    static void ShowOwnEffects()
    {
        var show = !PlayerPreferenceData.HideSelfEffect;
        // There may be no own character yet. The effect handlers below are still updated in that
        // case.
        var player = ObjManager.Instance.PlayerCha;
        if (player != null) player.HideOrShowEffect(show);
        foreach (var handler in RideAndWeaponEffectHandler.allEffectHandler) handler.HandleEffect(show, true);
    }

    static void ApplyQuality()
    {
        // The level must be saved first, because the next call takes no argument and applies what
        // was saved.
        EngineEffectsInterface.SetQualitySaveData((QualityLevel)PlayerPreferenceData.GameQualityLevel);
        EngineEffectsInterface.ValidSavedQualityToRunTimeData();
    }

    static void SwitchMusic()
    {
        // The preference is phrased as "close" and the switch as "enable", hence the negation:
        // CloseBGMSound = false gives EnableBGM = true.
        if (Sounds != null) Sounds.EnableBGM = !PlayerPreferenceData.CloseBGMSound;
    }

    static void SwitchSounds()
    {
        // Two separate switches follow the same preference. Each is checked on its own, so one
        // still changes when the other does not exist.
        if (Sounds != null) Sounds.EnableSFX = !PlayerPreferenceData.CloseEffectSound;
        if (SceneSoundsMng.Instance != null) SceneSoundsMng.Instance.EnablePlaySounds = !PlayerPreferenceData.CloseEffectSound;
    }

    /// <summary>
    /// Null until the game manager has registered itself and InitGame has added the sound manager.
    /// It is looked up on each use, so a later call finds it.
    /// </summary>
    static SoundManager? Sounds => GameManager.gameManager != null ? GameManager.gameManager.SoundManager : null;

    static void ShowGuilds()
    {
        // The preference is not read here. Visibility is left to the refresh call, which gets the
        // character's current guild data.
        foreach (var character in Characters())
            if (character.headInfoHodler != null) character.headInfoHodler.RefreshTongFlag(character.TongInfo, true);
    }

    static void ShowTitles()
    {
        // Unlike guild flags, titles are refreshed only for characters that are players.
        foreach (var character in Characters())
            if (character.IsPlayer() && character.headInfoHodler != null) character.headInfoHodler.RefreshTitle(character.Title, character.TitleStyle, true);
    }

    /// <summary>
    /// Entries of other types are skipped rather than causing a cast error. The query is lazy and
    /// reads the live collection while the caller loops, so the loop body should not add or remove
    /// characters.
    /// </summary>
    static IEnumerable<ClientCha> Characters() =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(character => character != null);

    /// <summary>Opens the recording window if recording is enabled and available. Otherwise, or if the window is already open, closes it.</summary>
    static void SwitchRecording()
    {
        // Reporting the key twice while recording stays enabled opens the window and then closes
        // it, so report it only on a real change.
        if (PlayerPreferenceData.EnableReplayKit && IOSReplayKit.APIAvailable && UIManager.Instance != null && !UIManager.Instance.IsUIShow(UIInfo.ReplayKit))
            UIManager.ShowUI(UIInfo.ReplayKit, null, null);
        else
            UIManager.CloseUI(UIInfo.ReplayKit);
    }
}
