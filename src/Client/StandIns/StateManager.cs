// Stand-in: characters have no states.
public class StateManager
{
    public bool CanChangeState(GlobalDefine.RoleState stateType) => true;
    public bool ChangeState(GlobalDefine.RoleState changeStateType, float changeStateTime, bool forceChange) => true;
}
