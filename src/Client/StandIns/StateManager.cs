// Stand-in: states don't act, and every change is allowed.
public class StateManager(ClientCha owner, GlobalDefine.RoleState type)
{
    public ClientCha ownerCha = owner;
    GlobalDefine.RoleState current = type;

    public GlobalDefine.RoleState GetCurrStateType() => current;
    public bool CanChangeState(GlobalDefine.RoleState stateType) => true;
    public void OnUpdate(float delta) { }

    /// <summary>
    /// Stores the new state at once, ignoring the time and the force flag. It does not ask
    /// CanChangeState, and changing to the current state also succeeds.
    /// </summary>
    public bool ChangeState(GlobalDefine.RoleState changeStateType, float changeStateTime, bool forceChange)
    {
        current = changeStateType;
        return true;
    }
}
