// Stand-in: nobody rides.
public class MountMng(ClientCha rider)
{
    public ClientCha clientCha = rider;
    public int mountID;
    public float RotationSpeed;
    /// <summary>
    /// Holds for ids above zero only. Zero, the default, and negative ids mean on foot, and
    /// MountHorse leaves mountID unchanged.
    /// </summary>
    public bool isOnMount => mountID > 0;
    public bool UpdateRest(ClientCha cha) => false;
    public bool UpdateRide(ClientCha cha) => false;
    public void MountHorse(int iMountID) { }
    public void ValidMountVisibleState() { }
    public void Dispose() { }
}
