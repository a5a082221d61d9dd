using Engine;
using WidgetKit;

namespace Games.KRChat;

/// <summary>Stops a chat list from scrolling to new messages while the player is reading older ones.</summary>
public class ChatLockScreenLogic
{
    bool m_lockScreen;
    ChatLockScreenUI? m_ChatlockScreenUI;

    public ChatLockScreenUI? chatlockScreenUI { get => m_ChatlockScreenUI; set => m_ChatlockScreenUI = value; }

    public bool isLockScreen() => m_lockScreen;

    public void lockScreen(bool lockScreen)
    {
        if (m_lockScreen != lockScreen) lockScreenReverse();
    }

    public void lockScreenReverse()
    {
        m_lockScreen = !m_lockScreen;
        if (m_ChatlockScreenUI != null) m_ChatlockScreenUI.lockScreenUI(m_lockScreen);
    }

    /// <summary>Resets the indicator, but not the lock.</summary>
    public void reset()
    {
        if (m_ChatlockScreenUI != null) m_ChatlockScreenUI.reset();
    }
}

/// <summary>An indicator next to the list that shows whether it is locked.</summary>
public class ChatLockScreenUI : Component
{
    public Sprite? m_ballSprite;
    public float m_moveTime;
    public Vector3 m_initBallPositon, m_movetoPostion;

    public void lockScreenUI(bool lockScreen) => MoveTo(lockScreen ? m_movetoPostion : m_initBallPositon);
    public void reset() => MoveTo(m_initBallPositon);

    void MoveTo(Vector3 place)
    {
        if (m_ballSprite != null) TweenPosition.Begin(m_ballSprite.Object, m_moveTime, place);
    }
}

/// <summary>One of several options. Switching it on switches off the others in its group.</summary>
public class ChatToggle : Component
{
    public static readonly List<ChatToggle> list = [];

    public int group;
    public Widget? activeSprite;
    public bool startsActive;

    static ChatToggle() => GameStatics.EndWithGame(list.Clear);

    public override void OnEnabled()
    {
        if (!list.Contains(this)) list.Add(this);
    }

    public override void OnDestroyed() => list.Remove(this);
    public void OnClick() => Set(true);

    public void Set(bool state)
    {
        if (activeSprite != null) activeSprite.Alpha = state ? 1f : 0f;
        if (!state) return;
        foreach (var other in list)
            if (!ReferenceEquals(other, this) && other.group == group) other.Set(false);
    }
}
