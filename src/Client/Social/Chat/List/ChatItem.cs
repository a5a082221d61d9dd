using Engine;

/// <summary>An entry in the chat list, which a script fills.</summary>
public class ChatItem : Component
{
    public enum UI_CHAT_TYPE
    {
        UI_CHAT_INVALID = -1, UI_CHAT_OTHER = 0, UI_CHAT_SELF = 1, UI_CHAT_TIME_STAMP = 2, UI_CHAT_AT = 3, UI_CHAT_SYSTEM = 4,
        UI_CHAT_OHTER_REDPACKET = 5, UI_CHAT_SELF_REDPACKET = 6,
    }

    int mIndex;
    bool m_isRepostion;

    /// <summary>The ID of the message, which is also its position in the list.</summary>
    public int index { get => mIndex; set => mIndex = value; }
    /// <summary>Whether the list may scroll to this entry.</summary>
    public bool isRepostion { get => m_isRepostion; set => m_isRepostion = value; }

    public static ChatItem? CreateItem(SceneObject? grid, EngineObject? resItem)
    {
        if (!GCGame.Utils.BindObjToParent(resItem, grid, null).Lives(out var made))
        {
            DebugLogger.LogError("CreateItem, curItem error!");
            return null;
        }
        if (made.Get<ChatItem>().Lives(out var item)) return item;
        DebugLogger.LogError("relation list item error!");
        EngineObject.Destroy(made);
        return null;
    }
}
