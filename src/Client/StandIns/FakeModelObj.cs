using Engine;

// Stand-in: no models stand in windows.
public class FakeModelObj : Component
{
    public static void SetFakeLightDir(Vector3 euler) { }
}
