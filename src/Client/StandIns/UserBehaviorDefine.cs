// Stand-in: only some of the steps that are reported.
public class UserBehaviorDefine
{
    public enum EnumIndex { GetAllRolesSuccess = 31, RoleCreateSuccess = 33, EnterSceneStart = 34, EnterSceneEnd = 35, PlayWadangCutScene = 54, EnterJuejiScene = 81, OutJuejiScene = 83 }
}
