/*
 * Shows a list of the characters under one click and passes the chosen one back to the click
 * handler. ShowClickedMultiChaUI stores the sorted characters in a static list and opens the
 * window, whose callback runs InitAllUI to fill the rows. Up to four characters go straight into
 * the fixed rows, while a longer list is filled row by row through OnWrapContent. Either way, Fill
 * records which character a row stands for, and OnClickButton looks it up there.
 */
using Engine;
using WidgetKit;

/// <summary>Lets the player choose a character when a click hits several of them.</summary>
public class ClickedMultiChaUILogic : Component
{
    const int MinNumToShowScrollView = 4, MinNumToShowUI = 1;
    const string NpcButton = "Common_btn_08_02", PlayerButton = "Common_btn_08_01";

    static ClickedMultiChaUILogic? Instance;
    static List<ClientCha> _allClickedCha = [];

    public SceneObject[] Items = [];

    /// <summary>The heights for two, three, and four or more rows.</summary>
    public int[] BackGroundHeights = [];
    public Widget? BackGround;
    public Panel? ListPanel;
    public ScrollArea? ScrollView;
    public WrapList? WrapContent;
    public Vector3 InitPos;
    readonly Dictionary<SceneObject, ClientCha> Button2ClientChaMap = [];

    static ClickedMultiChaUILogic() => GameStatics.EndWithGame(static () => (Instance, _allClickedCha) = (null, []));

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        // Another window may have taken over Instance by now, and it must stay registered.
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    /// <summary>Opens the window. NPCs are listed before players.</summary>
    public static void ShowClickedMultiChaUI(List<ClientCha> allClickedCha)
    {
        // False sorts before true, and OrderBy is stable, so characters of the same kind keep the
        // order of the hits.
        _allClickedCha = [.. allClickedCha.OrderBy(static cha => cha.IsPlayer())];
        UIManager.ShowUI(UIInfo.PlayerSelector, static (_, _) =>
        {
            if (Instance.Lives(out var window)) window.InitAllUI();
        });
    }

    public void InitAllUI()
    {
        var count = _allClickedCha.Count;
        if (count <= MinNumToShowUI) OnClickToCloseUI();
        Button2ClientChaMap.Clear();
        var scrolls = count > MinNumToShowScrollView;
        if (WrapContent != null) WrapContent.Enabled = scrolls;
        for (var i = 0; i < Items.Length; i++)
        {
            Items[i].Active = i < count;
            if (!scrolls && i < count) Fill(Items[i], _allClickedCha[i]);
        }
        // Two rows use index 0, three use 1, and four or more use 2, so seven characters also use
        // 2. The check for at least two keeps the index from going negative.
        if (BackGround != null && count >= 2 && BackGroundHeights.Length > 0) BackGround.Height = BackGroundHeights[Math.Min(count, MinNumToShowScrollView) - 2];
        if (!scrolls || WrapContent == null) return;
        if (ScrollView != null) ScrollView.MoveRelative(InitPos - ScrollView.Transform.LocalPosition);
        (WrapContent.LowestIndex, WrapContent.HighestIndex) = (1 - count, 0);
        // With six characters the indices run from -5 to 0. The range and the callback are set
        // before the rows are sorted.
        WrapContent.OnItem = OnWrapContent;
        WrapContent.SortBasedOnScrollMovement();
    }

    /// <summary>Fills a row. The real index is 0 for the first row and decreases from there.</summary>
    public void OnWrapContent(SceneObject item, int wrapIndex, int realIndex)
    {
        // The unsigned comparison checks both ends at once: with six characters, -5 gives 5 and
        // passes, -6 gives 6 and fails, and 1 gives -1, which wraps to a huge number and fails.
        if ((uint)-realIndex < (uint)_allClickedCha.Count) Fill(item, _allClickedCha[-realIndex]);
    }

    void Fill(SceneObject row, ClientCha cha)
    {
        // Scrolling reuses rows, so the entry is overwritten with the character now shown.
        Button2ClientChaMap[row] = cha;
        if (row.GetInTree<Label>(true).Lives(out var name)) name.Text = cha.Name;
        if (row.Transform.ChildCount > 0) ValidButtonUI(row.Transform.Child(0).Object, cha);
    }

    public static void ValidButtonUI(SceneObject obj, ClientCha cha)
    {
        if (!obj.Get<Button>().Lives(out var button)) return;
        button.hoverSprite = button.pressedSprite = button.NormalSprite = cha.IsPlayer() ? PlayerButton : NpcButton;
    }

    /// <summary>
    /// Expects the row object that Fill used as the key, not a child of it. An unknown object
    /// selects nothing, but the window still closes.
    /// </summary>
    public void OnClickButton(SceneObject clickBtn)
    {
        if (Button2ClientChaMap.TryGetValue(clickBtn, out var cha) && cha != null && UIEventDefaultHandler.Instance.Lives(out var clicks)) clicks.HandleClickOnObj(cha.Object);
        OnClickToCloseUI();
    }

    public static void OnClickToCloseUI() => UIManager.CloseUI(UIInfo.PlayerSelector);
    public static void CreateAllItems() { }
}
