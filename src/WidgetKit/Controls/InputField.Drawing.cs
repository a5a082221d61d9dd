/*
 * Draws a text field's content, caret, selection and focus sprite, using a label and two blocks.
 * ShowText picks the visible text, stores the scroll offset in firstShown and ends with ShowCaret,
 * which places the blocks and reports the caret to the input method. The caret and anchor index
 * the whole value, but the label counts from firstShown, so conversions add or subtract that
 * offset.
 */
using Engine;

namespace WidgetKit;

public partial class InputField
{
    Block? caretBlock, selectionBlock;
    string shownComposition = "", restSprite = "";
    float blinkFrom;
    /// <summary>The index of the first visible character. Long lines scroll to keep the caret visible.</summary>
    int firstShown;

    void ShowText()
    {
        if (label == null) return;
        var typing = IsSelected;
        shownComposition = typing ? InputState.Composition : "";
        label.Markup = false;
        if (value.Length == 0 && !typing)
        {
            label.Text = defaultText;
            label.Colour = defaultColour;
        }
        else
        {
            // One bullet per character keeps the caret and firstShown valid as indexes into the
            // masked text.
            var text = inputType == InputKind.Password ? new string('•', value.Length) : value;
            firstShown = typing && onReturnKey == EnterKey.Submit ? FirstToShow(text) : 0;
            label.Text = text[firstShown..caret] + shownComposition + text[caret..];
            label.Colour = activeTextColour;
        }
        ShowCaret();
    }

    /// <summary>
    /// Walks back from the caret until the width is used up, counting the composition first. With
    /// room for 10 equal characters and the caret at 15, from becomes 5: an old firstShown of 8
    /// stays, but 2 becomes 5.
    /// </summary>
    int FirstToShow(string text)
    {
        var font = label!.Font;
        if (font == null) return 0;
        float room = label.Width - 4f, taken = 0f;
        foreach (var c in shownComposition) taken += font.Advance(c, label.FontSize);
        var from = caret;
        while (from > 0)
        {
            taken += font.Advance(text[from - 1], label.FontSize);
            if (taken > room) break;
            from--;
        }
        // Do not scroll while the caret is visible.
        return firstShown > from && firstShown <= caret ? firstShown : from;
    }

    int IndexUnderFinger()
    {
        if (KitCamera.CurrentCamera == null || label == null) return caret;
        var point = KitCamera.CurrentCamera.Camera.ScreenToWorld(KitCamera.LastPosition);
        return firstShown + label.IndexAt(label.Transform.ToLocal(point));
    }

    /// <summary>
    /// Turning focus on stores the current sprite for later, so a second call with true would store
    /// the focus sprite itself.
    /// </summary>
    void ShowFocus(bool on)
    {
        var sprite = Get<Sprite>();
        if (sprite == null || focusSprite.Length == 0) return;
        if (on) restSprite = sprite.SpriteName;
        sprite.SpriteName = on ? focusSprite : restSprite;
    }

    void ShowCaret()
    {
        if (label == null) return;
        if (!IsSelected)
        {
            if (caretBlock != null) caretBlock.Visible = false;
            if (selectionBlock != null) selectionBlock.Visible = false;
            return;
        }
        if (caretBlock == null) caretBlock = Make("Caret", 1);
        if (selectionBlock == null) selectionBlock = Make("Selection", -1);
        var height = label.FontSize + 2;
        // The caret is drawn behind the uncommitted composition, which ShowText inserts at the
        // caret's index.
        var at = label.PlaceOf(caret - firstShown + shownComposition.Length);
        caretBlock.Transform.LocalPosition = new Vector3(at.x, at.y, 0f);
        caretBlock.SetSize(2, height);
        caretBlock.Colour = caretColour;
        // Visible for the first 0.55 s of each second since blinkFrom, so the blinking needs
        // repeated calls.
        caretBlock.Visible = (Clock.UnscaledNow - blinkFrom) % 1f < 0.55f;

        // An anchor that has scrolled out on the left is clamped to the start of the visible text.
        var other = label.PlaceOf(Math.Max(0, anchor - firstShown));
        selectionBlock.Visible = anchor != caret && other.y == at.y;
        selectionBlock.Transform.LocalPosition = new Vector3(MathF.Min(at.x, other.x), at.y, 0f);
        selectionBlock.SetSize(Math.Max(1, Maths.Nearest(MathF.Abs(at.x - other.x))), height);
        selectionBlock.Colour = selectionColour;
        PlaceInputMethod(at, height);
    }

    /// <summary>Sets the caret's position on the screen, where input methods open their windows.</summary>
    void PlaceInputMethod(Vector2 at, int height)
    {
        var camera = KitCamera.ForLayer(Object.Layer);
        if (camera == null) return;
        Vector2 low = camera.Camera.WorldToScreen(label!.Transform.ToWorld(at)), high = camera.Camera.WorldToScreen(label.Transform.ToWorld(at + new Vector2(0f, height)));
        InputState.Caret = new Rect(low.x, low.y, 2f, high.y - low.y);
    }

    Block Make(string name, int depth)
    {
        var o = new SceneObject(name) { Layer = Object.Layer };
        o.Transform.SetParent(label!.Transform, false);
        var block = o.Add<Block>();
        // With this pivot, the local position is the lower left corner, so ShowCaret passes the
        // smaller x of a selection.
        block.Pivot = Pivot.BottomLeft;
        block.Depth = label.Depth + depth;
        return block;
    }
}
