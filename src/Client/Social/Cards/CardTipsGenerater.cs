/*
 * Turns a card's data into tooltip rows by copying three row templates into a table. GenerateTips
 * is the entry point: it adds the requested sections in a fixed order, from base attributes to
 * description, and then lays out the table. The section methods get their rows from Add, and the
 * small row components write the finished text to their labels. Rows are only ever appended, so a
 * caller that reuses a table must empty it first.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>Describes a card in rows, with its attributes, its sets and how to obtain it.</summary>
public class CardTipsGenerater : Component
{
    /// <summary>
    /// The values are single bits and can be combined: BASIC with YOKE is 1 + 4 = 5. ALL sets the
    /// low 16 bits and so includes each section.
    /// </summary>
    [Flags]
    public enum NeedShowAttr { SHOWATTR_NONE = 0, SHOWATTR_BASIC = 1, SHOWATTR_ACTIVE = 2, SHOWATTR_YOKE = 4, SHOWATTR_GETWAY = 8, SHOWATTR_DESC = 16, SHOWATTR_ALL = 65535 }
    public enum GenerateType { GENERATETYPE_NORMAL = 0, GENERATETYPE_GRAY = 1 }

    const int BaseTitle = 14, ActiveTitle = 15, YokeTitle = 16, GetWayTitle = 17, Highlighted = 160, Grey = 161, TitleForm = 163;

    public EngineObject? cardTipsTitlePrefab, cardTipsKeyValuePrefab, cardTipsDescPrefab;
    /// <summary>
    /// These buffers are filled again for each card. Only the entries below the matching length
    /// belong to the current one.
    /// </summary>
    public int[] baseAtbIDs = new int[CardManager.MaxAttributes], activeAtbIDs = new int[CardManager.MaxAttributes];
    public int baseAtbIDsLength, activeAtbIDsLength;

    /// <summary>Adds the rows for a card to a table. Bonuses that the player does not have are grey. With GENERATETYPE_GRAY, all text is grey.</summary>
    public void GenerateTips(TableLayout cardTipsTable, int cardID, NeedShowAttr needShowAttr, GenerateType generateType)
    {
        // The templates are checked before any row is added, so a missing one gives no rows
        // instead of half a tooltip.
        if (!CardManager.IsCard(cardID) || CardManager.Mine is not { } cards || cardTipsTitlePrefab == null || cardTipsKeyValuePrefab == null || cardTipsDescPrefab == null) return;
        var isGrey = generateType == GenerateType.GENERATETYPE_GRAY;
        var isForeign = isGrey || cards.LevelOf(cardID) < 1;
        // If the player does not own the card, it is described at level 1.
        var level = Math.Max(1, cards.LevelOf(cardID));
        if (needShowAttr.HasFlag(NeedShowAttr.SHOWATTR_BASIC))
        {
            baseAtbIDsLength = cards.GetCardAtbID(baseAtbIDs, cardID, level, CardManager.CardAttrType.CARDATTRTYPE_BASE);
            AddAttributes(cardTipsTable, BaseTitle, baseAtbIDs.AsSpan(0, baseAtbIDsLength), isForeign);
        }
        if (needShowAttr.HasFlag(NeedShowAttr.SHOWATTR_ACTIVE))
        {
            activeAtbIDsLength = cards.GetCardAtbID(activeAtbIDs, cardID, level, CardManager.CardAttrType.CARDATTRTYPE_ACTIVE);
            // Active bonuses depend on the card being in battle, so they are grey even for an
            // owned card that is not.
            AddAttributes(cardTipsTable, ActiveTitle, activeAtbIDs.AsSpan(0, activeAtbIDsLength), isGrey || !cards.IsOnBattle(cardID));
        }
        if (needShowAttr.HasFlag(NeedShowAttr.SHOWATTR_YOKE)) AddYokes(cardTipsTable, cards, cardID, isGrey);
        if (needShowAttr.HasFlag(NeedShowAttr.SHOWATTR_GETWAY) && cards.GetCardGetWay(cardID) is { Length: > 0 } way)
        {
            AddTitle(cardTipsTable, GetWayTitle, isForeign);
            // Markup is stripped first, because a colour tag inside the text could override the
            // grey.
            AddText(cardTipsTable, isForeign ? Utils.GetDicByID(Grey, TextMarkup.Strip(way)) : way);
        }
        if (needShowAttr.HasFlag(NeedShowAttr.SHOWATTR_DESC) && cards.GetCardDesc(cardID) is { Length: > 0 } description)
            AddText(cardTipsTable, isForeign ? $"[b3b3b3]{TextMarkup.Strip(description)}[-]" : description);
        cardTipsTable.Reposition();
    }

    void AddAttributes(TableLayout table, int title, ReadOnlySpan<int> ids, bool isGrey)
    {
        // Without attributes there is no title either, so no heading stands over an empty section.
        if (ids.Length == 0) return;
        AddTitle(table, title, isGrey);
        var form = isGrey ? Grey : Highlighted;
        foreach (var id in ids)
        {
            if (!Add<CardTipsKeyValue>(cardTipsKeyValuePrefab, table).Lives(out var row) || TableManager.GetCardAttrByID(id, 0) is not { } attribute) continue;
            // A value of 15 is shown as "15%" if Cent is not zero, and as "15" otherwise.
            var value = attribute.AttrValue.ToString(CultureInfo.InvariantCulture) + (attribute.Cent != 0 ? "%" : "");
            row.Write(Utils.GetDicByID(form, GlobalFunction.GetAtbName(attribute.AttrID, attribute.Cent != 0)), Utils.GetDicByID(form, value));
        }
    }

    void AddYokes(TableLayout table, CardManager cards, int cardID, bool isGrey)
    {
        // The title must be added before the rows to stand above them, but its colour depends on
        // whether any set is active. It is therefore written only after the loop, and one active
        // set is enough to highlight it.
        var title = Add<CardTipsTitle>(cardTipsTitlePrefab, table);
        var isAnyActive = false;
        foreach (var id in cards.GetMyYokes(cardID))
        {
            var isActive = cards.IsYokeActive(id);
            isAnyActive |= isActive;
            if (!Add<CardTipsKeyValue>(cardTipsKeyValuePrefab, table).Lives(out var row) || TableManager.GetCardYokeByID(id, 0) is not { } yoke) continue;
            var description = cards.GetCardYokeDesc(id);
            if (isGrey) row.Write(Utils.GetDicByID(Grey, TextMarkup.Strip(yoke.Name)), Utils.GetDicByID(Grey, TextMarkup.Strip(description)));
            else row.Write(Utils.GetDicByID(isActive ? Highlighted : Grey, yoke.Name), description);
        }
        if (title != null) title.Write(YokeTitle, isGrey || !isAnyActive ? Grey : TitleForm);
    }

    void AddTitle(TableLayout table, int text, bool isGrey)
    {
        if (Add<CardTipsTitle>(cardTipsTitlePrefab, table).Lives(out var row)) row.Write(text, isGrey ? Grey : TitleForm);
    }

    void AddText(TableLayout table, string text)
    {
        if (Add<CardTipsDesc>(cardTipsDescPrefab, table).Lives(out var row) && row.descLabel != null) row.descLabel.Text = text;
    }

    /// <summary>Adds a row to the end of a table.</summary>
    internal static T? Add<T>(EngineObject? template, TableLayout table) where T : Component
    {
        // Gives null if the copy fails or has no T, so callers must check the result before
        // writing.
        if (!Utils.BindObjToParent(template, table.Object, null).Lives(out var made)) return null;
        made.SetLayer(table.Object.Layer, true);
        made.Active = true;
        return made.Get<T>();
    }

    internal static void Empty(TableLayout table)
    {
        // Counts down because each removal moves the later children forward. Counting up with
        // three children would remove the first, then skip the second and remove the third.
        for (var i = table.Transform.ChildCount - 1; i >= 0; i--) DestroyNow(table.Transform.Child(i).Object);
    }
}

public class CardTipsTitle : Component
{
    public Label? titleLabel;

    /// <summary>
    /// The first lookup turns the ID into a title, whose markup is stripped. The second puts that
    /// title into the text of the given form, which sets its look.
    /// </summary>
    internal void Write(int text, int form)
    {
        titleLabel.SetText(Utils.GetDicByID(form, TextMarkup.Strip(Utils.GetDicByID(text))));
    }
}

public class CardTipsKeyValue : Component
{
    public Label? keyLabel, valueLabel;

    internal void Write(string key, string value)
    {
        keyLabel.SetText(key);
        valueLabel.SetText(value);
    }
}

public class CardTipsDesc : Component
{
    public Label? descLabel;
}
