using TvSdk;

/// <summary>The items sold by the account platform.</summary>
public static class GoodsDataManager
{
    /// <summary>The items in the order sent by the platform. Each reply replaces the whole list.</summary>
    public static readonly List<Goods> GoodsDataList = [];

    static GoodsDataManager() => GameStatics.EndWithGame(InitGoodsData);

    public static void InitGoodsData() => GoodsDataList.Clear();

    public static void AddGoodsData(Goods? goods)
    {
        if (goods is not null) GoodsDataList.Add(goods);
    }

    public static Goods? GetGoodsByGoodsName(string goodsName) => GoodsDataList.Find(goods => goods.goodsName == goodsName);
    public static void SetLuaGoodsData() => Scripts.Call("GoodsDataLuaManager.InitGoodsData", GoodsDataList);
}
