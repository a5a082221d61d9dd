/*
 * Opens the drop-down, lays out its entries, and turns presses, hovers and keys into a chosen
 * value. Show selects an object, creates the root under the control's panel and records it in the
 * shared child and owner, then Fill builds the pictures, labels and colliders and places the root.
 * Presses and the Enter key both end in Select, which closes the drop-down and then assigns Value.
 * Meanwhile CloseIfUnselected checks the camera's selection each frame. Closing goes through
 * CloseSelf, which acts only for the control stored in owner. Labels and items share their indexes
 * while the drop-down is open.
 */
using System.Collections;
using Engine;

namespace WidgetKit;

public partial class PopupList
{
    protected Panel? panel;
    protected Widget? background, highlight;
    /// <summary>
    /// Set even when there is no highlight picture, so that the Enter key still has an entry to
    /// select.
    /// </summary>
    protected Label? highlightedLabel;
    /// <summary>
    /// In the order of items, so that a label's index gives its entry. CloseSelf empties it.
    /// </summary>
    protected readonly List<Label> labelList = [];
    /// <summary>The height of the lower border of the background.</summary>
    protected float backgroundBorder;
    /// <summary>
    /// The object that was selected on opening. The watcher keeps the drop-down open while this
    /// stays selected.
    /// </summary>
    protected SceneObject? selection, source;
    protected int openFrame;
    /// <summary>
    /// The world position of the control's lower left corner, taken before Fill moves the root.
    /// LiesLow needs it to choose a side.
    /// </summary>
    protected Vector3 startingPosition;

    protected virtual int ActiveFontSize => fontSize;
    protected virtual float ActiveFontScale => 1f;
    protected virtual bool IsValid => font != null || KitFont.Default != null;

    public virtual void OnClick()
    {
        // A click in the frame of opening must not close the drop-down again, for example when a
        // double click has just opened it.
        if (Clock.Frame == openFrame) return;
        if (child != null) CloseSelf();
        else if (openOn is OpenOn.ClickOrTap or OpenOn.DoubleClick) Show();
    }

    public virtual void OnDoubleClick()
    {
        if (openOn == OpenOn.DoubleClick) Show();
    }

    public virtual void OnSelect(bool on)
    {
        // Touching an entry of the drop-down also deselects this control. Keep the drop-down open in that case.
        if (!on && !(child != null && KitCamera.Selected != null && KitCamera.Selected.Transform.IsBelow(child.Transform))) CloseSelf();
    }

    public virtual void OnKey(int key)
    {
        // Without this check, a control that does not own the open drop-down would react to the
        // keys too.
        if (!Enabled || owner != this) return;
        if (key is Keys.Up or Keys.Down) Navigate(key == Keys.Up ? -1 : 1);
        else if (key == Keys.Escape) CloseSelf();
        else if (key == Keys.Enter && highlightedLabel != null) Select(highlightedLabel);
    }

    /// <summary>
    /// The drop-down hangs below the panel and not below this control, so it has to be closed
    /// explicitly.
    /// </summary>
    public override void OnDisabled() => CloseSelf();

    /// <summary>Opens the drop-down below or above the control.</summary>
    public virtual void Show()
    {
        if (!ActiveAndEnabled || child != null || !IsValid || items.Count == 0)
        {
            // If this control's own drop-down is open, this closes it, unless the selected object
            // lies inside it. Another control's drop-down stays open, because CloseSelf compares
            // the owner.
            OnSelect(false);
            return;
        }
        labelList.Clear();
        StopTask(nameof(CloseIfUnselected));
        // Prefer the touched object, because the hovered object is outdated on touchscreens.
        var touched = KitCamera.Current?.Object;
        if (touched == null) touched = KitCamera.Hovered;
        KitCamera.Selected = touched != null ? touched : Object;
        // Read back after the assignment, so that the watcher compares with what the camera really
        // holds.
        selection = source = KitCamera.Selected;
        if (source == null)
        {
            Log.Error("Popup list needs a source object...");
            return;
        }
        openFrame = Clock.Frame;
        if (panel == null) panel = Panel.Find(Transform);
        if (panel == null) return;

        var drop = new SceneObject("Drop-down List") { Layer = Object.Layer };
        child = drop;
        owner = this;
        drop.Transform.SetParent(panel.Transform, false);
        if (separatePanel)
        {
            var own = drop.Add<Panel>();
            own.Depth = 1000000;
            own.SortingOrder = panel.SortingOrder;
        }
        var bounds = Widget.BoundsOf(Transform, panel.Transform);
        drop.Transform.LocalPosition = bounds.Min;
        startingPosition = drop.Transform.Position;
        // The watcher waits a frame before its first check, so Fill has finished by then.
        StartTask(CloseIfUnselected());
        Fill(drop, bounds);
    }

    /// <summary>Adds the background and the entries to the drop-down and positions it next to the control.</summary>
    protected virtual void Fill(SceneObject drop, Bounds control)
    {
        // The background, the highlight and the labels take three consecutive depths from here. A
        // separate panel contains nothing else, so it can start at 0.
        var depth = separatePanel ? 0 : panel!.NextWidgetDepth;
        background = Part(drop, "Background", background2DSprite, backgroundSprite, depth, Pivot.TopLeft, backgroundColour);
        highlight = Part(drop, "Highlight", highlight2DSprite, highlightSprite, depth + 1, Pivot.TopLeft, highlightColour);
        var border = background is PictureWidget b ? b.Border : default;
        backgroundBorder = border.y;

        float line = MathF.Max(1f, ActiveFontSize * ActiveFontScale), left = border.x + padding.x;
        // Entries run downwards from the root, so y is negative. With padding 6, no border, line
        // height 20 and three entries, the labels lie at -6, -32 and -58. y ends at -84, which
        // gives a height of 84.
        float y = -padding.y - backgroundBorder, widest = 0f;
        for (var i = 0; i < items.Count; i++)
        {
            // Free overflow lets PrintedSize report the natural width, which is needed to find the
            // widest entry. The loop below then fixes the size.
            var label = AddEntry(drop, i, depth + 2, Pivot.TopLeft, Overflow.Free);
            label.Transform.LocalPosition = new Vector3(left, y, 0f);
            widest = MathF.Max(widest, label.PrintedSize.x);
            y -= line + padding.y;
        }
        // Makes the background at least as wide as the control. A control of 200 with a left inset
        // of 8 gives labels of at least 184.
        var width = MathF.Max(widest, control.Size.x - left * 2f);
        foreach (var label in labelList)
        {
            label.Overflow = Overflow.Shrink;
            label.SetSize(Maths.Nearest(width), Maths.Nearest(line));
            var box = label.Object.Add<BoxCollider>();
            box.Center = new Vector3(width * 0.5f, -line * 0.5f, 0f);
            // The height equals the distance between two entries, so neighbouring colliders touch
            // and leave no dead gap.
            box.Size = new Vector3(width, line + padding.y, 0f);
        }
        HighlightChosen();
        var height = -y + backgroundBorder;
        if (background != null) background.SetSize(Maths.Nearest(width + left * 2f), Maths.Nearest(height));
        if (highlight != null)
        {
            highlight.SetSize(Maths.Nearest(width + padding.x * 2f), Maths.Nearest(line + padding.y));
            if (highlightedLabel != null) highlight.Transform.LocalPosition = GetHighlightPosition();
        }

        var above = position == PopupPosition.Above || position == PopupPosition.Auto && LiesLow();
        var place = drop.Transform.LocalPosition;
        // The root is the upper edge of the list, so opening above must add the height. For a
        // control from 0 to 30, height 84 and overlap 2, the root goes to 112 above (lower edge at
        // 28) or to 2 below.
        place.y = above ? control.Max.y + height - overlap : control.Min.y + overlap;
        drop.Transform.LocalPosition = new Vector3(Maths.Nearest(place.x), Maths.Nearest(place.y), place.z);
        // A time scale of exactly 0 still animates. Only slow motion below 0.1 skips it.
        if (!isAnimated || background == null || Clock.Scale is > 0f and < 0.1f) return;
        AnimateColour(background);
        Animate(background, above, above ? -height : 0f);
        foreach (var label in labelList) AnimateColour(label);
    }

    /// <summary>Adds the label of an entry. It can be pressed once it has a collider.</summary>
    protected Label AddEntry(SceneObject parent, int index, int depth, Pivot pivot, Overflow overflow)
    {
        var entry = new SceneObject(index.ToString()) { Layer = parent.Layer };
        entry.Transform.SetParent(parent.Transform, false);
        var label = entry.Add<Label>();
        (label.Pivot, label.Font, label.FontSize, label.Colour) = (pivot, font, ActiveFontSize, textColour);
        (label.Depth, label.Alignment, label.Overflow, label.Text) = (depth, alignment, overflow, TextOf(items[index]));

        var listener = ObjectListener.On(entry);
        listener.Parameter = items[index];
        listener.Hovered = (_, over) => OnItemHover(label, over);
        listener.Clicked = _ => OnItemPress(label, true);
        labelList.Add(label);
        return label;
    }

    /// <summary>
    /// If several entries equal the chosen text, the last one stays highlighted. A chosen text that
    /// is not in the list highlights nothing.
    /// </summary>
    protected void HighlightChosen()
    {
        for (var i = 0; i < labelList.Count; i++)
            if (items[i] == chosen || i == 0 && string.IsNullOrEmpty(chosen)) Highlight(labelList[i], true);
    }

    /// <summary>Returns whether the control is in the lower half of the view.</summary>
    protected bool LiesLow()
    {
        // Viewport heights run from 0 at the bottom to 1 at the top. Without a camera the answer
        // is false, so Auto opens below.
        var camera = KitCamera.ForLayer(Object.Layer);
        return camera != null && camera.Camera.WorldToViewport(startingPosition).y < 0.5f;
    }

    /// <summary>Creates an image in the drop-down. Returns null if there is neither a texture nor an atlas sprite for it.</summary>
    protected Widget? Part(SceneObject parent, string name, Texture? single, string spriteName, int depth, Pivot pivot, Colour colour)
    {
        if (single == null && (atlas == null || spriteName.Length == 0)) return null;
        var o = new SceneObject(name) { Layer = parent.Layer };
        o.Transform.SetParent(parent.Transform, false);
        PictureWidget made;
        if (single != null)
        {
            made = o.Add<TextureWidget>();
            made.Texture = single;
        }
        else
        {
            var sprite = o.Add<Sprite>();
            sprite.Atlas = atlas;
            sprite.SpriteName = spriteName;
            made = sprite;
        }
        made.Pivot = pivot;
        made.Depth = depth;
        made.Colour = colour;
        return made;
    }

    protected virtual void OnItemHover(Label label, bool over)
    {
        if (over) Highlight(label, false);
    }

    protected virtual void OnItemPress(Label label, bool pressed)
    {
        if (pressed) Select(label);
    }

    void Select(Label label)
    {
        Highlight(label, true);
        // The index must be found before CloseSelf empties the label list. Value is set last, so
        // change handlers run with the drop-down already closed and can open another.
        var i = labelList.IndexOf(label);
        CloseSelf();
        if (i >= 0 && i < items.Count) Value = items[i];
    }

    protected virtual void Navigate(int by)
    {
        if (labelList.Count == 0) return;
        // Without a highlight, either direction starts at the first entry. At the ends the
        // highlight stays put instead of wrapping around.
        var i = highlightedLabel == null ? 0 : Maths.Clamp(labelList.IndexOf(highlightedLabel) + by, 0, labelList.Count - 1);
        Highlight(labelList[i], false);
    }

    protected virtual void Highlight(Label label, bool instantly)
    {
        highlightedLabel = label;
        if (highlight == null) return;
        var to = GetHighlightPosition();
        if (instantly || !isAnimated) highlight.Transform.LocalPosition = to;
        else TweenPosition.Begin(highlight.Object, 0.1f, to).Easing = 2;
    }

    protected virtual Vector3 GetHighlightPosition()
    {
        if (highlightedLabel == null || highlight == null) return default;
        var p = highlightedLabel.Transform.LocalPosition;
        // Centres the highlight on the label, because it is larger by one padding.x on each side
        // and half of padding.y above and below. A label at (8, -6) with padding (8, 6) gives (0,
        // -3).
        return new Vector3(p.x - padding.x, p.y + padding.y * 0.5f, 1f);
    }

    protected virtual void AnimateColour(Widget widget)
    {
        // The final colour has to be read before the alpha is set to 0, because it is the target
        // of the tween.
        var colour = widget.Colour;
        widget.Colour = new Colour(colour.r, colour.g, colour.b, 0f);
        TweenColour.Begin(widget.Object, 0.15f, colour).Easing = 2;
    }

    /// <summary>Makes a widget slide into place when the drop-down opens.</summary>
    protected virtual void AnimatePosition(Widget widget, bool placeAbove, float bottom)
    {
        var to = widget.Transform.LocalPosition;
        widget.Transform.LocalPosition = new Vector3(to.x, placeAbove ? bottom : 0f, to.z);
        TweenPosition.Begin(widget.Object, 0.15f, to).Easing = 2;
    }

    protected virtual void AnimateScale(Widget widget, bool placeAbove, float bottom)
    {
        // The background's pivot is its top edge, so scaling unfolds it downwards. Above the
        // control, that would start at the far end.
        if (placeAbove) return;
        widget.Transform.LocalScale = new Vector3(1f, 0.2f, 1f);
        TweenScale.Begin(widget.Object, 0.15f, Vector3.One).Easing = 2;
    }

    protected void Animate(Widget widget, bool placeAbove, float bottom) => AnimateScale(widget, placeAbove, bottom);

    public virtual void CloseSelf()
    {
        // Makes repeated calls harmless and keeps a control from closing a drop-down that belongs
        // to another.
        if (child == null || owner != this) return;
        StopTask(nameof(CloseIfUnselected));
        selection = null;
        labelList.Clear();
        highlightedLabel = null;
        EngineObject.Destroy(child);
        child = null;
        owner = null;
        background = highlight = null;
    }

    /// <summary>Closes the open drop-down, if there is one.</summary>
    public static void Close()
    {
        if (owner != null) owner.CloseSelf();
    }

    /// <summary>Closes the drop-down when the player touches something else.</summary>
    protected IEnumerator CloseIfUnselected()
    {
        while (true)
        {
            yield return Wait.Frame;
            var now = KitCamera.Selected;
            // Selecting an entry changes the selection too, so objects inside the drop-down count
            // as still selected. Selecting nothing closes it, unless nothing was selected on
            // opening.
            if (now == selection || now != null && child != null && now.Transform.IsBelow(child.Transform)) continue;
            CloseSelf();
            yield break;
        }
    }
}
