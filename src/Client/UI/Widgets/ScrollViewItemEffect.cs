/*
 * Scales and fades list entries by their distance from the middle of the scroll panel. OnStart
 * subscribes OnMove to the panel and calls SetTransformInfo, which records the affected parts of
 * each child. OnMove then turns each entry's distance into a scale and an alpha, and Show applies
 * them. SetTransformInfo must run again when children are added, as OnMove looks at recorded
 * entries alone.
 */
using Engine;
using WidgetKit;

/// <summary>Emphasises the middle entry of a list. The further away the others are, the smaller and fainter they get.</summary>
public class ScrollViewItemEffect : Component
{
    public enum EffectType { Item_Self = 0, Item_Children = 1, ALL = 2 }

    const float BeyondEdge = 130f;

    public bool RepositionNow;
    /// <summary>
    /// FocusScale and NormalAlphaValue apply within FocusAffectDis of the middle,
    /// NormalScaleCoefficient and AlphaFadeValue at the edge. With the default values of 1, entries
    /// look the same everywhere.
    /// </summary>
    public float FocusAffectDis = 160f, FocusScale = 1f, NormalScaleCoefficient = 1f, NormalAlphaValue = 1f, AlphaFadeValue = 1f;
    public EffectType Type;

    /// <summary>The paths of the affected parts below an entry, separated by semicolons.</summary>
    public string EffectChildUrl = "";
    ScrollArea? mScrollView;
    readonly Dictionary<Transform, List<Transform>> mAffectTransform = [];

    public override void OnStart()
    {
        mScrollView = GetInParents<ScrollArea>();
        if (mScrollView != null)
        {
            // Removing first prevents a double subscription if this runs again.
            mScrollView.Panel.OnClipMove -= OnMove;
            mScrollView.Panel.OnClipMove += OnMove;
        }
        SetTransformInfo();
    }

    public override void OnDestroyed()
    {
        if (mScrollView != null) mScrollView.Panel.OnClipMove -= OnMove;
    }

    public void SetTransformInfo()
    {
        mAffectTransform.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var item = Transform.Child(i);
            var affected = new List<Transform>();
            // ALL passes both tests, so it affects the entry and its listed parts.
            if (Type != EffectType.Item_Children) affected.Add(item);
            if (Type != EffectType.Item_Self)
                foreach (var path in EffectChildUrl.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                    if (item.Find(path).Lives(out var found)) affected.Add(found);
            mAffectTransform[item] = affected;
        }
        // Apply the effect before the player scrolls for the first time.
        if (mScrollView != null) OnMove(mScrollView.Panel);
    }

    public void OnMove(Panel panel)
    {
        if (mScrollView == null) return;
        var corners = panel.WorldCorners;
        // The corners are converted to this object's space to be comparable with the entries'
        // local positions.
        Vector3 low = Transform.ToLocal(corners[0]), high = Transform.ToLocal(corners[2]), centre = (low + high) * 0.5f;
        var isHorizontal = mScrollView.Movement == Movement.Horizontal;
        var extent = MathF.Abs(isHorizontal ? centre.x - high.x : centre.y - high.y);
        foreach (var (item, affected) in mAffectTransform)
        {
            if (item == null) continue;
            var far = MathF.Abs(isHorizontal ? item.LocalPosition.x - centre.x : item.LocalPosition.y - centre.y);
            // Entries well outside the panel keep their last look, which saves work.
            if (far >= extent + BeyondEdge) continue;
            // Update entries in the middle too. One may have jumped there from the edge since the last call.
            var share = far <= FocusAffectDis || extent == FocusAffectDis ? 0f : Maths.Clamp01(MathF.Abs((far - FocusAffectDis) / (extent - FocusAffectDis)));
            // With a focus distance of 160 and an extent of 360, an entry 260 away has a share of
            // 0.5. Scales of 1 and 0.8 then give 0.9.
            Show(affected, FocusScale + (NormalScaleCoefficient - FocusScale) * share, NormalAlphaValue + (AlphaFadeValue - NormalAlphaValue) * share);
        }
    }

    static void Show(List<Transform> affected, float scale, float alpha)
    {
        foreach (var part in affected)
        {
            if (part == null) continue;
            part.LocalScale = new Vector3(scale, scale, scale);
            if (part.Object.Get<Widget>().Lives(out var widget)) widget.Alpha = alpha;
        }
    }

    public void Revert()
    {
        // Gives the recorded parts the look of the middle entry until the next OnMove.
        foreach (var affected in mAffectTransform.Values) Show(affected, FocusScale, NormalAlphaValue);
    }
}
