/*
 * Draws one item from its own data, its table row and the current player. SetData only stores the
 * item, and UpdateCell then draws it: ShowLooks sets the icon and the quality, and ShowEquipHints
 * compares equipment with what the player wears. An empty cell goes through Reset instead. The
 * cooldown is separate and is updated by OnFrame. Whether the cell is locked is not part of the
 * item, so drawing or clearing does not change it.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>The standard cell, with an icon, the quality and the quantity. For equipment, it also shows whether the player can use it.</summary>
public class ItemCell : ItemCellBase
{
    /// <summary>Where a cell is used. Scripts use this to decide what a click does.</summary>
    public enum ItemCellType
    {
        None = 0, CellType_Equip_InForge = 1, CellType_Equip_InBackPack = 2, CellType_BackPack_InBackPack = 3, CellType_BackPack_InForge = 4,
        CellType_GemItem_InForge = 5, CellType_EquipPosOfRight_InForge = 6, CellType_EquipIneritance_InForge = 7, CellType_ItemCell_InFastUse = 8,
        CellType_ItemCell_OtherPlayerView = 9, CellType_ReinforceMaterial_InForge = 10, CellType_ItemCell_LuaExt = 11, CellType_ItemCell_Combine = 12,
        CellType_ItemCell_WareHouse = 13, CellType_Equip_InRoleUI = 14, CellType_Chat_UI = 15, CellType_ItemCell_GemInfo = 16,
        CellType_ItemCell_AuctionCommon = 17, CellType_ItemCell_AuctionTips = 18, CellType_ItemCell_IgnoreClick = 19, CellType_Material_InGreenWeapon = 20,
        CellType_CuiHuoMaterial_InGreenWeapon = 21, CellType_PolishMaterial_InForge = 22, CellType_REWARD_SIGNIN = 23, CellType_ReName = 24,
        CellType_BeautyFlower = 25, CellType_Lianhua_Result = 26, CellType_Lianhua_Result_Preview = 27, CellType_ItemCell_MountEquipCommon = 28,
        CellType_ItemCell_MountEquipEquiped = 29, CellType_QiHunSelect = 41,
    }

    const string defaultBg = "Common_icon_01", lockedBg = "Common_icon_02", BetterArrow = "Common_icon_09", WorseArrow = "Common_icon_08";
    const int Male = 1;

    public Label itemNum = null!, posName = null!;
    public Sprite ItemIcon = null!, bgSprite = null!, borderSprite = null!, fillterSprite = null!;

    // Optional parts of the template.
    public Sprite? selectedSprite, bindIcon, backColorSprite, powerArrowSprite, canNotEquipSprite, cdPic;
    public SceneObject? effect;

    /// <summary>
    /// -1 means that the cell has no place in a grid yet. CreateCell sets the real one.
    /// </summary>
    public ItemCell() => slotPos = -1;

    /// <summary>
    /// Returns null if the copy fails or has no ItemCell, so callers have to check. Without a root
    /// object, the copy keeps the template's position, scale and layer.
    /// </summary>
    public static ItemCell? CreateCell(EngineObject prototype, ItemCellType type, int slotPos, SceneObject? rootObj)
    {
        var copy = SceneObject.Copy(prototype, rootObj != null ? rootObj.Transform : null);
        if (copy == null || !copy.Get<ItemCell>().Lives(out var cell)) return null;
        if (rootObj != null)
        {
            (copy.Transform.LocalPosition, copy.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
            // The template is used in windows on different layers. A cell only detects clicks if it is on the same layer as its window.
            copy.SetLayer(rootObj.Layer, true);
        }
        (cell.slotPos, cell.cellType) = (slotPos, type);
        return cell;
    }

    public override bool SetData(SItemUnitClient? item)
    {
        // Compares references, so an item whose contents changed in place also returns false. Such
        // a cell still needs UpdateCell, which is why the grid calls it whatever the result.
        if (ReferenceEquals(item, itemData)) return false;
        itemData = item;
        return true;
    }

    public override void UpdateCell()
    {
        if (itemData is not { } item)
        {
            Reset();
            return;
        }
        // A single item shows no number: a quantity of 1 gives an empty text, and 2 gives "2".
        SetNum(item.Num > 1 ? item.Num.ToString(CultureInfo.InvariantCulture) : "");
        itemNum.SetShown(true);
        // Without a table row, only the quantity is updated.
        if (TableManager.GetItemBaseByID((int)item.ModelID, 0) is not { } row) return;
        ShowLooks(item, row);
        // Items that are worn or set as gems show neither the name of the position nor the bind
        // icon. Reset shows the name again once the cell is empty.
        var isSet = SItemUnitClient.IsItemInEquip(item.Pos) || SItemUnitClient.IsItemInGemItem(item.Pos);
        if (isSet) posName.SetShown(false);
        ShowBindIcon(item.BindType == (byte)ItemBindType.Bind && !isSet);
        ShowEquipHints(item, row);
    }

    void ShowLooks(SItemUnitClient item, Tab_ItemBase row)
    {
        // The owner's sex decides which icon is used. If it is negative, that of the player
        // counts, and without a player, male.
        var sex = item.OwnerSex >= 0 ? item.OwnerSex : ClientCI.GetClientCI()?.GetAtb(CharAtb.ChgAtb_Sex) ?? Male;
        // The second icon is used only if the sex is not male and the row has at least two. With
        // one icon, both sexes get icons[0].
        if (row.ChartletPath is { Length: > 0 } icons && TableManager.GetItemIconByID(sex == Male || icons.Length < 2 ? icons[0] : icons[1], 0) is { } icon)
            (ItemIcon.Atlas, ItemIcon.SpriteName) = (UIAtlasManager.GetCommonAtlas(icon.IconAtlasName), icon.IconName);
        ItemIcon.SetShown(true);
        borderSprite.SpriteName = SItemUnitClient.GetBoarderSpriteName(row.Quality);
        borderSprite.SetShown(true);
        if (backColorSprite != null) backColorSprite.Colour = SItemUnitClient.GetItemColor(row.Quality);
        backColorSprite.SetShown(true);
        if (effect == null) return;
        // The effect takes the layer of the cell's parent, so that it is drawn together with the
        // window that contains the cell.
        if (Transform.Parent.Lives(out var parent)) effect.SetLayer(parent.Object.Layer, true);
        effect.Active = GlobalFunction.IsItemAwakened((int)item.ModelID);
    }

    /// <summary>Shows whether the player can equip the item, and whether it is better than the current equipment.</summary>
    void ShowEquipHints(SItemUnitClient item, Tab_ItemBase row)
    {
        // && binds more tightly than ||, so the hints are hidden for anything that is not
        // equipment, and for equipment that is in neither the bag nor the warehouse.
        if (!SItemUnitClient.IsItemEquip(item.Type) || !SItemUnitClient.IsItemInBag(item.Pos) && !SItemUnitClient.IsItemInWareHouse(item.Pos))
        {
            canNotEquipSprite.SetShown(false);
            ShowPowerArrow(false);
            return;
        }
        // The sprite is optional, but a template without it gets no power arrow either, because
        // the method ends here.
        if (canNotEquipSprite == null || ClientCI.GetClientCI() is not { } player) return;
        var fits = GCGame.Utils.CanBeUsedForProfession(row.RoleLimit, player.GetAtb(CharAtb.ChgAtb_Profesion));
        // The level affects only this mark. Equipment for the right profession is still compared
        // below if the player's level is too low for it.
        canNotEquipSprite.SetShown(!fits || player.GetAtb(CharAtb.ChgAtb_Level) < item.NeedLevel);
        ShowPowerArrow(fits);
        if (!fits || powerArrowSprite == null) return;
        var worn = player.GetItemByPos(SItemUnitClient.GetFitEquipPos(item.ModelID));
        // Only the sign matters. An empty position counts as a gain. A power of 120 against 100
        // gives a positive result and the better arrow, 100 against 120 the worse one, and equal
        // powers hide the arrow.
        var gain = worn == null ? 1 : SItemUnitClient.CalcCombatPowerIgnoreExtData(item).CompareTo(SItemUnitClient.CalcCombatPowerIgnoreExtData(worn));
        ShowPowerArrow(gain != 0);
        SetPowerArrow(gain > 0);
    }

    public void SetPowerArrow(bool up)
    {
        if (powerArrowSprite != null) powerArrowSprite.SpriteName = up ? BetterArrow : WorseArrow;
    }

    public void ShowPowerArrow(bool show) => powerArrowSprite.SetShown(show);
    public void ShowBindIcon(bool show) => bindIcon.SetShown(show);
    public void SetNum(string text) => itemNum.Text = text;

    /// <summary>Clears the cell. It stays locked if it was locked.</summary>
    public void Reset()
    {
        // Fill in ItemCellGridManager skips the filter and the selection for empty cells, so both
        // marks have to be hidden here. The background is left out because its sprite holds the
        // lock state.
        foreach (var part in (ReadOnlySpan<Component?>)
                 [itemNum, borderSprite, fillterSprite, selectedSprite, ItemIcon, bindIcon, canNotEquipSprite, powerArrowSprite, backColorSprite])
            part.SetShown(false);
        posName.SetShown(true);
        effect.SetShown(false);
    }

    public override void SetSelected(bool selected) => selectedSprite.SetShown(selected);
    public override void SetFiltered(bool filtered) => fillterSprite.SetShown(filtered);
    /// <summary>
    /// The sprite name of the background is the only record of the lock. Giving the background
    /// another sprite would therefore unlock the cell.
    /// </summary>
    public override bool IsLocked() => bgSprite.SpriteName == lockedBg;
    public override void SetLocked(bool locked) => bgSprite.SpriteName = locked ? lockedBg : defaultBg;

    /// <summary>
    /// Zero if the cell has no widget.
    /// </summary>
    public Vector2 GetCellSize() => Get<Widget>().Lives(out var widget) ? new Vector2(widget.Width, widget.Height) : Vector2.Zero;

    public override void OnFrame()
    {
        if (cdPic == null) return;
        // An empty cell hides the cover whatever its type, but only backpack cells follow the
        // cooldown.
        if (itemData == null) cdPic.SetShown(false);
        else if (cellType == ItemCellType.CellType_BackPack_InBackPack) UpdateCDPic(itemData.ModelID);
    }

    /// <summary>Covers the icon in proportion to the remaining cooldown.</summary>
    public void UpdateCDPic(uint model)
    {
        if (cdPic == null || ObjManager.Instance.PlayerCha == null || TableManager.GetItemBaseByID((int)model, 0) is not { } row) return;
        var left = ClientCI.GetClientCI()?.GetItemCD(row.CdType) ?? 0f;
        cdPic.SetShown(left > 0f);
        // With 3 left of a cooldown of 12, a quarter of the icon is covered. If the table has no
        // positive duration, the icon is covered completely, which also avoids a division by zero.
        if (left > 0f) cdPic.FillAmount = row.CDTime > 0f ? Maths.Clamp01(left / row.CDTime) : 1f;
    }
}
