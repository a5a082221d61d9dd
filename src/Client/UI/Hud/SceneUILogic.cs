using Connection;
using Engine;
using WidgetKit;

/// <summary>Monitors the connection, reports when it is lost or restored, and shows the active automatic modes.</summary>
public partial class SceneUILogic : Component
{
    public static SceneUILogic? instance;

    public Label AutoLabel = null!;

    /// <summary>Whether the player has been told that the connection was lost, but not yet whether it was restored.</summary>
    bool isReconnecting;

    public static SceneUILogic? Instance() => instance;

    public override void OnWake()
    {
        instance = this;
        if (AutoFightSprite != null) AutoFightSprite.Transform.LocalScale = Vector3.Zero;
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(instance, this)) instance = null;
    }

    public override void OnFrame()
    {
        WatchConnection();
        ShowModes();
    }

    void WatchConnection()
    {
        var status = ClientNetMng.GetSlotStatus();
        if (status == SlotStatus.Reconnecting && !isReconnecting)
        {
            isReconnecting = true;
            ClientCI.OnNetBreak();
            Show(NetConnectState.NetBreak);
        }
        else if (status < SlotStatus.Reconnecting && isReconnecting)
        {
            isReconnecting = false;
            ClientCI.OnNetReConnected();
            Show(NetConnectState.NetConnect);
        }
        else if (status >= SlotStatus.Lost && isReconnecting)
        {
            isReconnecting = false;
            ClientCI.OnNetBreak();
            Show(NetConnectState.NetInterrupt);
        }
    }

    static void Show(NetConnectState state)
    {
        if (NetConnectUILogic.Instance.Lives(out var label)) label.SetConnectState(state);
    }
}
