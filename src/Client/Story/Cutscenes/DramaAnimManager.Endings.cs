using Engine;
using static GlobalDefine;

// The end of a cutscene, and the return to the game.
public partial class DramaAnimManager
{
    public void StopCurCutScene()
    {
        if (cutScnInit != null)
        {
            if (cutScnInit.Get<Cutscene>().Lives(out var player)) player.IsLooping = false;
            cutScnInit.Stop();
        }
        else if (isAwaited)
        {
            EndWithoutPlaying();
        }
    }

    /// <summary>Skips the current cutscene or camera animation.</summary>
    public void Skip()
    {
        if (cutSceneType == DramaType.Camera) StopCurAnimition();
        else StopCurCutScene();
    }

    /// <summary>Called when a cutscene has finished playing.</summary>
    public void CutSceneStopHandler()
    {
        if (m_CutSceneId == Wadang) SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.FinishWadangCutScene);
        var (mine, leaves) = (request, false);
        if (PlayerCha != null)
        {
            if (MissionID != None) Games.Mission.MissionManager.SendUpdate(MissionID, HandIn);
            SendFinished();
            leaves = oldClientNetType != ClientNetConnectType.Client_Local && Place is { ScnType: OwnPlace };
            if (!leaves && Place is { Id: FirstNight }) NewBieGuideManager.Instance.OnCutSceneFinish_Trigger();
        }
        End(played: true);
        // Stay here if a callback has started another cutscene at this location.
        if (leaves && mine == request) LeavePlace();
    }

    void SendFinished()
    {
        var message = CG_CutSceneSkipOrFinish.Take();
        message.SetIsSkipOrFinish(Finished);
        message.SetCutSceneId(m_CutSceneId);
        message.SendPacket();
    }

    /// <summary>
    /// Ends a cutscene that cannot be played. Callers are notified in the next frame, because they set their callbacks after making the request.
    /// </summary>
    void EndWithoutPlaying()
    {
        isAwaited = false;
        if (m_bundleCutSceneObj != null) Destroy(m_bundleCutSceneObj);
        m_bundleCutSceneObj = null;
        DisableBlackScreen();
        cutSceneBlackScreenType = CutSceneBlackScreenType.NoBlackScreen;
        End(played: false);
        isCallerWaiting = true;
        CallInNextFrame(NotifyCaller);
    }

    void NotifyCaller()
    {
        if (!isCallerWaiting) return;
        var late = timeCallBack;
        (isCallerWaiting, timeCallBack) = (false, null);
        CallOnce(ref OnCutSceneEnded);
        if (late is { triggerAnyway: true }) Listeners.Notify(late.callback, static told => told());
    }

    void CallInNextFrame(Action action)
    {
        StartTask(Later());

        System.Collections.IEnumerator Later()
        {
            yield return Wait.Frame;
            action();
        }
    }

    /// <summary>Calls and clears a callback. It is cleared first, because the callback may start another cutscene.</summary>
    static void CallOnce(ref Action? whom)
    {
        var waiting = whom;
        whom = null;
        Listeners.Notify(waiting, static told => told());
    }

    void End(bool played)
    {
        var (ended, path, fades) = (m_CutSceneId, cutScenePath, cutSceneBlackScreenType is CutSceneBlackScreenType.AfterCutScene or CutSceneBlackScreenType.BeforeAndAfter);
        if (played) Game.ClientNetType = oldClientNetType;
        if (cutScnInit != null)
        {
            cutScnInit.CutSceneDelegateHandler -= CutSceneStopHandler;
            Destroy(cutScnInit.Object);
        }
        (cutScnInit, MissionID) = (null, None);
        RestoreScreen();
        if (played && fades)
        {
            EnableBlackScreen(true);
            StartTask(FadeWhenBack(request));
        }
        else
        {
            // Remove the black screen that precedes the cutscene. It is still there if the cutscene was stopped before its first frame.
            if (cutSceneBlackScreenType == CutSceneBlackScreenType.BeforeCutScene) DisableBlackScreen();
            EndState();
        }
        if (path.Length > 0) BundleManager.ReleaseCachedBundle(path);
        if (!played) return;
        Scripts.Call("ClientCI.CutSceneFinish", ended);
        CallOnce(ref OnCutSceneEnded);
    }

    /// <summary>Keeps the screen black until the player is back at the old position.</summary>
    System.Collections.IEnumerator FadeWhenBack(int mine)
    {
        var until = Clock.RealNow + SceneSeconds;
        do yield return Wait.Frame;
        while (mine == request && Clock.RealNow < until && (isLeaving || PlayerCha.Lives(out var player) && player.modelObj == null));
        if (mine == request) StartBlackScreenFade(true);
    }

    void EndState()
    {
        (isPlayingCutscene, cutSceneType, m_CutSceneId) = (false, DramaType.None, None);
        Scripts.Call("CutSceneSkipLogic.SetStopPlayingCutscene");
    }

    /// <summary>Called when the black screen after a cutscene has faded out.</summary>
    public void OnFinishCutscene()
    {
        FadeEffect.fadeEffectStopHandler -= OnFinishCutscene;
        // Keep the state if another cutscene has started.
        if (cutSceneType != DramaType.Camera && cutScnInit == null && !isAwaited) EndState();
    }

    public void EnableBlackScreen(bool hideUI) => FadeEffect.EnableBlackScreenEffect(hideUI);
    public void DisableBlackScreen() => FadeEffect.DisableBlackScreenEffect();

    public void StartBlackScreenFade(bool hideUI)
    {
        EnableBlackScreen(hideUI);
        FadeEffect.fadeEffectStopHandler += OnFinishCutscene;
        FadeEffect.StartBlackScreenFade(FadeSeconds);
    }
}
