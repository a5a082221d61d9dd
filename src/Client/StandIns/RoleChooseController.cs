using Engine;

// Stand-in: there is no window to choose a role in.
public class RoleChooseController : Component
{
    public static RoleChooseController? Instance() => null;
}
