using Engine;

// Stand-in: there is no bar of experience.
public class ExpLogic : Component
{
    public static ExpLogic? Instance() => null;
    public void UpdateMsg() { }
}
