// Stand-in: the client makes no monsters.
public class MonsterGenerator : Engine.Component
{
    public void Init(int sceneId) { }
}
