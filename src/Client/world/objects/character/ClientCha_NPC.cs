/*
 * Gives a character its dialogue and missions, and arranges the scene around a talk with the main
 * player. InitClientCha_NPC reads the table rows and enters the component in the static
 * AllClientCha_NPC, through which MissionStateChangeHandler finds those concerned by a mission.
 * OnFrame then ends talks the player runs away from, and for neutral NPCs also hides or restores
 * characters and makes the NPC follow. OnDestroyed takes the component out of the registry again.
 */
using System.Collections;
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>What somebody who is no player has to say: talks and missions, and the close-up while the player listens.</summary>
public class ClientCha_NPC : Component
{
    const float TalkDistance = 1f, FollowDistance = 1.5f;
    const int FollowFrames = 5, LastServerId = 65536;

    static readonly int hideLayer = Layers.Number("HideLayer");

    /// <summary>All that live; the numbers mean nothing.</summary>
    public static readonly Dictionary<ClientCha_NPC, int> AllClientCha_NPC = [];

    /// <summary>
    /// The dialogue id stays -1 until AddDialogMission finds a dialogue row; iCount counts frames
    /// for UpdateMove.
    /// </summary>
    int m_nDefaultDialogID = -1, iCount;
    List<int> m_listMissionID = [];
    public ClientCha? m_targetNPC;
    public ClientCha_NPC? m_ClientChaNPC;
    ClientCha? m_mainPlayer;

    /// <summary>The layers of the main player's objects, as they were before a close-up hid him.</summary>
    readonly List<(SceneObject Object, int Layer)> hiddenPlayer = [];

    public int DefaultDialogID => m_nDefaultDialogID;
    public int[] MissionList => [.. m_listMissionID];

    public void InitClientCha_NPC()
    {
        m_mainPlayer = ObjManager.Instance.PlayerCha;
        m_targetNPC = Get<ClientCha>();
        m_listMissionID = [];
        if (m_targetNPC == null) return;
        AddDialogMission();
        AllClientCha_NPC[this] = 0;
        if (ActiveAndEnabled) StartTask(ShowMissionsLater());
    }

    IEnumerator ShowMissionsLater()
    {
        // Waiting for the end of the frame lets missions that are added later in the same frame
        // appear in the first mask.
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
            // A character whose row leads to no dialogue has nothing to say, so the component
            // removes itself and the default dialogue id is left as it was.
            Destroy(this);
            return;
        }
        m_nDefaultDialogID = row.DialogID;
        // Negative ids mark unused places and are skipped. The others are appended to what the
        // list already holds, which is why InitClientCha_NPC starts with a new list.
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
        // The new state is stored before the refresh, so the head info is redrawn with the state
        // already in place.
        if (ClientCI.GetClientCI() is { } data) data.PlayerMissionState[missionID] = state;
        InitNPCOverHeadMask();
    }

    /// <summary>
    /// The result is a new array, so the registry may change while a caller walks through it.
    /// </summary>
    public static ClientCha_NPC[] GetAllMissionNPC() => [.. AllClientCha_NPC.Keys.Where(static npc => npc != null && npc.m_listMissionID.Count > 0)];

    public static void MissionStateChangeHandler(int missionID, int state)
    {
        // The count is complete before the first refresh, so a refresh may change the list. An NPC
        // that lists the mission twice is refreshed twice.
        foreach (var npc in GetAllMissionNPC())
            for (var i = npc.m_listMissionID.Count(mission => mission == missionID); i > 0; i--) npc.OnMissionStateChangeToRefreshHeadInfo(missionID, state);
    }

    /// <summary>Also called by hand before the character is used again.</summary>
    public override void OnDestroyed() => AllClientCha_NPC.Remove(this);

    public override void OnFrame()
    {
        if (m_targetNPC == null) return;
        if (m_targetNPC.IsNeutralNPC())
        {
            // LeaveNPC goes first because it may end the zoom that HideOrShowChaDialog looks at.
            LeaveNPC();
            HideOrShowChaDialog();
            UpdateMove();
        }
        else if (m_targetNPC.IsTongLingShiNPC())
        {
            LeaveNPC();
        }
    }

    /// <summary>Whoever walks away ends the talk.</summary>
    void LeaveNPC()
    {
        if (!m_mainPlayer.Lives(out var player) || !m_targetNPC.Lives(out var npc) || !npc.isClickNpc) return;
        // Distance alone does not end the talk, one of the two must also be running. At a distance
        // of 1.4 with both standing it goes on; as soon as either runs, the click mark is cleared
        // and the zoom ends.
        if (Vector3.Distance(npc.transCached.Position, player.transCached.Position) <= TalkDistance) return;
        if (player.GetCurrStateType() != RoleState.STATE_RUN && npc.GetCurrStateType() != RoleState.STATE_RUN) return;
        npc.isClickNpc = false;
        if (MainCameraControl.Instance().Lives(out var camera) && camera.IsCameraZoomIn) camera.SetCameraZoomin(false);
    }

    /// <summary>While the camera shows the one talked to, players are out of the picture.</summary>
    public void HideOrShowChaDialog()
    {
        // The NPC that the player has as target decides alone. Without this test each neutral NPC
        // in the scene would hide and restore the same characters every frame.
        if (!m_mainPlayer.Lives(out var player) || !ReferenceEquals(player.targetNPC, m_targetNPC) || PlayerControl.Instance == null) return;
        var inStory = GameManager.gameManager.PlayerDataPool.IsInModelStory;
        // A story and a zoomed camera both hide the others, but during a story the main player is
        // exempt and stays as he is.
        var hide = inStory || MainCameraControl.Instance().Lives(out var camera) && camera.IsCameraZoomIn;
        foreach (var thing in ObjManager.Instance.allClientChaIdInScene.Values)
        {
            if (thing is not ClientCha cha || cha == null || ReferenceEquals(cha, m_targetNPC) || cha.GetcharID() == 0) continue;
            if (!hide) BringBack(cha);
            else if (!inStory || !cha.IsMainPlayer()) Hide(cha);
        }
    }

    void Hide(ClientCha cha)
    {
        // The layer itself tells whether the character is hidden already. As this runs every
        // frame, the main player's remembered layers would otherwise be joined by entries that
        // hold the hide layer.
        if (cha.Object.Layer == hideLayer) return;
        if (cha.IsMainPlayer()) RememberLayers(cha.Object);
        cha.Object.SetLayer(hideLayer, true);
        ShowPlates(cha, false);
        cha.onShowStateChanged?.Invoke(cha, cha.GetModelState());
    }

    void BringBack(ClientCha cha)
    {
        if (cha.Object.Layer != hideLayer) return;
        if (cha.IsMainPlayer())
        {
            // No limit ever lists the main player, so he gets back what he had.
            foreach (var (thing, layer) in hiddenPlayer)
                if (thing != null) thing.Layer = layer;
            hiddenPlayer.Clear();
            cha.onShowStateChanged?.Invoke(cha, cha.GetModelState());
        }
        else if (AutoHideChaHandler.Instance.IsInShowModelList(cha.objID))
        {
            // Other players take the layer of this NPC's own object, and only if
            // AutoHideChaHandler lists them as shown; the rest stay on the hide layer.
            cha.Object.SetLayer(Object.Layer, true);
            cha.onShowStateChanged?.Invoke(cha, cha.GetModelState());
        }
        ShowPlates(cha, true);
    }

    void RememberLayers(SceneObject thing)
    {
        // Walks the whole tree, parent first, because the parts of a figure may lie on different
        // layers and each must get its own back.
        hiddenPlayer.Add((thing, thing.Layer));
        for (var i = 0; i < thing.Transform.ChildCount; i++) RememberLayers(thing.Transform.Child(i).Object);
    }

    static void ShowPlates(ClientCha cha, bool show)
    {
        cha.headInfoHodler?.ChangeHeadInfoShowState(show);
        if (cha.myPartner != null) cha.myPartner.headInfoHodler?.ChangeHeadInfoShowState(show);
    }

    /// <summary>Those that the client made follow the player.</summary>
    void UpdateMove()
    {
        // Works on one frame in five: 1, 6, 11 and so on. NPCs with an id up to 65536 do not
        // follow.
        if (++iCount % FollowFrames != 1 || !m_targetNPC.Lives(out var npc) || npc.objID <= LastServerId) return;
        if (m_mainPlayer == null) m_mainPlayer = ObjManager.Instance.PlayerCha;
        if (!m_mainPlayer.Lives(out var player)) return;
        // Beyond 1.5 the NPC runs to the player; at 1.5 or less it is told to stop.
        if (Vector3.Distance(npc.transCached.LocalPosition, player.transCached.LocalPosition) > FollowDistance) npc.RunToTarget(player.objID);
        else npc.StopRun();
    }
}
