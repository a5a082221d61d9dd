// Stand-in: nothing takes time to cast.
public class CastManager(ClientCha owner)
{
    public ClientCha ownerCha = owner;
    public int typeID;
    public void OnUpdate(float delta) { }
    public void OnEvent(GlobalDefine.EventType eventType) { }
    public bool StartCast(int castTypeID, float castTotalTime, bool castLoop, float castCurrTime, int castTargetID) => false;
    public bool EndCast() => false;
    public bool BreakCast(bool selfBreak) => false;
}
