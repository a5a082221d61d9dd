using Engine;

// Stand-in: the HUD doesn't open.
public class MainUILogic : Component
{
    public static MainUILogic? Instance() => null;
    public void CheckShowedUICollection() { }
}

// Stand-in: there is no bar of experience.
public class ExpLogic : Component
{
    public static ExpLogic? Instance() => null;
    public void UpdateMsg() { }
}
