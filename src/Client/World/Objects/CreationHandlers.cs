/*
 * Turns creation messages from the server into characters, dropped items and collectable objects,
 * and marks existing characters as fake players. The three creating handlers share one path: fill
 * a record, ask Announcements whether the ID is allowed, let KeepInMap adjust the position, create
 * the object through ObjManager and report whether it is there. Characters need more: after Make,
 * Handle fills in the details, links the main player's data, applies the attributes and informs
 * the scripts. Only that handler sets an error result.
 */
using Engine;
using static GlobalDefine;

namespace SPacket.SocketInstance;

public sealed partial class GC_CREATE_OBJHandler
{
    /// <summary>
    /// The smallest attribute count that SetAttributes accepts. It has to stay one above the
    /// highest index in the table below, which is 11.
    /// </summary>
    const int ShownAttributes = 12;

    /// <summary>The indices of the attributes in the message, in the order in which they are applied.</summary>
    static readonly (int Index, CharAtb Atb)[] attributes =
    [
        (1, CharAtb.ChgAtb_MaxHP), (0, CharAtb.ChgAtb_HP), (2, CharAtb.ChgAtb_MP), (3, CharAtb.ChgAtb_MaxMP), (4, CharAtb.ChgAtb_PZ),
        (5, CharAtb.ChgAtb_MaxPZ), (6, CharAtb.ChgAtb_Dander), (7, CharAtb.ChgAtb_MaxDander), (8, CharAtb.ChgAtb_SP), (9, CharAtb.ChgAtb_Level),
        (10, CharAtb.ChgAtb_School), (11, CharAtb.ChgAtb_Race),
    ];

    partial void Handle(GC_Create_Obj packet, ref PACKET_EXE result)
    {
        var isMainPlayer = (long)packet.CharID == ClientCha.MainPlayerCharID;
        if (!Make(packet, isMainPlayer).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        // Stays null for other characters, so the later tests of data also restrict those steps to
        // the main player.
        var data = isMainPlayer ? ClientCI.GetClientCI() : null;
        Describe(cha, packet);
        if (data != null)
        {
            cha.SetClientCI(data);
            data.SetClientCha(cha);
            // Relies on Describe having set the name. The link is made before SetAttributes, so
            // the character already has its data when the attributes arrive.
            data.Name = cha.Name;
        }
        // A character ID of 0 marks a character that is not a player, matching the choice of
        // CreateNPCWlp in Make.
        if (cha.GetcharID() != 0) cha.TongInfo.tongId = (int)packet.ITongID;
        else cha.SetIsPlayer(false);
        cha.SetChaRelationType();
        SetAttributes(cha, packet);
        data?.SendGameStartEvent();
        // Update the portrait, because setting the attributes does not.
        if (data != null) Scripts.RaiseUIEvent("PlayerFrameLogic", "UpdateData");
        if (ClientCI.GetClientCI()?.IsInDuelScn() == true) Scripts.Call("GameManagerLua.OnCreateObj", cha);
    }

    /// <summary>Returns the character with the ID in the message, creating it if necessary. Returns null if the message is invalid.</summary>
    static ClientCha? Make(GC_Create_Obj packet, bool isMainPlayer)
    {
        var id = (int)packet.NID;
        if (!Announcements.Allows(id)) return null;
        var record = Obj_Init_Data.Instance;
        // The record is a shared instance, so values from the previous character would remain
        // without this. The item and collectable handlers create new records instead.
        record.CleanUp();
        record.m_CurrState = (RoleState)packet.NCurrState;
        // Times arrive in ten-thousandths and positions in hundredths: 15,000 becomes 1.5 and
        // 1,250 becomes 12.5. The message's Y is the scene's Z.
        record.m_CurrStateTime = packet.NCurrStateTime / 10_000f;
        record.m_Param1 = (int)packet.NGroup;
        record.m_fX = packet.FPosX / 100f;
        record.m_fZ = packet.FPosY / 100f;
        record.m_fDir = packet.FDirRad / 100f;
        record.m_ObjID = id;
        record.m_RoleAttrID = (int)packet.NRoleAttrID;
        record.m_nProfession = (int)packet.NProfession;
        record.m_nSex = (int)packet.NSex;
        record.m_CharID = (long)packet.CharID;
        record.SetEquipVisuals(packet.nEquipModelIDList);
        // Changes the coordinates by reference, so it has to come after they are filled in and
        // before the object is created.
        Announcements.KeepInMap(id, ref record.m_fX, ref record.m_fZ);
        if (isMainPlayer) MakeMainPlayer(packet, record);
        else if (packet.CharID != 0) ObjManager.Instance.CreateOtherPlayer(record);
        else ObjManager.Instance.CreateNPCWlp(record);
        // Looks the character up by ID, because that shows what the scene really holds after
        // creation. Null here is reported by Check and leads to the error result.
        var cha = ObjManager.Instance.GetObj(id);
        Announcements.Check(cha != null, id, record.m_RoleAttrID);
        // An ID that belongs to the wrong kind of character is refused, so that Handle does not
        // write the main player's details onto another character or the reverse.
        if (cha == null || cha.IsMainPlayer() == isMainPlayer) return cha;
        Announcements.LogFault($"The server uses object ID {id} for both the main player and another character.");
        return null;
    }

    static void MakeMainPlayer(GC_Create_Obj packet, Obj_Init_Data record)
    {
        record.m_RoleModelID = (int)packet.NRoleModelID;
        var map = SceneMng.Instance;
        // In a local copy scene with at least one portal, the first portal's position replaces the
        // one from the server, including any adjustment by KeepInMap.
        if (map.bLocalCopyScn && map.portalList is [var portal, ..]) (record.m_fX, record.m_fZ) = (portal.gpPos.x, portal.gpPos.y);
        // The data receives the equipment before the main player is created from the same record.
        ClientCI.GetClientCI()?.SetEquipVisualData(record.m_EquipVisual);
        ObjManager.Instance.CreateMainPlayer(record);
        MainCameraControl.EnableGreySceneEffect(false);
    }

    static void Describe(ClientCha cha, GC_Create_Obj packet)
    {
        cha.stateBeforeInit = (RoleState)packet.NCurrState;
        cha.stateTimeBeforeInit = packet.NCurrStateTime / 10_000f;
        cha.GetGroup = (int)packet.NGroup;
        cha.SetcharID((long)packet.CharID);
        cha.SetDie(packet.NIsDie != 0, true);
        // The colours are optional in the message. If one is absent, the character keeps its
        // current value.
        if (packet.HasNFashionHairColor) cha.SetFashionHairColor(packet.NFashionHairColor);
        if (packet.HasNFashionEquipColor) cha.SetFashionEquipColor(packet.NFashionEquipColor);
        cha.Name = ConverUtil.gbkToUtf8String(packet.BytesStrName.ToByteArray());
    }

    static void SetAttributes(ClientCha cha, GC_Create_Obj packet)
    {
        // With fewer than 12 values, none of the table is applied, not even those present.
        // Profession and sex have their own fields and are set in either case.
        if (packet.nCharAtbCount >= ShownAttributes)
        {
            foreach (var (index, atb) in attributes) cha.SetChaAtb((int)atb, (int)packet.GetNCharAtb(index), false);
            if (MonsterGenerator.Instance.Lives(out var monsters)) monsters.InitMainPlayerAtb();
        }
        cha.SetChaAtb((int)CharAtb.ChgAtb_Profesion, (int)packet.NProfession, false);
        cha.SetChaAtb((int)CharAtb.ChgAtb_Sex, (int)packet.NSex, false);
    }
}

public sealed partial class GC_CREATE_ITEMHandler
{
    partial void Handle(GC_Create_Item packet, ref PACKET_EXE result)
    {
        // Items always have whole-number coordinates, so use integer division.
        var record = new Obj_Init_Data
        {
            m_RoleAttrID = packet.NModelID, m_fX = packet.FPosX / 10_000, m_fZ = packet.FPosY / 10_000, m_ObjID = packet.NID, m_Param1 = packet.NNum,
        };
        // A refused ID ends the handling quietly and leaves the result untouched, unlike for
        // characters.
        if (!Announcements.Allows(record.m_ObjID)) return;
        Announcements.KeepInMap(record.m_ObjID, ref record.m_fX, ref record.m_fZ);
        ObjManager.Instance.CreateItem(record);
        Announcements.Check(ObjManager.Instance.allItemObjIdInScene.ContainsKey(packet.NID), packet.NID, packet.NModelID);
    }
}

public sealed partial class GC_CREATE_COLLECTOBJHandler
{
    partial void Handle(GC_Create_CollectObj packet, ref PACKET_EXE result)
    {
        // Positions are in ten-thousandths here, not hundredths as for characters, and keep their
        // fraction: 125,000 becomes 12.5.
        var record = new Collect_Init_Data
        {
            m_fX = packet.FPosX / 10_000f, m_fZ = packet.FPosY / 10_000f, m_fDir = packet.FDir / 10_000f, m_ObjID = packet.NID, m_AttrID = packet.NAttrID,
        };
        if (!Announcements.Allows(record.m_ObjID)) return;
        Announcements.KeepInMap(record.m_ObjID, ref record.m_fX, ref record.m_fZ);
        ObjManager.Instance.CreateCollectObj(record);
        Announcements.Check(ObjManager.Instance.allCollectObjIdInScene.ContainsKey(packet.NID), packet.NID, packet.NAttrID);
    }
}

public sealed partial class GC_FAKEPLAYERHandler
{
    partial void Handle(GC_FakePlayer packet, ref PACKET_EXE result)
    {
        // Only changes a character that is already in the scene, so the message has no effect
        // before the creation message. A value of 0 is ignored and does not clear the mark.
        if (packet.IsFakePlayer == 0 || !ObjManager.Instance.GetObj(packet.ObjID).Lives(out var cha)) return;
        cha.SetcharID(packet.LlCharID);
        cha.isFakePlayer = true;
    }
}
