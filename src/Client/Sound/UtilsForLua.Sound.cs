using Engine;
using GCGame.Table;

// Sounds and music.
public static partial class UtilsForLua
{
    /// <summary>The id by which the sound can be stopped; 0 when it is refused, -1 without a game.</summary>
    public static double PlaySoundEffect(int soundId) => Sounds.Lives(out SoundManager? sounds) ? sounds.PlaySoundEffect(soundId) : -1;

    public static void StopSoundEffect(double soundGlobalId)
    {
        if (soundGlobalId >= 0 && Sounds.Lives(out SoundManager? sounds)) sounds.StopSoundEffectByGlobalID(Convert.ToUInt32(soundGlobalId));
    }

    public static double PlayNpcDialogSound(int dialogId) =>
        TableManager.GetNPCDialogNewByID(dialogId, 0) is { Sound: >= 1 } dialog ? PlaySoundEffect(dialog.Sound) : -1;

    public static void SetSoundEffectActive(bool isPlay)
    {
        if (Sounds.Lives(out SoundManager? sounds)) sounds.EnableSFX = isPlay;
        if (SceneSoundsMng.Instance.Lives(out SceneSoundsMng? scene)) scene.EnablePlaySounds = isPlay;
    }

    public static void PlaySceneBGMByID(int id)
    {
        GameManager game = GameManager.gameManager;
        if (game != null && game.SceneLogic != null) game.SceneLogic.PlaySceneBGMusicByID(id);
    }

    public static void PlaySceneMusic()
    {
        GameManager game = GameManager.gameManager;
        if (game != null && game.SceneLogic != null) game.SceneLogic.PlaySceneMusic();
    }

    private static SoundManager? Sounds => GameManager.gameManager.Lives(out GameManager? game) ? game.SoundManager : null;
}
