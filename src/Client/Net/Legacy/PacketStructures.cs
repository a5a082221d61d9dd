/*
 * Describes the fixed parts of packets in the older format as plain structs, from replies about
 * characters to scene, object and talk packets. Handlers such as PACKET_OBJ_MOVE_Handler fill the
 * received ones with values from PackParser. Field initializers run only when a declared
 * constructor is called, so a default value has 0 as its type and null for its arrays. Copying a
 * struct copies only the references to its arrays, so both copies share the contents.
 */
namespace WLPNetwork.Packet;

// Fields are transmitted in the order in which they are declared, without padding.

/// <summary>The header of all replies about characters.</summary>
public struct PNLCMD_PLAYER_CHARACTER_RPL_T()
{
    public ushort cmd;
    public ushort cmdcharacter;
    /// <summary>
    /// Signed, like PNLCMD_PLAYER_CHARACTER_RPL_RST, whose failure codes are negative.
    /// </summary>
    public short nRst;
    public ulong nCharId;
    public uint nCreateTime;
    public uint nServerID;
    /// <summary>
    /// Takes 65 bytes, one more than PNL_MAXACCOUNTLEN, which brings the header to 2 + 2 + 2 + 8 +
    /// 4 + 4 + 65 = 87 bytes.
    /// </summary>
    public byte[] szUserID = new byte[PacketDefine.PNL_MAXACCOUNTLEN + 1];
}

/// <summary>The header of a list of characters.</summary>
public struct PNL_CHARACTER_GETALL_T
{
    public byte nType;
    public byte nRecoverMask;
    public byte nNum;
}

public struct CHARACTER_DATA
{
    /// <summary>The name in UTF-8.</summary>
    public byte[] szName;
    public ushort nIcon;
    public ushort nModel;
    public byte nSlot;
}

public struct SIMPLEFILE_T
{
    /// <summary>
    /// Embedded by value, but its szName is null until an array is assigned, since CHARACTER_DATA
    /// has no initializer.
    /// </summary>
    public CHARACTER_DATA CData;
    public byte nRelation;
    public uint nSize;
    public ushort nSpareDelProtectedDate;
}

public struct SAVECI_DATA()
{
    public float fVer;
    public byte[] AllTime = new byte[4];
    public int bLevel;
    /// <summary>
    /// Thirteen values of two bytes each, so 26 of the 54 bytes of data in this struct.
    /// </summary>
    public ushort[] Equip = new ushort[13];
    public uint nFashionHairColor;
    public uint nFashionEquipColor;
    public int nLingYunBuffID;
    public int nFaXiangBuffID;
}

/// <summary>A packet that moves the player to a scene.</summary>
public struct SSTC_InitScn
{
    public byte bType;
    public uint iServerScnTick;
    public ushort unScnID;
    public ushort unSee;
    public long unID;
    public uint timesvr;
    public ushort lineIndex;
    public ushort lineMax;
    public uint iCopyScnID;
    public float fChaPosX;
    public float fChaPosZ;
}

public struct SPacket_ServerObjMove
{
    public byte bType;
    public ushort unID;
    public byte bMoveType;
    public ushort unPar1;
    public ushort unPar2;
    public byte bReserve;
}

public struct SSTC_ObjCreate
{
    public byte bType;
    public uint wID;
    public ushort wModel;
    public byte bGroup;
    public float fDirRad;
    public byte bInitSpr;
    public float fPosX;
    public float fPosY;
}

public struct SSTC_NpcCreate
{
    public byte bType;
    public ushort wID;
    public ushort wModel;
    public byte bGroup;
    public float fDirRad;
    public float fPosX;
    public float fPosY;
    public float fPosZ;
}

public struct SSTC_ObjDestroy
{
    public byte bType;
    public ushort wID;
    public byte b;
    public ushort wSrcID;
}

public static class TalkNum
{
    /// <summary>
    /// The constructors of both talk structs cut longer lists to this length without an error: of 8
    /// IDs, the first 6 are kept.
    /// </summary>
    public const int g_TalkMaxNum = 6;
}

public struct SSTC_InitIDTalk
{
    public byte bType = (byte)PacketType_STC.STC_TALK_INT;
    public ushort wNPCID;
    public ushort wNPCTalkID;
    public ushort[] wPlayerTalkID;

    /// <summary>
    /// Copies the IDs, so later changes to playerTalks do not show up here. A shorter list is not
    /// padded.
    /// </summary>
    public SSTC_InitIDTalk(ushort[] playerTalks) => wPlayerTalkID = playerTalks.Take(TalkNum.g_TalkMaxNum).ToArray();
}

public struct SSTC_StrDTalk
{
    public byte bType = (byte)PacketType_STC.STC_TALK_STR;
    public ushort wNPCID;
    public ushort[] wPlayerTalkID;

    public SSTC_StrDTalk(ushort[] playerTalks) => wPlayerTalkID = playerTalks.Take(TalkNum.g_TalkMaxNum).ToArray();
}

/// <summary>A notification of one byte, for example that the scene has loaded.</summary>
public struct SPacket_Byte(byte b, byte bData)
{
    /// <summary>
    /// Set only by the constructor with arguments: new SPacket_Byte() yields a zeroed struct, with
    /// type 0 instead of 11.
    /// </summary>
    public byte bType = (byte)PacketType_CTS.PACKET_BYTE;
    public byte b = b;
    public byte bData = bData;
}

public struct SPacket_ClientObjMove()
{
    public byte bType = (byte)PacketType_CTS.PACKET_OBJ_MOVE;
    public byte bMoveType;
    public uint bPar1;
    public uint bPar2;
    public byte bReserve;
}

public struct SCTS_UI(byte type)
{
    public byte bType = type;
    public int iPara0;
    public int iPara1;
    public int iPara2;
    public int iPara3;
    public int iPara4;
}

public struct SCTS_Mobile_Client()
{
    public byte bType = (byte)PacketType_CTS.CTS_PB_BOBILE_CLIENT;
    public byte bReverse;
    public ushort wSubType;
}

public struct SSTC_Mobile_Client()
{
    public byte bType = (byte)PacketType_STC.STC_PB_MOBILE_CLIENT;
    public byte bResverse;
    public ushort wSubType;
}

public struct SCTS_BUYITEM
{
    public byte bType;
    public uint unItem;
    public int nItemNum;
    public byte bWhichShop;
    public byte bToWhere;
}
