using Engine;
using WidgetKit;

public enum NetConnectState
{
    /// <summary>The connection is interrupted, and the connection library is trying to restore it.</summary>
    NetBreak = 1,

    NetConnect = 2,

    /// <summary>The connection is permanently lost.</summary>
    NetInterrupt = 3,
}

/// <summary>Shows a label while the connection is interrupted.</summary>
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
