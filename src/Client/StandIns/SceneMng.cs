// Stand-in: there is no walk grid and no running skill.
public class SceneMng : Singleton<SceneMng>
{
    public void Update() { }
}
