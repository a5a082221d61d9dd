/*
 * Holds the flags and settings for area light and fog as plain values that callers may read and
 * write; its methods accept calls and do nothing.
 */
using Engine;

namespace AreaTOD;

// Stand-in: light and fog stay as the scene has them.
public class AreaTODManager : Component
{
    /// <summary>
    /// Static, so one value serves all managers.
    /// </summary>
    public static bool m_bNeedUpdateCalculate = true, m_bNeedUpdateApply = true;
    public float MaxShadowIntensity = 0.7f;
    public bool AreaTODEnable { get; set; } = true;
    public bool GlobalTODEnable { get; set; } = true;
    public Light? MainLight;
    public void switchTOD(bool enable) { }
    public void ApplyTODEffect() { }
    public void RecoverOriginalState() { }
    public void TODAudioSwitch(bool isPlay) { }
    public void RegisterSceneObject(SceneObject thing, Material[]? materials) { }
    public void UnRegisterSceneObject(SceneObject thing) { }
}
