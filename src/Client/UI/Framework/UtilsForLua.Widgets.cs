/*
 * Changes labels, sprites, tables and other widgets by id or number, after looking up the text,
 * icon or enum value behind it. The methods keep no state and can be called in any order; only
 * RemoveInputNewLine is also used by another, as a callback. A method that tests its widget does
 * nothing if it is missing, or returns null, false or 0.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

// Functions for the widgets of scripted windows.
public static partial class UtilsForLua
{
    public static void SetSpritePositionByLabel(SceneObject labelObject, Sprite sprite, float offset)
    {
        var label = labelObject != null ? labelObject.Get<Label>() : null;
        if (label == null || sprite == null) return;
        var place = label.Transform.LocalPosition;
        // With the label at x 10, a width of 100 and an offset of 5, the sprite gets x 65. Both
        // positions are local, so they only line up if the two parents share a coordinate space.
        place.x += offset + label.Width / 2;
        sprite.Transform.LocalPosition = place;
    }

    public static void RotationSpriteZAix(Sprite sprite, float zAngle)
    {
        if (sprite != null) sprite.Transform.LocalEuler = new Vector3(0f, 0f, zAngle);
    }

    public static void SetLableTextNoArgs(Label label, int dicId)
    {
        label.SetText(GetDicText(dicId));
    }

    public static void SetLableText(Label label, int dicId, string[] args)
    {
        label.SetText(GetDicTextWithArgs(dicId, args));
    }

    /// <summary>Sets the text of several labels, with one argument for each.</summary>
    public static void SetMultiLableText(Label[] labels, int[] dicIds, string[] args)
    {
        // Unequal lengths change nothing at all, so three labels with two arguments keep their
        // texts.
        if (labels == null || dicIds == null || args == null || labels.Length != dicIds.Length || labels.Length != args.Length) return;
        for (var i = 0; i < labels.Length; i++)
            if (labels[i] != null)
                labels[i].Text = GetDicTextWithArgs(dicIds[i], [args[i]]);
    }

    public static void SetLableEffectStyle(Label label, int styleid)
    {
        if (label != null && Enum.IsDefined((TextEffect)styleid)) label.Effect = (TextEffect)styleid;
    }

    public static void SetLableAlignment(Label label, int alignment)
    {
        if (label != null) label.Alignment = (TextAlignment)alignment;
    }

    /// <summary>Shows the icon of an item. Some items have a different icon for female characters.</summary>
    public static void SetSpriteNameByItemID(Sprite sprite, int itemId)
    {
        const int male = 1;
        if (sprite == null || TableManager.GetItemBaseByID(itemId, 0)?.ChartletPath is not { Length: > 0 } icons) return;
        // The second icon needs a second entry, a player and a sex other than 1. Without a player,
        // the first icon is used.
        var other = icons.Length > 1 && ClientCI.GetClientCI() is { } player && player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Sex) != male;
        if (TableManager.GetItemIconByID(icons[other ? 1 : 0], 0) is not { } icon) return;
        sprite.Atlas = UIAtlasManager.GetCommonAtlas(icon.IconAtlasName);
        sprite.SpriteName = icon.IconName;
    }

    public static void SetTextureGrayColor(TextureWidget texture, int darkId, float darkFactor)
    {
        var material = texture != null ? texture.DrawCall?.Material : null;
        if (material != null) material.Set(darkId, darkFactor);
    }

    /// <summary>
    /// The cast drops the fraction, so -12.7 becomes -12. A result of 0 can also mean that there is
    /// no panel.
    /// </summary>
    public static int GetPanelClipOffsetY(Transform transform) =>
        transform != null && transform.Get<Panel>() is var panel && panel != null ? (int)panel.ClipOffset.y : 0;

    public static void PlayTweenFnishedHandler(TweenPlayer player, Action callback)
    {
        // Each call adds another binding, so a callback passed twice is registered twice.
        if (player != null && callback != null) player.Finished.Add(new EventBinding(callback));
    }

    public static void AddInputValidNewLineSymbol(InputField input)
    {
        if (input != null) input.onValidate = RemoveInputNewLine;
    }

    /// <summary>
    /// A line break becomes a space instead of being dropped, so words on two lines stay apart.
    /// </summary>
    public static char RemoveInputNewLine(string text, int charIndex, char addedChar) => addedChar == '\n' ? ' ' : addedChar;

    public static bool ChangeLineUILogicUIButtonState(TableLayout table, bool state)
    {
        if (table == null) return false;
        foreach (var child in table.ChildList())
            if (child.Get<Button>() is var button && button != null)
                button.Enabled = state;
        // True means that the table exists, even if no child has a button.
        return true;
    }

    public static SceneObject? GetChangeLineUILogicLineBtn(TableLayout table, string lineStrID) =>
        table == null ? null : table.ChildList().Find(child => child.Name == lineStrID) is var line && line != null ? line.Object : null;

    /// <summary>
    /// The number does not select an animator. The one on the object is used, and the number goes
    /// to Advance.
    /// </summary>
    public static void UpdateAnimator(SceneObject animated, int nIdx)
    {
        if (animated != null && animated.Get<Animator>() is var animator && animator != null) animator.Advance(nIdx);
    }
}
