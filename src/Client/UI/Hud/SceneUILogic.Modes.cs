// Stand-in: no signs and buttons for the automatic modes.
public partial class SceneUILogic
{
    public void RefreshEffectQuanlity(bool hide) { }
}
