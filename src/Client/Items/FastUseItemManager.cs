/*
 * Offers queued items one at a time in a small window, and uses or equips them on request.
 * ClientCI.UpdateFastUse opens the window while items wait; OnInitWindow then starts it, and
 * OnFrame calls UpdataUI, which keeps the current offer while ClientCI.IsWorthOffering holds and
 * otherwise takes the next ID from the player's queue. m_IsStarted gates that loop, which stands
 * still before the window is set up, during the question about binding and after Close. Items
 * still queued when a window closes get a new one once Instance is null.
 */
using System.Collections;
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>A small window that offers to use or equip an item that the player has just received.</summary>
public class FastUseItemManager : Component
{
    public class FastUseItemUIParam
    {
        public ItemCell? itemIconCell;
        public Label? title, btnName;
    }

    const int EquipFirst = 1004, EquipBetter = 1005, Use = 1006, Gain = 1007, BindsText = 5453, BindsTitle = 1000, TipStyle = 2;
    const float OutOfSight = 2000f, CloseAfter = 0.1f;

    static FastUseItemManager? m_Instance;

    /// <summary>The last item that was shown.</summary>
    public static ushort lastItemID;

    public FastUseItemUIParam fastUseItemUIParam = new();
    string m_CurBtnName = "", m_CurTitle = "";
    SItemUnitClient? m_CurItem;
    bool m_IsStarted, isClosing;

    static FastUseItemManager() => GameStatics.EndWithGame(static () => (m_Instance, lastItemID) = (null, 0));

    public static FastUseItemManager? Instance => m_Instance.Lives(out var window) ? window : null;
    static ClientCI? Player => ClientCI.GetClientCI();

    public override void OnWake() => m_Instance = this;

    public override void OnStart()
    {
        if (fastUseItemUIParam.itemIconCell != null) fastUseItemUIParam.itemIconCell.OnItemCellBeClicked = OnIemCellClick;
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public static void ShowUI(bool boShow)
    {
        // An open window is left alone, since UpdataUI takes new items from the queue by itself.
        if (!boShow) UIManager.CloseUI(UIInfo.FastUseItemUI);
        else if (Instance == null) UIManager.ShowUI(UIInfo.FastUseItemUI, OnInitWindow);
    }

    public static void OnInitWindow(bool success, object? param)
    {
        if (!success || !Instance.Lives(out var window)) return;
        window.m_IsStarted = true;
        window.Transform.LocalPosition = new Vector3(167f, -127f, window.Transform.LocalPosition.z);
        window.UpdataUI();
    }

    public override void OnFrame() => UpdataUI();

    /// <summary>Shows the next item in the queue if the current one has been dealt with.</summary>
    public void UpdataUI()
    {
        if (!m_IsStarted || Player is not { } player) return;
        if (m_CurItem is { } shown)
        {
            // Keep the offer, unless the item has been used or equipped from the bag.
            if (player.IsWorthOffering(shown.ID)) return;
            m_CurItem = null;
        }
        if (player.NeedFastUseItemList.Count == 0)
        {
            Close();
            return;
        }
        var item = player.GetItemByID(player.NeedFastUseItemList[0]);
        // The ID leaves the queue whether or not the item is shown. A rejected item leaves
        // m_CurItem null, so the next frame tries the one after it.
        if (ShowNextItem(item)) m_CurItem = item;
        player.NeedFastUseItemList.RemoveAt(0);
    }

    /// <returns>False if there is no reason to offer the item.</returns>
    public bool ShowNextItem(SItemUnitClient? curItem)
    {
        if (curItem == null) return false;
        if (SItemUnitClient.IsItemEquip(curItem.Type))
        {
            // If nothing is worn in the fitting slot, the title shows the item's whole CombatPower
            // as the gain.
            var gain = curItem.CombatPower;
            var worn = Player?.GetItemByPos(SItemUnitClient.GetFitEquipPos(curItem.ModelID));
            if (worn != null)
            {
                uint has = SItemUnitClient.CalcCombatPowerIgnoreExtData(worn), offers = SItemUnitClient.CalcCombatPowerIgnoreExtData(curItem);
                // Equal power is no gain. The check also keeps the unsigned subtraction below from
                // wrapping: 300 worn and 420 offered give 120.
                if (has >= offers) return false;
                gain = offers - has;
            }
            m_CurBtnName = Utils.GetDicByID(worn != null ? EquipBetter : EquipFirst);
            m_CurTitle = Utils.GetDicByID(Gain) + gain.ToString(CultureInfo.InvariantCulture);
        }
        else
        {
            // An IsFastUse above 1 is itself the ID of the button text. With a value of 1, or
            // without a row, the text is that of Use, 1006.
            m_CurBtnName = Utils.GetDicByID(TableManager.GetItemBaseByID((int)curItem.ModelID, 0) is { IsFastUse: > 1 } row ? row.IsFastUse : Use);
            m_CurTitle = SItemUnitClient.GetItemName((int)curItem.ModelID);
        }
        lastItemID = curItem.ID;
        RefreshUI(curItem, m_CurTitle, m_CurBtnName);
        return true;
    }

    public void RefreshUI(SItemUnitClient curItem, string title, string btnName)
    {
        if (fastUseItemUIParam.itemIconCell.Lives(out var cell))
        {
            cell.SetData(curItem);
            cell.UpdateCell();
        }
        fastUseItemUIParam.title.SetText(title);
        fastUseItemUIParam.btnName.SetText(btnName);
    }

    /// <summary>Called when the player's items have changed. The item on offer or the next one in the queue may be gone.</summary>
    public void RefreshUIOnItemChange()
    {
        // A valid offer is drawn again, because a change of the worn item also changes the gain in
        // the title.
        if (m_CurItem is { } shown && Player?.IsWorthOffering(shown.ID) == true)
        {
            ShowNextItem(shown);
            return;
        }
        // Drops IDs from the head of the queue until one still belongs to an item, and closes the
        // window if the queue runs out.
        while (Player is { NeedFastUseItemList: [var next, ..] queue } player)
        {
            if (player.GetItemByID(next) is { } item)
            {
                if (ShowNextItem(item)) m_CurItem = item;
                return;
            }
            queue.RemoveAt(0);
            (m_IsStarted, m_CurItem) = (true, null);
        }
        Close();
    }

    public void SetStarted(bool boStart) => m_IsStarted = boStart;
    public string GetBtnText() => m_CurBtnName;
    public void ResetTime() { }
    public void SetTotalDalayTime(float delay) { }

    static void Send(SItemUnitClient item, ItemOperateType operation, uint data)
    {
        var request = CG_Item_Operate_Req.Take();
        (request.WID, request.NOptType, request.NData1) = (item.ID, (uint)operation, data);
        request.SendPacket();
    }

    /// <summary>
    /// Compares the object and not just the ID: AddItem can put a new object under the same ID, and
    /// the old offer then no longer counts.
    /// </summary>
    SItemUnitClient? StillOffered => m_CurItem is { } item && Player?.GetItemByID(item.ID) == item ? item : null;

    public void OnSureBtnClicked()
    {
        if (StillOffered is { } item)
        {
            if (SItemUnitClient.IsItemCanUse(item.Type))
            {
                ItemTipsManager.HandleTipsUseItemPrepare(item);
            }
            else if (item.BindType == (byte)ItemBindType.EquipBind)
            {
                // Stops UpdataUI from swapping the offer while the question is open. Cancelling
                // sets the flag again with m_CurItem untouched, so the same offer continues.
                m_IsStarted = false;
                MessageBoxLogic.OpenOKCancelBox(BindsText, BindsTitle, () =>
                {
                    // The item may have been lost or replaced while the box was open, so it is
                    // looked up again before the request is sent.
                    if (Player?.GetItemByID(item.ID) == item) Send(item, ItemOperateType.EquipItem, 0);
                    if (this != null) Close();
                }, () => m_IsStarted = true);
                return;
            }
            else
            {
                Send(item, ItemOperateType.EquipItem, 0);
            }
        }
        // Reached after the use and direct equip branches, and also if the offer has lapsed. The
        // return above keeps the window open for the question.
        m_CurItem = null;
        Close();
    }

    /// <summary>Removes the item from the queue, including any further units of it.</summary>
    public void OnCloseBtnClicked()
    {
        if (m_CurItem is { } item) Player?.NeedFastUseItemList.RemoveAll(id => id == item.ID);
        Close();
    }

    public void OnTimeUp()
    {
        if (StillOffered is not { } item) return;
        if (SItemUnitClient.IsItemCanUse(item.Type)) Send(item, ItemOperateType.UseItem, 1);
        else if (SItemUnitClient.IsItemEquip(item.Type)) Send(item, ItemOperateType.EquipItem, 0);
    }

    public void OnIemCellClick(ItemCellBase itemCell)
    {
        if (itemCell != null && itemCell.itemData != null) ItemTipsCmpManager.ShowUI(itemCell.itemData, itemCell.Transform.Position, TipStyle, 0f);
    }

    void Close()
    {
        // The flag is cleared before the isClosing check, so a repeated call still halts UpdataUI
        // but starts no second closing task.
        m_IsStarted = false;
        if (isClosing) return;
        isClosing = true;
        StartTask(DelayCloseUI());
    }

    public IEnumerator DelayCloseUI()
    {
        // The window leaves the screen at once but is closed only 0.1 seconds later. Until then
        // Instance is still set, so UpdateFastUse opens no new window.
        Transform.LocalPosition = Transform.LocalPosition with { y = OutOfSight };
        yield return Wait.Seconds(CloseAfter);
        ShowUI(false);
    }
}
