using Engine;
using static GlobalDefine;

// Where a cutscene plays: online, the player goes to a place of its own, where he sees nobody and is safe, and back to his spot.
public partial class DramaAnimManager
{
    int stage = None, askedFor = None;

    /// <summary>The server has been asked for another place, and the level is yet to begin there.</summary>
    bool isOnWay;

    /// <summary>The server has been asked to take the player back.</summary>
    bool isLeaving;

    void SetOut(int scene)
    {
        // Whoever is still on the way to the last one, or back from it, gets there first.
        var isTravelling = isOnWay && !Game.m_isLevelRestartOk;
        stage = oldClientNetType == ClientNetConnectType.Client_Local || PlayerCha == null && !isTravelling ? None : scene;
        (askedFor, Game.m_isLevelRestartOk) = (None, !isTravelling);
        IsOnStage();
    }

    /// <summary>If he isn't, he goes there.</summary>
    bool IsOnStage()
    {
        if (!Game.m_isLevelRestartOk) return false;
        if (stage == None || Place is not { } place || place.Id == askedFor || place.ScnNum > 1 && (place.ScnType != OwnPlace || place.Id == stage)) return true;
        askedFor = stage;
        Ask(CG_ChangeScene.TYPE.ChangSceneOrLine, stage);
        return false;
    }

    void Ask(CG_ChangeScene.TYPE how, int scene)
    {
        (isOnWay, Game.m_isLevelRestartOk) = (true, false);
        ClientCI.GetClientCI()?.SendChangeScene(how, scene, 0, -1, true);
    }

    void LeavePlace()
    {
        if (isReplaced || isLeaving) return;
        isLeaving = true;
        Ask(CG_ChangeScene.TYPE.ExitFB, LeaveTo);
    }

    /// <summary>Nobody stays at the place of a cutscene that doesn't play: the server may have brought him there too late.</summary>
    void LookAtPlace()
    {
        if (Place is not { ScnType: OwnPlace }) isLeaving = false;
        else if (cutSceneType == DramaType.None && PlayerCha != null) LeavePlace();
    }
}
