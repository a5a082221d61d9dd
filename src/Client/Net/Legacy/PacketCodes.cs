namespace WLPNetwork.Packet;

public enum PNLCMD
{
    PNLCMD_PLAYER_LOGIN_RPL = 0xB100,
    PNLCMD_PLAYER_CHARACTER_RPL = 0xD000,
    PNLCMD_PLAYER_CAPTCHA_RPL = 0xD100,
}

/// <summary>The types of packets sent by the server.</summary>
public enum PacketType_STC
{
    PACKET_BYTE = 11,
    PACKET_OBJ_MOVE = 12,
    STC_INITSCN = 34,
    STC_OBJ_CREATE = 40,
    STC_OBJ_DESTROY = 42,
    STC_TALK_STR = 88,
    STC_TALK_INT = 89,
    STC_NPC_CREATE = 200,
    STC_PB_MOBILE_CLIENT = 251,
    STC_PB_MOBILE_CLIENT_LUA = 252,
}

/// <summary>The types of packets sent to the server.</summary>
public enum PacketType_CTS
{
    PACKET_BYTE = 11,
    PACKET_OBJ_MOVE = 12,
    CTS_BOBILE_CLIENT_LUA = 253,
    CTS_PB_BOBILE_CLIENT = 254,
}

/// <summary>The meaning of a packet of type <see cref="PacketType_CTS.PACKET_BYTE"/>.</summary>
public enum ePacketByte
{
    CTS_BYTE_ServerMode = 4,
    CTS_BYTE_InScnOK = 23,
}

/// <summary>The type of request that a reply about characters refers to.</summary>
public enum PNLCHARCMD
{
    PNL_CHARCMD_CREATE = 0,
    PNL_CHARCMD_GETALL = 1,
    PNL_CHARCMD_SELECT = 2,
    PNL_CHARCMD_DELETE = 3,
    PNL_CHARCMD_CHANGEPASS = 4,
    PNL_CHARCMD_RECOVER = 5,
    PNL_CHARCMD_MOVE = 6,
    PNL_CHARCMD_DELPASS_UPDATE = 7,
    PNL_CHARCMD_REALDEL = 8,
    PNL_CHARCMD_RENAME = 9,
}

public enum PNLCMD_PLAYER_CHARACTER_RPL_RST : short
{
    RST_SUCCEED = 0,
    RST_FAIL = -1,
    RST_FAILINVALIDPARAM = -10,
    RST_FAILEXITST = -11,
    RST_FAILNOTEXITST = -12,
    RST_FAILPLACETAKEN = -13,
    RST_FAILREFUSED = -14,
    RST_FAILBADPASS = -15,
    RST_FAILLOCKED = -16,
    RST_FAILBANNED = -17,
    RST_FAILSELLING = -18,
    RST_FAILNAMERESERVED = -19,
    RST_FAILBADACCOUNT = -20,
    RST_FAILBADACCOUNTPASS = -21,
    RST_FAILBADSLOT = -23,
    RST_FAILNOPOINT = -30,
    RST_FAILTOOFAST = -31,
    RST_FAILSLOTFULL = -32,
    RST_FAILCAPTCHAERR = -33,
    RST_FAILREFUSED_HF = -34,
    RST_FAILCLOSED = -35,
}

public static class PacketDefine
{
    public const int PACKET_MAX_SIZE = 65_536;

    /// <summary>The maximum length of a character's name in bytes. Names are encoded in GBK and end at the first zero byte.</summary>
    public const int PNL_MAXCHARACTERLEN = 32;

    public const int PNL_MAXACCOUNTLEN = 64;
}
