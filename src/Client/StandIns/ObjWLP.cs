using Engine;

// Stand-in: objects of the scene have an id only.
public class ObjWLP : Component
{
    public int objID;
    public virtual bool CanInteract(bool flag) => false;
    public float GetRadiusWithScale() => 1f;
}

// Stand-in: where a character is for the server.
public class ChaShadow
{
    public Vector3 pos;
    public float speed;
    public Vector2 direction;
    public float facedir;
}
