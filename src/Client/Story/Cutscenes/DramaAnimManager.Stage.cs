using Engine;
using static GlobalDefine;

// The location of a cutscene. Online players are moved to a private scene, where they are alone and safe, and return to their old position
// afterwards.
public partial class DramaAnimManager
{
    int stage = None, askedFor = None;

    /// <summary>
    /// Whether a scene change has been requested for a cutscene. Stays true after the new level has started, until a cutscene starts or times out.
    /// </summary>
    bool isOnWay;

    /// <summary>Whether the server has been asked to take the player back.</summary>
    bool isLeaving;

    void TravelTo(int scene)
    {
        // If a scene change for the last cutscene is still in progress, it must finish first.
        var isTravelling = isOnWay && !Game.m_isLevelRestartOk;
        stage = oldClientNetType == ClientNetConnectType.Client_Local || PlayerCha == null && !isTravelling ? None : scene;
        (askedFor, Game.m_isLevelRestartOk) = (None, !isTravelling);
        IsOnStage();
    }

    /// <summary>Returns whether the player is at the location. If not, requests the scene change.</summary>
    bool IsOnStage()
    {
        if (!Game.m_isLevelRestartOk) return false;
        if (stage == None || Place is not { } place || place.Id == askedFor || place.ScnNum > 1 && (place.ScnType != OwnPlace || place.Id == stage)) return true;
        askedFor = stage;
        RequestSceneChange(CG_ChangeScene.TYPE.ChangSceneOrLine, stage);
        return false;
    }

    void RequestSceneChange(CG_ChangeScene.TYPE how, int scene)
    {
        (isOnWay, Game.m_isLevelRestartOk) = (true, false);
        ClientCI.GetClientCI()?.SendChangeScene(how, scene, 0, -1, true);
    }

    void LeavePlace()
    {
        if (isReplaced || isLeaving) return;
        isLeaving = true;
        RequestSceneChange(CG_ChangeScene.TYPE.ExitFB, LeaveTo);
    }

    /// <summary>
    /// Takes the player back from the cutscene's location if no cutscene is playing. The server may have moved the player there after the cutscene
    /// had already ended.
    /// </summary>
    void LeaveUnusedStage()
    {
        if (Place is not { ScnType: OwnPlace }) isLeaving = false;
        else if (cutSceneType == DramaType.None && PlayerCha != null) LeavePlace();
    }
}
