using Engine;

// Stand-in: figures made ahead and actors of cutscenes are missing.
public class ActorObj : Component
{
    public LifeTimeType ActorLifeTime;
    public int RoleModelID;
    public bool HasBody => true;
    public static ActorObj? CreatePreLoadModel(int roleModel) => null;
    public static ActorObj? CreatePreLoadSceneNpc(int roleModel) => null;
    public void PlaceOnGround(float x, float z, float yaw = 0f, int camp = 0) { }
    public void ReleaseByIsCacheObj() { }
}
