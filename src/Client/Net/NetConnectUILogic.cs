using Engine;
using WidgetKit;

public enum NetConnectState
{
    /// <summary>Broken; the library tries to connect again.</summary>
    NetBreak = 1,

    NetConnect = 2,

    /// <summary>Lost for good.</summary>
    NetInterrupt = 3,
}

/// <summary>Holds the label that says the link is lost.</summary>
public class NetConnectUILogic : Component
{
    public static NetConnectUILogic? Instance;

    public Label? lb_connect;

    public override void OnStart() => Instance = this;

    public void SetConnectState(NetConnectState state)
    {
        ClientCI.bNetConnectState = state;
        if (lb_connect != null) lb_connect.Alpha = state == NetConnectState.NetBreak ? 1f : 0f;
        Scripts.Call("ClientCI.SetNetConnectState", (int)state);
    }
}
