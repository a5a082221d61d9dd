// Stand-in: there is no login window.
public class LoginUILogic : Engine.Component
{
    public static LoginUILogic? Instance() => null;
    public void EnterChooseRole() { }

    public enum LoginSelect { UserNameAndPassword = 0, StartLogin = 1, ReLogin = 2, RoleChoose = 3, RoleCreate = 4 }

    public static LoginSelect LoginSelectType;
}
