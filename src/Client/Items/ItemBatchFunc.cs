/*
 * Lets the player pick a quantity of one item to buy, sell or use and hands it to a callback.
 * ShowItemBatchUI opens the window, and once it is there InitItemBatchUI loads the item, sets the
 * highest count for the chosen action and adds the parts that are needed to a table. The buttons,
 * the number pad and the setup all go through UpdateNumber, which keeps the label, curNum and the
 * total price in step. Confirming passes curNum to the callback and closes the window.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

public enum ItemBatchFuncType { Item_Buy = 0, Item_Sell = 1, Item_Use = 2, Item_FastBuy = 3 }

/// <summary>A dialog for choosing a quantity, which can also show the total price. The result is passed to a callback.</summary>
public class ItemBatchFunc : Component
{
    public delegate void BatchFuncDelegate(int num);

    public class ItemBatch_item
    {
        public SceneObject? root, itemcellContainer;
        public Label? itemName, itemNum;
        public EngineObject? itemcell_Template;
        public ItemCell? itemCell;
        public int holdingNum;
        public bool isUsing;
    }

    public class ItemBatch_number
    {
        public SceneObject? root;
        public Label? InputNum, lb_max;
        public int maxNum;
        public bool isUsing;
    }

    public class ItemBatch_price
    {
        public SceneObject? root;
        public Label? lb_text, lb_cost;
        public Sprite? sp_money;
        public int unitPrice;
        /// <summary>
        /// UpdateNumber leaves the total alone while this is false, as it is for batch use.
        /// </summary>
        public bool isUsing;
    }

    public class ItemBatch_func
    {
        public SceneObject? root;
        public Label? lb_okbtn, lb_cancelbtn;
    }

    const int MaxAtOnce = 20, Copper = 1, Digits = 4, Frame = 26, Below = 20;

    static ItemBatchFunc? m_Instance;

    public Label? m_title;
    public Sprite? m_background, m_background2;
    public TableLayout? m_uitable;
    public ItemBatch_item m_item = new();
    public ItemBatch_number m_number = new();
    public ItemBatch_price m_price = new();
    public ItemBatch_func m_func = new();
    public BatchFuncDelegate? funcDel;
    int curNum;

    public static ItemBatchFunc? Instance => m_Instance.Lives(out var window) ? window : null;

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        // If a newer window has already replaced this one, its reference must survive.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public override void OnFrame()
    {
        if (UIManager.IsAskedForNumber(UIInfo.ItemBatchFunc) && InputState.KeyPressed(Keys.Enter)) onOkBtn();
    }

    /// <summary>
    /// Does nothing while a window is open. The last three arguments of the setup are 0 here
    /// because just Item_FastBuy reads them, so a caller that needs them has to call
    /// InitItemBatchUI itself.
    /// </summary>
    public static void ShowItemBatchUI(ItemBatchFuncType funcType, BatchFuncDelegate? del, object? param, int price)
    {
        if (Instance != null) return;
        UIManager.ShowUI(UIInfo.ItemBatchFunc, (success, _) =>
        {
            if (success && Instance.Lives(out var window)) window.InitItemBatchUI(funcType, del, param, price, 0, 0, 0);
        });
    }

    public void InitItemBatchUI(ItemBatchFuncType funcType, BatchFuncDelegate? del, object? param, int price, int moneyType, int totalCostNum, int maxCanByeNum)
    {
        m_item.isUsing = m_number.isUsing = m_price.isUsing = false;
        funcDel = del;
        if (param is not SItemUnitClient item || TableManager.GetItemBaseByID((int)item.ModelID, 0) is not { } row)
        {
            Log.Error("Cannot open the quantity dialog without an item.");
            return;
        }
        // The item has to be loaded first: selling takes its limit from holdingNum, and quick
        // buying subtracts holdingNum from the number needed.
        Load_Item(item, row, hideNum: funcType == ItemBatchFuncType.Item_FastBuy);
        switch (funcType)
        {
            case ItemBatchFuncType.Item_Buy:
                // Items that do not stack may be bought 20 at a time, others up to one full stack.
                Fill("道具購買", row.StackNum == 1 ? MaxAtOnce : row.StackNum, "購買");
                Load_Price(Copper, price, "合計花費:");
                UpdateNumber(0);
                break;
            case ItemBatchFuncType.Item_Sell:
                Fill("道具出售", m_item.holdingNum, "出售");
                // The price argument is ignored for a sale; currency and unit price come from the
                // item's table row.
                Load_Price(row.SellCurrencyType, row.SellValue, "合計獲得:");
                UpdateNumber(0);
                break;
            case ItemBatchFuncType.Item_Use:
                Fill("批量使用", Math.Min((int)item.Num, MaxAtOnce), "使用");
                // Adding the maximum to a label that shows at least 1 overshoots, and the clamp
                // brings it back. With 7 units and a label of 1, 8 becomes 7.
                UpdateNumber(m_number.maxNum);
                break;
            case ItemBatchFuncType.Item_FastBuy:
                Fill("道具購買", Math.Max(1, maxCanByeNum), "購買");
                Load_Price(moneyType, price, "合計花費:");
                UpdateNumber(GetItemLackNum(totalCostNum) - curNum);
                break;
        }
        m_func.lb_cancelbtn.SetText(Captions.Of("取消"));
        // Runs last because it measures the parts that were added to the table.
        AdjustBgSize();
    }

    void Fill(string title, int max, string ok)
    {
        m_title.SetText(Captions.Of(title));
        m_func.lb_okbtn.SetText(Captions.Of(ok));
        m_number.lb_max.SetText(Captions.Of("最大"));
        (m_number.maxNum, m_number.isUsing) = (max, true);
        Add(m_number.root);
    }

    void Load_Item(SItemUnitClient item, Tab_ItemBase row, bool hideNum)
    {
        m_item.isUsing = true;
        // If the dialog is already open, it still contains the previous item.
        if (m_item.itemCell != null) Destroy(m_item.itemCell.Object);
        if (m_item.itemcell_Template != null)
            m_item.itemCell = ItemCell.CreateCell(m_item.itemcell_Template, ItemCell.ItemCellType.CellType_ItemCell_IgnoreClick, -1, m_item.itemcellContainer);
        if (m_item.itemCell != null && SItemUnitClient.GetSItemDataByModelID(item.ModelID) is { } shown)
        {
            shown.BindType = item.BindType;
            m_item.itemCell.SetData(shown);
            m_item.itemCell.UpdateCell();
        }
        m_item.itemName.SetText(row.Name);
        m_item.holdingNum = ClientCI.GetClientCI()?.GetItemNum((int)item.ModelID, item.BindType) ?? 0;
        m_item.itemNum.SetText(Captions.Of("擁有數量:") + m_item.holdingNum.ToString(CultureInfo.InvariantCulture));
        m_item.itemNum.SetShown(!hideNum);
        Add(m_item.root);
    }

    void Load_Price(int moneyType, int unitPrice, string caption)
    {
        (m_price.isUsing, m_price.unitPrice) = (true, unitPrice);
        m_price.lb_text.SetText(Captions.Of(caption));
        m_price.lb_cost.SetText(unitPrice.ToString(CultureInfo.InvariantCulture));
        if (m_price.sp_money != null) m_price.sp_money.SpriteName = GetMoneySpriteName(moneyType);
        Add(m_price.root);
    }

    void Add(SceneObject? part)
    {
        if (m_uitable == null || part == null) return;
        part.Active = true;
        part.Transform.SetParent(m_uitable.Transform, false);
        (part.Transform.LocalScale, part.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        m_uitable.Reposition();
    }

    /// <summary>
    /// Adds to the number on the label rather than to curNum, so that digits typed on the number
    /// pad count. Text that is no integer gives 1, whatever the change. The sum is a long because
    /// int could overflow for large input, and the result is kept from 1 to maxNum: with a maximum
    /// of 20, 18 plus 5 gives 20. A maximum below 1 still gives 1.
    /// </summary>
    public void UpdateNumber(int changeNum)
    {
        if (m_number.InputNum == null) return;
        var count = int.TryParse(m_number.InputNum.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var read) ? (long)read + changeNum : 1;
        curNum = (int)Math.Max(1, Math.Min(count, m_number.maxNum));
        m_number.InputNum.SetText(curNum.ToString(CultureInfo.InvariantCulture));
        if (m_price.isUsing) UpdatePrice(curNum);
    }

    /// <summary>
    /// The product is a long, since 3000000 times 1000 exceeds the range of int.
    /// </summary>
    public void UpdatePrice(int num) => m_price.lb_cost.SetText(((long)m_price.unitPrice * num).ToString(CultureInfo.InvariantCulture));

    /// <summary>Returns how many more items the player needs to reach the given number.</summary>
    public int GetItemLackNum(int totalCostNum) => totalCostNum < 1 || !m_item.isUsing ? 0 : Math.Max(0, totalCostNum - m_item.holdingNum);
    public static string GetMoneySpriteName(int currencyTypeID) => TableManager.GetSpecialShopCoinByID(currencyTypeID, 0)?.Icon ?? "";

    public void OnClickInput()
    {
        if (m_number.InputNum.Lives(out var label)) NumPadManager.ShowNumPad(label, NumPadHandler, Digits, new Vector2(label.Width, label.Height), 0);
    }

    /// <summary>
    /// A change of 0 rereads the label, which was given to the number pad, and clamps what it
    /// shows.
    /// </summary>
    public void NumPadHandler() => UpdateNumber(0);
    public void onNumAddBtn() => UpdateNumber(1);
    public void onNumMinusBtn() => UpdateNumber(-1);
    /// <summary>
    /// The difference brings the label to the maximum: from 5 of 20 it adds 15.
    /// </summary>
    public void onNumMaxBtn() => UpdateNumber(m_number.maxNum - curNum);
    public void onCancelBtn() => UIManager.CloseUI(UIInfo.ItemBatchFunc);

    public void onOkBtn()
    {
        funcDel?.Invoke(curNum);
        onCancelBtn();
    }

    /// <summary>
    /// The height starts with the gap between title and table and grows by each child; the width is
    /// that of the widest part. With a gap of 40 and children of 50, 40 and 40, the inner
    /// background is 170 + 20 = 190 high and the outer one 190 + 26 = 216.
    /// </summary>
    void AdjustBgSize()
    {
        if (m_title == null || m_uitable == null || m_background == null || m_background2 == null) return;
        float width = m_title.Width, height = m_title.Transform.LocalPosition.y - m_uitable.Transform.LocalPosition.y;
        for (var i = 0; i < m_uitable.Transform.ChildCount; i++)
        {
            var size = Widget.BoundsOf(m_uitable.Transform.Child(i)).Size;
            (width, height) = (MathF.Max(width, size.x), height + size.y);
        }
        (m_background.Width, m_background.Height) = ((int)width, (int)height + Below);
        (m_background2.Width, m_background2.Height) = (m_background.Width + Frame, m_background.Height + Frame);
    }
}
