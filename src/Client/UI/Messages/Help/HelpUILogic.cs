using System.Globalization;
using System.Text.RegularExpressions;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>A help page. In its text, tags in angle brackets mark titles and paragraphs.</summary>
public partial class HelpUILogic : Component
{
    const string Unmatched = "輸入的字符串括號不匹配", ParagraphColour = "[A8601A]";

    public static readonly char[] headInfoContent = ['<', '>'];
    /// <summary>The pattern of an attribute in a tag.</summary>
    public const string AEqualsToB = @"(\S+?)\s*=\s*(\S+)";

    /// <summary>The open page.</summary>
    public static HelpUILogic? Instance;
    /// <summary>The ID of the help text for the current window. It is kept when the help page closes.</summary>
    public static int StrDicID = -1;
    public static SceneObject? topBarBtn;

    public Label? title, normalText_Prefab, subTitle_Prefab;
    public ScrollArea? scrollView;
    public TableLayout? uiTable;
    public Widget? HelpUIBg;
    public int HelpUIWidth = 500, HelpUIHeight, HelpUISpace = 50;
    int uiTableElementNum;

    static HelpUILogic() => GameStatics.EndWithGame(static () => (Instance, StrDicID, topBarBtn) = (null, -1, null));

    public static void SetHelpUIDictionaryID(int id)
    {
        StrDicID = id;
        if (topBarBtn != null && topBarBtn.Active != id > 0) topBarBtn.Active = id > 0;
    }

    public static int GetHelpUIDictionaryID() => StrDicID;

    /// <summary>Removes the help text of a window that has closed, unless another window has set its own.</summary>
    public static void ForgetHelp(int id)
    {
        if (StrDicID == id) SetHelpUIDictionaryID(-1);
    }

    public static void ShowHelpUI() => UIManager.ShowUI(UIInfo.HelpInfoUI, static (success, _) =>
    {
        if (success && UIManager.Instance.Lives(out var windows) && windows.GetUILogic<HelpUILogic>(UIInfo.HelpInfoUI).Lives(out var page))
            page.ShowHelpUIInfo(StrDicID);
    });

    public override void OnStart() => Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public void OnCancelBtnClick() => UIManager.CloseUI(UIInfo.HelpInfoUI);
    public void SetTitleText(int dicID) { }

    public void SetTitleText(string text)
    {
        title.SetText(text);
    }

    public void ShowHelpUIInfo(int dicID) => ShowHelpUIInfo(StrDictionary.GetClientDictionaryString($"#{{{dicID}}}"));

    /// <summary>Replaces the content, because the help button can be pressed again while the page is open.</summary>
    public void ShowHelpUIInfo(string text)
    {
        if (uiTable != null) GlobalFunction.CleanGrid(uiTable.Object);
        uiTableElementNum = 0;
        SetHelpUIInfo(SplitStrBrackets(text));
    }

    public void SetHelpUIInfo(List<KeyValuePair<string, string>> elements)
    {
        foreach (var (head, value) in elements) AddOneElement(head, value);
        if (scrollView != null) scrollView.ResetPosition();
    }

    /// <summary>
    /// Splits the text into pairs of a tag and the text that follows it. A bracket after a # is not part of a tag. If the brackets do not match, the
    /// result is a title with an error message.
    /// </summary>
    public static List<KeyValuePair<string, string>> SplitStrBrackets(string text)
    {
        List<int> opening = Places(headInfoContent[0]), closing = Places(headInfoContent[1]);
        var found = new List<KeyValuePair<string, string>>(opening.Count);
        for (var i = 0; i < Math.Max(opening.Count, closing.Count); i++)
        {
            if (opening.Count != closing.Count || closing[i] < opening[i] || i + 1 < opening.Count && opening[i + 1] < closing[i])
                return [new("title", Unmatched)];
            var end = i + 1 < opening.Count ? opening[i + 1] : text.Length;
            found.Add(new(text[(opening[i] + 1)..closing[i]], text[(closing[i] + 1)..end]));
        }
        return found;

        List<int> Places(char bracket)
        {
            var places = new List<int>();
            for (var at = text.IndexOf(bracket); at >= 0; at = text.IndexOf(bracket, at + 1))
                if (at == 0 || text[at - 1] != '#') places.Add(at);
            return places;
        }
    }

    void AddOneElement(string head, string value)
    {
        value = value.Replace("#<", "<").Replace("#>", ">");
        var parts = head.Split(',', '，');
        switch (parts[0].Trim())
        {
            case "title": SetTitleText(value); break;
            case "text": Add(normalText_Prefab, ParagraphColour + value, parts); break;
            case "subtitle": Add(subTitle_Prefab, value, parts); break;
        }
    }

    void Add(Label? template, string text, string[] attributes)
    {
        if (template == null || uiTable == null
            || !GCGame.Utils.BindObjToParent(template.Object, uiTable.Object, uiTableElementNum.ToString("D3", CultureInfo.InvariantCulture)).Lives(out var made)
            || !made.Get<Label>().Lives(out var label)) return;
        uiTableElementNum++;
        made.Active = true;
        label.Text = text;
        label.Width = HelpUIWidth - 2 * HelpUISpace - 20;
        foreach (var attribute in attributes.AsSpan(1))
        {
            var found = Attribute().Match(attribute);
            if (!found.Success || !int.TryParse(found.Groups[2].Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var amount) || amount <= 0) continue;
            if (found.Groups[1].Value == "fontSize") label.FontSize = amount;
            else if (found.Groups[1].Value == "spacingY") label.SpacingY = amount;
        }
        if (made.Get<DragToScroll>().Lives(out var drag)) drag.scrollArea = scrollView;
        uiTable.Reposition();
    }

    [GeneratedRegex(AEqualsToB)]
    private static partial Regex Attribute();
}
