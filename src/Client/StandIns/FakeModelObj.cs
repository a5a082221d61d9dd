using Engine;

// Stand-in: no models stand in windows.
public class FakeModelObj : Component
{
    public int FakeObjID;
    public static void SetFakeLightDir(Vector3 euler) { }
}
