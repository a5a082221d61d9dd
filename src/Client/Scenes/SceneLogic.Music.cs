/*
 * Chooses and plays the scene's background music. In PlaySceneMusic later checks override earlier
 * ones: the scene's own track, then the guild war's, then the one for the player's YOUJIE flag.
 */
using GCGame.Table;

namespace Games.Scene;

public partial class SceneLogic
{
    const float Fade = 0.5f;
    const int BossTrack = 5, BossSound = 150;

    public void PlaySceneMusic()
    {
        var sounds = GameManager.gameManager.SoundManager;
        // A scene with a negative BGMFileId returns here, so it does not get the two special
        // tracks either.
        if (sounds == null || TableManager.GetSceneInfoByID(RunningScene, 0) is not { BGMFileId: >= 0 } scene) return;
        var track = scene.BGMFileId;
        if (SceneMng.IsTongScene(scene) && ClientCI.GetClientCI() is { IsHaveTongWar: true }) track = GlobalDefine.TongWarSoundID;
        var player = ObjManager.Instance.PlayerCha;
        if (player != null && player.IsEnbleFlag(GlobalDefine.RoleFlagType.YOUJIE)) track = GlobalDefine.YouJieSoundID;
        if (TableManager.GetSoundsByID(track, 0) is { } row) sounds.PlayBGMusic(track, row.FadeOutTime, row.FadeInTime);
        else DebugLogger.Log($"sound name {track} is null");
    }

    /// <summary>
    /// Does not look up the track's table row, so both fades last the fixed 0.5 instead of the
    /// row's times.
    /// </summary>
    public void PlaySceneBGMusicByID(int soundId)
    {
        var sounds = GameManager.gameManager.SoundManager;
        if (sounds != null) sounds.PlayBGMusic(soundId, Fade, Fade);
    }

    public void PlayBOSSComeSceneMusic()
    {
        if (TableManager.GetSoundsByID(BossSound, 0) is not null) PlaySceneBGMusicByID(BossTrack);
    }
}
