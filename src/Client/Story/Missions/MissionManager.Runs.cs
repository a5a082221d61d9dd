using Engine;
using GCGame.Table;
using static GlobalDefine;

namespace Games.Mission;

// Automatic movement to a mission's next objective, and companions on escort missions.
public partial class MissionManager
{
    const int FirstClientObject = 65537, OwnCamp = 10, NotFromHere = 5574, NobodyLeads = 20139;
    const float Near = 1f, AnyDistance = -1f, GrowthRange = 20f, Together = 1f;

    /// <summary>The distance to keep between players who go to the same place, in metres.</summary>
    const float Apart = 1.2f;

    Vector3 targetPos;
    public int ClientNPCObjID = FirstClientObject;

    static Tab_MissionDictionary? GetMissionText(int id) => TableManager.GetMissionDictionaryByID(id, 0);
    static Tab_SceneInfo? RunningScene => TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0);

    /// <param name="bForceDoFinder">Whether the player requested the movement. This also turns automatic movement for new missions back on.</param>
    public void MissionPathFinder(int nMissionID, bool bForceDoFinder)
    {
        if (bForceDoFinder) bCanAutoDoNextMission = true;
        if (nMissionID < 0 || !bCanAutoDoNextMission || GetMissionText(nMissionID) is not { } text) return;
        var player = ObjManager.Instance.PlayerCha;
        if (player != null && RunningScene is { ScnNum: >= 2 })
        {
            CentreNoticeLogic.AddNotice(NotFromHere);
            return;
        }
        if (!text.IsAcceptAutoFindPath)
        {
            if (bForceDoFinder) CentreNoticeLogic.AddNotice(NobodyLeads);
            return;
        }
        var state = (MissionState)GetMissionState(nMissionID);
        if (state == MissionState.Mission_Completed && TableManager.GetRoleAttrByID(text.CompleteNpcDataID, 0) == null)
        {
            // Complete the mission here, because there is no NPC to return to.
            UIManager.CloseUI(UIInfo.MissionList);
            CompleteMission(nMissionID);
            return;
        }
        var (scene, x, z, whom) = Goal(text, state);
        (targetPos.x, targetPos.z) = (x, z);
        if (player != null) Run(nMissionID, text, state, scene, whom);
        CurMissionID = nMissionID;
    }

    (int Scene, float X, float Z, int Whom) Goal(Tab_MissionDictionary text, MissionState state) => state switch
    {
        MissionState.Mission_None or MissionState.Mission_Failed => (text.AccepteNpcSceneID, text.AccepteNpcPosX, text.AccepteNpcPosZ, text.AcceptNpcDataID),
        MissionState.Mission_Accepted when text.MissionType == (int)TableType.Table_Enterarea => (text.ExploreSceneID, text.ExploreX, text.ExploreZ, -1),
        MissionState.Mission_Accepted => (text.TargetNpcSceneID, text.TargetNpcPosX, text.TargetNpcPosZ, text.TargetNpcDataID),
        MissionState.Mission_Completed => (text.CompleteNpcSceneID, text.CompleteNpcPosX, text.CompleteNpcPosZ, text.CompleteNpcDataID),
        _ => (-1, targetPos.x, targetPos.z, -1),
    };

    void Run(int mission, Tab_MissionDictionary text, MissionState state, int scene, int whom)
    {
        var underWay = state == MissionState.Mission_Accepted;
        switch ((TableType)text.MissionType)
        {
            case TableType.Table_CollectItem when underWay:
                // The object at the position in the table may already have been gathered, so choose a free one nearby. Search for that object only,
                // because others on the way may have been left for other players.
                if (scene == GameManager.gameManager.RunningScene && NearestGrowth(whom).Lives(out var growth))
                {
                    targetPos = growth.Transform.Position;
                    Search(ObjType.OBJTYPE_COLLECT, -1, Near, true, FinishSearchHandler, Rules.Sides.AtHand, growth.objID);
                }
                else
                {
                    Search(ObjType.OBJTYPE_COLLECT, whom, Near, true, FinishSearchHandler, Rules.Sides.AtHand);
                }
                break;
            case TableType.Table_Enterarea when underWay:
                Search(ObjType.OBJTYPE_INVALID, -1, Near, true, null, MathF.Min(Apart, text.EXploreRadius / 3f));
                break;
            case TableType.Table_FnishiFuBen when underWay:
                if (TableManager.GetMissionBaseNewByID(mission, 0) is { } row)
                    ClientCI.GetClientCI()?.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, row.TarPara, 0, -1, true);
                break;
            case TableType.Table_KillMonster when underWay:
                Search(ObjType.OBJTYPE_CHA, whom, AnyDistance, false, FinishSearchHandler, Apart);
                break;
            default:
                Search(ObjType.OBJTYPE_CHA, whom, Near, true, FinishSearchHandler, Rules.Sides.AtHand);
                break;
        }

        void Search(ObjType kind, int attribute, float radius, bool onTheWay, AutoSearchManager.AutoSearchFinish? then, float apart, int thing = -1)
        {
            if (AutoSearchManager.instance.Lives(out var search))
                search.SearchToTarget(scene, targetPos, 0, thing, attribute, kind, radius, onTheWay, then, mission, null, apart);
        }
    }

    /// <summary>
    /// Returns the object that the player should gather next, or null. Players who gather together are sent to different objects, as long as there
    /// are enough.
    /// </summary>
    static ClientCollectObj? NearestGrowth(int kind)
    {
        var player = ObjManager.Instance.PlayerCha!;
        var growths = TargetScan.FindObj<ClientCollectObj>(player.Transform.Position, GrowthRange, ObjType.OBJTYPE_COLLECT);
        growths.RemoveAll(growth => growth.objAttrID != kind || !growth.CanInteract(false));
        var others = TargetScan.FindNearPlayers(player, new Vector2(GrowthRange, GrowthRange), null, TargetScanType.SCANTYPE_CIRCLE, false) ?? [];
        // Skip objects that other players are already gathering. For players who have not started, guess which object they will choose.
        foreach (var other in others.OrderByDescending(static other => other.castManager?.targetID))
        {
            if (growths.Count < 2) break;
            var his = growths.Find(growth => growth.objID == other.castManager?.targetID);
            if (his != null || Chooses(other, his = growths.MinBy(growth => Way(other, growth))!)) growths.Remove(his);
        }
        return growths.Count > 0 ? growths[0] : null;

        // If two players are about equally close, the one with the lower object ID chooses first.
        bool Chooses(ClientCha other, ClientCollectObj growth) =>
            Way(player, growth) - Way(other, growth) is var lead && (lead > Together || lead > -Together && other.objID < player.objID);
        static float Way(ClientCha who, ClientCollectObj growth) => Vector3.Distance(who.Transform.Position, growth.Transform.Position);
    }

    public void FinishSearchHandler(ObjWLP? obj, object? nMissionID, object? param2)
    {
        if (obj == null || nMissionID is not int mission || Rows(mission) is not { } rows) return;
        CurMissionID = mission;
        // Interact with the target, unless the player has to kill it. If the mission has not been accepted yet, the target is the NPC who gives it.
        if (GetMissionState(mission) != (byte)MissionState.Mission_Accepted || rows.Text.MissionType != (int)TableType.Table_KillMonster)
        {
            var player = ObjManager.Instance.PlayerCha;
            // If another player has reached the object first, go to a free one.
            if (obj is ClientCollectObj && NearestGrowth(obj.objAttrID).Lives(out var free) && free != obj) MissionPathFinder(mission, false);
            else if (player != null) player.SendInteractToNpc(obj.objID);
        }
        else
        {
            GameManager.gameManager.PlayerDataPool.m_IsMainPlayerDoingAI = true;
        }
    }

    /// <summary>Creates a companion that only exists on this client, and returns its object ID, or 0 if there is none.</summary>
    public int CreateClientNPC(int missionID)
    {
        if (GetMissionText(missionID) is not { TypeParam: > 0 } text || !ObjManager.Instance.PlayerCha.Lives(out var player)) return 0;
        var at = player.transCached.LocalPosition;
        var who = new Obj_Init_Data { m_fX = at.x, m_fZ = at.z, m_RoleAttrID = text.TypeParam, m_ObjID = ClientNPCObjID++ };
        ObjManager.Instance.CreateNPCWlp(who);
        if (!ObjManager.Instance.GetObj(who.m_ObjID).Lives(out var companion)) return 0;
        companion.GetGroup = OwnCamp;
        companion.SetPositionWLP(at.x, at.z);
        if (TableManager.GetRoleAttrByID(text.TypeParam, 0) is { } row) companion.SetChaAtb((int)CharAtb.ChgAtb_SP, (int)row.RunSpeed, false);
        return who.m_ObjID;
    }

    public void MoveOverMissionEvent(int nMissionID) { }
}
