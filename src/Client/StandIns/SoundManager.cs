/*
 * Keeps the two sound switches as plain state and answers playback calls without playing anything.
 */
using Engine;

// Stand-in: nothing sounds.
public class SoundManager : Component
{
    /// <summary>
    /// CutsceneInit compares this with the player's preference and writes it only on a difference.
    /// </summary>
    public bool EnableBGM { get; set; } = true;
    public bool EnableSFX { get; set; } = true;
    public void PlayBGMusic(int nClipID, float fadeOutTime, float fadeInTime) { }
    public virtual bool IsSoundPlaying(int nSoundID) => false;
    public virtual void PlaySoundEffectAtPos(int nSoundID, Vector3 position, float volumeFactor) { }
    /// <summary>
    /// Returns 0 for each call, so the result cannot tell two sounds apart.
    /// </summary>
    public uint PlaySoundEffect(int nSoundID, float volumeFactor) => 0;
    public void StopSoundEffectByGlobalID(uint playGlobalID) { }
    public void StopAllSoundEffect() { }
}
