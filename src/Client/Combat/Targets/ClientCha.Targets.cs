using Engine;
using GCGame.Table;
using static GlobalDefine;

// The character's target, and conversations with NPCs.
public partial class ClientCha
{
    const int EscortActivity = 20, TooLowForEscorts = 6719;

    /// <summary>The object ID of the target, or 0 or less for none.</summary>
    public int targetChaID;

    // The ID of the character that the player last clicked to talk to, or -1 if there is none. The second field is only set by scripts.
    public int targetObjID = -1, targetNpcID = -1;
    public ClientCha? targetNPC;

    /// <summary>Whether the main player is talking to this character, which therefore keeps facing them.</summary>
    public bool isClickNpc;

    public override bool CanInteract(bool showNotice) => !bPlayer && !IsEnemy(MainPlayer, this) && bIsCanSelect;
    public bool IsCanSelect() => bIsCanSelect;
    public int GetTargetChaID() => targetChaID;
    public ClientCha? GetTargetCha() => targetChaID < 1 ? null : ObjManager.Instance.GetObj(targetChaID);
    public int GetEnemyTargetChaID() => GetTargetCha().Lives(out var target) && IsMyEnemy(target) ? target.objID : 0;

    /// <summary>Sets the target. Returns false if it has not changed or cannot be targeted.</summary>
    public bool SetTargetChaID(int id)
    {
        if (id == targetChaID)
        {
            ShowLootEscortPanel();
            return false;
        }
        var target = id < 1 ? null : ObjManager.Instance.GetObj(id);
        if (target != null && (!target.bIsCanSelect || !IsInTargetDistance(target))) return false;
        targetChaID = id;
        if (!bMainPlayer) return true;
        if (target != null && HasFace(target) && clientCI is { } data && !data.IsInDuelScn())
        {
            TargetFrame?.ChangeTarget(target);
            ShowLootEscortPanel();
        }
        else
        {
            TargetFrame?.HideUI();
        }
        return true;
    }

    bool IsInTargetDistance(ClientCha other) => (other.transCached.Position - transCached.Position).LengthSquared <= TARGET_CANCEL_SQRDISTANCE;

    public void SendTargetChaID(int id)
    {
        if (!SetTargetChaID(id) || !bMainPlayer || !IsOnline) return;
        var change = CG_Change_Target.Take();
        change.NTargetID = (uint)targetChaID;
        change.SendPacket();
    }

    /// <summary>Clears the target if it is gone or too far away.</summary>
    void UpdateChaTarget(float delta)
    {
        if (!bMainPlayer || targetChaID == 0) return;
        if (GetTargetCha().Lives(out var target) && IsInTargetDistance(target)) return;
        SendTargetChaID(0);
    }

    /// <summary>If the target is escorting a cart, offers to attack it.</summary>
    public void ShowLootEscortPanel()
    {
        if (!bMainPlayer || IsEnbleFlag(RoleFlagType.ESCORT) || !GetTargetCha().Lives(out var target)) return;
        if (!target.IsEnbleFlag(RoleFlagType.ESCORT) || target.mountManager is not { mountID: >= 7 and <= 11 }) return;
        if (TableManager.GetActiveValueByID(EscortActivity, 0) is { InvolveLevel: not -1 } activity && GetChaAtb(CharAtb.ChgAtb_Level) < activity.InvolveLevel)
            CentreNoticeLogic.AddNotice(TooLowForEscorts, []);
        else
            Scripts.CallModule("NPCDialogManager", "ShowEscort", target);
    }

    /// <summary>Requests an interaction from the server, such as a conversation with an NPC or the gathering of an object.</summary>
    public void SendInteractToNpc(int npcID)
    {
        if (!ObjManager.Instance.GetObj<ObjWLP>(npcID).Lives(out var thing) || IsCameraMoving || !thing.CanInteract(false)) return;
        var request = CG_InteractNPC.Take();
        request.WID = npcID;
        request.Msg_Type = (int)GC_InteractNPC.Interact_Msg_Type.Talk;
        request.SendPacket();
    }

    static bool IsCameraMoving => MainCameraControl.Instance().Lives(out var camera) && camera.moveCameraStarted;

    /// <summary>Starts the conversation after the server has confirmed it.</summary>
    public void InteractToNpc(int npcID, GC_InteractNPC.Interact_Msg_Type type, int optionDialogID)
    {
        if (!ObjManager.Instance.GetObj(npcID).Lives(out var npc)) return;
        targetNPC = npc;
        SetTargetChaID(npcID);
        if (!npc.Get<ClientCha_NPC>().Lives(out var talker)) return;
        if (type == GC_InteractNPC.Interact_Msg_Type.Option && optionDialogID > 0)
        {
            Scripts.CallModule("OptionDialogLogic", "ShowByNPCOptionDialogNewID", optionDialogID, talker);
        }
        else if (type == GC_InteractNPC.Interact_Msg_Type.Talk && talker.IsHaveNPCTalk())
        {
            npc.isClickNpc = true;
            FaceToObject(npc.Object);
            Scripts.CallModule("NPCDialogManager", "Show", talker);
        }
    }

    /// <summary>Makes the NPC that this character is talking to face the character.</summary>
    public void FaceToObject(SceneObject other)
    {
        if (!targetNPC.Lives(out var npc)) return;
        npc.stateManager?.ChangeState(RoleState.STATE_IDLE02, 0f, false);
        if (TableManager.GetRoleAttrByID(npc.objAttrID, 0) is not { NoTurnDir: false, Character: 0 }) return;
        Vector3 way = transCached.Position - other.Transform.Position, flat = new(way.x, 0f, way.z);
        if (flat != Vector3.Zero)
            other.Transform.Rotation = Quaternion.Slerp(other.Transform.Rotation, Quaternion.Look(flat), Maths.Clamp01(Clock.Delta * 100f));
        DropCloseUp();
    }

    static void DropCloseUp()
    {
        if (MainCameraControl.Instance().Lives(out var camera) && camera.IsCameraZoomIn) camera.SetCameraZoomin(false);
    }

    /// <summary>Ends the main player's conversation with this character when it is removed.</summary>
    void EndTalkWithMe()
    {
        var player = MainPlayer;
        if (bPlayer || player == null || !ReferenceEquals(player.targetNPC, this)) return;
        if (UIManager.Instance.Lives(out var windows) && windows.IsUIShow(UIInfo.OptionDialogRoot)) UIManager.CloseUI(UIInfo.OptionDialogRoot);
        DropCloseUp();
        // Do this even during a story sequence, because nothing else would make the characters that the conversation has hidden visible again.
        player.targetNPC = null;
        if (Get<ClientCha_NPC>().Lives(out var talker)) talker.HideOrShowChaDialog();
    }
}
