using static ChatItem;

namespace Games.KRChat;

/// <summary>The entries of a chat list. Each has an ID that scripts use to look up the message. IDs start at 0 after each <see cref="Clear"/>.</summary>
public class ChatItemManager
{
    static ChatItemManager? instance;

    readonly List<int> m_chatInfoes = [];
    readonly List<UI_CHAT_TYPE> m_chatTypes = [];

    static ChatItemManager() => GameStatics.EndWithGame(static () => instance = null);

    /// <summary>Returns a shared instance. Each list also has its own.</summary>
    public static ChatItemManager GetInstance() => instance ??= new ChatItemManager();

    public void Clear()
    {
        m_chatInfoes.Clear();
        m_chatTypes.Clear();
    }

    public void ShowNewChat(int id, UI_CHAT_TYPE type)
    {
        m_chatInfoes.Add(id);
        m_chatTypes.Add(type);
    }

    public int GetDataCount() => m_chatInfoes.Count;
    public int GetData(int index) => (uint)index < (uint)m_chatInfoes.Count ? m_chatInfoes[index] : -1;
    public UI_CHAT_TYPE GetType(int index) => (uint)index < (uint)m_chatTypes.Count ? m_chatTypes[index] : UI_CHAT_TYPE.UI_CHAT_INVALID;
}
