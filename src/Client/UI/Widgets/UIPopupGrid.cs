using System.Collections;
using Engine;
using WidgetKit;

/// <summary>A drop-down list with a grid of equal cells, each with its own background.</summary>
public class UIPopupGrid : PopupList
{
    /// <summary>The size of a cell. All of it can be clicked.</summary>
    public float itemWidth = 135f, itemHeight = 50f;
    /// <summary>The number of cells in each row.</summary>
    public int columnLimit = 2;
    /// <summary>The space between the cells and the edge of the list.</summary>
    public Vector2 gridOffset;
    public string itemBgSprite = "";
    /// <summary>The texture for the background of the cells, instead of a sprite from the atlas.</summary>
    public Texture? itemBg2DSprite;
    /// <summary>The template for the backgrounds of the cells.</summary>
    public Widget? mItemBgSprite;
    /// <summary>Whether the current value stays highlighted.</summary>
    public bool showCurrentSelect;

    protected override void Fill(SceneObject drop, Bounds control)
    {
        if (openOn == OpenOn.Manual && selection != Object) control = AtPointer(drop, control);
        if (chosen is not null && !items.Contains(chosen)) chosen = null;

        var depth = separatePanel ? 0 : panel!.NextWidgetDepth;
        background = Part(drop, "Background", background2DSprite, backgroundSprite, depth, Pivot.TopLeft, backgroundColour);
        mItemBgSprite = Part(drop, "Cell", itemBg2DSprite, itemBgSprite, depth + 1, Pivot.Centre, Colour.White);
        if (mItemBgSprite != null)
        {
            mItemBgSprite.SetSize((int)itemWidth, (int)itemHeight);
            mItemBgSprite.Object.Active = false;
        }
        highlight = Part(drop, "Highlight", highlight2DSprite, highlightSprite, depth + 2, Pivot.Centre, highlightColour);
        var border = background is PictureWidget picture ? picture.Border : default;
        backgroundBorder = border.y;

        var cells = MakeGrid(drop);
        for (var i = 0; i < items.Count; i++) AddCell(cells.Object, i, depth + 3);
        cells.Reposition();

        var above = position == PopupPosition.Above || position == PopupPosition.Auto && LiesLow();
        var size = Widget.BoundsOf(cells.Transform).Size;
        int width = Maths.Nearest(size.x + gridOffset.x * 2f), height = Maths.Nearest(size.y + gridOffset.y * 2f);
        drop.Transform.LocalPosition = new Vector3(
            Maths.Nearest(control.Min.x), Maths.Nearest(above ? control.Max.y + height - overlap : control.Min.y + overlap), control.Min.z);
        cells.Transform.LocalPosition = new Vector3(width / 2, -(height / 2), 0f);
        if (background != null) background.SetSize(width, height);
        if (highlight != null)
        {
            // The upper border of the highlight extends above the cell. Add the same height below.
            var rim = highlight is PictureWidget frame ? frame.Border.w : 0f;
            highlight.SetSize(Maths.Nearest(itemWidth - (border.x + padding.x) * 2f), Maths.Nearest(itemHeight + rim * 2f));
        }
        HighlightChosen();
        Unfold(above, height);
        highlight.SetShown(showCurrentSelect);
        StartTask(UIGridReposition(cells.Object));
    }

    /// <summary>Places the list at the pointer, because it was not opened by its own control.</summary>
    Bounds AtPointer(SceneObject drop, Bounds control)
    {
        var camera = KitCamera.ForLayer(panel!.Object.Layer);
        if (camera == null) return control;
        var at = panel.Transform.ToLocal(camera.Camera.ScreenToWorld(KitCamera.LastPosition));
        drop.Transform.LocalPosition = new Vector3(at.x, at.y, 0f);
        startingPosition = drop.Transform.Position;
        return new Bounds(drop.Transform.LocalPosition, default);
    }

    GridLayout MakeGrid(SceneObject drop)
    {
        var grid = new SceneObject("Grid") { Layer = drop.Layer };
        grid.Transform.SetParent(drop.Transform, false);
        var cells = grid.Add<GridLayout>();
        (cells.cellWidth, cells.cellHeight, cells.maxPerLine, cells.pivot) = (itemWidth, itemHeight, columnLimit, Pivot.Centre);
        return cells;
    }

    void AddCell(SceneObject parent, int index, int depth)
    {
        var cell = AddEntry(parent, index, depth, Pivot.Centre, Overflow.Shrink);
        cell.SetSize((int)itemWidth, (int)itemHeight);
        cell.Object.Add<BoxCollider>().Size = new Vector3(itemWidth, itemHeight, 1f);
        if (mItemBgSprite == null) return;
        var back = SceneObject.Copy(mItemBgSprite.Object, cell.Transform)!;
        back.Transform.LocalPosition = default;
        back.Active = true;
    }

    void Unfold(bool above, float height)
    {
        if (!isAnimated || Clock.Scale is > 0f and < 0.1f) return;
        var bottom = above ? -height : 0f;
        if (background != null)
        {
            AnimateColour(background);
            AnimateScale(background, above, bottom);
        }
        foreach (var widget in labelList.Append(highlight))
        {
            if (widget == null) continue;
            AnimateColour(widget);
            AnimatePosition(widget, above, bottom);
        }
    }

    protected override void AnimatePosition(Widget widget, bool placeAbove, float bottom)
    {
        base.AnimatePosition(widget, placeAbove, bottom);
        var slide = widget.Get<TweenPosition>();
        if (slide != null) slide.Finished.Add(OnTweenFinish);
    }

    public void OnTweenFinish() => StartTask(RepositionHighlight());

    /// <summary>Returns the position of the highlight, which is the centre of the highlighted cell.</summary>
    protected override Vector3 GetHighlightPosition()
    {
        if (highlightedLabel == null || highlight == null) return default;
        var p = highlightedLabel.Transform.LocalPosition + highlightedLabel.Transform.Parent!.LocalPosition;
        return new Vector3(p.x, p.y, 1f);
    }

    /// <summary>Keeps the cells in place while the list is open.</summary>
    static IEnumerator UIGridReposition(SceneObject cells)
    {
        while (true)
        {
            yield return Wait.FrameEnd;
            if (cells == null) yield break;
            cells.Get<GridLayout>()!.Reposition();
        }
    }

    IEnumerator RepositionHighlight()
    {
        yield return Wait.FrameEnd;
        HighlightChosen();
    }
}
