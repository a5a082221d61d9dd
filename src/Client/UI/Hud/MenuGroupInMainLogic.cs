// Stand-in: the main screen has no team panel.
public class MenuGroupInMainLogic : Engine.Component
{
    public static MenuGroupInMainLogic? instance;
    public void SetMountButtonActive(bool isActive) { }
    public void Show() { }
    public void Hide() { }
}
