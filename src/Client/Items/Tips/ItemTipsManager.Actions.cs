/*
 * Turns a tap in the tooltip into a request to the server, after checks on the client. The
 * handlers look at the item, its table row and sometimes the player, and most end in Send, which
 * packs the item's ID, an operation and one number. Nothing here changes the item itself. Where a
 * dialog or a count window stands between the tap and the request, the callback calls IsSameItem
 * before it sends. Preparation, mission items, jumps to other windows and consignment are handed
 * to the scripts instead.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using static GlobalDefine;

// Using, equipping, selling and storing items. The server performs these actions and then sends the changes.
public partial class ItemTipsManager
{
    /// <summary>
    /// The values are item model IDs, so HandleTipsUseItem can cast ModelID to this type and switch
    /// on it.
    /// </summary>
    public enum DrinkType { DrinkHP = 5, DrinkMP = 6, TreasureMap = 2140, TreasureMapPlus = 2630, QiLing = 4226, TongMissionItem = 5829 }

    const int BindsText = 5453, BindsTitle = 1000, WrongProfession = 14333, NotStorable = 5728, AlreadyFull = 5384, OnCooldown = 5385;
    /// <summary>
    /// These numbers are of different kinds: the LevelTooLow ones are notice texts, AuctionLevel is
    /// a row ID in the game define table, and SpiritsFrom and DefaultAuctionLevel are player
    /// levels.
    /// </summary>
    const int LevelTooLowForSpirits = 159, SpiritsFrom = 55, LevelTooLowToSell = 6565, AuctionLevel = 472, DefaultAuctionLevel = 40;

    /// <summary>
    /// The meaning of data depends on the operation: a count for using and selling, a page index
    /// for storing, and 0 where nothing is needed. The tooltip stays open, so callers can send
    /// several requests in a row.
    /// </summary>
    static void Send(SItemUnitClient item, ItemOperateType operation, int data)
    {
        var request = CG_Item_Operate_Req.Take();
        request.WID = item.ID;
        request.NOptType = (uint)operation;
        request.NData1 = (uint)data;
        request.SendPacket();
    }

    static void SendAndClose(SItemUnitClient item, ItemOperateType operation, int data = 0)
    {
        Send(item, operation, data);
        CloseUI();
    }

    /// <summary>Returns false if the item's ID now belongs to a different item. This can happen while a dialog is open.</summary>
    static bool IsSameItem(SItemUnitClient item) => ClientCI.GetClientCI()?.GetItemByID(item.ID) is not { } now || now == item;

    /// <summary>Uses the item whose tooltip is open.</summary>
    public static void UseItem(SceneObject go)
    {
        if (Instance != null) HandleTipsUseItemPrepare(Instance.m_ItemData);
    }

    /// <summary>Uses an item. Some items are first prepared by the scripts.</summary>
    public static void HandleTipsUseItemPrepare(SItemUnitClient? itemData)
    {
        // An item without a table row is ignored and the tooltip stays open.
        if (itemData == null || TableManager.GetItemBaseByID((int)itemData.ModelID, 0) is not { } row) return;
        // Once the script has been called, this method does not go on to HandleTipsUseItem, so
        // finishing the use is left to the script.
        if (row.HasParpare == 1) Scripts.CallModule("ItemUsePrepareManager", "OnPrepareUse", itemData.ModelID, itemData);
        else HandleTipsUseItem(itemData);
    }

    public static void HandleTipsUseItem(SItemUnitClient? itemData)
    {
        if (itemData == null)
        {
            CloseUI();
            return;
        }
        if (TableManager.GetItemBaseByID((int)itemData.ModelID, 0) is not { } row || !SItemUnitClient.IsItemCanUse(itemData.Type)) return;
        // Model IDs without a case leave the switch and reach the general handling below.
        switch ((DrinkType)itemData.ModelID)
        {
            // The condition makes this case match just the potions that are refused. A potion that
            // may be drunk matches no case and goes on to the count check below.
            case DrinkType.DrinkHP or DrinkType.DrinkMP when !IsCanUseDrink((int)itemData.ModelID):
                CloseUI();
                return;
            // A map is used one at a time, without the count window, even if the player holds
            // several.
            case DrinkType.TreasureMap or DrinkType.TreasureMapPlus:
                SendAndClose(itemData, ItemOperateType.UseItem, 1);
                return;
            case DrinkType.TongMissionItem:
                Scripts.CallModule("MissionManager", "TryUseTongMissionItem", itemData.ID);
                CloseUI();
                return;
        }
        // The comparison is negated so that a missing player, which gives null, also counts as
        // "not more than one". With 1 item the request goes out at once; with 5 the count window
        // opens, unless the row forbids batch use.
        if (row.CanNotBatchUse || !(ClientCI.GetClientCI()?.GetItemNum((int)itemData.ModelID) > 1))
        {
            SendAndClose(itemData, ItemOperateType.UseItem, 1);
            return;
        }
        // The callback runs when the player confirms the count, after this method has closed the
        // tooltip. It works on the captured itemData and so does not depend on what the tooltip
        // shows by then.
        ItemBatchFunc.ShowItemBatchUI(ItemBatchFuncType.Item_Use, count =>
        {
            if (IsSameItem(itemData)) Send(itemData, ItemOperateType.UseItem, count);
        }, itemData, 0);
        CloseUI();
    }

    /// <summary>Whether the player needs a potion and it is not on cooldown. If not, the player is shown the reason.</summary>
    static bool IsCanUseDrink(int nModelID)
    {
        if (ObjManager.Instance.PlayerCha == null || ClientCI.GetClientCI() is not { } player || TableManager.GetItemBaseByID(nModelID, 0) is not { } row) return false;
        // Any ID other than DrinkHP is treated as a mana potion, so call this with the two potion
        // IDs only.
        var (current, max) = nModelID == (int)DrinkType.DrinkHP ? (CharAtb.ChgAtb_HP, CharAtb.ChgAtb_MaxHP) : (CharAtb.ChgAtb_MP, CharAtb.ChgAtb_MaxMP);
        // Full health or mana is tested first, so a player who is full and also on cooldown sees
        // the AlreadyFull notice.
        int? reason = player.GetAtb(current) == player.GetAtb(max) ? AlreadyFull : player.GetItemCD(row.CdType) > 0f ? OnCooldown : null;
        if (reason is { } text) CentreNoticeLogic.AddNotice(text, row.Name);
        return reason is null;
    }

    public static void HandleTipsEquip(SItemUnitClient? itemData)
    {
        if (itemData == null) return;
        // Items that bind when equipped need the player's consent first; others are sent straight
        // away.
        if (itemData.BindType != (byte)ItemBindType.EquipBind)
        {
            SendAndClose(itemData, ItemOperateType.EquipItem);
            return;
        }
        MessageBoxLogic.OpenOKCancelBox(BindsText, BindsTitle, () =>
        {
            // The bag may have changed while the box was open, so the request is dropped if
            // another item now has this ID.
            if (!IsSameItem(itemData)) return;
            if (TableManager.GetItemBaseByID((int)itemData.ModelID, 0) is { RoleLimit: not 0 and var limit }
                && limit != GlobalFunction.GetProfessionTypeByProfessionID(ClientCI.GetClientCI()?.GetAtb(CharAtb.ChgAtb_Profesion) ?? 0))
                CentreNoticeLogic.AddNotice(WrongProfession);
            SendAndClose(itemData, ItemOperateType.EquipItem);
        });
    }

    public static void HandleTipsUnEquip(SItemUnitClient? itemData)
    {
        // A worn item needs no further data, hence the 0. The tooltip closes even when there is no
        // item.
        if (itemData != null) Send(itemData, ItemOperateType.UnEquipItem, 0);
        CloseUI();
    }

    public static void HandleTipsMoveItemToWareHouse(SItemUnitClient? itemData)
    {
        // Storing needs a live warehouse window, because the request carries the page that is open
        // in it.
        if (itemData == null || !WareHouseCellGridManager.Instance.Lives(out var wareHouse))
        {
            CloseUI();
            return;
        }
        // An item that is already stored, or has no table row, is left alone with the tooltip
        // still open.
        if (SItemUnitClient.IsItemInWareHouse(itemData.Pos) || TableManager.GetItemBaseByID((int)itemData.ModelID, 0) is not { } row) return;
        if (row.IsCanStore) SendAndClose(itemData, ItemOperateType.MoveItemToWareHouse, wareHouse.GetCurCenterPageLogicPageIndex());
        else CentreNoticeLogic.AddNotice(NotStorable);
    }

    public static void HandleTipsMoveItemToBag(SItemUnitClient? itemData)
    {
        // An item that is already in the bag sends nothing and leaves the tooltip open.
        if (itemData == null) CloseUI();
        else if (!SItemUnitClient.IsItemInBag(itemData.Pos)) SendAndClose(itemData, ItemOperateType.MoeItemToBag);
    }

    public void OnTipsSellBtnClick(SceneObject go)
    {
        if (m_ItemData != null) ItemBatchFunc.ShowItemBatchUI(ItemBatchFuncType.Item_Sell, SellThisItemType, m_ItemData, 0);
        CloseUI();
    }

    /// <summary>Sells items from this stack first, then from others of the same kind.</summary>
    public void SellThisItemType(int num)
    {
        if (m_ItemData is not { } item || !IsSameItem(item)) return;
        // The shown stack gives what it can and the rest comes from other stacks. Selling 7 from a
        // stack of 5 sends 5 here and leaves 2; a second stack of 3 then sends 2, left becomes -1
        // and the loop ends.
        SendSellOneItemCell(item, Math.Min(num, item.Num));
        var left = num - item.Num;
        if (left <= 0 || ClientCI.GetClientCI() is not { } player) return;
        foreach (var other in player.ItemList.Values)
        {
            if (left <= 0) return;
            // The bind type must match too, so choosing an unbound item does not sell bound ones,
            // or the reverse. Stacks outside the bag are skipped.
            if (other.ID == item.ID || other.ModelID != item.ModelID || other.BindType != item.BindType || !SItemUnitClient.IsItemInBag(other.Pos)) continue;
            SendSellOneItemCell(other, Math.Min(left, other.Num));
            left -= other.Num;
        }
    }

    public void SendSellOneItemCell(SItemUnitClient itemData, int sellNum) => Send(itemData, ItemOperateType.SellItem, sellNum);

    /// <summary>Opens the window in which the item is needed.</summary>
    public static void HandleTipsUseItemJump(SItemUnitClient? itemData)
    {
        // For these two model IDs the current window is not put on the stack, so PushCurrentUI
        // gives them nothing to return to. The same holds for QiLing, which has its own branch.
        const int firstWithoutReturn = 11, secondWithoutReturn = 12;
        CloseUI();
        if (itemData == null) return;
        if (itemData.ModelID == (uint)DrinkType.QiLing)
        {
            if (ClientCI.GetClientCI() is not { } player) return;
            // Level 54 is refused with a notice and level 55 passes.
            if (player.GetAtb(CharAtb.ChgAtb_Level) < SpiritsFrom)
            {
                CentreNoticeLogic.AddNotice(LevelTooLowForSpirits);
                return;
            }
        }
        else if (itemData.ModelID is not (firstWithoutReturn or secondWithoutReturn))
        {
            PushCurrentUI(false);
        }
        Scripts.RaiseUIEvent("ItemTipsButtonLogic", "UseJump", (int)itemData.ModelID);
    }

    public void OnTipsConsignmentBtnClick(SceneObject go)
    {
        if (m_ItemData is not { } item || !SItemUnitClient.IsItemCanConsignment(item) || ClientCI.GetClientCI() is not { } player)
        {
            CloseUI();
            return;
        }
        // A missing row or text that is not a number makes TryParse fail, and the default level of
        // 40 applies.
        var needed = int.TryParse(TableManager.GetGameDefineByID(AuctionLevel, 0)?.DATA, NumberStyles.Integer, CultureInfo.InvariantCulture, out var level)
            ? level : DefaultAuctionLevel;
        // A player exactly at the needed level may go on. Below it the notice names that level and
        // the tooltip stays open.
        if (player.GetAtb(CharAtb.ChgAtb_Level) < needed)
        {
            CentreNoticeLogic.AddNotice(LevelTooLowToSell, needed);
            return;
        }
        ItemTipsCmpManager.CloseUI();
        Scripts.RaiseUIEvent("UIRewardShop", "ShowWaShi", item);
    }
}
