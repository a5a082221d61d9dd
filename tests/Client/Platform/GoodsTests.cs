using System.Text.Json.Nodes;
using Engine;

public sealed class GoodsTests : IDisposable
{
    readonly VillageWorld world = new();
    readonly PhoneRecorder phone = new();

    public GoodsTests() => PhoneCalls.Recorder = phone;

    public void Dispose() => world.Dispose();

    static void Answer(string data) => SDKCallback.Instance().onResult(new JsonObject { ["state_code"] = 800, ["message"] = "", ["data"] = JsonNode.Parse(data) }.ToJsonString());

    static string Entry(string price, string id = "7") =>
        $$"""{"goods_name": "Pearls", "goods_number": 3, "goods_id": {{id}}, "goods_register_id": "r", "goods_price": {{price}}, "goods_icon": "", "type": 1, "goods_describe": ""}""";

    [Theory]
    [InlineData("2", 2.0)]
    [InlineData("2.5", 2.5)]
    [InlineData("4294967297", 4294967297.0)]
    [InlineData("\"2\"", double.MaxValue)]
    public void An_invalid_price_is_unaffordable(string price, double value)
    {
        Answer($"[{Entry(price)}]");
        var goods = Assert.Single(GoodsDataManager.GoodsDataList);
        Assert.Equal((value, "7", "Pearls"), (goods.getGoodsPrice(), goods.getGoodsId(), goods.getGoodsDescribe()));
    }

    [Theory]
    [InlineData("{}", 0, 0)]
    [InlineData("[{}]", 0, 1)]
    public void Valid_entries_of_a_damaged_list_are_kept(string data, int count, int errors)
    {
        Answer($"[{Entry("2")}]");
        Answer(data);
        Assert.Equal((count, errors), (GoodsDataManager.GoodsDataList.Count, world.Game.TakeErrors().Length));
    }

    [Fact]
    public void A_purchase_includes_the_id_of_the_character()
    {
        Answer($"[{Entry("2")}, {Entry("3", "8")}]");
        SDKCallback.Instance().PayKR("8", "Pearls");
        Assert.DoesNotContain(phone.Calls, static call => call.Contains(".pay("));
        world.Enter();
        SDKCallback.Instance().PayKR("8", "Pearls");
        Assert.Contains($"GameBridge.pay(7, {ClientCI.GetClientCI()!.nCharID}, 0, 0)", phone.Calls);
        SDKCallback.Instance().PayKR("9", "Stones");
        Assert.Single(phone.Calls, static call => call.Contains(".pay("));
    }
}
