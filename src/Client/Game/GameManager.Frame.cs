using System.Collections;
using AIToolkit;
using Engine;
using Games.Events;
using WidgetKit;

// The game's turn in every frame. The order is fixed: each service counts on what ran before it.
public partial class GameManager
{
    const float HideCheckSeconds = 0.2f;
    const float TimeSyncSeconds = 12f;

    /// <summary>When the last hide check ran, in seconds since the scene was loaded.</summary>
    float TickToAutoShowPlayerModel_LastTickTime = -1f;

    /// <summary>The next hide check that is due is skipped.</summary>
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
        // Panels never update themselves.
        Panel.UpdateAll();
        CheckHiddenPlayers(Clock.SinceSceneLoad);
    }

    void CheckHiddenPlayers(float now)
    {
        // The clock starts again with each scene, so a time below the stored one belongs to a new scene.
        if (now >= TickToAutoShowPlayerModel_LastTickTime && now - TickToAutoShowPlayerModel_LastTickTime <= HideCheckSeconds) return;
        if (isChangeSceneFrame)
        {
            isChangeSceneFrame = false;
            return;
        }
        AutoHideChaHandler.Instance.CheckVisible();
        TickToAutoShowPlayerModel_LastTickTime = now;
    }

    /// <summary>Lets queued equipment start to load, a few pieces a frame.</summary>
    public void TickToInitEquipVisual() => ObjManager.Instance.TickToInitEquipVisual();

    /// <summary>Asks the server for the time again and again; a loop that runs already is replaced.</summary>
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

    /// <summary>Called by name when a time sync has had no answer for some seconds.</summary>
    public void SetHaveLag() => GameTimer.instance.SetHaveLag();
}
