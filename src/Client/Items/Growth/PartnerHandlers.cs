/*
 * Carries out the server's request to show or remove a companion beside a character. The handler
 * looks up the owner and either removes its companion or passes the packet to Show, which renames
 * a companion of the same role or replaces it through Create. Create fills a shared start record
 * and registers a new object, after which Show links owner and companion to each other. PlayStage
 * comes last and adds the effect for the companion's stage.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

namespace SPacket.SocketInstance;

/// <summary>Handles the summoning and dismissal of companions.</summary>
public sealed partial class GC_PARTNERHandler
{
    const int CompanionGroup = 11, Gone = 0, Here = 1;
    /// <summary>
    /// Shown when the packet holds no companion data: three Unicode replacement characters.
    /// </summary>
    const string Nameless = "\uFFFD\uFFFD\uFFFD";

    /// <summary>The attributes that a companion shares with its owner.</summary>
    static readonly CharAtb[] shared =
    [
        CharAtb.ChgAtb_MaxHP, CharAtb.ChgAtb_HP, CharAtb.ChgAtb_MP, CharAtb.ChgAtb_MaxMP, CharAtb.ChgAtb_PZ, CharAtb.ChgAtb_MaxPZ,
        CharAtb.ChgAtb_Dander, CharAtb.ChgAtb_MaxDander, CharAtb.ChgAtb_SP, CharAtb.ChgAtb_Level,
    ];

    partial void Handle(GC_Partner packet, ref PACKET_EXE result)
    {
        if (packet.ReqType != (uint)GC_Partner.ePartnerOptType.summon)
        {
            DebugLogger.LogError("partner error packet");
            return;
        }
        if (!ObjManager.Instance.GetObj((int)packet.NData1).Lives(out var owner)) return;
        if (packet.NData2 == Gone) owner.RemoveMyPartner();
        else if (packet.NData2 != Here) DebugLogger.LogError("unknow partner summon type");
        else Show(owner, packet);
    }

    static void Show(ClientCha owner, GC_Partner packet)
    {
        // A companion ID without a table row falls back to role 1.
        var role = TableManager.GetHuoBanZongByID((int)packet.NPartnerID, 0)?.RoleAttrId ?? 1;
        var data = packet.patnersCount > 0 ? packet.GetPatners(0) : null;
        var name = data != null ? ConverUtil.gbkToUtf8String(data.CName.ToByteArray()) : Nameless;
        // With the same role, changing the name is enough, so the object, its links and its effect
        // stay as they are.
        if (owner.myPartner.Lives(out var present) && present.objAttrID == role)
        {
            present.Name = name;
            present.headInfoHodler?.RefreshClientChaNameBoard();
            return;
        }
        owner.RemoveMyPartner();
        if (!Create(owner, role).Lives(out var partner)) return;
        partner.GetGroup = CompanionGroup;
        partner.SetDie(false, false);
        partner.Name = name;
        partner.SetIsPlayer(false);
        // The companion starts with the owner's current values; later changes are not copied here.
        foreach (var atb in shared) partner.SetChaAtb((int)atb, owner.GetChaAtb((int)atb), false);
        (owner.myPartner, partner.myOwner) = (partner, owner);
        owner.onShowStateChanged += partner.OnOtherChaModelState;
        owner.TitleMyPartner();
        if (data != null) PlayStage(partner, (int)data.NStage);
    }

    static ClientCha? Create(ClientCha owner, int role)
    {
        // The start record is one shared instance, so CleanUp must run before it is filled, or
        // values from an earlier object could remain.
        var start = Obj_Init_Data.Instance;
        start.CleanUp();
        var place = owner.transCached.Position;
        (start.m_fX, start.m_fZ, start.m_fDir, start.m_ObjID) = (place.x, place.z, 0f, ObjManager.Instance.freePrivateID);
        (start.m_nProfession, start.m_nSex, start.m_RoleAttrID, start.m_CharID) = (0, 0, role, 0);
        if (start.m_ObjID == -1)
        {
            DebugLogger.LogError("cannot alloc partner obj id");
            return null;
        }
        // The creating call hands back no object here, so the ID is kept to look it up afterwards.
        var id = start.m_ObjID;
        ObjManager.Instance.CreateNPCWlp(start);
        return ObjManager.Instance.GetObj(id);
    }

    static void PlayStage(ClientCha partner, int stage)
    {
        if (!GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        var feet = GlobalFunction.FindChildByName(partner.Transform, "SkillEffectPos2", false);
        effects.PlayEffect(TableManager.GetHuoBanEffectByID(stage, 0)?.EffectID ?? 0, feet != null ? feet.Object : null, Vector3.Zero, Quaternion.Identity, -1f,
            out partner.partnerEffectGlobalID, partner.Object.Layer, false);
    }
}
