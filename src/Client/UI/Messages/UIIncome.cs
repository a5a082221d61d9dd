/*
 * Fills in the icon and text of a notice from a type of gain and an amount. ShowWind looks simple
 * gains up in a table and leaves items to ShowThing, which reads name and icon from the item
 * tables.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>A notice about something that the player has received.</summary>
public class UIIncome : Component
{
    const int Thing = 5, Male = 1;

    /// <summary>
    /// The index is nType. Entry 5 is null because that type is an item.
    /// </summary>
    static readonly (string Text, string Icon)?[] gains =
    [
        ("#{5332}", "gang_common_money"), ("#{5335}", "CJG_1"), ("#{5334}", "CJG_8"), ("#{5336}", "CJG_7"), ("#{5337}", "CJG_6"), null, ("#{6944}", "CJG_8"),
    ];

    public Sprite? m_SIcon, m_SBG;
    public Label? m_LText;
    public Atlas? m_ItemAtlas, m_OtherAtlas;

    /// <param name="nID">The ID of the item, if <paramref name="nType"/> is 5.</param>
    public void ShowWind(int nType, int nNums, int nID)
    {
        if (m_SIcon == null || m_LText == null) return;
        // An earlier item may have switched the atlas, so it is set back first.
        m_SIcon.Atlas = m_OtherAtlas;
        if (nType == Thing) ShowThing(nNums, nID);
        else if ((uint)nType < (uint)gains.Length && gains[nType] is { } gain) Show(gain.Icon, StrDictionary.GetClientDictionaryString(gain.Text, nNums));
    }

    void ShowThing(int nNums, int nID)
    {
        if (TableManager.GetItemBaseByID(nID, 0) is not { ChartletPath: { Length: > 0 } pictures } item) return;
        // Without a player this is false, so the second picture is used if there is one.
        var isMale = ClientCI.GetClientCI()?.GetAtb(GlobalDefine.CharAtb.ChgAtb_Sex) == Male;
        if (TableManager.GetItemIconByID(isMale || pictures.Length < 2 ? pictures[0] : pictures[1], 0) is not { } icon) return;
        m_SIcon!.Atlas = m_ItemAtlas;
        Show(icon.IconName, StrDictionary.GetClientDictionaryString("#{5333}", item.Name, nNums));
    }

    /// <summary>
    /// Callers must have checked both widgets for null, as ShowWind does.
    /// </summary>
    void Show(string icon, string text) => (m_SIcon!.SpriteName, m_LText!.Text) = (icon, text);
}
