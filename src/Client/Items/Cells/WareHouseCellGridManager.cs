/// <summary>The cells of the warehouse. Each page has its own items, which are shown without gaps.</summary>
public class WareHouseCellGridManager : ItemCellGridManager
{
    static WareHouseCellGridManager? m_Instance;

    static WareHouseCellGridManager() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static WareHouseCellGridManager? Instance => m_Instance;

    public override void OnStart() => m_Instance = this;

    public override void RefreshItem(SItemUnitClient.IsItemFunc? filter)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        Collect(m_CurItemList, player.WareHouseItemList.Values, m_PosFilter, filter);
        m_CurItemList.Sort(ItemCompareFunc);
    }

    /// <summary>
    /// Orders by page, then type, then the item's own comparison. With 25 per page, positions 1 to
    /// 25 are page 0 and 26 starts page 1. These borders agree with those in RefreshPage when
    /// globalPosStart - 1 is a multiple of numPerPage.
    /// </summary>
    public int ItemCompareFunc(SItemUnitClient left, SItemUnitClient right)
    {
        int leftPage = (left.Pos - 1) / Math.Max(1, numPerPage), rightPage = (right.Pos - 1) / Math.Max(1, numPerPage);
        if (leftPage != rightPage) return leftPage - rightPage;
        if (left.Type != right.Type) return left.Type - right.Type;
        return left.CompareTo(right);
    }

    public override void RefreshPage(int logicPageIndex, int wrapIndex)
    {
        int start = globalPosStart + logicPageIndex * numPerPage, end = start + numPerPage;
        // RefreshItem has sorted the list by page, so this finds the first item of the page, or of
        // a later page if this one is empty. In that case the check against end leaves each slot
        // null.
        var first = m_CurItemList.FindIndex(item => item.Pos >= start);
        if (first < 0) first = m_CurItemList.Count;
        for (var i = 0; i < numPerPage; i++)
        {
            var item = first + i < m_CurItemList.Count && m_CurItemList[first + i].Pos < end ? m_CurItemList[first + i] : null;
            // wrapIndex picks the cells to fill, and logicPageIndex the positions they stand for.
            Fill(wrapIndex * numPerPage + i, logicPageIndex * numPerPage + i, item);
        }
    }
}
