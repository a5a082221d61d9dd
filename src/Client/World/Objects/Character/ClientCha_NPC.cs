using System.Collections;
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>The conversations and missions of an NPC, including the close-up during a conversation.</summary>
public class ClientCha_NPC : Component
{
    const float TalkDistance = 1f, FollowDistance = 1.5f;
    const int FollowFrames = 5, LastServerId = 65536;

    static readonly int hideLayer = Layers.Number("HideLayer");

    /// <summary>All NPCs in the scene. Only the keys are used.</summary>
    public static readonly Dictionary<ClientCha_NPC, int> AllClientCha_NPC = [];

    static ClientCha_NPC() => GameStatics.EndWithGame(AllClientCha_NPC.Clear);

    int m_nDefaultDialogID = -1, iCount;
    List<int> m_listMissionID = [];
    public ClientCha? m_targetNPC;
    public ClientCha_NPC? m_ClientChaNPC;

    /// <summary>Whether this NPC's close-up currently hides other characters.</summary>
    bool hides;

    /// <summary>Looked up on each access, because the player may be created after the NPCs, or be replaced.</summary>
    static ClientCha? MainPlayer => ObjManager.Instance.PlayerCha;

    /// <summary>Whether the camera is showing a conversation.</summary>
    internal static bool IsCloseUp =>
        GameManager.gameManager.PlayerDataPool.IsInModelStory || MainCameraControl.Instance().Lives(out var camera) && camera.IsCameraZoomIn;

    public int DefaultDialogID => m_nDefaultDialogID;
    public int[] MissionList => [.. m_listMissionID];

    public void InitClientCha_NPC()
    {
        m_targetNPC = Get<ClientCha>();
        m_listMissionID = [];
        (m_nDefaultDialogID, iCount, m_ClientChaNPC, hides) = (-1, 0, null, false);
        if (m_targetNPC == null) return;
        AddDialogMission();
        AllClientCha_NPC[this] = 0;
        if (ActiveAndEnabled) StartTask(ShowMissionsLater());
    }

    IEnumerator ShowMissionsLater()
    {
        yield return Wait.FrameEnd;
        if (m_listMissionID.Count > 0) InitNPCOverHeadMask();
    }

    Tab_RoleAttr? Row => m_targetNPC != null ? TableManager.GetRoleAttrByID(m_targetNPC.objAttrID, 0) : null;

    public void InitNPC() => AddDialogMission();

    public void AddDialogMission()
    {
        if (Row is not { } row) return;
        if (TableManager.GetNPCDialogNewByID(row.DialogID, 0) is not { } dialogue)
        {
            Destroy(this);
            return;
        }
        m_nDefaultDialogID = row.DialogID;
        for (var i = 0; i < dialogue.getMissionIDCount(); i++)
            if (dialogue.GetMissionIDbyIndex(i) is >= 0 and var mission) m_listMissionID.Add(mission);
    }

    public bool IsHaveNPCTalk() => Row is { DialogID: not -1 };
    public void AddMissionToList(int missionID) => m_listMissionID.Add(missionID);
    public void ClearMissionList() => m_listMissionID.Clear();
    public bool IsHaveMission(int missionID) => m_listMissionID.Contains(missionID);

    public void InitNPCOverHeadMask()
    {
        if (m_targetNPC != null) m_targetNPC.headInfoHodler?.RefreshMissionNPCMissionSprite(MissionList);
    }

    public void OnMissionStateChangeToRefreshHeadInfo(int missionID, int state)
    {
        if (ClientCI.GetClientCI() is { } data) data.PlayerMissionState[missionID] = state;
        InitNPCOverHeadMask();
    }

    public static ClientCha_NPC[] GetAllMissionNPC() => [.. AllClientCha_NPC.Keys.Where(static npc => npc != null && npc.m_listMissionID.Count > 0)];

    public static void MissionStateChangeHandler(int missionID, int state)
    {
        foreach (var npc in GetAllMissionNPC())
            for (var i = npc.m_listMissionID.Count(mission => mission == missionID); i > 0; i--) npc.OnMissionStateChangeToRefreshHeadInfo(missionID, state);
    }

    /// <summary>Also called before the character is reused.</summary>
    public override void OnDestroyed() => AllClientCha_NPC.Remove(this);

    public override void OnFrame()
    {
        if (m_targetNPC == null) return;
        if (m_targetNPC.IsNeutralNPC())
        {
            LeaveNPC();
            HideOrShowChaDialog();
            UpdateMove();
        }
        else if (m_targetNPC.IsTongLingShiNPC())
        {
            LeaveNPC();
        }
    }

    /// <summary>Ends the conversation when the player walks away.</summary>
    void LeaveNPC()
    {
        if (!MainPlayer.Lives(out var player) || !m_targetNPC.Lives(out var npc) || !npc.isClickNpc) return;
        if (Vector3.Distance(npc.transCached.Position, player.transCached.Position) <= TalkDistance) return;
        if (player.GetCurrStateType() != RoleState.STATE_RUN && npc.GetCurrStateType() != RoleState.STATE_RUN) return;
        npc.isClickNpc = false;
        if (MainCameraControl.Instance().Lives(out var camera) && camera.IsCameraZoomIn) camera.SetCameraZoomin(false);
    }

    /// <summary>Hides all other players while the camera shows a close-up of this NPC.</summary>
    public void HideOrShowChaDialog()
    {
        if (!MainPlayer.Lives(out var player) || PlayerControl.Instance == null) return;
        var isPartner = ReferenceEquals(player.targetNPC, m_targetNPC);
        // If this NPC has hidden the other players, continue, because they have to be shown again after the conversation.
        if (!isPartner && !hides) return;
        var inStory = GameManager.gameManager.PlayerDataPool.IsInModelStory;
        var camera = MainCameraControl.Instance();
        var hide = hides = isPartner && IsCloseUp;
        foreach (var thing in ObjManager.Instance.allClientChaIdInScene.Values)
        {
            if (thing is not ClientCha cha || cha == null || ReferenceEquals(cha, m_targetNPC) || cha.GetcharID() == 0) continue;
            if (cha.IsMainPlayer()) ShowPlayer(camera, hide, inStory);
            else if (hide) Hide(cha);
            else BringBack(cha);
        }
    }

    /// <summary>Shows or hides the main player. This is done by the camera, because the player is never in the list of visible characters.</summary>
    static void ShowPlayer(MainCameraControl? camera, bool hide, bool inStory)
    {
        if (camera == null) return;
        if (!hide) camera.BringPlayerBack();
        else if (!inStory) camera.HidePlayer();
    }

    void Hide(ClientCha cha)
    {
        if (cha.Object.Layer == hideLayer) return;
        cha.Object.SetLayer(hideLayer, true);
        ShowPlates(cha, false);
        cha.onShowStateChanged?.Invoke(cha, cha.GetModelState());
    }

    void BringBack(ClientCha cha)
    {
        if (cha.Object.Layer != hideLayer) return;
        if (AutoHideChaHandler.Instance.IsInShowModelList(cha.objID))
        {
            cha.Object.SetLayer(Object.Layer, true);
            cha.onShowStateChanged?.Invoke(cha, cha.GetModelState());
        }
        ShowPlates(cha, true);
    }

    internal static void ShowPlates(ClientCha cha, bool show)
    {
        cha.headInfoHodler?.ChangeHeadInfoShowState(show);
        if (cha.myPartner != null) cha.myPartner.headInfoHodler?.ChangeHeadInfoShowState(show);
    }

    /// <summary>Makes NPCs that were created by the client follow the player.</summary>
    void UpdateMove()
    {
        if (++iCount % FollowFrames != 1 || !m_targetNPC.Lives(out var npc) || npc.objID <= LastServerId) return;
        if (!MainPlayer.Lives(out var player)) return;
        if (Vector3.Distance(npc.transCached.LocalPosition, player.transCached.LocalPosition) > FollowDistance) npc.RunToTarget(player.objID);
        else npc.StopRun();
    }
}
