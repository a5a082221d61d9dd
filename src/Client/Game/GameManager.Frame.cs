using System.Collections;
using AIToolkit;
using Engine;
using Games.Events;
using WidgetKit;

// Updates the game's services every frame. The order is fixed, because each service depends on those before it.
public partial class GameManager
{
    const float HideCheckSeconds = 0.2f;
    const float TimeSyncSeconds = 12f;

    /// <summary>The time of the last visibility check for players, in seconds since the scene was loaded.</summary>
    float TickToAutoShowPlayerModel_LastTickTime = -1f;

    /// <summary>Whether to skip the next visibility check for players, because the scene has just changed.</summary>
    bool isChangeSceneFrame;

    public override void OnFrame()
    {
        EventSystem.Instance.UpdateDelayEventQueue();
        m_ActiveScene?.Update();
        BundleManager.UpateTick(this);
        TickToInitEquipVisual();
        SceneMng.Instance.Update();
        CustomTick<KitRect>.UIRectInstace.OnUpdate();
        ObjManager.Instance.UpdateLogic();
    }

    public override void OnFrameEnd()
    {
        // Panels do not update themselves.
        Panel.UpdateAll();
        CheckHiddenPlayers(Clock.SinceSceneLoad);
    }

    void CheckHiddenPlayers(float now)
    {
        // The clock restarts with each scene, so a time before the last check belongs to a new scene.
        if (now >= TickToAutoShowPlayerModel_LastTickTime && now - TickToAutoShowPlayerModel_LastTickTime <= HideCheckSeconds) return;
        if (isChangeSceneFrame)
        {
            isChangeSceneFrame = false;
            return;
        }
        AutoHideChaHandler.Instance.CheckVisible();
        TickToAutoShowPlayerModel_LastTickTime = now;
    }

    /// <summary>Starts loading queued equipment, a few items per frame.</summary>
    public void TickToInitEquipVisual() => ObjManager.Instance.TickToInitEquipVisual();

    /// <summary>Starts requesting the server's time at regular intervals, or restarts the loop if it is already running.</summary>
    public void BeginReqServerTimeLoop()
    {
        StopTask(nameof(ReqServerTime));
        StartTask(nameof(ReqServerTime));
    }

    public IEnumerator ReqServerTime()
    {
        while (true)
        {
            yield return Wait.Seconds(TimeSyncSeconds);
            GameTimer.instance.ReqTimeSync(true);
        }
    }

    /// <summary>Called by name if the server has not answered a time request within a few seconds.</summary>
    public void SetHaveLag() => GameTimer.instance.SetHaveLag();
}
