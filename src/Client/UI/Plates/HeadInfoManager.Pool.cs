using Engine;
using WidgetKit;

// Which plates exist, and below which panel each lies.
public partial class HeadInfoManager
{
    Transform[] PlatePanels => [FirstPanel, SecondPanel, ThirdPanel, FourthPanel];
    Transform[] AllPanels => [VisiblePanel, FirstPanel, SecondPanel, ThirdPanel, FourthPanel];

    /// <summary>A released plate if there is one, else a new copy; none when the template is no object.</summary>
    public UIHeadInfo? CreateOneHeadInfo(Transform target, bool isVisibleModel)
    {
        UIHeadInfo? plate;
        if (_allCachedHeadInfoLogic.Count == 0)
        {
            var made = SceneObject.Copy(HeadInfoPrefab);
            plate = made != null ? made.Get<UIHeadInfo>() : null;
            if (plate == null)
            {
                DebugLogger.LogError("The template of the name plates holds no plate.");
                if (made != null) Destroy(made);
                return null;
            }
            _allHeadInfoLogic.Add(plate);
        }
        else
        {
            plate = _allCachedHeadInfoLogic[^1];
            _allCachedHeadInfoLogic.RemoveAt(_allCachedHeadInfoLogic.Count - 1);
            if (plate.CachedTranform.Parent.Lives(out var parent) && childCount.TryGetValue(parent, out var count)) childCount[parent] = count - 1;
        }
        plate.CachedTranform.SetParent(GetAttachObj(isVisibleModel), false);
        plate.CachedTranform.LocalScale = Vector3.One;
        plate.Object.Active = true;
        plate._target = target;
        plate.InitState();
        _allActiveHeadInfoLogic.Add(plate);
        return plate;
    }

    /// <summary>The panel for one more plate, which is counted there at once.</summary>
    public Transform GetAttachObj(bool isVisibleModel)
    {
        var chosen = isVisibleModel ? Emptiest(FourthPanel, ThirdPanel)
            : Panel.msIsUpdatePartCircle ? Emptiest(ThirdPanel, FourthPanel)
            : PlatePanels.FirstOrDefault(panel => childCount[panel] < MaxChildCount, FirstPanel);
        chosen.Object.Active = true;
        childCount[chosen]++;
        return chosen;
    }

    /// <summary>Of equally full panels the one that is compared last.</summary>
    Transform Emptiest(Transform next, Transform last)
    {
        var best = childCount[FirstPanel] < childCount[SecondPanel] ? FirstPanel : SecondPanel;
        if (childCount[best] >= childCount[next]) best = next;
        if (childCount[best] >= childCount[last]) best = last;
        return best;
    }

    public void ReleaseHeadInfo(UIHeadInfo? logic)
    {
        if (logic == null) return;
        if (_allCachedHeadInfoLogic.Contains(logic))
        {
            DebugLogger.LogError($"call release head info but all cachedheadinfo already has one name is {logic.Name.Text}");
        }
        else if (_allCachedHeadInfoLogic.Count >= _maxChachedHeadInfoNum)
        {
            Discard(logic);
        }
        else
        {
            // It stays counted below its panel until somebody else takes it.
            _allCachedHeadInfoLogic.Add(logic);
            logic.Object.Active = false;
            _allActiveHeadInfoLogic.Remove(logic);
        }
    }

    void Discard(UIHeadInfo plate)
    {
        _allHeadInfoLogic.Remove(plate);
        _allActiveHeadInfoLogic.Remove(plate);
        if (plate.CachedTranform.Parent.Lives(out var parent) && childCount.TryGetValue(parent, out var count))
        {
            if (count < 2) parent.Object.Active = false;
            childCount[parent] = Math.Max(0, count - 1);
        }
        Destroy(plate.Object);
    }

    /// <summary>Forgets the plates without destroying them.</summary>
    public void ClearAllHeadInfo()
    {
        _allHeadInfoLogic.Clear();
        _allCachedHeadInfoLogic.Clear();
        _allActiveHeadInfoLogic.Clear();
        Hide(PlatePanels);
    }

    static void Hide(Transform[] panels)
    {
        foreach (var panel in panels)
            panel.SetShown(false);
    }
}
