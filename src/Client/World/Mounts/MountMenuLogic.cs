/*
 * Shows the player's mount level with its stars, experience and upgrade cost, and sends the
 * requests of its buttons. OnWake publishes the window in instance, OnStart fills it from
 * MountDataManager, and later server updates come in through SetData. A click on a list row goes
 * through instance to ChangeChoose, which changes the texts and the mount button but not the
 * player's level. An upgrade click sends a request or shows a notice, and leaves the displayed
 * values to the next SetData.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>One of the twelve mount levels in the window's list.</summary>
public class MountListItemLogic : Component
{
    public int mountID;

    public void SetData(int id)
    {
        mountID = id;
        if (Object.GetInTree<Label>().Lives(out var name)) name.Text = TableManager.GetMountDevelopByID(id, 0)?.Name ?? "";
    }

    public void OnClickMountListItem()
    {
        if (MountMenuLogic.instance.Lives(out var window)) window.ChangeChoose(mountID);
    }
}

/// <summary>The small mount button next to the skills. Its function is defined by scripts.</summary>
public class QuickMountlogic : Component
{
    public void OnClick() => Scripts.Call("MountUpDown");
}

/// <summary>The mount window, with the mount's level and the cost of the next upgrade.</summary>
public class MountMenuLogic : Component, INewBieGuide
{
    public enum NewbieGuideType { Invalid = 0, ReqDevelop = 1 }

    const int Levels = 12, Stars = 10, LevelText = 5417, FullyGrown = 5432, HelpText = 5590, MaxShown = 99;
    const string Title = "#{5552}";
    const float RowHeight = 130f;

    public static MountMenuLogic? instance;

    public NewbieGuideType currentGuideType;
    public SceneObject? mountModel, ItemCost, Cost, MaxLevel, CostYuanbao;
    public Button? btn_mount, btn_levelup;
    public Label? mountLabel, level, MountName, speed, expnum, money, curItemNum;
    public Label? Power, Intelligence, Strength, Spirit, Endurance, Psychokinesis;
    public SceneObject? star1, star2, star3, star4, star5, star6, star7, star8, star9, star10;
    public ProgressBar? exp;
    public Sprite? chooseCostYuanbao;
    public EngineObject? itemCellTemp, topBarTemp;
    public ItemCell? saveitem;
    public GridLayout? DevelopMountList;
    public ScrollArea? MountListScrollView;
    public EngineObject? listItemTemp;

    TopBarLogic? topBar;

    static MountDataManager Data => GameManager.gameManager.MountDataMgr;

    public override void OnWake() => instance = this;

    public override void OnDestroyed()
    {
        // If the window has been reopened in the same frame, the new one has set the help page, so keep it.
        if (!ReferenceEquals(instance, this)) return;
        instance = null;
        HelpUILogic.ForgetHelp(HelpText);
    }

    public override void OnEnabled()
    {
        topBar = TopBarLogic.Ensure(topBar, topBarTemp, Object);
        if (topBar == null) return;
        topBar.SetUIPathData(UIInfo.MountUI);
        topBar.SetStatusValue(StatusComponentID.SC_CenterTitle, StrDictionary.GetClientDictionaryString(Title));
    }

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
        HelpUILogic.SetHelpUIDictionaryID(HelpText);
        SetData(Data.curDevelop, Data.curStarLevel, Data.curExp);
    }

    public void SetData(int iLevel, int iStar, int iExp)
    {
        // The list does not depend on the level, so it is filled even if iLevel has no table row.
        FillList();
        if (TableManager.GetMountDevelopByID(iLevel, 0) is not { } row) return;
        // UpdateMountData stores the new level before it calls SetData, so ChangeChoose finds it
        // equal to curDevelop and shows the mount button.
        ChangeChoose(iLevel);
        Scripts.CallModule("MountStage", "ShowLevel", iLevel);
        SceneObject?[] stars = [star1, star2, star3, star4, star5, star6, star7, star8, star9, star10];
        // With iStar 3, the stars at indexes 0 to 2 are shown.
        for (var i = 0; i < Stars; i++) SetStarLevelPic(stars[i], iStar > i);
        // Level 12 with 10 stars is the end: the bar and the cost are hidden, the upgrade button
        // is disabled and MaxLevel is shown.
        var isFullyGrown = iLevel == Levels && iStar == Stars;
        exp.SetShown(!isFullyGrown);
        SetStarLevelPic(Cost, !isFullyGrown);
        SetStarLevelPic(MaxLevel, isFullyGrown);
        if (btn_levelup != null) btn_levelup.Enabled = !isFullyGrown;
        if (!isFullyGrown) ShowCosts(row, iExp, row.GetEXPbyIndex(iStar));
    }

    void FillList()
    {
        if (DevelopMountList == null || listItemTemp == null) return;
        // SetData runs again on each update, so the old rows go first, or the list would grow by
        // twelve each time.
        GCGame.Utils.CleanGrid(DevelopMountList.Object);
        for (var id = 1; id <= Levels; id++)
        {
            var row = GCGame.Utils.BindObjToParent(listItemTemp, DevelopMountList.Object, null);
            if (row == null) continue;
            row.Active = true;
            if (row.Get<MountListItemLogic>().Lives(out var item)) item.SetData(id);
        }
        DevelopMountList.Reposition();
        if (DevelopMountList.Get<ScrollViewItemEffect>().Lives(out var focus)) focus.SetTransformInfo();
    }

    void ShowLevel(Tab_MountDevelop row)
    {
        level.SetText(GCGame.Utils.GetDicByID(LevelText, row.Id));
        MountName.SetText(row.Name);
        speed.SetText(row.MovingSpeed.ToString(CultureInfo.InvariantCulture));
    }

    void ShowCosts(Tab_MountDevelop row, int has, int needs)
    {
        // The cast keeps the fraction: 30 of 120 fills a quarter. A need of 0 counts as full,
        // which avoids a division by zero.
        if (exp != null) exp.Value = needs > 0 ? (float)has / needs : 1f;
        expnum.SetText(string.Create(CultureInfo.InvariantCulture, $"{has}/{needs}"));
        money.SetText(row.Money.ToString(CultureInfo.InvariantCulture));
        // A SUM of 0 or less means that no item is needed, which SetItemCostData expects as -1.
        SetItemCostData(row.Item, row.SUM > 0 ? row.SUM : -1);
        SetStarLevelPic(CostYuanbao, false);
        chooseCostYuanbao.SetShown(Data.bChooseCostYuanbao);
    }

    /// <param name="needed">The required number, or -1 if no item is needed.</param>
    public void SetItemCostData(int itemId, int needed)
    {
        SetStarLevelPic(ItemCost, needed != -1);
        if (needed == -1 || TableManager.GetItemBaseByID(itemId, 0) is null) return;
        // The cell is made once and reused by later updates.
        if (saveitem == null && itemCellTemp != null) saveitem = ItemCell.CreateCell(itemCellTemp, ItemCell.ItemCellType.None, -1, ItemCost);
        if (saveitem != null && SItemUnitClient.GetSItemDataByModelID((uint)itemId) is { } item)
        {
            // The amounts are written to curItemNum, so the cell gets a count of 1.
            item.Num = 1;
            saveitem.SetData(item);
        }
        var owned = ClientCI.GetClientCI()?.GetItemNum(itemId) ?? 0;
        curItemNum.SetText(CostText(owned, needed));
    }

    /// <summary>
    /// The colour depends on the real count; only the text stops at 99. 3 of 5 gives [fe2800]3/5,
    /// and 120 of 5 gives [ffefca]99+/5.
    /// </summary>
    internal static string CostText(int owned, int needed) => string.Create(CultureInfo.InvariantCulture,
        $"{(owned < needed ? "[fe2800]" : "[ffefca]")}{(owned > MaxShown ? MaxShown + "+" : owned)}/{needed}");

    /// <summary>Shows another level. Players can only ride the mount of their current level.</summary>
    public void ChangeChoose(int id)
    {
        if (TableManager.GetMountDevelopByID(id, 0) is not { } row) return;
        ShowLevel(row);
        btn_mount.SetShown(id == Data.curDevelop);
    }

    public void SetMountListScrollViewPos(int id)
    {
        if (!MountListScrollView.Lives(out var list)) return;
        // Level 4 lies three rows down, so way is 390. The list moves by that and the clip area by
        // the same amount the other way, so the visible frame stays in place.
        var way = (id - 1) * RowHeight;
        list.Transform.LocalPosition += new Vector3(0f, way, 0f);
        if (list.Get<Panel>().Lives(out var panel)) panel.ClipOffset = new Vector2(0f, -way);
    }

    public void OnClickDevelop()
    {
        currentGuideType = NewbieGuideType.Invalid;
        // At the last level and star the click only shows a notice, and no request is sent.
        if (Data.curDevelop == Levels && Data.curStarLevel == Stars) CentreNoticeLogic.AddNotice(FullyGrown);
        else MountDataManager.Request(Data.bChooseCostYuanbao ? CG_Mount.OPERATE_TYPE.DEVELOPWITHYUANBAO : CG_Mount.OPERATE_TYPE.DEVELOP);
    }

    public void OnClickChooseCostYuanbao()
    {
        // The choice is kept in the shared data, so it outlives the window. OnClickDevelop reads
        // it to pick the kind of request.
        Data.bChooseCostYuanbao = !Data.bChooseCostYuanbao;
        chooseCostYuanbao.SetShown(Data.bChooseCostYuanbao);
    }

    public void OnClickMountUpDown() => Data.MountUpDown(true);
    public void OnClickHuanhuaPage() { }
    public void OnClickDevelopPage() { }
    public void OnClickAutoDevelop() { }
    public void ResetMountModel() { }
    public void MountAdvanceSuccess() { }
    public void SkipPlayerGuide(object? guide) { }

    public SceneObject? GetGuideObj(int nIndex)
    {
        // An unknown index leaves currentGuideType as it was. 0 is known and resets it, but gives
        // no object either.
        if (!Enum.IsDefined((NewbieGuideType)nIndex)) return null;
        currentGuideType = (NewbieGuideType)nIndex;
        return currentGuideType == NewbieGuideType.ReqDevelop && btn_levelup != null ? btn_levelup.Object : null;
    }

    /// <summary>
    /// Shows or hides any object, not only stars: the cost and MaxLevel parts use it too.
    /// </summary>
    public static void SetStarLevelPic(SceneObject? star, bool isShown)
    {
        star.SetShown(isShown);
    }
}
