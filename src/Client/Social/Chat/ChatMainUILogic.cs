/*
 * Runs the chat area of the main screen: four reusable lines, a friend counter and the slides that
 * show or hide the area. OnWake registers the instance and hides the line template, and OnStart
 * calls UpdateData, which makes the lines once and blanks them on later calls. IsFinish controls
 * this: after Hide, UpdateData does nothing until TweenFinishHandler or the end of Show2 sets the
 * flag again.
 */
using System.Globalization;
using Engine;
using WidgetKit;

public struct ChatMainItemData
{
    public string name, content, channelName;
    public bool isHaveVoice;
}

/// <summary>The chat area on the main screen. A separate script fills in the latest messages.</summary>
public class ChatMainUILogic : Component
{
    const int Lines = 4, NotOpen = 4974, In = 11, OutWithScreen = 12, InWithScreen = 13;

    static ChatMainUILogic? m_Instance;

    readonly List<ChatmainItem> chatItemList = [];
    readonly List<ChatMainItemData> chatItemData = [];
    TweenPlayer? playTween;

    public SceneObject? m_FirstChild, BtnFriend, BtnQueue, BtnTong;
    public Label? LbNum;
    public Sprite? hongdian;
    public TableLayout? TblNode;
    public ChatmainItem? chatMainItem;
    /// <summary>
    /// Starts as true, because otherwise the UpdateData call in OnStart would return without making
    /// the lines.
    /// </summary>
    public bool IsFinish = true;

    static ChatMainUILogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static ChatMainUILogic? Instance() => m_Instance;

    public override void OnWake()
    {
        m_Instance = this;
        chatMainItem.SetShown(false);
    }

    public override void OnStart()
    {
        playTween = Object.GetInTree<TweenPlayer>(true);
        hongdian.SetShown(false);
        UpdateData();
    }

    public override void OnDestroyed()
    {
        // A newer instance may have registered already, and its reference must not be cleared by
        // the old one.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public void UpdateData()
    {
        if (!IsFinish) return;
        chatItemData.Clear();
        // Adds only the missing lines, so later calls normally make none. If a copy fails, the
        // method gives up and keeps what it has: with two lines made, the next call tries for the
        // other two.
        while (chatItemList.Count < Lines)
        {
            var template = chatMainItem != null ? chatMainItem.Object : null;
            if (!ChatmainItem.CreateItem(TblNode != null ? TblNode.Object : null, template).Lives(out var line)) return;
            chatItemList.Add(line);
        }
        foreach (var line in chatItemList)
        {
            line.ClearData();
            line.Object.Active = false;
        }
    }

    /// <summary>
    /// Zero and negative numbers hide both the counter and the sprite, while 3 shows "3" and the
    /// sprite.
    /// </summary>
    public void SetFriendNum(int num)
    {
        if (LbNum != null)
        {
            LbNum.Text = num > 0 ? num.ToString(CultureInfo.InvariantCulture) : "";
            LbNum.Object.Active = num > 0;
        }
        hongdian.SetShown(num > 0);
    }

    public void Show2() => HudSlide.Play(m_FirstChild, InWithScreen, () => IsFinish = true);
    public void Hide2() => HudSlide.Play(m_FirstChild, OutWithScreen, null);

    public void Show()
    {
        if (playTween == null) return;
        playTween.Group = In;
        playTween.Play();
    }

    public void Hide() => IsFinish = false;

    /// <summary>Called by the template's tween when it ends.</summary>
    public void TweenFinishHandler()
    {
        // The flag must be set first, or UpdateData would return at once.
        IsFinish = true;
        UpdateData();
    }

    public void QueueHandler() => CentreNoticeLogic.AddNotice(NotOpen);
    public void TongHandler() => CentreNoticeLogic.AddNotice(NotOpen);

    // These are handled by scripts.
    public void FriendHandler() { }
    public void OpenChatHandler() { }
    public void UpdateFriendNum() { }
    public void UpdateMainUIChannelHistory(int index, SceneObject? spEmotion) { }
}

public class ChatmainItem : Component
{
    public Label? lbChannel, lbContent;
    public SceneObject? spEmotion, spVoice;

    public static ChatmainItem? CreateItem(SceneObject? grid, EngineObject? resItem)
    {
        if (!GCGame.Utils.BindObjToParent(resItem, grid, null).Lives(out var made))
        {
            DebugLogger.LogError("CreateItem, curItem error!");
            return null;
        }
        // A copy without the component is destroyed below, so that no unusable line stays in the
        // grid.
        if (made.Get<ChatmainItem>().Lives(out var line)) return line;
        DebugLogger.LogError("MEMBERITEMUE list item error!");
        EngineObject.Destroy(made);
        return null;
    }

    public void ClearData()
    {
        lbChannel.SetText("");
        lbContent.SetText("");
        if (spEmotion == null) return;
        ListPool.Instance.Get(out List<Sprite> faces, 20);
        // The sprites are collected before any is destroyed, so the tree does not change during
        // the search. The list goes back to the pool afterwards.
        spEmotion.GetAllInTree(inactive: true, faces);
        foreach (var face in faces) EngineObject.Destroy(face.Object);
        ListPool.Instance.Remove(faces);
    }

    public void SetChatMainItemData(ChatMainItemData itemData)
    {
        lbChannel.SetText(itemData.channelName);
        if (spVoice == null) return;
        spVoice.Active = itemData.isHaveVoice;
        // Puts the voice mark at the end of the text: with the label at x = 10 and a printed width
        // of 120, it goes to x = 130. The content must already be in the label, because this
        // method only measures it.
        if (itemData.isHaveVoice && lbContent != null) spVoice.Transform.LocalPosition = lbContent.Transform.LocalPosition + new Vector3(lbContent.PrintedSize.x, 0f, 0f);
    }

    public float GetItemHeight() => lbContent != null ? lbContent.PrintedSize.y : 0f;
}
