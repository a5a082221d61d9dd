/*
 * Stores chat messages, replies and recent speakers in memory for other code to read and fill. In
 * both structs a GUID of ulong.MaxValue means empty: CleanUp sets it and IsValid tests for it. The
 * classes hand out their own lists through properties, so a change made by a caller affects the
 * stored data directly. Only LastSpeakerRecord.Add limits the length of its list.
 */
namespace Games.ChatHistory;

public struct ChatHistoryItem
{
    /// <summary>
    /// Marks an empty item. Zero does not: a new struct has the GUID 0 and counts as valid until
    /// CleanUp is called.
    /// </summary>
    const ulong Nobody = ulong.MaxValue;

    /// <summary>The number of integers in <see cref="IntData"/> for each type of link.</summary>
    public enum LINK_INTDATA_COUNT { ITEM = 6, EQUIP = 9, COPYTEAM = 0, MOVETO = 4, PLAYERINFO = 2, SWORDSMAN = 3, GUILDRECRUIT = 7 }

    /// <summary>The number of strings in <see cref="StrData"/> for each type of link.</summary>
    public enum LINK_STRDATA_COUNT { ITEM = 0, EQUIP = 0, COPYTEAM = 0, MOVETO = 0, PLAYERINFO = 0, SWORDSMAN = 0, GUILDRECRUIT = 0 }

    ulong m_SenderGuid;
    string m_SenderName;
    ulong m_ReceiverGuid;
    string m_ReceiverName, m_ChatInfo;
    /// <summary>
    /// Copying the struct copies only the references to the lists, so a number added through one
    /// copy also appears in the other.
    /// </summary>
    List<int>? m_IntData;
    List<string>? m_StrData;
    int m_SenderVIPLevel;

    public ulong SenderGuid { readonly get => m_SenderGuid; set => m_SenderGuid = value; }
    public string SenderName { readonly get => m_SenderName; set => m_SenderName = value; }
    public ulong ReceiverGuid { readonly get => m_ReceiverGuid; set => m_ReceiverGuid = value; }
    public string ReceiverName { readonly get => m_ReceiverName; set => m_ReceiverName = value; }
    public string ChatInfo { readonly get => m_ChatInfo; set => m_ChatInfo = value; }
    public List<int>? IntData { readonly get => m_IntData; set => m_IntData = value; }
    public List<string>? StrData { readonly get => m_StrData; set => m_StrData = value; }
    public int SenderVIPLevel { readonly get => m_SenderVIPLevel; set => m_SenderVIPLevel = value; }

    /// <summary>Clears everything except the lists, which keep their contents.</summary>
    public void CleanUp()
    {
        m_SenderGuid = m_ReceiverGuid = Nobody;
        m_SenderName = m_ReceiverName = m_ChatInfo = "";
        // Creates a list only where there is none, so both can be used without a null check after
        // CleanUp.
        m_IntData ??= [];
        m_StrData ??= [];
        m_SenderVIPLevel = -1;
    }

    /// <summary>
    /// Only the sender decides this. An item with a sender but no text or receiver is still valid.
    /// </summary>
    public readonly bool IsValid() => m_SenderGuid != Nobody;
    public static int GetLinkIntDataCountByIndex(int index) => 0;
    public static int GetLinkStrDataCountByIndex(int index) => 0;
}

public class GameChatHistory
{
    public const int ReplyHistoryNum = 6;

    List<ChatHistoryItem> m_ChatHistoryList = [], m_ReplyHistoryList = [];
    List<ulong> m_FriendSendList = [];
    bool m_HasNewTellChat, m_HasNewFriendChat;

    public GameChatHistory() => ClearData();

    public List<ChatHistoryItem> ChatHistoryList { get => m_ChatHistoryList; set => m_ChatHistoryList = value; }
    public List<ChatHistoryItem> ReplyHistoryList { get => m_ReplyHistoryList; set => m_ReplyHistoryList = value; }
    public List<ulong> FriendSendList { get => m_FriendSendList; set => m_FriendSendList = value; }
    public bool HasNewTellChat { get => m_HasNewTellChat; set => m_HasNewTellChat = value; }
    public bool HasNewFriendChat { get => m_HasNewFriendChat; set => m_HasNewFriendChat = value; }

    /// <summary>
    /// Empties both histories in place, so code that already holds one of the lists sees it emptied
    /// too. The friend list and the two flags keep their values.
    /// </summary>
    public void ClearData()
    {
        m_ChatHistoryList.Clear();
        m_ReplyHistoryList.Clear();
    }
}

public struct LastSpeaker
{
    ulong m_Guid;
    string m_Name;

    public ulong Guid { readonly get => m_Guid; set => m_Guid = value; }
    public string Name { readonly get => m_Name; set => m_Name = value; }

    public void CleanUp() => (m_Guid, m_Name) = (ulong.MaxValue, "");
    public readonly bool IsValid() => m_Guid != ulong.MaxValue;
}

/// <summary>The most recent speakers, oldest first.</summary>
public class LastSpeakerRecord
{
    const int MaxSpeakers = 99;

    List<LastSpeaker> m_LastSpeakerList = [];

    public List<LastSpeaker> LastSpeakerList { get => m_LastSpeakerList; set => m_LastSpeakerList = value; }

    public void Add(ulong guid, string name)
    {
        // The oldest entry makes room for the new one: with 99 speakers stored, the next Add
        // removes index 0 and the count stays at 99. Duplicates are not checked, so a caller that
        // wants each speaker once must ask IsExist first.
        if (m_LastSpeakerList.Count >= MaxSpeakers) m_LastSpeakerList.RemoveAt(0);
        m_LastSpeakerList.Add(new LastSpeaker { Guid = guid, Name = name });
    }

    /// <summary>
    /// Compares GUIDs only, so a speaker who is stored under another name is still found.
    /// </summary>
    public bool IsExist(ulong guid) => m_LastSpeakerList.Exists(speaker => speaker.Guid == guid);
    public void ClearData() => m_LastSpeakerList.Clear();
}
