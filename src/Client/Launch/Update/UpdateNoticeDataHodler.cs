using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Engine;
using GCGame;
using GCGame.Table;

/// <summary>The notice from the operators that players see before login, as a JSON string.</summary>
public partial class UpdateNoticeDataHodler
{
    const int AddressRow = 474, UnreachableText = 13007, PatienceSeconds = 10;

    /// <summary>
    /// Matches half of a surrogate pair, which is left over when a string is cut off in the middle of an emoji. The JSON parser of the scripts cannot
    /// read it.
    /// </summary>
    [GeneratedRegex(@"\\u[dD][89abAB]..(?!\\u[dD][c-fC-F])|(?<!\\u[dD][89abAB]..)\\u[dD][c-fC-F]..")]
    static partial Regex HalfCharacter { get; }

    static bool bCanReachInternet = true;
    static string _UpdateNoticeData = "";

    /// <summary>Whether the latest request has finished, with or without a notice.</summary>
    public static bool bRequestHasBack { get; set; }

    public static string UpdateNotice
    {
        get
        {
            if (_UpdateNoticeData.Length == 0) Log.Error("_UpdateNoticeData is null or empty");
            return _UpdateNoticeData;
        }
        set
        {
            if (string.IsNullOrEmpty(value)) Log.Error("set _UpdateNoticeData value is null or empty");
            _UpdateNoticeData = value ?? "";
        }
    }

    static UpdateNoticeDataHodler() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        (bCanReachInternet, bRequestHasBack) = (true, false);
        _UpdateNoticeData = "";
    }

    public static bool CheckInternetReachability() => bCanReachInternet;

    public static IEnumerator LoadUpdateNoticeData()
    {
        SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.BroadCast_Info_Get_Start);
        bRequestHasBack = false;
        string? notice = null;
        if (Device.Network != Reachability.None)
        {
            using var request = new WebRequest("GET", TableManager.GetGameDefineByID(AddressRow, 0)?.DATA ?? "") { TimeoutSeconds = PatienceSeconds };
            request.Send();
            yield return request;
            if (request.Error.Length == 0) notice = HalfCharacter.Replace(request.Text.Replace("#r", "\\n"), "\\u0020");
        }
        bCanReachInternet = notice is not null;
        if (bCanReachInternet) SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.BroadCast_Info_Get_Success);
        UpdateNotice = string.IsNullOrEmpty(notice) ? NoNotice() : notice;
        bRequestHasBack = true;
    }

    /// <summary>Returns a notice that is not shown to players. It only contains the reason why the real notice is missing.</summary>
    static string NoNotice() => new JsonObject
    {
        ["content"] = "", ["endDeclare"] = "", ["flag"] = false, ["reason"] = Utils.GetDicByID(UnreachableText), ["title"] = "",
    }.ToJsonString();

    public static bool IsCanShowUpdateNotice()
    {
        if (_UpdateNoticeData.Length == 0) return false;
        try
        {
            return JsonText.Read(_UpdateNoticeData)?["flag"]?.ToString().ToLowerInvariant() == "true";
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return false;
        }
    }
}
