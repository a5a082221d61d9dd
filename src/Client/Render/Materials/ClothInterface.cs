using Engine;

// Stand-in: cloth doesn't move.
public class ClothInterface : Component
{
    public void OpenCloth() { }
    public void CloseCloth() { }
}
