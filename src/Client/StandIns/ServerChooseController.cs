using Engine;

// Stand-in: there is no window to choose a server in.
public class ServerChooseController : Component
{
    public static ServerChooseController? Instance() => null;
    public void EnterAccountScn() { }
}
