/*
 * Starts background music with the fade times from its table row, and does nothing without a sound
 * manager or a row.
 */
using GCGame.Table;

namespace GCGame;

public partial class Utils
{
    public static void PlaySceneMusic(int nSoundID)
    {
        if (GameManager.gameManager == null || GameManager.gameManager.SoundManager == null) return;
        if (TableManager.GetSoundsByID(nSoundID, 0) is not { } sound) return;
        GameManager.gameManager.SoundManager.PlayBGMusic(nSoundID, sound.FadeOutTime, sound.FadeInTime);
    }
}
