/*
 * Builds the rank tooltip through a chain of load callbacks. ShowAchievementTips opens the shared
 * tooltip window, whose callback loads the header template; the copied header then fills itself
 * in, and its AchievementTipsManager clears the window's table, places itself there and loads the
 * description and the attribute rows. The ToolTipsManager of the window travels through the chain
 * as the callback parameter, and each step checks again that it can still be used. The contents
 * come from the rank that AchievementDataManager holds as current, and the attribute callback ends
 * the chain by sizing and enabling the tooltip.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The tooltip for the player's rank, with a header, a description and a row for each attribute.</summary>
public class AchievementTipsManager : Component
{
    const string Head = "AchivementTipsHead";
    const int HighestQuality = 5;

    /// <summary>The attributes of a rank, in the order of the columns in its row.</summary>
    static readonly (int Atb, string Name)[] attributes =
    [
        (21, "生命上限"), (24, "物理攻擊力"), (25, "法術攻擊力"), (26, "物理防御力"), (27, "法術防御力"), (34, "暴擊"), (35, "韌性"), (29, "真實傷害"), (37, "暴擊傷害"), (38, "暴擊減傷"),
    ];

    public static AchievementTipsManager? instance;
    public static int currAchievementID;

    public ToolTipsManager? toolTipsManager;
    public EngineObject? AttrItemPrefab, AttrTitlePrefab;

    static AchievementTipsManager() => GameStatics.EndWithGame(static () => (instance, currAchievementID) = (null, 0));

    public static void ShowAchievementTips(int AchievementID)
    {
        if (AchievementID < 1) return;
        currAchievementID = AchievementID;
        UIManager.ShowUI(UIInfo.ToolTipsUI, OnToolTipsLoadFinish, AchievementID);
    }

    public static void OnToolTipsLoadFinish(bool bSuccess, object? param)
    {
        if (!bSuccess || !UIManager.Instance.Lives(out var windows) || !windows.GetUIGameObject(UIInfo.ToolTipsUI).Lives(out var window)) return;
        // A window without a ToolTipsManager cannot be filled, so it is closed again instead of
        // staying open and empty.
        if (window.Get<ToolTipsManager>().Lives(out var frame)) UIManager.LoadItem(HeadTemplate, OnLoadTipsHeadFinish, frame);
        else UIManager.CloseUI(UIInfo.ToolTipsUI);
    }

    /// <summary>The template of the header. It is missing from the table of windows, so it is registered here.</summary>
    static UIPathData HeadTemplate
    {
        get
        {
            var parts = UIInfo.AchivementTipsDesc;
            // Runs only while the name is unknown, and takes the type, group and bundle settings
            // from the entry of the description. The lookup below relies on this having registered
            // the name.
            if (UIPathData.GetUIPathDataByPrefabStr(Head) == null) UtilsForLua.CreateUIPath(Head, parts.uiType, 0, parts.uiGroupName, parts.isMainAsset, parts.isDestroyOnUnload);
            return UIPathData.GetUIPathDataByPrefabStr(Head)!;
        }
    }

    public static void OnLoadTipsHeadFinish(EngineObject? resItem, object? param1)
    {
        // The pattern already rules out a null reference, so the comparison after it can only
        // matter through an == operator of the type itself.
        if (param1 is not ToolTipsManager frame || frame == null || resItem == null || !SceneObject.Copy(resItem).Lives(out var head)) return;
        if (head.Get<AchievementTipsTitle>().Lives(out var title))
        {
            if (AchievementDataManager.Instance.GetCurrentAchievementTitleTableData() is { } rank) title.Init(PowerOf(rank), rank.Name, rank.Id);
            if (head.Get<AchievementTipsManager>().Lives(out var tips) && tips.Init(frame)) return;
        }
        // Reached if the title or tips component is missing or Init refused the frame. The copy
        // has no place in the table then and has to be removed here.
        Destroy(head);
    }

    static long PowerOf(Tab_WLPTitle rank)
    {
        // The total is passed by ref through the calls, one for each positive attribute. Columns
        // beyond the ten known attributes have no attribute id and are left out.
        var power = 0L;
        foreach (var (index, value) in Gains(rank))
            if (index < attributes.Length) ClientCI.CalcComBatStrengthByAtbChange(attributes[index].Atb, value, ref power, false);
        return power;
    }

    /// <summary>
    /// Pairs each column of Attr with the number at the same position; a missing number counts as 0
    /// and is dropped. The index is taken before filtering, so it still points into the attributes
    /// table: numbers 0 and 50 yield just (1, 50).
    /// </summary>
    static IEnumerable<(int Index, int Value)> Gains(Tab_WLPTitle rank) =>
        Enumerable.Range(0, rank.Attr.Length).Select(i => (i, rank.Num.ElementAtOrDefault(i))).Where(static gain => gain.Item2 > 0);

    /// <summary>
    /// The cast turns a negative index into a very large one, so a single comparison covers both
    /// ends of the range.
    /// </summary>
    internal static string NameOf(int index) => (uint)index < (uint)attributes.Length ? Captions.Of(attributes[index].Name) : "";

    public bool Init(ToolTipsManager? tipsManager)
    {
        // Checked before anything is changed: on false the frame is untouched and the caller
        // destroys the header.
        if (tipsManager == null || !tipsManager.ItemTips_UITable.Lives(out var table)) return false;
        toolTipsManager = tipsManager;
        // The old content has to go before the header is put into the same table.
        tipsManager.ClearAllContent();
        (table.sorting, table.padding) = (Sorting.None, new Vector2(table.padding.x, 5f));
        if (tipsManager.ItemQualityBg != null) tipsManager.ItemQualityBg.Colour = SItemUnitClient.GetItemColor(HighestQuality);
        Put(Object, table);
        UIManager.LoadItem(UIInfo.AchivementTipsDesc, OnLoadTipsDescFinish, tipsManager);
        UIManager.LoadItem(UIInfo.AchivementTipsKeyValue, OnLoadAttrItemFinish, tipsManager);
        // Sizes the tooltip for what is in it so far. OnLoadAttrItemFinish does it again once the
        // rows are there.
        tipsManager.AutoResizeTooTipsSize();
        return true;
    }

    static void Put(SceneObject part, TableLayout table)
    {
        // The parent is set first, because the local position, rotation and scale reset below are
        // relative to it.
        part.Transform.SetParent(table.Transform, false);
        (part.Transform.LocalPosition, part.Transform.LocalRotation, part.Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        part.SetLayer(table.Object.Layer, true);
        table.RepositionNow = true;
    }

    public static void OnLoadTipsDescFinish(EngineObject? resItem, object? container)
    {
        if (container is ToolTipsManager frame && frame != null) AddPart(frame, resItem, UIInfo.AchivementTipsDesc);
    }

    public static void OnLoadAttrItemFinish(EngineObject? resItem, object? container)
    {
        if (container is not ToolTipsManager frame || frame == null || AchievementDataManager.Instance.GetCurrentAchievementTitleTableData() is not { } rank) return;
        foreach (var (index, value) in Gains(rank))
            if (AddPart(frame, resItem, UIInfo.AchivementTipsKeyValue).Lives(out var part) && part.Get<AchievementTipsKeyValue>().Lives(out var line)) line.Init(index, value);
        // This part is the last to load, so the size of the tooltip is now known.
        frame.AutoResizeTooTipsSize();
        frame.ResetTipsBtnModuleBakSize();
        frame.OnEnabled();
    }

    /// <summary>
    /// Copies a loaded template into the table, or returns null if the template, the table or the
    /// copy is missing. The path has to be the one the template was loaded from, since it is
    /// recorded on the copy.
    /// </summary>
    static SceneObject? AddPart(ToolTipsManager frame, EngineObject? template, UIPathData path)
    {
        if (template == null || !frame.ItemTips_UITable.Lives(out var table) || !SceneObject.Copy(template).Lives(out var part)) return null;
        Put(part, table);
        if (part.Get<UIItemBundleControl>() == null) part.Add<UIItemBundleControl>().SetUIPathDataInfo(path);
        return part;
    }
}

public class AchievementTipsTitle : Component
{
    public Label? ZhanLiLabel, AchievementLevelLabel, AchievementNameLabel;
    public Sprite? Icon;

    public void Init(long zhanli, string AchName, int nlevel)
    {
        ZhanLiLabel.SetText(zhanli.ToString(CultureInfo.InvariantCulture));
        AchievementNameLabel.SetText(AchName);
        // The table id of the rank serves as its level, so a rank with id 3 puts 3 into the
        // caption.
        AchievementLevelLabel.SetText(string.Format(CultureInfo.InvariantCulture, Captions.Of("{0}級成就稱號"), nlevel));
    }
}

public class AchievementTipsKeyValue : Component
{
    public Label? keyLabel, valueLabel;

    /// <summary>Shows an attribute. Its value is appended to the text in the template.</summary>
    public void Init(int nidenx, int value)
    {
        // A second call on the same row would append again, 50 and then 60 giving 5060.
        // OnLoadAttrItemFinish therefore needs a fresh copy for each attribute.
        if (valueLabel != null) valueLabel.Text += value.ToString(CultureInfo.InvariantCulture);
        keyLabel.SetText(AchievementTipsManager.NameOf(nidenx));
    }
}
