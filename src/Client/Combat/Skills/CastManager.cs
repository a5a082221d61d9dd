// Stand-in: nothing takes time to cast.
public class CastManager(ClientCha owner)
{
    public ClientCha ownerCha = owner;
    public int typeID;
    public void OnUpdate(float delta) { }
    public void OnEvent(GlobalDefine.EventType eventType) { }
    public bool BreakCast(bool selfBreak) => false;
}
