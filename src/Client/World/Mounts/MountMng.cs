// Stand-in: nobody rides.
public class MountMng(ClientCha rider)
{
    public ClientCha clientCha = rider;
    public int mountID, mountModelID;
    public float RotationSpeed;
    public AnimationController? animationController;
    public ModelVisualManager? visualManager;
    public bool isOnMount => mountID > 0;
    public void MountHorse(int iMountID) { }
    public void ValidMountVisibleState() { }
    public void CheckEscortIcon() { }
    public void Dispose() { }
}
