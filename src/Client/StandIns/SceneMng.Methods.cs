// Stand-in: no skill runs in the scene.
public partial class SceneMng
{
    public void Update() { }
    public void RemoveAllMethodUnit() { }
    public void RemoveAllMethodMainGroup() { }
}
