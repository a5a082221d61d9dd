/*
 * Describes one item for sale. SDKCallback.ReadGoods builds it from a platform reply through the
 * constructor and chained setters, and the push info is added just before payment.
 */
namespace TvSdk;

/// <summary>An item sold by the account platform.</summary>
public class Goods(string goodsName, int goodsNumber, string goodsId, string goodsRegisterId, double goodsPrice)
{
    public string goodsName = goodsName;
    public int goodsNumber = goodsNumber;
    public string goodsId = goodsId;
    public string goodsRegisterId = goodsRegisterId;
    /// <summary>
    /// Holds double.MaxValue if the platform sent a price that is not a number.
    /// </summary>
    public double goodsPrice = goodsPrice;
    public string goodsIcon = "", goodsDescribe = "", pushInfo = "";
    public int type;

    public string getGoodsName() => goodsName;
    public int getGoodsNumber() => goodsNumber;
    public string getGoodsId() => goodsId;
    public string getGoodsRegisterId() => goodsRegisterId;
    public double getGoodsPrice() => goodsPrice;
    public string getGoodsIcon() => goodsIcon;
    /// <summary>
    /// Falls back to the name, but the goodsDescribe field itself stays empty.
    /// </summary>
    public string getGoodsDescribe() => goodsDescribe.Length == 0 ? goodsName : goodsDescribe;
    public string getPushInfo() => pushInfo;
    public int getType() => type;

    public Goods setGoodsIcon(string value) => With(() => goodsIcon = value);
    public Goods setGoodsDescribe(string value) => With(() => goodsDescribe = value);
    public Goods setPushInfo(string value) => With(() => pushInfo = value);
    public Goods setType(int value) => With(() => type = value);

    /// <summary>
    /// Changes this same object and returns it, so setters can be chained without copies.
    /// </summary>
    Goods With(Action set)
    {
        set();
        return this;
    }
}
