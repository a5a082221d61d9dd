using Engine;
using WidgetKit;

/// <summary>Aligns a list after a drag so that a cell is at the top (or left) edge of the view, or the last cell is at its end.</summary>
public class UITopGrid : CentreOnChild
{
    Vector3 mPanelStartPos;
    Vector2 mClipStartOffset;

    /// <summary>The length of a cell in the direction of the list.</summary>
    public float cellSize = 50f;
    /// <summary>Whether to start at the top instead of aligning the current position.</summary>
    public bool IsResetOnEnable;
    public bool IsRecenterOnDragFinished = true;
    /// <summary>Set to true to return to the top in the next update.</summary>
    public bool recenterTopNow;
    /// <summary>Whether the list returns to the top after a drag if all cells fit into the view.</summary>
    public bool IsTopOnDragWhenCellNoFull;

    public bool TopOnDragWhenCellNoFull { set => IsTopOnDragWhenCellNoFull = value; }
    public SceneObject? centeredObject => CentredObject;

    public override void OnStart() => Recenter(IsResetOnEnable);

    /// <summary>Does nothing, so a window that is shown again keeps its scroll position.</summary>
    public override void OnEnabled() { }

    public override void OnFixedStep()
    {
        if (!recenterTopNow) return;
        Recenter(true);
        recenterTopNow = false;
    }

    public override void Recenter() => Recenter(false);

    public void Recenter(bool bResetToTop)
    {
        if (!FindArea()) return;
        if (bResetToTop)
        {
            Area!.StopSpring();
            Area.Momentum = default;
            Area.Transform.LocalPosition = mPanelStartPos;
            Area.Panel.ClipOffset = mClipStartOffset;
            return;
        }
        var target = Edge();
        var pick = target - Area!.Momentum * (Area.MomentumAmount * 0.1f);
        Area.Momentum = default;
        CentreOn(Enumerable.Range(0, Transform.ChildCount).Select(Transform.Child).MinBy(t => (t.Position - pick).LengthSquared), target);
    }

    /// <summary>Whether all rows fit into a view that scrolls vertically.</summary>
    public bool IsAllChildRestrictInPanel()
    {
        var grid = Get<GridLayout>();
        if (Transform.ChildCount == 0 || grid == null || !FindArea() || !Area!.CanMoveVertically) return false;
        var perLine = grid.maxPerLine > 0 ? grid.maxPerLine : Transform.ChildCount;
        return Area.Panel.Height > cellSize * ((Transform.ChildCount + perLine - 1) / perLine);
    }

    protected override void OnDragFinished()
    {
        if (!ActiveAndEnabled || !IsRecenterOnDragFinished) return;
        if (IsTopOnDragWhenCellNoFull && IsAllChildRestrictInPanel()) Recenter(true);
        Recenter(false);
    }

    protected override bool FindArea()
    {
        if (Area != null) return true;
        if (!base.FindArea()) return false;
        // The area must return to its bounds by itself, because aligning after drags may be disabled.
        Area!.CentreOnChild = null;
        mPanelStartPos = Area.Transform.LocalPosition;
        mClipStartOffset = Area.Panel.ClipOffset;
        return true;
    }

    /// <summary>
    /// Returns where the centre of a cell is when the cell is at the start of the view. If the last cell has moved past the end of the view, returns
    /// the position for the end instead.
    /// </summary>
    Vector3 Edge()
    {
        var panel = Area!.Panel;
        var view = panel.FinalClip;
        var down = Area.CanMoveVertically;
        float length = down ? view.w : view.z, last = MathF.Min(length, cellSize * Transform.ChildCount) - cellSize * 0.5f;
        var start = At(cellSize * 0.5f);
        if (Transform.ChildCount == 0) return start;
        Vector3 end = At(last), child = Transform.Child(Transform.ChildCount - 1).Position;
        return (down ? end.y < child.y : end.x > child.x) ? end : start;

        Vector3 At(float way) => panel.Transform.ToWorld(down ? new Vector3(view.x, view.y + length * 0.5f - way, 0f) : new Vector3(view.x - length * 0.5f + way, view.y, 0f));
    }
}
