/*
 * Lets scripts play and switch sound through the game manager's sound manager and scene logic, and
 * does nothing while these don't exist. Sound IDs travel as double, so that one type can hold both
 * unsigned IDs and -1.
 */
using Engine;
using GCGame.Table;

public static partial class UtilsForLua
{
    /// <summary>Returns the ID for stopping the sound, 0 if it was not played, or -1 if the game is not running.</summary>
    public static double PlaySoundEffect(int soundId) => Sounds.Lives(out var sounds) ? sounds.PlaySoundEffect(soundId) : -1;

    public static void StopSoundEffect(double soundGlobalId)
    {
        // The sign is checked first because Convert.ToUInt32 throws for -1, which PlaySoundEffect
        // returns without a game.
        if (soundGlobalId >= 0 && Sounds.Lives(out var sounds)) sounds.StopSoundEffectByGlobalID(Convert.ToUInt32(soundGlobalId));
    }

    /// <summary>
    /// A missing dialog or a Sound below 1 also gives -1, so -1 doesn't only mean that the game
    /// isn't running.
    /// </summary>
    public static double PlayNpcDialogSound(int dialogId) =>
        TableManager.GetNPCDialogNewByID(dialogId, 0) is { Sound: >= 1 } dialog ? PlaySoundEffect(dialog.Sound) : -1;

    public static void SetSoundEffectActive(bool isPlay)
    {
        if (Sounds.Lives(out var sounds)) sounds.EnableSFX = isPlay;
        // Checked separately, so that either switch is set even if the other manager is missing.
        if (SceneSoundsMng.Instance.Lives(out var scene)) scene.EnablePlaySounds = isPlay;
    }

    public static void PlaySceneBGMByID(int id)
    {
        var game = GameManager.gameManager;
        if (game != null && game.SceneLogic != null) game.SceneLogic.PlaySceneBGMusicByID(id);
    }

    public static void PlaySceneMusic()
    {
        var game = GameManager.gameManager;
        if (game != null && game.SceneLogic != null) game.SceneLogic.PlaySceneMusic();
    }

    static SoundManager? Sounds => GameManager.gameManager.Lives(out var game) ? game.SoundManager : null;
}
