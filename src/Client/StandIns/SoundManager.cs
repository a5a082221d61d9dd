using Engine;

// Stand-in: nothing sounds.
public class SoundManager : Component
{
    public bool EnableBGM { get; set; } = true;
    public bool EnableSFX { get; set; } = true;
    public void PlayBGMusic(int nClipID, float fadeOutTime, float fadeInTime) { }
    public void PlaySoundEffect(int nSoundID, float volumeFactor) { }
    public void PlaySoundEffectAtPos(int nSoundID, Vector3 position, float volumeFactor) { }
    public void StopAllSoundEffect() { }
}
