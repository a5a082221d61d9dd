/*
 * Fills the player's skill bar, the OwnSkillInfo array of the SkillManager, and checks its
 * contents. Slots 0 to 7 hold normal skills in any order, slots 8 to 12 belong to one skill type
 * each, and -1 marks a free ordinary slot. AddSkillConfig changes the array in memory and, if
 * asked to, passes on to SaveSkillConfig, which calls the save script and then updates the visible
 * bar. The private helpers return null while the managers are missing, and the public methods then
 * do nothing or return false.
 */
namespace GCGame;

// Assigns skills to the slots of the skill bar.
public partial class Utils
{
    const int OrdinarySlots = 8;

    /// <summary>Puts a skill into the slot for its type. Normal skills use the first free slot.</summary>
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
                // The span is cut to the array length, so an array with fewer than eight entries
                // does not throw here.
                var ordinary = slots.AsSpan(0, Math.Min(OrdinarySlots, slots.Length));
                // A normal skill that is already on the bar keeps its slot, and nothing is saved.
                if (ordinary.Contains(skillId)) return;
                slot = ordinary.IndexOf(-1);
                break;
            default: return;
        }
        // IndexOf returns -1 when no ordinary slot is free, so a ninth normal skill is dropped
        // without a save.
        if (slot < 0) return;
        slots[slot] = skillId;
        if (Save) SaveSkillConfig();
    }

    /// <summary>Calls the scripts that save the skill bar.</summary>
    public static void SaveSkillConfig()
    {
        Scripts.Call("SkillDataManager.SaveSkill");
        var bar = SkillBarLogic.Instance();
        if (bar != null) bar.ResetSkillUpdate();
    }

    /// <summary>Whether the bar lacks a learned skill that has a fixed slot.</summary>
    public static bool IsSkillConfigDataBad(long nCharId)
    {
        if (Player(null) is not { } player || GameManager.gameManager == null || GameManager.gameManager.MethodManager == null) return false;
        foreach (var id in player.SkillManager.SkillLearnList.Keys)
        {
            // Learned IDs without a skill entry are skipped and do not make the bar count as bad.
            if (PlayerSkill(id) is not { } skill) continue;
            if ((GlobalDefine.SkillType)skill.skillType is GlobalDefine.SkillType.SKILLTYPE_ATTACK or GlobalDefine.SkillType.SKILLTYPE_QIBAO_SKILL
                    or GlobalDefine.SkillType.SKILLTYPE_EX_SKILL or GlobalDefine.SkillType.SKILLTYPE_SIDEWAY
                && !IsSkillIdConfiged(id, player)) return true;
        }
        return false;
    }

    /// <param name="clientCI">The player, or null for the main player.</param>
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
