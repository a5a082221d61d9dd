using Engine;

// Stand-in: there are no scene indicators.
public class SceneUILogic : Component
{
    public static SceneUILogic? Instance() => null;
    public void RefreshEffectQuanlity(bool hide) { }
}
