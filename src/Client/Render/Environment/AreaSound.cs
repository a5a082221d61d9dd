using Engine;

namespace AreaTOD;

// Stand-in: no sound follows an area.
public class AreaSound : Component
{
    public void SetTarget(Transform? target) { }
    public void AreaSoundAudioSwitch(bool bPlay) => Object.SetActive(bPlay);
}
