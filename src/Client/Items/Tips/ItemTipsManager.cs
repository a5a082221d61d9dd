/*
 * Builds the content of the item tooltip from an item's data and the table rows that belong to it.
 * ShowUI opens the tooltip window, and OnItemTipsOpen adds this component to it and records it in
 * m_Instance. Both that path and InitContent go through Build to InitTipsContent, which empties
 * the frame, hides it and requests the parts in a fixed sequence. The frame itself is a
 * ToolTipsManager on the same object and must be there before the content is built. CloseUI closes
 * this tooltip together with that of ItemTipsCmpManager.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>
/// Describes an item inside the frame of a tooltip. Each part has its own template, which is loaded when it is needed. The tooltip appears when all
/// parts have loaded.
/// </summary>
public partial class ItemTipsManager : Component, INewBieGuide
{
    /// <summary>What a tooltip shows in addition to the description.</summary>
    [Flags]
    public enum ItemTipsUIStyle { ShowOptBtn = 1, ShowGem = 2, Default = 3, ShowWareHouseBtn = 4, ShowArrowBtn = 8, ShowAchiveApproachBtn = 16 }

    /// <summary>
    /// Carries the arguments of ShowUI through the window manager to OnItemTipsOpen, which runs
    /// once the window has opened or failed to open.
    /// </summary>
    public class ShowItemTipsParam
    {
        public Vector3 BornPosition;
        public SItemUnitClient? ItemData, ItemDataCmp;
        public int Style;
    }

    const string Worn = "Common_image_yizhuangbei", NotWorn = "Common_image_weizhuangbei";
    /// <summary>
    /// Item types from PlainGems to LastPlainGem, both included, get their own position in
    /// GemsInRecord. GemsPerSlot is the number of consecutive positions that GemsOfPlayer reads for
    /// one piece of equipment.
    /// </summary>
    const int PlainGems = 1001, LastPlainGem = 1010, GemsPerSlot = 4;

    static ItemTipsManager? m_Instance;

    /// <summary>
    /// InitTipsContent sets these only after it has found the item's table row, and before it
    /// requests parts, because RequestSections reads the level and the profession.
    /// </summary>
    SItemUnitClient? m_ItemData, m_ItemDataCmp;
    ToolTipsManager m_ToolTipsManager = null!;
    int m_PlayerLevel, m_PlayerProfession;

    static ItemTipsManager() => GameStatics.EndWithGame(static () => m_Instance = null);

    /// <summary>The tooltip in the tooltip window, or null if there is none.</summary>
    public static ItemTipsManager? Instance => m_Instance.Lives(out var tip) ? tip : null;
    public static void SetShowInstance(ItemTipsManager? aInstance) => m_Instance = aInstance;

    /// <summary>The point next to which the tooltip appears.</summary>
    public Vector3 BornPosition { get; set; }

    public static void ShowUI(SItemUnitClient? itemData, SItemUnitClient? ItemDataCmp, Vector3 BornWorldPos, int itemTipsStyle)
    {
        // Without an item nothing happens, so a tooltip that is already open stays open.
        if (itemData == null) return;
        CloseUI();
        UIManager.ShowUI(UIInfo.ToolTipsUI, OnItemTipsOpen,
            new ShowItemTipsParam { BornPosition = BornWorldPos, ItemData = itemData, ItemDataCmp = ItemDataCmp, Style = itemTipsStyle });
    }

    /// <summary>
    /// Closes the window again if the parameter, the window or its frame is missing, so that no
    /// empty tooltip stays on the screen.
    /// </summary>
    public static void OnItemTipsOpen(bool bSuccess, object? param)
    {
        if (!bSuccess || param is not ShowItemTipsParam wanted || !UIManager.Instance.Lives(out var windows)
            || !windows.GetUIGameObject(UIInfo.ToolTipsUI).Lives(out var window) || !window.Get<ToolTipsManager>().Lives(out var frame))
        {
            UIManager.CloseUI(UIInfo.ToolTipsUI);
            return;
        }
        // The window already has its content component, so a repeated callback neither adds a
        // second one nor builds the content again.
        if (window.Get<ItemTipsManager>() != null) return;
        var tip = window.Add<ItemTipsManager>();
        // Set before Build, because Build may call CloseUI, which must be able to clear the
        // reference again.
        m_Instance = tip;
        tip.BornPosition = wanted.BornPosition;
        if (ClientCI.GetClientCI() is { } player) tip.Build(frame, wanted.ItemData, wanted.ItemDataCmp, player, wanted.Style);
        else CloseUI();
    }

    /// <summary>Fills the frame on this object.</summary>
    public void InitContent(SItemUnitClient? itemData, SItemUnitClient? ItemDataCmp, Vector3 BornWorldPos, int itemTipsStyle)
    {
        if (!Get<ToolTipsManager>().Lives(out var frame) || ClientCI.GetClientCI() is not { } player) return;
        BornPosition = BornWorldPos;
        Build(frame, itemData, ItemDataCmp, player, itemTipsStyle);
    }

    void Build(ToolTipsManager frame, SItemUnitClient? item, SItemUnitClient? other, ClientCI player, int style) =>
        InitTipsContent(frame, item, other, player.GetAtb(CharAtb.ChgAtb_Level), player.GetAtb(CharAtb.ChgAtb_Profesion), style);

    public void InitTipsContent(ToolTipsManager toolTipsManager, SItemUnitClient? itemData, SItemUnitClient? ItemDataCmp, int playerLevel, int playerProfession,
        int itemTipsStyle)
    {
        m_ToolTipsManager = toolTipsManager;
        // Removes the parts of the previous item and resets the counters, so that the numbering of
        // the new parts starts afresh.
        toolTipsManager.ClearAllContent();
        BeginBuild();
        if (itemData == null)
        {
            CloseUI();
            return;
        }
        // Hides the frame while its parts load.
        toolTipsManager.Object.Active = false;
        if (TableManager.GetItemBaseByID((int)itemData.ModelID, 0) is not { } row) return;
        (m_ItemData, m_ItemDataCmp, m_PlayerLevel, m_PlayerProfession) = (itemData, ItemDataCmp, playerLevel, playerProfession);
        ShowWornBadge(itemData);
        RequestSections(itemData, row, (ItemTipsUIStyle)itemTipsStyle);
    }

    void ShowWornBadge(SItemUnitClient item)
    {
        bool isEquip = SItemUnitClient.IsItemEquip(item.Type), isMounts = SItemUnitClient.IsItemMountEquip(item.Type);
        // The badge is left as it is for an item with ID 0 and for anything that is neither
        // equipment nor mount equipment. The two kinds use different position checks, so the kind
        // must be known before the sprite is chosen.
        if (item.ID == 0 || !isEquip && !isMounts || !m_ToolTipsManager.ItemEquipedStateBg.Lives(out var badge)) return;
        badge.Enabled = true;
        badge.SpriteName = (isEquip ? SItemUnitClient.IsItemEquiped(item.Pos) : SItemUnitClient.IsMountItemEquiped(item.Pos)) ? Worn : NotWorn;
    }

    /// <summary>
    /// The style is a set of bits. Style 3 asks for buttons and gems, and 7 adds the warehouse flag
    /// to the buttons. Style 4 alone adds no buttons, because the warehouse flag is read only when
    /// ShowOptBtn is set too.
    /// </summary>
    void RequestSections(SItemUnitClient item, Tab_ItemBase row, ItemTipsUIStyle style)
    {
        Request(ItemTipsChildItemType.ItemBaseInfo);
        if (!SItemUnitClient.IsItemNpcIcon(item.Type)) Request(ItemTipsChildItemType.ItemTypeSection);
        Request(ItemTipsChildItemType.ItemBaseText);
        RequestTraits(item);
        if (SItemUnitClient.IsItemMountEquip(item.Type) && item is { ID: not 0, SuitID: not 0 }) RequestSuit(item);
        if (style.HasFlag(ItemTipsUIStyle.ShowGem) && SItemUnitClient.IsItemInEquip(item.Pos)) RequestGems(item);
        if (SItemUnitClient.IsItemCanSell(item.ModelID)) Request(ItemTipsChildItemType.SellPrice);
        if (style.HasFlag(ItemTipsUIStyle.ShowOptBtn) && item.ID != 0)
            AddTipsButton(m_PlayerLevel, m_PlayerProfession, style.HasFlag(ItemTipsUIStyle.ShowWareHouseBtn));
        if (style.HasFlag(ItemTipsUIStyle.ShowAchiveApproachBtn) && row.AchiveApproach.Length > 0) Request(ItemTipsChildItemType.ItemAchiveApproachBtn);
    }

    void RequestTraits(SItemUnitClient item)
    {
        // A title is requested whenever the type differs from that of the trait before it, so
        // traits of one type must be adjacent to share a title. Types 1, 1, 2, 1 give three
        // titles.
        var lastKind = 0;
        foreach (var trait in item.Traits)
        {
            // Skipped before lastKind changes, so a trait of this type between two traits of
            // another type does not cause a second title.
            if (trait.Type == (int)ItemTraitType.RewashRandom) continue;
            if (trait.Type != lastKind) Request(ItemTipsChildItemType.TraitTitle, trait);
            lastKind = trait.Type;
            Request(ItemTipsChildItemType.TraitData, trait);
        }
    }

    void RequestSuit(SItemUnitClient item)
    {
        Request(ItemTipsChildItemType.SuitTitle, itemData: item);
        if (TableManager.GetItemSuitByID(item.SuitID, 0) is not { } suit) return;
        for (var i = 0; i < suit.Attr.Length; i++)
        {
            // The index i links three parallel columns of the suit row: attribute, number and
            // percent flag. A zero attribute marks an unused entry and is skipped without shifting
            // the others.
            if (suit.Attr[i] == 0) continue;
            Request(ItemTipsChildItemType.TraitData, new SItemTraitClient
            {
                AtbType = (ushort)suit.Attr[i], Data = (uint)suit.GetNumbyIndex(i), TraitDesc = (byte)(suit.GetIsCentbyIndex(i) ? ItemTraitDesc.Cent : ItemTraitDesc.None),
            });
        }
    }

    void RequestGems(SItemUnitClient item)
    {
        // Gems come either from the item's own list or from the positions of the local player's
        // items, never from both.
        var gems = item.isHasGem() ? GemsInRecord(item) : GemsOfPlayer(item);
        if (gems.Count == 0) return;
        Request(ItemTipsChildItemType.TraitTitle_GemItem);
        foreach (var gem in gems)
            if (gem.TraitNum > 0) Request(ItemTipsChildItemType.ItemGems, gem.GetTrait(0), gem);
    }

    /// <summary>Returns the gems stored in the item itself. Only other players' items contain them.</summary>
    static List<SItemUnitClient> GemsInRecord(SItemUnitClient item)
    {
        List<SItemUnitClient> gems = [];
        foreach (var model in item.GetGemList())
        {
            // The list holds only model IDs, so a temporary gem with a single trait is built from
            // the table row. Entries that are zero or have no row are left out.
            if (model == 0 || TableManager.GetItemBaseByID((int)model, 0) is not { } row) continue;
            var gem = new SItemUnitClient { ModelID = model, TraitNum = 1, Pos = SItemUnitClient.GetGemItemBeginPosOfCurEquipPos(item.Pos, true) };
            (gem.GetTrait(0)!.AtbType, gem.GetTrait(0)!.Data) = ((ushort)row.GetBasisbyIndex(0), (uint)row.GetInitialbyIndex(0));
            if (row.Type is >= PlainGems and <= LastPlainGem)
            {
                item.gemSpiritInfo.CopyTo(gem.gemSpiritInfo, 0);
                // The number of gems accepted so far is the offset, so the first gem gets the
                // begin position and the second gets that plus 1.
                gem.Pos = (ushort)(SItemUnitClient.GetGemItemBeginPosOfCurEquipPos(item.Pos, false) + gems.Count);
            }
            gems.Add(gem);
        }
        return gems;
    }

    static List<SItemUnitClient> GemsOfPlayer(SItemUnitClient item)
    {
        List<SItemUnitClient> gems = [];
        // The gems lie in consecutive positions. If the begin position is 40, positions 40 to 43
        // are read and the empty ones are skipped.
        var first = SItemUnitClient.GetGemItemBeginPosOfCurEquipPos(item.Pos, false);
        for (var i = 0; i < GemsPerSlot; i++)
        {
            if (ClientCI.GetClientCI()?.GetItemByPos((ushort)(first + i)) is not { } gem) continue;
            // Writes the item's values into the gem object that GetItemByPos returned.
            item.gemSpiritInfo.CopyTo(gem.gemSpiritInfo, 0);
            gems.Add(gem);
        }
        return gems;
    }

    public static void CloseUI()
    {
        TryCloseUI();
        ItemTipsCmpManager.TryCloseUI();
    }

    /// <summary>
    /// Closes only this tooltip and leaves that of ItemTipsCmpManager open.
    /// </summary>
    public static void TryCloseUI()
    {
        UIManager.CloseUI(UIInfo.ToolTipsUI);
        m_Instance = null;
    }

    public override void OnDestroyed()
    {
        NewBieGuideManager.Instance.UnRegisterFunctionType(NewBieGuideManager.EquipCopyBtn);
        m_IsNeedDoCallBack = false;
    }

    /// <summary>Returns how much health or mana a potion restores at the player's level.</summary>
    /// <param name="nType">5 for health or 6 for mana.</param>
    public static int GetRecoverHPOrMPValue(int nType)
    {
        // The player's level is the key of the drugs table. Without a player or a row the result
        // is 0, as it is for other types.
        if (ClientCI.GetClientCI() is not { } player || TableManager.GetDrugsByID(player.GetAtb(CharAtb.ChgAtb_Level), 0) is not { } row) return 0;
        return nType switch { (int)DrinkType.DrinkHP => row.Blood, (int)DrinkType.DrinkMP => row.Magic, _ => 0 };
    }
}
