// Stand-in: there is no cast bar.
public class CastBarLogic : Engine.Component
{
    public static CastBarLogic? Instance => null;
    public void Show() { }
    public void Hide() { }
}
