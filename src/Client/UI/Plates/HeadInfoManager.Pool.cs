using Engine;
using WidgetKit;

// The pool of name plates, and the panels that they are on.
public partial class HeadInfoManager
{
    Transform[] PlatePanels => [FirstPanel, SecondPanel, ThirdPanel, FourthPanel];
    Transform[] AllPanels => [VisiblePanel, FirstPanel, SecondPanel, ThirdPanel, FourthPanel];

    /// <summary>Returns a released plate, or a new one if there is none. Returns null if the template is invalid.</summary>
    public UIHeadInfo? CreateOneHeadInfo(Transform target, bool isVisibleModel)
    {
        UIHeadInfo? plate;
        if (_allCachedHeadInfoLogic.Count == 0)
        {
            var made = SceneObject.Copy(HeadInfoPrefab);
            plate = made != null ? made.Get<UIHeadInfo>() : null;
            if (plate == null)
            {
                DebugLogger.LogError("Cannot create a name plate: its template has no UIHeadInfo component.");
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

    /// <summary>Chooses the panel for another plate, and adds the plate to the panel's count.</summary>
    public Transform GetAttachObj(bool isVisibleModel)
    {
        var chosen = isVisibleModel ? Emptiest(FourthPanel, ThirdPanel)
            : Panel.msIsUpdatePartCircle ? Emptiest(ThirdPanel, FourthPanel)
            : PlatePanels.FirstOrDefault(panel => childCount[panel] < MaxChildCount, FirstPanel);
        chosen.Object.Active = true;
        childCount[chosen]++;
        return chosen;
    }

    /// <summary>Returns the panel with the fewest plates. In a tie, the last one compared is used.</summary>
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
            // The plate still counts towards its panel until it is reused.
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

    /// <summary>Removes all plates from the lists without destroying them.</summary>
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
