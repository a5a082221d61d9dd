using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>
/// A grid with many pages of cells. There are only a few page objects, which are reused as the player swipes. Each object that comes into view
/// reports its real index, which increases to the right and decreases downwards. The page that it shows depends on this index.
/// </summary>
public class ItemCellGridManager : ItemContainer
{
    /// <summary>
    /// The position of a page object. This is not a struct, because lists of structs are compiled separately for each type, which would delay the
    /// first opening of the bag.
    /// </summary>
    public sealed record PageInfo(int realIndex, int wrapIndex) : IComparable<PageInfo>
    {
        public int CompareTo(PageInfo? other) => other is null ? 1 : realIndex - other.realIndex;
    }

    const int DefaultPages = 3;

    public ScrollArea? ScrollView;
    public GridLayout? PageGrid;
    public WrapList? WrapContent;
    public PageSignGroup? PageSign;
    public CentreOnChild? CenterOnChild;

    /// <summary>The template for all cells.</summary>
    public EngineObject? prototype;

    protected int m_iTotalWrapPage = DefaultPages, m_curUnLockSlotNum, m_totalPageNum;
    protected SItemUnitClient.IsItemFunc? m_PosFilter, m_TypeFilter;
    protected bool m_FilterAll;
    protected readonly List<SItemUnitClient> m_CurItemList = [];
    readonly List<PageInfo> m_RealPageIndexList = [];
    int m_RealPageIndexOffset;

    public override void OnWake()
    {
        if (WrapContent != null) WrapContent.OnItem = OnPageChanged;
        if (CenterOnChild != null) CenterOnChild.onCentre = OnCenterCallback;
    }

    public override void Init(int totalNum, int numPerPage, ushort globalPosStart)
    {
        base.Init(totalNum, numPerPage, globalPosStart);
        m_totalPageNum = numPerPage > 0 ? this.totalNum / numPerPage : 0;
        ResetWrapContenIndexLimit();
    }

    /// <summary>Creates the cells of all page objects.</summary>
    public virtual void InitItemCellGrid(ItemCell.ItemCellType cellType, SItemUnitClient.IsItemFunc? posFilter)
    {
        if (posFilter is null || prototype == null || PageGrid == null) return;
        m_PosFilter = posFilter;
        m_iTotalWrapPage = PageGrid.Transform.ChildCount;
        for (var page = 0; page < m_iTotalWrapPage; page++)
        {
            var root = PageGrid.Transform.Child(page).Object;
            GCGame.Utils.CleanGrid(root);
            for (var i = 0; i < numPerPage; i++)
            {
                var slot = page * numPerPage + i;
                AddItemCell(slot, ItemCell.CreateCell(prototype, cellType, slot, root));
            }
            if (root.Get<GridLayout>().Lives(out var grid)) grid.Reposition();
        }
    }

    public virtual void RefreshItem(SItemUnitClient.IsItemFunc? filter)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        Collect(m_CurItemList, player.ItemList.Values, m_PosFilter, filter);
        m_CurItemList.Sort();
    }

    public void RefreshItemEx(SItemUnitClient.IsItemFuncEx? filter)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        Collect(m_CurItemList, player.ItemList.Values, m_PosFilter, null);
        if (filter != null) m_CurItemList.RemoveAll(item => !filter(item));
        m_CurItemList.Sort();
    }

    public virtual void RefreshUI()
    {
        foreach (var (realIndex, wrapIndex) in m_RealPageIndexList) RefreshPage(RealIndexToLogicIndex(realIndex), wrapIndex);
    }

    public virtual void RefreshPage(int logicPageIndex, int wrapIndex)
    {
        for (var i = 0; i < numPerPage; i++)
        {
            var slot = logicPageIndex * numPerPage + i;
            Fill(wrapIndex * numPerPage + i, slot, (uint)slot < (uint)m_CurItemList.Count ? m_CurItemList[slot] : null);
        }
    }

    protected void Fill(int place, int slot, SItemUnitClient? item)
    {
        if (!CellAt(place).Lives(out var cell)) return;
        cell.SetData(item);
        cell.UpdateCell();
        cell.SetLocked(slot >= m_curUnLockSlotNum);
        if (item == null) return;
        cell.SetFiltered(m_FilterAll || m_TypeFilter?.Invoke(item.Type) == true);
        cell.SetSelected(m_SelectedItemID.Contains(item.ID));
    }

    /// <summary>Sets the filter that marks items as unsuitable.</summary>
    public void AddFilterToCell(bool filterAll, SItemUnitClient.IsItemFunc? typeFilter) => (m_FilterAll, m_TypeFilter) = (filterAll, typeFilter);

    /// <param name="selectNum">The maximum number of items to select, or 0 for all.</param>
    public void SelectItem(SItemUnitClient.IsItemFunc? selectFunc, int selectNum)
    {
        ClearSelectItemList();
        foreach (var item in m_CurItemList)
        {
            if (selectFunc?.Invoke(item.Type) != false) AddSelectedItem(item.ID);
            if (selectNum > 0 && m_SelectedItemID.Count >= selectNum) return;
        }
    }

    public void SelectItemByQuality(bool selectAll, SItemUnitClient.IsItemFunc? qualityFilter)
    {
        ClearSelectItemList();
        foreach (var item in m_CurItemList)
            if (TableManager.GetItemBaseByID((int)item.ModelID, 0) is { } row && (selectAll || qualityFilter?.Invoke((ushort)row.Quality) == true)) AddSelectedItem(item.ID);
    }

    /// <summary>Sets the number of unlocked cells. All cells are locked until this is called.</summary>
    public void SetUnLockedSlotNum(int n) => m_curUnLockSlotNum = n;
    public List<SItemUnitClient> GetCurItemList() => m_CurItemList;
    public int GetCurItemNum() => m_CurItemList.Count;
    public ItemCellBase? GetCell(ushort localPos) => CellAt(localPos);
    public ItemCellBase? GetCurFirstCell() => CellAt(GetCurCenterPageWrapPageIndex() * numPerPage);

    public void DisableSpring()
    {
        if (ScrollView != null) ScrollView.StopSpring();
    }

    public int RealIndexToLogicIndex(int realIndex)
    {
        var index = realIndex + m_RealPageIndexOffset;
        if (m_totalPageNum < 1) return 0;
        return ScrollView == null ? index : ScrollView.Movement switch
        {
            Movement.Horizontal => Wrap(index),
            Movement.Vertical => Wrap(-index),
            _ => index,
        };

        int Wrap(int i) => (i % m_totalPageNum + m_totalPageNum) % m_totalPageNum;
    }

    /// <summary>Prevents the player from scrolling past the first or the last page.</summary>
    public virtual void ResetWrapContenIndexLimit()
    {
        if (WrapContent == null || ScrollView == null) return;
        int first = -m_RealPageIndexOffset, pages = Math.Max(1, m_totalPageNum);
        if (ScrollView.Movement == Movement.Horizontal) (WrapContent.LowestIndex, WrapContent.HighestIndex) = (first, first + pages - 1);
        else if (ScrollView.Movement == Movement.Vertical) (WrapContent.LowestIndex, WrapContent.HighestIndex) = (first - pages + 1, first);
    }

    void OnPageChanged(SceneObject go, int wrapIndex, int realIndex)
    {
        var page = new PageInfo(realIndex, wrapIndex);
        if (m_RealPageIndexList.Contains(page)) return;
        m_RealPageIndexList.RemoveAll(known => known.wrapIndex == wrapIndex);
        m_RealPageIndexList.Add(page);
        m_RealPageIndexList.Sort();
        RefreshPage(RealIndexToLogicIndex(realIndex), wrapIndex);
    }

    void OnCenterCallback(SceneObject centred) => UpdatePageSign();

    public void UpdatePageSign()
    {
        if (PageSign != null) PageSign.SetPage(GetCurCenterPageLogicPageIndex());
    }

    /// <summary>Returns the index of the page object in the centre, which is also the name of that object.</summary>
    public int GetCurCenterPageWrapPageIndex() =>
        CenterOnChild != null && CenterOnChild.CentredObject.Lives(out var centred)
        && int.TryParse(centred.Name, NumberStyles.Integer, CultureInfo.InvariantCulture, out var index) ? index : 0;

    public int GetCurCenterPageLogicPageIndex()
    {
        if (CenterOnChild == null) return -1;
        var wrapIndex = GetCurCenterPageWrapPageIndex();
        if (WrapContent == null) return wrapIndex;
        foreach (var page in m_RealPageIndexList)
            if (page.wrapIndex == wrapIndex) return RealIndexToLogicIndex(page.realIndex);
        return RealIndexToLogicIndex(-1);
    }

    /// <summary>Shows another page. The page objects do not move, but show different cells.</summary>
    public void GoToPage(int desLogicPageIndex)
    {
        if (desLogicPageIndex < 0 || desLogicPageIndex >= m_totalPageNum || m_RealPageIndexList.Count == 0 || ScrollView == null) return;
        var way = desLogicPageIndex - GetCurCenterPageLogicPageIndex();
        if (way == 0) return;
        if (ScrollView.Movement == Movement.Horizontal) m_RealPageIndexOffset += way;
        else if (ScrollView.Movement == Movement.Vertical) m_RealPageIndexOffset -= way;
        UpdatePageSign();
        ResetWrapContenIndexLimit();
        // Cells are found by the number in the page object's name, so the objects have to be in that order.
        if (WrapContent != null) WrapContent.SortAlphabetically();
        if (CenterOnChild == null) return;
        ScrollView.Scroll(-1f);
        CenterOnChild.Recenter();
    }
}
