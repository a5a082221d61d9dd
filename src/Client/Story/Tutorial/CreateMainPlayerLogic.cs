/*
 * Builds the tutorial's character from the role data and local tables. Excute sets the order: it
 * prepares the creation record, creates the character, links it to its client data, and then
 * writes attributes and skills into that data. The linking must come before the last two steps,
 * because both read the player and the client data and do nothing if either is missing.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

namespace NewbieLogicScripts;

/// <summary>Creates the player's character for the tutorial. The character does not exist on the server.</summary>
public class CreateMainPlayerLogic
{
    const int ObjectId = 9999, SpeedPercent = 100, BattlePower = 1000;

    static ClientCha? Player => NewbieLogic.Player;

    /// <summary>
    /// Returns null for a profession without a row, so each caller checks the result.
    /// </summary>
    internal static Tab_NewbieRoleConfig? RoleOf(int profession) => TableManager.GetNewbieRoleConfigByID(profession, 0);

    public bool Excute()
    {
        var record = CreateMainPlayerInitDataInfo();
        // At this point there may be no player, and then only the client data is set up. The
        // second call below runs after the creation and links the two.
        BindMainPlayerAndCI();
        ObjManager.Instance.CreateMainPlayer(record);
        if (!Player.Lives(out var player))
        {
            DebugLogger.LogError($"Cannot start the tutorial, because there is no role {record.m_RoleAttrID} for the profession {record.m_nProfession}.");
            // True is returned here as well, so the result does not tell whether a character was
            // created. Callers have to check the player itself.
            return true;
        }
        if (GameManager.gameManager.PlayerDataPool.currentRoleData is { } hero) player.Name = hero.name;
        if (RoleOf(record.m_nProfession) is { } role) (player.GetPKMode, player.GetGroup) = (role.PKMode, role.Group);
        player.ragePoint = 0f;
        // This sets up the client data again, so it has to stay ahead of the steps that write
        // attributes and skills.
        BindMainPlayerAndCI();
        InitMainPlayerAtb();
        ConfigMainPlayerSkill();
        player.EnableFlag(RoleFlagType.CHANGE_PZ_POINT, false);
        return true;
    }

    public Obj_Init_Data CreateMainPlayerInitDataInfo()
    {
        // Without role data the look is 0, and the model and profession are derived from that.
        var look = GameManager.gameManager.PlayerDataPool.currentRoleData?.ModelVisualID ?? 0;
        var record = new Obj_Init_Data
        {
            m_ObjID = ObjectId, m_RoleModelID = GCGame.Utils.GetRoleModelIdFromRoleAttrId(look), m_nProfession = GCGame.Utils.GetProfessionID(look),
        };
        // Without a row for the profession, the equipment and the role ID keep their initial
        // values.
        if (RoleOf(record.m_nProfession) is { } role)
        {
            record.m_EquipVisual[(int)EquipVisual.EQUIPVISUAL_ARMOR] = role.EquipArmor;
            record.m_EquipVisual[(int)EquipVisual.EQUIPVISUAL_WEAPON] = role.EquipWeapon;
            record.m_RoleAttrID = role.RoleAttrID;
        }
        else
        {
            DebugLogger.LogError("Profession is not exist");
        }
        // The character starts at the first portal. An empty or missing list leaves the position
        // unchanged. The portal's position has two axes, so its y becomes the z of the world.
        if (SceneMng.Instance.portalList is [var portal, ..]) (record.m_fX, record.m_fZ) = (portal.gpPos.x, portal.gpPos.y);
        return record;
    }

    public void BindMainPlayerAndCI()
    {
        var data = ClientNetMng.GetInstance().CreateMainClientCI();
        data.InitWhenCreate();
        if (!Player.Lives(out var player)) return;
        player.SetClientCI(data);
        data.SetClientCha(player);
    }

    public void InitMainPlayerAtb()
    {
        if (!Player.Lives(out var player) || ClientCI.GetClientCI() is not { } data) return;
        if (TableManager.GetRoleAttrByID(player.objAttrID, 0) is not { } row)
        {
            DebugLogger.LogError($"NewBieLogic MainPlayer RoleAttrid not exist :{player.objAttrID}");
            return;
        }
        // Current and maximum values come from the same column, so health, MP and Dander start
        // full. Only PZ starts at 0. Attack uses the lower bounds, AttackMin and MagicMin.
        foreach (var (attribute, value) in (ReadOnlySpan<(CharAtb, int)>)
                 [
                     (CharAtb.ChgAtb_MaxHP, row.HP), (CharAtb.ChgAtb_HP, row.HP), (CharAtb.ChgAtb_MP, row.MP), (CharAtb.ChgAtb_MaxMP, row.MP),
                     (CharAtb.ChgAtb_PZ, 0), (CharAtb.ChgAtb_MaxPZ, row.PZ), (CharAtb.ChgAtb_Level, row.Level), (CharAtb.ChgAtb_SP, row.RunSpeed),
                     (CharAtb.ChgAtb_Dander, row.Dander), (CharAtb.ChgAtb_MaxDander, row.Dander), (CharAtb.ChgAtb_AP, row.AttackMin),
                     (CharAtb.ChgAtb_FMAP, row.MagicMin), (CharAtb.ChgAtb_DP, row.Define), (CharAtb.ChgAtb_FMDP, row.MagicDefine),
                     (CharAtb.ChgAtb_CritHit, row.Crihit), (CharAtb.ChgAtb_Toughness, row.Toughness), (CharAtb.ChgAtb_CritHitDamage, row.CrihitAddDamageCent),
                     (CharAtb.ChgAtb_CritHitDerate, row.CrihitDecrateDamageCent), (CharAtb.ChgAtb_SkillMoveSpeedCent, SpeedPercent),
                 ])
            data.SetAtb((int)attribute, value, -1);
        // Stores the number in four flags of one byte each, lowest byte first. 1000 becomes 232,
        // 3, 0 and 0, because 3 * 256 + 232 = 1000.
        for (var i = 0; i < sizeof(int); i++) data.SetFlag((int)WlpFlag.BattlePower + i, (byte)(BattlePower >> 8 * i));
    }

    /// <summary>Sets the skills for the tutorial. Each skill can only be learned once, because the buttons find it by its ID.</summary>
    public void ConfigMainPlayerSkill()
    {
        if (!Player.Lives(out var player) || ClientCI.GetClientCI() is not { } data) return;
        var book = data.SkillManager.SkillLearnList;
        // Emptied first, so that a second call does not report its own skills as duplicates. If
        // the role is missing, the list stays empty.
        book.Clear();
        if (RoleOf(GCGame.Utils.GetProfessionID(player.objAttrID)) is not { } role) return;
        // Adds the attack, four skills and the flat skill in this order. If an ID repeats, the
        // first entry stays, the repeat is logged and the loop goes on.
        foreach (var id in (int[])[role.Attack, .. Enumerable.Range(0, 4).Select(i => role.Skill.ElementAtOrDefault(i)), role.Flat])
            if (!book.TryAdd((short)id, new SkillLogicManager.SPlayerSkillUnit(1, 0))) DebugLogger.LogError($"The tutorial's tables contain the skill {id} twice.");
    }
}
