using Engine;
using WidgetKit;

public partial class MessageBoxLogic
{
    /// <summary>Currency marks in texts, and the sprites that take their place.</summary>
    static readonly (string Symbol, string Icon)[] symbols = [("#q1", "qian1"), ("#q2", "qian2"), ("#q3", "qian3"), ("#q5", "qian5")];

    const char WideSpace = '\u3000';

    /// <summary>Sets the text; one kind of currency mark in it becomes an icon over a gap of wide spaces.</summary>
    public void SetTextAnalyseSymbol(string? text)
    {
        if (text is null || labelText == null) return;
        if (m_MessageInfo != null)
            foreach (var old in m_MessageInfo.GetAllInTree<Sprite>(true)) Destroy(old.Object);
        foreach (var (symbol, icon) in symbols)
        {
            // A mark at the very start stays text.
            if (text.IndexOf(symbol, StringComparison.Ordinal) is not (> 0 and var at)) continue;
            if (DrawIcon(ref text, symbol, icon, at)) break;
        }
        labelText.Text = text;
    }

    bool DrawIcon(ref string text, string symbol, string iconName, int at)
    {
        // Without a font nobody knows how wide the gap gets.
        var size = labelText!.FontSize;
        if (m_Font == null || m_Font.PrintedSize(WideSpace.ToString(), size).x is not (> 0f and var space)) return false;
        if (m_MessageInfo == null || !ResourceManager.LoadMessageIcon(m_MessageInfo).Lives(out var icon) || !icon.Get<Sprite>().Lives(out var sprite)) return false;
        sprite.SpriteName = iconName;
        var spaces = (int)MathF.Ceiling(sprite.Width / space);
        text = text.Replace(symbol, new string(WideSpace, spaces), StringComparison.Ordinal);

        // Only the label knows where its lines end.
        labelText.Text = text;
        var gap = labelText.PlaceOf(at);
        icon.Transform.Position = labelText.Transform.ToWorld(new Vector3(gap.x + space * spaces * 0.5f, gap.y + size * 0.5f, 0f));
        return true;
    }
}
