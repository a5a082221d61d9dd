/*
 * Loads the parts of a tooltip and fills them with the item's data. Request and RequestBelow give
 * each part an index and Load starts it; the callback copies the template and Fill passes it to
 * the method for its kind. Some of those methods request further parts. BeginBuild must run before
 * the requests for new content, since it starts a new build number and resets the counters. When
 * no load is outstanding, the callback sizes, places and shows the tooltip.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

// The parts of a tooltip. Each is filled when its template has loaded.
public partial class ItemTipsManager
{
    /// <summary>
    /// TraitTitle, TraitTitle_GemItem and SuitTitle load the same template and differ only in how
    /// Fill writes to it.
    /// </summary>
    public enum ItemTipsChildItemType
    {
        ItemGems = 1, RefineProcessBar = 2, SellPrice = 3, ItemBaseText = 4, TraitData = 5, TraitTitle = 6, ItemTypeSection = 7, TipsButton = 8, GemItemCell = 9,
        ItemIconCell = 10, TraitTitle_GemItem = 11, ItemBaseInfo = 12, ItemAchiveApproachBtn = 13, SuitTitle = 14,
    }

    /// <summary>A request for a part of the tooltip.</summary>
    public class LoadUIInfo
    {
        /// <summary>
        /// Where an icon cell is attached. Parts that go into a table or the button grid leave it
        /// null.
        /// </summary>
        public SceneObject? parentObj;
        public ItemTipsChildItemType childType;
        public SItemTraitClient? itemTrait;
        /// <summary>
        /// The part's place in its table or grid, needed because loads can finish in any order.
        /// </summary>
        public int LoadIndex;
        /// <summary>
        /// Set when the part is about an item other than the one shown, such as an inserted gem.
        /// Otherwise Fill works with m_ItemData.
        /// </summary>
        public SItemUnitClient? itemData;
        public TipsButtonType btnType;
        /// <summary>
        /// The build number at the time of the request, stamped by Load and compared in the
        /// callback to recognise outdated parts.
        /// </summary>
        internal int Build;
    }

    /// <summary>
    /// SubStep must stay below m_ChildIndexStep, so that a part requested below another lands
    /// before the next main part: below 300 comes 310, ahead of 400.
    /// </summary>
    const int SubStep = 10, ButtonLayer = 19;
    const int Base = 5278, Refined = 5279, Random = 5280, ReinforceLevels = 5281, RefineLevels = 5282, Gems = 5663, Suit = 14616, SuitComplete = 14617,
        SuitIncomplete = 14618, NeedsLevel = 15084, HasLevel = 15086;
    /// <summary>
    /// The colours are markup inside the label text. GrowthColour stays in force until a closing
    /// [-], which FillTrait adds.
    /// </summary>
    const string TextColour = "[dfb00f]", GrowthColour = "[22B100FF]", Better = "Common_icon_09", Worse = "Common_icon_08";

    /// <summary>
    /// m_LoadingItemNum counts the parts of the current build that have not come back yet.
    /// childIndex is the last index given out, and build identifies the current content.
    /// </summary>
    int m_ChildIndexStep = 100, m_LoadingItemNum, childIndex, build;
    /// <summary>
    /// While this is false, finished loads are dropped without being counted, so they cannot show
    /// the tooltip.
    /// </summary>
    bool m_IsNeedDoCallBack = true;

    /// <summary>Starts filling the tooltip. Parts that are still loading for the previous content are ignored.</summary>
    void BeginBuild()
    {
        // The new number and the reset counters belong together. Late parts of the old content are
        // rejected by their number, so they cannot lower the new count.
        build++;
        m_LoadingItemNum = childIndex = 0;
    }

    void Request(ItemTipsChildItemType type, SItemTraitClient? trait = null, SItemUnitClient? itemData = null, TipsButtonType button = default)
    {
        // The index is raised before it is used, so the first part after BeginBuild gets 100 and
        // the second 200.
        childIndex += m_ChildIndexStep;
        Load(new LoadUIInfo { childType = type, itemTrait = trait, itemData = itemData, btnType = button, LoadIndex = childIndex });
    }

    /// <summary>Requests a part that is placed directly below an existing one.</summary>
    void RequestBelow(LoadUIInfo above, ItemTipsChildItemType type, SceneObject? parent = null, SItemUnitClient? itemData = null) =>
        Load(new LoadUIInfo { childType = type, parentObj = parent, itemData = itemData, LoadIndex = above.LoadIndex + SubStep });

    void Load(LoadUIInfo info)
    {
        info.Build = build;
        // Counted before the load starts, because the callback lowers the count and might run at
        // once if the template is already in memory.
        m_LoadingItemNum++;
        UIManager.LoadItem(TemplateOf(info.childType), OnLoadItemTipsChildItemFinished, info);
    }

    /// <summary>
    /// The choice for ItemBaseInfo depends on m_ItemData, so the item must be set before the part
    /// is requested. The kinds that are not listed use the title template.
    /// </summary>
    UIPathData TemplateOf(ItemTipsChildItemType type) => type switch
    {
        ItemTipsChildItemType.ItemGems => UIInfo.ItemToolTips_ItemGems,
        ItemTipsChildItemType.RefineProcessBar => UIInfo.ItemToolTips_RefineProcessBar,
        ItemTipsChildItemType.SellPrice => UIInfo.ItemToolTips_SellPrice,
        ItemTipsChildItemType.ItemBaseText => UIInfo.ItemToolTips_ItemBaseText,
        ItemTipsChildItemType.TraitData => UIInfo.ItemToolTips_TraitData,
        ItemTipsChildItemType.ItemTypeSection => UIInfo.ItemToolTips_TypeInfo,
        ItemTipsChildItemType.TipsButton => UIInfo.ItemToolTips_TipsButton,
        ItemTipsChildItemType.GemItemCell or ItemTipsChildItemType.ItemIconCell => UIInfo.ItemToolTips_ItemIconInTips,
        ItemTipsChildItemType.ItemBaseInfo => HasPower ? UIInfo.ItemToolTips_BaseInfo : UIInfo.ItemToolTips_BaseInfo_NoPower,
        ItemTipsChildItemType.ItemAchiveApproachBtn => UIInfo.ItemToolTips_ItemAchiveApproachBtn,
        _ => UIInfo.ItemToolTips_TraitTitle,
    };

    bool HasPower => m_ItemData is { Type: var type } && (SItemUnitClient.IsItemEquip(type) || SItemUnitClient.IsItemGem(type) || SItemUnitClient.IsItemMountEquip(type));

    void OnLoadItemTipsChildItemFinished(EngineObject? resItem, object? param1)
    {
        // An outdated part returns before the count is touched, since BeginBuild has already
        // removed it from the count.
        if (!m_IsNeedDoCallBack || param1 is not LoadUIInfo info || info.Build != build) return;
        // A load that failed is counted as finished too; otherwise a single missing template would
        // keep the tooltip from being shown.
        m_LoadingItemNum--;
        if (resItem != null && m_ItemData is { } item && TableManager.GetItemBaseByID((int)item.ModelID, 0) is { } row && SceneObject.Copy(resItem).Lives(out var part))
        {
            try
            {
                Fill(part, info, item, row);
            }
            catch (Exception error)
            {
                // Show the rest of the tooltip even if one part fails.
                Log.Error($"Cannot show {info.childType} in the tooltip of item {item.ModelID}: {error}");
            }
        }
        // Tested after Fill, because Fill may request more parts. If the base info is the last
        // one, the count drops from 1 to 0, its icon cell raises it to 1 again, and the tooltip
        // waits for that cell.
        if (m_LoadingItemNum > 0) return;
        // The size is settled before the position is worked out, and the tooltip is made active
        // last.
        m_ToolTipsManager.AutoResizeTooTipsSize();
        m_ToolTipsManager.RePosition(BornPosition);
        m_ToolTipsManager.Object.Active = true;
    }

    void Fill(SceneObject part, LoadUIInfo info, SItemUnitClient item, Tab_ItemBase row)
    {
        // The parts in this first switch are placed by their own methods: in the fixed table,
        // under a parent or in the button grid. They return here so that they are not added to the
        // other table as well.
        switch (info.childType)
        {
            case ItemTipsChildItemType.ItemBaseInfo: FillBase(part, info, item, row); return;
            case ItemTipsChildItemType.ItemTypeSection: FillType(part, info, item, row); return;
            case ItemTipsChildItemType.ItemBaseText: FillText(part, info, row); return;
            case ItemTipsChildItemType.ItemIconCell: PutCell(part, info.parentObj, item); return;
            case ItemTipsChildItemType.GemItemCell: PutCell(part, info.parentObj, info.itemData); return;
            case ItemTipsChildItemType.TipsButton: FillButton(part, info); return;
        }
        // The remaining parts all go into this table, at the place their index gives them, before
        // they are filled.
        m_ToolTipsManager.AddChildObjToUITable(part, info.LoadIndex);
        switch (info.childType)
        {
            case ItemTipsChildItemType.TraitTitle: FillTitle(part.Get<ItemTraitTitle>()!, info, item, row); break;
            case ItemTipsChildItemType.TraitData: FillTrait(part.Get<ItemTraitData>()!, info.itemTrait!); break;
            case ItemTipsChildItemType.RefineProcessBar: part.Get<ProgressBar>()!.Value = RefineProgress(item); break;
            case ItemTipsChildItemType.TraitTitle_GemItem: part.Get<ItemTraitTitle>()!.Show(Utils.GetDicByID(Gems)); break;
            case ItemTipsChildItemType.ItemGems: FillGem(part.Get<GemItemInTips>()!, info); break;
            case ItemTipsChildItemType.SellPrice: FillPrice(part.Get<ItemSellPrice>()!, row); break;
            case ItemTipsChildItemType.SuitTitle: FillSuit(part.Get<ItemTraitTitle>()!, info.itemData!); break;
            case ItemTipsChildItemType.ItemAchiveApproachBtn: SetUpButton(part, Captions.Of("獲取來源"), OnItemAchiveApproachBtnClick); break;
        }
    }

    void FillBase(SceneObject part, LoadUIInfo info, SItemUnitClient item, Tab_ItemBase row)
    {
        m_ToolTipsManager.AddChildObjToUnScrollUITable(part, info.LoadIndex);
        var section = part.Get<ItemBaseInfo>()!;
        var colour = SItemUnitClient.GetItemColor(row.Quality);
        if (section.itemName != null) (section.itemName.Text, section.itemName.Colour) = (row.Name, colour);
        // The quality colour of the name also tints the background of the whole tooltip.
        if (m_ToolTipsManager.ItemQualityBg != null) m_ToolTipsManager.ItemQualityBg.Colour = colour;
        section.itemCombatPower.SetText(SItemUnitClient.CalcCombatPowerIgnoreExtData(item).ToString(CultureInfo.InvariantCulture));
        // The cell is a template of its own, so it is loaded separately and attached to the
        // ItemIcon place when it arrives.
        RequestBelow(info, ItemTipsChildItemType.ItemIconCell, section.ItemIcon);
    }

    static void PutCell(SceneObject part, SceneObject? place, SItemUnitClient? item)
    {
        // Passing false keeps the local values instead of the world position; the next line then
        // resets scale and offset so that the cell fits its place.
        if (place != null) part.Transform.SetParent(place.Transform, false);
        (part.Transform.LocalScale, part.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        if (!part.Get<ItemCellBase>().Lives(out var cell)) return;
        cell.SetData(item);
        cell.UpdateCell();
        // The cell is for display here, so its collider is switched off and does not catch taps.
        if (part.Get<BoxCollider>().Lives(out var taps)) taps.Enabled = false;
    }

    void FillType(SceneObject part, LoadUIInfo info, SItemUnitClient item, Tab_ItemBase row)
    {
        m_ToolTipsManager.AddChildObjToUnScrollUITable(part, info.LoadIndex);
        var section = part.Get<ItemTypeInfo>()!;
        var isRune = SItemUnitClient.IsItemFuShi(item.Type);
        if (TableManager.GetItemTypeByID(item.Type, 0) is { } type) Write(section.itemtype_info, type.Type);
        Write(section.itemLevel_text, Utils.GetDicByID(isRune ? HasLevel : NeedsLevel));
        // Runes show their refine level plus one, so level 0 reads as 1, and are never marked red.
        // Other items show NeedLevel, in red when the player is below it.
        Write(section.itemLevel_info, GlobalFunction.GetRevivalLevel(isRune ? item.RefineLevel + 1 : item.NeedLevel), !isRune && m_PlayerLevel < item.NeedLevel);
        Write(section.itemProfessionLimit_info, Utils.GetProfessionNameForEquipItem(row.RoleLimit), !Utils.CanBeUsedForProfession(row.RoleLimit, m_PlayerProfession));
    }

    /// <summary>
    /// Accepts a missing label, so a template may leave one out. The colour is changed only for a
    /// warning and otherwise stays as the template has it.
    /// </summary>
    static void Write(Label? label, string text, bool isWarning = false)
    {
        if (label == null) return;
        label.Text = text;
        if (isWarning) label.Colour = Colour.Red;
    }

    void FillText(SceneObject part, LoadUIInfo info, Tab_ItemBase row)
    {
        if (part.GetInTree<Label>(true).Lives(out var label))
        {
            label.Text = TextColour + SItemUnitClient.GetItemTipsText(row.Id);
            // The text is set first, since the height has to fit it. The background's height is
            // preferred, and the label's own is used if there is no background; the touch area
            // then follows that height.
            var height = label.Object.GetInTree<Sprite>(true).Lives(out var background) ? background.Height : label.Height;
            if (label.Get<BoxCollider>().Lives(out var taps)) taps.Size = taps.Size with { y = height };
        }
        m_ToolTipsManager.AddChildObjToUnScrollUITable(part, info.LoadIndex);
    }

    void FillTitle(ItemTraitTitle title, LoadUIInfo info, SItemUnitClient item, Tab_ItemBase row)
    {
        switch ((ItemTraitType)info.itemTrait!.Type)
        {
            // Must stand before the general Base case. Gems get the plain title, without the
            // reinforcement count.
            case ItemTraitType.Base when SItemUnitClient.IsItemGem(item.Type):
                title.Show(Utils.GetDicByID(Base));
                break;
            case ItemTraitType.Base:
                // Reinforce level 3 with a limit of 12 appears as (3/12).
                title.Show(Utils.GetDicByID(Base), Utils.GetDicByID(ReinforceLevels), $"({item.ReinforceLevel}/{row.ReinforceLimit})");
                break;
            case ItemTraitType.Refine:
                title.Show(Utils.GetDicByID(Refined), Utils.GetDicByID(RefineLevels), $"({item.RefineLevel}/{row.RefineLimit})");
                // Requested from here so that the bar takes its index from this title and sits
                // directly below it.
                RequestBelow(info, ItemTipsChildItemType.RefineProcessBar);
                break;
            case ItemTraitType.Random:
                title.Show(Utils.GetDicByID(Random));
                break;
            default:
                Log.Error("undefined trait type");
                break;
        }
    }

    /// <summary>
    /// Gives the bar's fill as a fraction, using the table row of the next level. With 50 points
    /// and Materials1 of 200 the result is 0.25. At or beyond the last level it is 1; a missing row
    /// or a Materials1 of 0 gives 0, which also avoids dividing by zero.
    /// </summary>
    internal static float RefineProgress(SItemUnitClient item)
    {
        var levels = TableManager.GetItemRefine().Count;
        if (item.RefineLevel >= levels) return 1f;
        return TableManager.GetItemRefineByID(item.RefineLevel + 1, 0) is { Materials1: not 0 } next ? (float)item.GetCurLevelLeftRefineExp() / next.Materials1 : 0f;
    }

    void FillTrait(ItemTraitData line, SItemTraitClient trait)
    {
        var isShare = trait.IsHaveDesc(ItemTraitDesc.Cent);
        var text = $"{GlobalFunction.GetAtbName(trait.AtbType, isShare)}    {GlobalFunction.GetAtbDataStr(trait.AtbType, (int)trait.Data, isShare)}";
        // The extra value is added in the growth colour, and just when there is one.
        if (trait.ExtData != 0) text += $"{GrowthColour}    (+{GlobalFunction.GetAtbDataStr(trait.AtbType, (int)trait.ExtData, isShare)})[-]";
        // The whole line goes into the first label. The other two are emptied so that no text from
        // the template remains.
        Write(line.traitName, text);
        Write(line.traitData, "");
        Write(line.traitExtData, "");
        // Without an item to compare with, the arrow is left as the template has it.
        if (m_ItemDataCmp is not { } other || line.PowerArrow == null) return;
        var theirs = other.GetTraitData(trait.Type, trait.AtbType);
        // The arrow is hidden for equal values. Against a trait of 100, 120 on the other item
        // shows Worse and 80 shows Better; ExtData is not compared.
        line.PowerArrow.Object.Active = theirs != trait.Data;
        line.PowerArrow.SpriteName = theirs > trait.Data ? Worse : Better;
    }

    void FillGem(GemItemInTips section, LoadUIInfo info)
    {
        var (gem, trait) = (info.itemData!, info.itemTrait!);
        // The remainder turns the gem's position into its place within one slot's group of gems,
        // so the count starts again at 0 for each group.
        var share = GlobalFunction.GetGemSpiritExtraByItemUnit(gem, (gem.Pos - ItemPos_GemItemBegin) % GemsPerSlot);
        // The share is a percentage: 250 with a share of 20 gives 50. The long cast keeps a large
        // product from overflowing before the division, and fractions are cut off, so 4 with 20
        // gives 0.
        var bonus = GlobalFunction.GetAtbDataStr(trait.AtbType, (int)(trait.Data * (long)share / 100), false);
        // Tested on the formatted text, so a bonus that was cut down to zero leaves both bonus
        // labels empty.
        var hasBonus = bonus is not ("0" or "0%");
        section.gemItemTrait.SetData(SItemUnitClient.GetItemName((int)gem.ModelID), GlobalFunction.GetAtbName(trait.AtbType, false),
            GlobalFunction.GetAtbDataStr(trait.AtbType, (int)trait.Data, trait.IsHaveDesc(ItemTraitDesc.Cent)),
            hasBonus ? "+" + bonus : "", hasBonus ? Captions.Of("已激活啟靈") : "");
        RequestBelow(info, ItemTipsChildItemType.GemItemCell, section.gemItemCellPos, gem);
    }

    static void FillPrice(ItemSellPrice section, Tab_ItemBase row)
    {
        Write(section.sellPrice_Data, row.SellValue.ToString(CultureInfo.InvariantCulture));
        // An unknown currency gives an empty sprite name rather than an error.
        if (section.sellMoneyType_icon != null) section.sellMoneyType_icon.SpriteName = TableManager.GetSpecialShopCoinByID(row.SellCurrencyType, 0)?.Icon ?? "";
    }

    static void FillSuit(ItemTraitTitle title, SItemUnitClient item)
    {
        if (item.SuitID == 0) return;
        var name = TableManager.GetItemSuitByID(item.SuitID, 0)?.Name;
        // If the suit has no table row, the heading is shown with both other texts empty.
        // Otherwise the item's position decides between the complete and incomplete wording.
        title.Show(Utils.GetDicByID(Suit), name ?? "", name == null ? "" : $"({Utils.GetDicByID(SItemUnitClient.IsMountItemActive(item.Pos) ? SuitComplete : SuitIncomplete)})");
    }

    static void SetUpButton(SceneObject button, string caption, Action<SceneObject> tap)
    {
        // Assigning Clicked replaces an earlier handler instead of adding a second one.
        ObjectListener.On(button).Clicked = tap;
        if (button.Transform.Find("lb_btn_name").Lives(out var name)) Write(name.Object.Get<Label>(), caption);
        // This reaches the button's direct children, not the button itself or anything nested
        // deeper.
        for (var i = 0; i < button.Transform.ChildCount; i++) button.Transform.Child(i).Object.Layer = ButtonLayer;
    }
}
