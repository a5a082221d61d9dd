/*
 * Lets the player choose how many units to buy or sell and sends the request. SetInfo resets the
 * row with Init, loads the price and IDs for one item and shows a first count of 1. The plus,
 * minus and maximum buttons and the number pad change the count through SetCount, which also
 * updates the total and the two buttons. On_OKButton_Click sends the stored IDs and count; no
 * items or money change here.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>A row for buying an item from a shop, or selling one from the bag, in a chosen quantity.</summary>
public class MyShopItem : Component
{
    const int PadGap = 20;

    public int m_nItemID = -1, m_nNums = 1, m_nShopID = -1, m_itemPrice;
    public ShopType m_ShopType;
    public ushort m_sellItemWID;
    public Label? m_LNums, m_LTips, m_LPrice, m_btnName;
    public Sprite? m_SIcon, m_BackGround;
    public Button? m_BDel, m_BAdd;
    public int SELFSHOP_NUMS_MAX = 99;
    /// <summary>
    /// The item object found under the ID when the row was filled, kept to recognise it when the
    /// sale is confirmed.
    /// </summary>
    SItemUnitClient? sold;

    public static MyShopItem? Instance { get; private set; }

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    /// <summary>
    /// ShopType.None matches neither case of On_OKButton_Click, so a row that has just been reset
    /// sends nothing.
    /// </summary>
    public void Init()
    {
        (m_nItemID, m_nNums, m_nShopID, m_itemPrice) = (-1, 1, -1, 0);
        (m_ShopType, m_sellItemWID, sold) = (ShopType.None, 0, null);
        m_LNums.SetText("1");
        m_LPrice.SetText("0");
        m_LTips.SetText("");
        if (m_SIcon != null) m_SIcon.SpriteName = "";
        Enable(m_BDel, false);
        Enable(m_BAdd, true);
    }

    /// <summary>
    /// nID is an item ID for a sale, but the ID of a shop row for a purchase. An unknown ID, a
    /// negative sale value or another type leaves the row as Init has reset it.
    /// </summary>
    public void SetInfo(int nID, ShopType shopType, int maxSellNum, ushort sellItemID)
    {
        Init();
        switch (shopType)
        {
            case ShopType.SellItem when TableManager.GetItemBaseByID(nID, 0) is { SellValue: >= 0 } row:
                (m_nItemID, m_itemPrice, SELFSHOP_NUMS_MAX, m_sellItemWID) = (nID, row.SellValue, maxSellNum, sellItemID);
                sold = ClientCI.GetClientCI()?.GetItemByID(sellItemID);
                m_btnName.SetText(Captions.Of("出售"));
                break;
            case ShopType.BuyItem when TableManager.GetItemShopByID(nID, 0) is { } offer:
                (m_nItemID, m_itemPrice, m_nShopID) = (offer.Item, offer.Money, nID);
                break;
            default: return;
        }
        m_ShopType = shopType;
        if (TableManager.GetItemBaseByID(m_nItemID, 0) is null) return;
        if (m_SIcon != null) UtilsForLua.SetSpriteNameByItemID(m_SIcon, m_nItemID);
        m_LTips.SetText(SItemUnitClient.GetItemTipsText(m_nItemID));
        SetCount(m_nNums);
    }

    /// <summary>
    /// Does not clamp, so callers have to pass a count within the limit. The total is a long
    /// because price times count can exceed int.
    /// </summary>
    void SetCount(int count)
    {
        m_nNums = count;
        m_LNums.SetText(count.ToString(CultureInfo.InvariantCulture));
        m_LPrice.SetText(((long)m_itemPrice * count).ToString(CultureInfo.InvariantCulture));
        Enable(m_BDel, count > 1);
        Enable(m_BAdd, count < SELFSHOP_NUMS_MAX);
    }

    public void On_DelButton_Click() => SetCount(Math.Max(m_nNums - 1, 1));
    public void On_AddButton_Click() => SetCount(Math.Min(m_nNums + 1, SELFSHOP_NUMS_MAX));
    public void On_MaxButton_Click() => SetCount(SELFSHOP_NUMS_MAX);
    public void On_CancelButton_Click() { }

    /// <summary>
    /// A limit of 99 allows 2 digits, one of 250 allows 3.
    /// </summary>
    int MaxDigits => SELFSHOP_NUMS_MAX.ToString(CultureInfo.InvariantCulture).Length;
    Vector2 GetMyShopItemSize() => m_BackGround != null ? new Vector2(m_BackGround.Width, m_BackGround.Height) : Vector2.Zero;

    public void On_NumButton_Click()
    {
        if (m_LNums != null) NumPadManager.ShowNumPad(m_LNums, CheckAndSetNumPadResult, MaxDigits, GetMyShopItemSize(), PadGap);
    }

    /// <summary>
    /// Text longer than the limit's digits becomes the limit without being parsed; other numbers
    /// are clamped, and text that is no integer gives 1. With a limit of 50, "120" and "75" give
    /// 50, while "0" and an empty label give 1.
    /// </summary>
    public void CheckAndSetNumPadResult()
    {
        var typed = m_LNums != null ? m_LNums.Text : "";
        SetCount(typed.Length > MaxDigits ? SELFSHOP_NUMS_MAX
            : int.TryParse(typed, NumberStyles.Integer, CultureInfo.InvariantCulture, out var count) ? Math.Min(Math.Max(count, 1), SELFSHOP_NUMS_MAX) : 1);
    }

    public void On_OKButton_Click()
    {
        if (m_ShopType == ShopType.SellItem && m_sellItemWID != 0)
        {
            // Sell nothing if the ID now belongs to a different item.
            if (ClientCI.GetClientCI()?.GetItemByID(m_sellItemWID) is { } now && now != sold) return;
            var sale = CG_Item_Operate_Req.Take();
            (sale.WID, sale.NOptType, sale.NData1) = (m_sellItemWID, (uint)ItemOperateType.SellItem, (uint)m_nNums);
            sale.SendPacket();
        }
        else if (m_ShopType == ShopType.BuyItem && m_nShopID >= 1)
        {
            var purchase = CG_ItemShop_bug.Take();
            (purchase.NShopID, purchase.NItemID, purchase.NNums) = (m_nShopID, m_nItemID, m_nNums);
            purchase.SendPacket();
        }
    }

    static void Enable(Button? button, bool isEnabled)
    {
        if (button == null) return;
        button.Enabled = isEnabled;
        button.SetState(isEnabled ? ButtonState.Normal : ButtonState.Disabled, true);
    }
}
