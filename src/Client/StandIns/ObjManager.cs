// Stand-in: there are no objects in the scene.
public class ObjManager : Singleton<ObjManager>
{
    public void TickToInitEquipVisual() { }
    public void UpdateLogic() { }
    public void RemoveAllObj() { }
}
