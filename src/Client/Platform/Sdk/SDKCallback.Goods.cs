using System.Text.Json.Nodes;

// Stand-in: nothing is for sale yet, so the list of goods is not kept, and of payments only the log tells.
public partial class SDKCallback
{
    void PayCallback(int code) { }
    void GetGoodsListCallBack(int code, string message, JsonObject result) { }
}
