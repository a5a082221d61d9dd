using Engine;
using WidgetKit;

public partial class MessageBoxLogic
{
    /// <summary>Currency symbols in messages, and the icons that replace them.</summary>
    static readonly (string Symbol, string Icon)[] symbols = [("#q1", "qian1"), ("#q2", "qian2"), ("#q3", "qian3"), ("#q5", "qian5")];

    const char WideSpace = '\u3000';

    /// <summary>Sets the text. The first kind of currency symbol that is found in it is replaced with an icon.</summary>
    public void SetTextAnalyseSymbol(string? text)
    {
        if (text is null || labelText == null) return;
        if (m_MessageInfo != null)
            foreach (var old in m_MessageInfo.GetAllInTree<Sprite>(true)) Destroy(old.Object);
        foreach (var (symbol, icon) in symbols)
        {
            // A symbol at the very start is not replaced.
            if (text.IndexOf(symbol, StringComparison.Ordinal) is not (> 0 and var at)) continue;
            if (DrawIcon(ref text, symbol, icon, at)) break;
        }
        labelText.Text = text;
    }

    bool DrawIcon(ref string text, string symbol, string iconName, int at)
    {
        // The width of the gap depends on the font.
        var size = labelText!.FontSize;
        if (m_Font == null || m_Font.PrintedSize(WideSpace.ToString(), size).x is not (> 0f and var space)) return false;
        if (m_MessageInfo == null || !ResourceManager.LoadMessageIcon(m_MessageInfo).Lives(out var icon) || !icon.Get<Sprite>().Lives(out var sprite)) return false;
        sprite.SpriteName = iconName;
        var spaces = (int)MathF.Ceiling(sprite.Width / space);
        text = text.Replace(symbol, new string(WideSpace, spaces), StringComparison.Ordinal);

        // The position of the gap depends on the line breaks, so the label needs the text first.
        labelText.Text = text;
        var gap = labelText.PlaceOf(at);
        icon.Transform.Position = labelText.Transform.ToWorld(new Vector3(gap.x + space * spaces * 0.5f, gap.y + size * 0.5f, 0f));
        return true;
    }
}
