using Engine;
using Games.Mission;
using GCGame.Table;
using WidgetKit;

/// <summary>Keeps track of the NPC that the player is talking to, and chooses the dialogue or mission to show.</summary>
public class NPCDialogManager : Singleton<NPCDialogManager>
{
    const float TalkDistance = 2.5f;

    ClientCha? m_careCha;
    ClientCha_NPC? m_careNPC;

    static NPCDialogManager() => GameStatics.EndWithGame(DestroyInstance);

    public ClientCha? CareCha { get => m_careCha; set => m_careCha = value; }
    public ClientCha_NPC? CareNPC { get => m_careNPC; set => m_careNPC = value; }

    static MissionManager Book => GameManager.gameManager.MissionManager;

    public void Show(ClientCha_NPC? chaNPC)
    {
        (m_careNPC, m_careCha) = (chaNPC, chaNPC != null ? chaNPC.m_targetNPC : null);
        if (chaNPC == null || !IsInDialogArea() || PopCompletedMission() || SpecialDialog(chaNPC)) return;
        ShowText(chaNPC.DefaultDialogID);
    }

    /// <summary>Whether the player is close enough to talk. Also true if there is no current NPC.</summary>
    public bool IsInDialogArea() => m_careCha == null || IsInDialogArea(m_careCha.transCached.Position);

    public bool IsInDialogArea(Vector3 vPos)
    {
        if (!ObjManager.Instance.PlayerCha.Lives(out var player)) return false;
        var others = m_careCha != null ? m_careCha.GetRadiusWithScale() : 0f;
        return GlobalFunction.GetDistance2D(player.transCached.Position, vPos) - player.GetRadiusWithScale() - others <= TalkDistance;
    }

    /// <summary>The IDs of the current NPC's missions. The list ends before the first ID that does not exist.</summary>
    IEnumerable<int> Missions => (m_careNPC != null ? m_careNPC.MissionList : []).TakeWhile(static id => id >= 0 && TableManager.GetMissionBaseNewByID(id, 0) != null);

    /// <summary>Opens a mission that can be turned in here, or a dialogue that is part of a mission. Returns whether there was one.</summary>
    public bool PopCompletedMission()
    {
        foreach (var mission in Missions)
        {
            if (!Book.IsHaveMission(mission) || m_careCha == null || TableManager.GetMissionDictionaryByID(mission, 0) is not { } text
                || text.CompleteNpcDataID != m_careCha.objAttrID) continue;
            var state = (MissionState)Book.GetMissionState(mission);
            if (state == MissionState.Mission_Completed && Book.GetMissionType(mission) != (int)MISSIONTYPE.MISSION_DAILY)
            {
                // Skip this mission if the player is on the way to the objective of another one.
                if (Book.CurMissionID != -1 && Book.CurMissionID != mission) continue;
                Book.CurMissionID = -1;
                MissionInfoController.ShowMissionDialogUI(mission);
                return true;
            }
            if (state == MissionState.Mission_Accepted && text.MissionType == (int)TableType.Table_Story && StoryDialogLogic.ShowStory(text.LogicID)) return true;
        }
        return false;
    }

    public bool PopCanAcceptedMission()
    {
        foreach (var mission in Missions)
        {
            if (m_careCha == null || TableManager.GetMissionDictionaryByID(mission, 0)?.AcceptNpcDataID != m_careCha.objAttrID || !Book.CanAcceptMission(mission)) continue;
            MissionInfoController.ShowMissionDialogUI(mission);
            return true;
        }
        return false;
    }

    public bool SpecialDialog(ClientCha_NPC obj)
    {
        if (obj.DefaultDialogID == -1 || TableManager.GetNPCDialogNewByID(obj.DefaultDialogID, 0) is null or { OptionDialogId: -1 }) return false;
        OptionDialogLogic.ShowOptionDialogUI(obj.DefaultDialogID);
        return true;
    }

    public void ShowText(int nDialogId)
    {
        if (nDialogId != -1) MissionInfoController.ShowNpcDialogUI(nDialogId);
    }

    public void ShowMission(int nMissionId)
    {
        if (nMissionId != -1) MissionInfoController.ShowMissionDialogUI(nMissionId);
    }

    public void AutoDialog(int nMissionID) { }

    /// <summary>Shows the name and portrait of the current NPC.</summary>
    internal static void ShowSpeaker(Label? name, TextureWidget? picture, string folder)
    {
        if (!Instance.CareCha.Lives(out var who) || name == null || picture == null || TableManager.GetRoleAttrByID(who.objAttrID, 0) is not { } row
            || TableManager.GetRoleModelByID(who.objModelID, 0) is not { } model) return;
        name.Text = row.Name;
        picture.Texture = Portrait(folder, model.NPCSpriteName);
        picture.Object.Active = true;
    }

    /// <summary>Returns the portrait with the given name, or null if there is none.</summary>
    internal static Texture? Portrait(string folder, string? name) =>
        string.IsNullOrEmpty(name) ? null : ResourceManager.LoadResource(folder + name, typeof(Texture)) as Texture;
}
