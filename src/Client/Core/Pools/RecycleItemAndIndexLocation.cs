using Engine;

public interface IDataSource
{
    int GetDataSourceId();
}

/// <summary>A row of a scrolling list.</summary>
public interface IRecycleItemLogic<T>
{
    SceneObject cachedGameObject { get; }
    Transform cachedTransform { get; }
    int GetCurrentItemDataSourceId();
    void SetCurrentItemDataSource(T dataSource);
}

/// <summary>The window that contains the list.</summary>
public interface IRecycleItemManagerLogic<T>
{
    T? GetSourceDataByUIItemIndex(int index, out int sourceDataId);
}

/// <summary>Keeps track of which row shows which data source. A few rows are reused for many sources.</summary>
public class RecycleItemAndIndexLocation<T> where T : class
{
    const int NotShown = -1;

    public IRecycleItemManagerLogic<T> itemManager = null!;
    readonly Dictionary<int, IRecycleItemLogic<T>?> sourceDataId2ItemLogic = [];
    readonly Dictionary<int, int> sourceDataId2ItemIndex = [];

    public void InitSourceIds(List<T> dataSources) =>
        InitSourceIds(dataSources.Where(d => d != null).Select(d => ((IDataSource)d).GetDataSourceId()).ToList());

    public void InitSourceIds(List<int> dataIds)
    {
        sourceDataId2ItemLogic.Clear();
        sourceDataId2ItemIndex.Clear();
        foreach (var id in dataIds)
        {
            sourceDataId2ItemLogic.Add(id, null);
            sourceDataId2ItemIndex.Add(id, NotShown);
        }
    }

    /// <summary>Updates a row with the data for its index.</summary>
    public void RefreshItemUI(int uiItemIndex, IRecycleItemLogic<T> itemLogic)
    {
        var before = itemLogic.GetCurrentItemDataSourceId();
        // Keep the entry if another row already shows this source.
        if (before > 0 && sourceDataId2ItemLogic.GetValueOrDefault(before) == itemLogic)
        {
            sourceDataId2ItemLogic[before] = null;
            sourceDataId2ItemIndex[before] = NotShown;
        }
        if (itemManager.GetSourceDataByUIItemIndex(uiItemIndex, out var id) is not { } source) return;
        itemLogic.SetCurrentItemDataSource(source);
        sourceDataId2ItemIndex[id] = uiItemIndex;
        sourceDataId2ItemLogic[id] = itemLogic;
    }

    /// <summary>Updates the row that shows this data source, if there is one.</summary>
    public void RefreshItemUI(int sourceDataId)
    {
        if (!sourceDataId2ItemIndex.TryGetValue(sourceDataId, out var index)) return;
        if (itemManager.GetSourceDataByUIItemIndex(index, out sourceDataId) is not { } source) return;
        sourceDataId2ItemLogic.GetValueOrDefault(sourceDataId)?.SetCurrentItemDataSource(source);
    }
}
