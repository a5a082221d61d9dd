/*
 * Turns the platform's item list into Goods objects and starts purchases from it. Route passes
 * list replies to GetGoodsListCallBack, which refills GoodsDataManager and then hands the list to
 * the scripts. PayKR later finds an item in that list and sends it to the platform with the
 * player's balance and VIP level. The payment reply is only logged.
 */
using System.Text.Json.Nodes;
using Engine;
using TvSdk;
using static GlobalDefine;

// The platform's shop and payments. The server delivers what was bought.
public partial class SDKCallback
{
    const int UnknownGoodsText = 6824;

    void GetGoodsListCallBack(int code, string message, JsonObject result)
    {
        Log.Info(Masked(result.ToJsonString()));
        Game.replaceOrder();
        // Cleared before the code is checked, so a failed reply also leaves the list empty.
        GoodsDataManager.InitGoodsData();
        if (code == ResultCode.GOODS_FAILED)
        {
            Game.showToast(message);
            return;
        }
        if (result["data"] is not JsonArray entries) return;
        try
        {
            // Items are added one by one. If the third entry is invalid, the first two stay in the
            // list, but the scripts are not called.
            foreach (var entry in entries) GoodsDataManager.AddGoodsData(ReadGoods(entry));
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException)
        {
            Log.Error(e.ToString());
            return;
        }
        GoodsDataManager.SetLuaGoodsData();
    }

    static Goods ReadGoods(JsonNode? entry)
    {
        // Throws if the entry is not an object, or if the key is missing or null.
        // GetGoodsListCallBack catches this.
        JsonNode Value(string key) => (entry as JsonObject)?[key] ?? throw new FormatException($"An item for sale has no {key}");
        string Text(string key) => Value(key).GetValue<string>();
        // Replace an invalid price with one so high that nobody can pay it.
        var price = Value("goods_price") is JsonValue value && value.TryGetValue(out double number) ? number : double.MaxValue;
        // ToString accepts the ID as a number or a text: 1001 and "1001" both give "1001". The
        // other texts must be JSON strings, or GetValue throws.
        return new Goods(Text("goods_name"), Value("goods_number").GetValue<int>(), Value("goods_id").ToString(), Text("goods_register_id"), price)
            .setGoodsIcon(Text("goods_icon")).setType(Value("type").GetValue<int>()).setGoodsDescribe(Text("goods_describe"));
    }

    /// <summary>Buys an item from the list.</summary>
    public void PayKR(string goodsId, string goodsName)
    {
        if (Buyer is not { } player) return;
        // The item is found by name, and its own ID is what Pay sends. The goodsId argument goes
        // only to the script.
        if (GoodsDataManager.GetGoodsByGoodsName(goodsName) is not { } goods)
        {
            MessageBoxLogic.OpenOKBox(UnknownGoodsText);
            return;
        }
        Scripts.Call("UIPCPayScan.SetPayInfo", goodsId, goodsName);
        // Must come before Pay, which reads the push info from the item.
        goods.setPushInfo(player.GetClientCICharIDForLua());
        Pay(goods, BalanceOf(player), VipLevelOf(player));
    }

    public void PayPointCard()
    {
        if (Buyer is { } player) Game.payPointCard(BalanceOf(player), VipLevelOf(player));
    }

    public void Pay(Goods goods, int balance, int vipLevel) => Game.pay(goods, balance, vipLevel);
    public void Pay(string goodsId, string pushInfo, int balance, int vipLevel) => Game.pay(goodsId, pushInfo, balance, vipLevel);

    public void PayWilful(string goodsId, double totalPrice, string pushInfo, int balance, int vipLevel) =>
        Game.payWilful(goodsId, totalPrice, pushInfo, balance, vipLevel);

    /// <summary>The player's data, or null while the character is not in the world.</summary>
    static ClientCI? Buyer => ObjManager.Instance.PlayerCha != null ? ClientCI.GetClientCI() : null;

    /// <summary>
    /// A value too large for int loses its high bits instead of throwing: 2147483648 becomes
    /// -2147483648.
    /// </summary>
    static int BalanceOf(ClientCI player) => unchecked((int)player.GetBigtAtb(CharBigAtb.ChgBigAtb_YuanBao));
    static int VipLevelOf(ClientCI player) => player.GetFlag(WlpFlag.VipLevel);

    static void PayCallback(int code, JsonObject result)
    {
        Log.Info(Masked(result.ToJsonString()));
        Log.Info(code == ResultCode.PAY_SUCCESS ? "支付成功回調" : "支付失敗或者取消回調");
    }
}
