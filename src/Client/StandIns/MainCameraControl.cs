using Engine;

// Stand-in: the main camera is not controlled.
public class MainCameraControl : Component
{
    public static MainCameraControl? Instance() => null;
    public void ResetFollow() { }
    public void EnableWaterEffect() { }
    public void SetWaterEffect(float waterTime) { }
}
