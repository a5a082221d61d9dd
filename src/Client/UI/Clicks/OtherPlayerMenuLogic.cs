/*
 * Holds the eight equipment cells of the window that shows another player's gear. OnWake loads the
 * slot names, which InitEquipCell then needs when it creates a cell under each numbered place.
 * After that, SetItemCellData can put items into the cells by item position.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;

/// <summary>Another player's equipment. Scripts fill the window.</summary>
public class OtherPlayerMenuLogic : ItemContainer
{
    const int Slots = 8, FirstSlotName = 5511;

    public static OtherPlayerMenuLogic? instance;

    public SceneObject? playerModel, equipCoutainer;
    public Panel? panel;
    public Sprite? bigbak;
    public Label? playername, level, VIP, power;
    public EngineObject? itemCell_Equip_Prefab;
    string[] m_strEquipPosName = [];

    public override void OnWake()
    {
        instance = this;
        // Slot i takes text 5511 + i, so the names run from 5511 for slot 0 to 5518 for slot 7.
        m_strEquipPosName = [.. Enumerable.Range(FirstSlotName, Slots).Select(static id => Utils.GetDicByID(id))];
    }

    public override void OnDestroyed()
    {
        if (playerModel != null) Destroy(playerModel);
        if (ReferenceEquals(instance, this)) instance = null;
    }

    public static void OnClickBigBak() => UIManager.CloseUI(UIInfo.OtherPlayerMenu);

    public void InitEquipCell()
    {
        if (equipCoutainer == null || itemCell_Equip_Prefab == null) return;
        Init(Slots, Slots, GlobalDefine.ItemPos_EquipBegin);
        for (var i = 0; i < Slots; i++)
        {
            // The places are children named "0" to "7". If one is missing or its cell can't be
            // created, only that slot is skipped.
            if (!equipCoutainer.Transform.Find(i.ToString(CultureInfo.InvariantCulture)).Lives(out var place)
                || !ItemCell.CreateCell(itemCell_Equip_Prefab, ItemCell.ItemCellType.CellType_ItemCell_OtherPlayerView, i, place.Object).Lives(out var cell)) continue;
            cell.posName.Text = m_strEquipPosName[i];
            AddItemCell(i, cell);
        }
    }

    /// <summary>
    /// Returns null for positions outside the equipment range, which makes SetItemCellData ignore
    /// them.
    /// </summary>
    public ItemCellBase? GetCell(ushort _Pos) => SItemUnitClient.IsItemInEquip(_Pos) ? GetItemCellDirect(_Pos) : null;

    public void SetItemCellData(ushort cellPos, SItemUnitClient? itemData)
    {
        if (!GetCell(cellPos).Lives(out var cell)) return;
        cell.SetData(itemData);
        cell.UpdateCell();
    }

    public void SetModel(int iModelID, int[] equipVisual, int profession)
    {
        if (playerModel != null) Destroy(playerModel);
        playerModel = null;
    }
}
