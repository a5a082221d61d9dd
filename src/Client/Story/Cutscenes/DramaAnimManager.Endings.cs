using Engine;
using static GlobalDefine;

// How a cutscene ends, and the way back.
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

    /// <summary>The player has seen enough, whatever plays.</summary>
    public void Skip()
    {
        if (cutSceneType == DramaType.Camera) StopCurAnimition();
        else StopCurCutScene();
    }

    /// <summary>The end of one that has played.</summary>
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
        // Whoever heard of the end may have begun the next one here.
        if (leaves && mine == request) LeavePlace();
    }

    void SendFinished()
    {
        var message = CG_CutSceneSkipOrFinish.Take();
        message.SetIsSkipOrFinish(Finished);
        message.SetCutSceneId(m_CutSceneId);
        message.SendPacket();
    }

    /// <summary>The one road for everything that can't be played. Whoever asked is told in the next frame, since he says how only after asking.</summary>
    void EndWithoutPlaying()
    {
        isAwaited = false;
        if (m_bundleCutSceneObj != null) Destroy(m_bundleCutSceneObj);
        m_bundleCutSceneObj = null;
        DisableBlackScreen();
        cutSceneBlackScreenType = CutSceneBlackScreenType.NoBlackScreen;
        End(played: false);
        isUntold = true;
        CallInNextFrame(TellUntold);
    }

    void TellUntold()
    {
        if (!isUntold) return;
        var late = timeCallBack;
        (isUntold, timeCallBack) = (false, null);
        Tell(ref OnCutSceneEnded);
        if (late is { triggerAnyway: true }) Listeners.Tell(late.callback, static told => told());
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

    /// <summary>Whoever is told may begin the next one at once.</summary>
    static void Tell(ref Action? whom)
    {
        var waiting = whom;
        whom = null;
        Listeners.Tell(waiting, static told => told());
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
        GiveScreenBack();
        if (played && fades)
        {
            EnableBlackScreen(true);
            StartTask(FadeWhenBack(request));
        }
        else
        {
            // It may have been stopped before its first picture.
            if (cutSceneBlackScreenType == CutSceneBlackScreenType.BeforeCutScene) DisableBlackScreen();
            EndState();
        }
        if (path.Length > 0) BundleManager.ReleaseCachedBundle(path);
        if (!played) return;
        Scripts.Call("ClientCI.CutSceneFinish", ended);
        Tell(ref OnCutSceneEnded);
    }

    /// <summary>It stays dark until the player stands where he stood.</summary>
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

    /// <summary>The black screen after a cutscene has gone.</summary>
    public void OnFinishCutscene()
    {
        FadeEffect.fadeEffectStopHandler -= OnFinishCutscene;
        // The next one may have begun.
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
