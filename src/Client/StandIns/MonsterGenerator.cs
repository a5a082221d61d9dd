// Stand-in: the client makes no monsters.
public class MonsterGenerator : Engine.Component
{
    public static MonsterGenerator? Instance => null;
    public void Init(int sceneId) { }
    public void OnMainPlayerReady() { }
    public void InitMainPlayerAtb() { }
}
