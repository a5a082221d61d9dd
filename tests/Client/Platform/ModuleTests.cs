using System.Text.Json.Nodes;
using com.trvn.porndetect;
using Engine;
using tvKRSDK;

/// <summary>Tests for the phone's share modules and the image moderation service.</summary>
public sealed class ModuleTests : IDisposable
{
    readonly GameFixture world = new();
    readonly PhoneRecorder phone = new();

    public ModuleTests() => PhoneCalls.Recorder = phone;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Sharing_requires_a_registered_module()
    {
        KRSDKLibs.InitSDKLibs();
        Assert.Empty(phone.Calls);
        KRSDKLibs.WeChatShare("a.jpg", 1, "text", null, 1, "", "");
        Assert.Empty(phone.Calls);
        Assert.True(SDKLibsManager.Instance.RegisterSDK(eSDKID.WeChat));
        Assert.True(SDKLibsManager.Instance.RequestToNativeSDK(eSDKID.WeChat, eRequestID.Share));
        Assert.Equal("""
            OrvaneBridge.RecvRequestFromOrvane({"wechatShareScene":0,"wechatShareContentType":0,"wechatShareUserID":"","wechatShareTitle":"","wechatShareDes":"","wechatShareUrl":"","wechatShareIconPath":"","__TV_KR_SDK_ID_KEY":10000,"__TV_KR_REQUEST_ID_KEY":300})
            """, phone.Calls[0]);
        Assert.False(SDKLibsManager.Instance.RegisterSDK(eSDKID.WeChat));
        Assert.Equal("SDK with id : WeChat has existed!", Assert.Single(world.TakeErrors()));
    }

    [Theory]
    [InlineData(300, -3, -3)]
    [InlineData(300, 0, 0)]
    [InlineData(200, -3, null)]
    public void Only_responses_to_a_share_are_passed_on(int request, int code, int? heard)
    {
        SDKLibsManager.Instance.RegisterSDK(eSDKID.WeChat);
        int? told = null;
        SDKLibsManager.Instance.GetSDK<WeChatSDK>(eSDKID.WeChat)!.resultAction = result => told = result;
        foreach (var nonsense in (string[])["", "{", "[]", "{}", """{"__TV_KR_SDK_ID_KEY":3}"""]) KRSDKLibs.RecvResult(nonsense);
        KRSDKLibs.RecvResult(new JsonObject
        {
            [SDKLibsManager.SDK_ID_KEY] = 10000, [SDKLibsManager.REQUEST_ID_KEY] = request, [SDKLibsManager.ERROR_CODE_ID_KEY] = code, [SDKLibsManager.ERROR_STRING_ID_KEY] = "x",
        }.ToJsonString());
        Assert.Equal(heard, told);
    }

    [Theory]
    [InlineData(1, 0.0, 0.0, 0.0, true)]
    [InlineData(0, 0.65, 0.1, 0.1, true)]
    [InlineData(0, 0.55, 0.1, 0.1, false)]
    [InlineData(0, 0.1, 0.71, 0.1, true)]
    [InlineData(0, 0.1, 0.1, 0.51, true)]
    public void Images_are_rated_by_thresholds(int result, double hot, double porn, double confidence, bool isIndecent)
    {
        com.trvn.porndetect.PornDetect.Instance.SetPornThresholdValue(0.5, 0.6, 0.7);
        var answer = new FeedbackSet(FormattableString.Invariant(
            $$$"""{"result_list": [{"code": 0, "message": "", "url": "u", "data": {"result": {{{result}}}, "forbid_status": 0, "confidence": {{{confidence}}}, "hot_score": {{{hot}}}, "normal_score": 0.0, "porn_score": {{{porn}}}}}, 3]}"""));
        answer.Initialize();
        Assert.True(answer.IsSuccess());
        Assert.Equal((isIndecent, Feedback.ERROR_CODE), (answer.GetFeedbacks()[0].IsPorn(), answer.GetFeedbacks()[1].code));
    }

    [Theory]
    [InlineData("""{"code": 3, "message": "m", "url": "u"}""", 3, "m")]
    [InlineData("null", -10086, "json result is null")]
    public void Moderation_errors_contain_a_reason(string text, int code, string message)
    {
        var answer = new FeedbackSet(text);
        answer.Initialize();
        Assert.Equal((false, code, message), (answer.IsSuccess(), answer.GetError().code, answer.GetError().message));
    }

    [Fact]
    public void Moderation_requests_are_signed_and_only_sent_to_web_addresses()
    {
        var detect = com.trvn.porndetect.PornDetect.Instance;
        detect.Init("app", "id", "key", "bucket");
        detect.Detect(["u"], null);
        Assert.Contains("ModerationHost", Assert.Single(world.TakeErrors()));
        var signature = Convert.FromBase64String(new QCloudPornAuth("app", "id", "key").GetSignature("bucket", 300, 100, 5));
        Assert.Equal("a=app&b=bucket&k=id&e=400&t=100&r=5&f="u8.ToArray(), signature[20..]);
        var http = new Http();
        http.SetUrl("file:///etc/passwd");
        Assert.Throws<ArgumentException>(http.FetchWWW);
        using var server = PageServer.Saying("judged");
        http.SetUrl(server.Address);
        object? heard = null;
        http.SetCallback((text, _) => heard = text);
        http.Execute();
        Assert.True(world.StepUntil(() => heard is not null, 5000));
        Assert.Equal("judged", heard);
    }
}
