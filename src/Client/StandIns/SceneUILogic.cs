using Engine;

// Stand-in: there are no scene indicators.
public class SceneUILogic : Component
{
    public static SceneUILogic? instance;
    public WidgetKit.Label AutoLabel = null!;
    public static SceneUILogic? Instance() => instance;
    public void RefreshEffectQuanlity(bool hide) { }
}
