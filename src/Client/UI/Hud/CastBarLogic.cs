// Stand-in: there is no cast bar.
public class CastBarLogic : Engine.Component
{
    public static CastBarLogic? Instance => null;
    public void StartCast() { }
    public void ChangeCastTime(float curr, float total) { }
    public void EndCast() { }
    public void Show() { }
    public void Hide() { }
}
