using System.Globalization;
using Engine;
using GCGame.Table;
using Google.Protobuf;

namespace GCGame;

// Scenes, chat, daily marks, team and the skill bar.
public partial class Utils
{
    const int NoTransferScene = 58;
    const int OrdinarySlots = 8;

    static bool m_IsTodaySigned;

    /// <summary>Whether the player may leave by himself. A negative id means the running scene.</summary>
    public static bool IsSceneCanTransfer(int scnID)
    {
        if (scnID < 0) scnID = GameManager.gameManager.RunningScene;
        return scnID != NoTransferScene
            && TableManager.GetSceneInfoByID(scnID, 0) is { ScnNum: <= 1, CannotGoOutScnFromClient: 0 };
    }

    public static bool IsSceneCanChange(int scnID) =>
        scnID < 0 || TableManager.GetSceneInfoByID(scnID, 0) is { CannotGoInScnFromClient: 0 };

    public static void PlaySceneMusic(int nSoundID)
    {
        if (GameManager.gameManager == null || GameManager.gameManager.SoundManager == null) return;
        if (TableManager.GetSoundsByID(nSoundID, 0) is not { } sound) return;
        GameManager.gameManager.SoundManager.PlayBGMusic(nSoundID, sound.FadeOutTime, sound.FadeInTime);
    }

    /// <summary>Adds a chat line that only this client shows.</summary>
    public static void addLocalChat(GC_CHAT.CHATTYPE chatType, string chatInfo, long sender, GC_CHAT.CHATUITYPE uiChatType)
    {
        var lua = LuaManager.GetInstance();
        if (lua != null) lua.SendEvent("AddLocalChat", [(int)chatType, chatInfo, sender.ToString(CultureInfo.InvariantCulture), (int)uiChatType]);
    }

    public static void SendNearChatPak(string text)
    {
        var bytes = ConverUtil.utf8ToGbkString(text);
        if (bytes.Length == 0)
        {
            CentreNoticeLogic.AddNotice(5664, []);
            return;
        }
        var packet = (CG_CHAT)PacketDistributed.CreatePacket(MessageID.PACKET_CG_CHAT);
        packet.ChatInfo = ByteString.CopyFrom(bytes);
        packet.ChatType = (uint)GC_CHAT.CHATTYPE.CHAT_TYPE_NEAR;
        packet.SendPacket();
    }

    public static bool IsTodaySigned() => m_IsTodaySigned;
    public static void SetTodaySigned(bool isSigned) => m_IsTodaySigned = isSigned;

    /// <summary>Whether the character's mark of today is missing. Only the day of the year is kept.</summary>
    public static bool IsNewDay(string charIDStr) => ClientSaveManager.Instance().GetClentSaveDataItem(charIDStr)?.LastDayOfYear != DateTime.Now.DayOfYear;

    public static void SaveNewDay(string charIDStr)
    {
        var record = ClientSaveManager.Instance().GetClentSaveDataItem(charIDStr) ?? new ClientSaveDataItem();
        record.LastDayOfYear = DateTime.Now.DayOfYear;
        ClientSaveManager.Instance().AddClientSaveDataInfo(charIDStr, record);
    }

    public static bool IsHaveTeam() => ClientGroupManager.Instance.GetGroupNum() > 0;

    /// <summary>Puts a skill into the slot of its type; an ordinary one into the first free slot.</summary>
    public static void AddSkillConfig(int skillId, long nCharId, bool Save)
    {
        if (PlayerSkill(skillId) is not { } skill || Player(null) is not { } player) return;
        var slots = player.SkillManager.OwnSkillInfo;
        int slot;
        switch ((GlobalDefine.SkillType)skill.skillType)
        {
            case GlobalDefine.SkillType.SKILLTYPE_ATTACK: slot = 8; break;
            case GlobalDefine.SkillType.SKILLTYPE_QIBAO_SKILL: slot = 9; break;
            case GlobalDefine.SkillType.SKILLTYPE_EX_SKILL: slot = 10; break;
            case GlobalDefine.SkillType.SKILLTYPE_SIDEWAY: slot = 11; break;
            case GlobalDefine.SkillType.SKILLTYPE_DEFEND_SKILL: slot = 12; break;
            case GlobalDefine.SkillType.SKILLTYPE_NORMAL_SKILL:
                var ordinary = slots.AsSpan(0, Math.Min(OrdinarySlots, slots.Length));
                if (ordinary.Contains(skillId)) return;
                slot = ordinary.IndexOf(-1);
                break;
            default: return;
        }
        if (slot < 0) return;
        slots[slot] = skillId;
        if (Save) SaveSkillConfig();
    }

    /// <summary>The scripts keep the bar's saved form.</summary>
    public static void SaveSkillConfig()
    {
        Scripts.Call("SkillDataManager.SaveSkill");
        var bar = SkillBarLogic.Instance();
        if (bar != null) bar.ResetSkillUpdate();
    }

    /// <summary>Whether a learned skill that has a fixed slot is missing from the bar.</summary>
    public static bool IsSkillConfigDataBad(long nCharId)
    {
        if (Player(null) is not { } player || GameManager.gameManager == null || GameManager.gameManager.MethodManager == null) return false;
        foreach (var id in player.SkillManager.SkillLearnList.Keys)
        {
            if (PlayerSkill(id) is not { } skill) continue;
            if ((GlobalDefine.SkillType)skill.skillType is GlobalDefine.SkillType.SKILLTYPE_ATTACK or GlobalDefine.SkillType.SKILLTYPE_QIBAO_SKILL
                    or GlobalDefine.SkillType.SKILLTYPE_EX_SKILL or GlobalDefine.SkillType.SKILLTYPE_SIDEWAY
                && !IsSkillIdConfiged(id, player)) return true;
        }
        return false;
    }

    /// <param name="skillId">A player skill.</param>
    /// <param name="clientCI">Null means the main player.</param>
    public static bool IsSkillIdConfiged(int skillId, ClientCI? clientCI) =>
        skillId >= 0 && Player(clientCI) is { } player && player.SkillManager.IsSkillConfiged(skillId);

    public static bool IsSkillIndexConfiged(int skillIndex, ClientCI? clientCI) =>
        Player(clientCI) is { } player && player.SkillManager.IsSkillIndexConfig(skillIndex);

    static ModelPlayerSkill? PlayerSkill(int id) =>
        GameManager.gameManager == null ? null : GameManager.gameManager.MethodManager?.GetModelPlayerSkillByID(id);

    static ClientCI? Player(ClientCI? given)
    {
        if (given != null) return given;
        var net = ClientNetMng.GetInstance();
        return net == null ? null : net.clientCI;
    }
}
