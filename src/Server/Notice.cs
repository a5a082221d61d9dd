namespace Server;

/// <summary>Notices that the server shows to players. The values are rows of the client's dictionary.</summary>
public enum Notice
{
    InvitationSent = 5113,
    CaptainsOnly = 4935,
    TeamIsFull = 4938,
    HasTeam = 4941,
    NoTeam = 5094,
    TooManyLines = 20101,
    NobodyThere = 20102,
    OtherHasTeam = 20103,
    Refused = 20104,
    RemovedFromTeam = 20105,
    ApplicationSent = 20106,
    NotInFight = 20118,
    NoDuelsHere = 20119,
    CaptainIsElsewhere = 20125,
    TooLate = 20126,
    NoRestHere = 20127,
    BattleIsFull = 20401,
    NotWithCards = 20403,
    GateClosed = 20060,
    NoReward = 20301,
    WorldBossIsGone = 20302,
    RestStaysInLetter = 20160,
    NoLetterMarked = 20168,
    NoGuild = 20161,
    HasGuild = 20162,
    OtherHasGuild = 20163,
    LeadersOnly = 20164,
    GuildIsFull = 20165,
    GuildNameTaken = 20166,
    BadGuildName = 20167,
    BadFlag = 20169,
    MissingItems = 5401,
    BagIsFull = 20032,

    NoRoom = 20151,
    TooExpensive = 20152,
    CannotYet = 20153,
    LargestBag = 20154,

    /// <summary>The reply to a rebirth request. Rebirth requires a level above 100.</summary>
    NoRebirth = 20107,

    CannotSave = 20108,
    SavedAgain = 20109,
    WasDamaged = 20129
}
