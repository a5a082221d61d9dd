using com.trvn.media.cos;
using Engine;

/// <summary>
/// Replaces the cloud storage. Files are sent to the game's own server. The region that a script sets is the server's address, and the bucket is a
/// path on it.
/// </summary>
sealed class PhoneStorage : IPhoneHandler
{
    const string Done = "0", Failed = "1";

    string page = "";
    float progress;

    public object? Call(string method, object?[] args)
    {
        switch (method)
        {
            case "InitCos":
                page = $"{args[4]}/{args[1]}";
                return null;
            case "UploadFile":
                Upload((string)args[0]!, (string)args[1]!);
                return null;
            case "GetUploadProgress":
                return progress;
            case "DeleteFileFromCos":
                Delete((string)args[0]!);
                return null;
            default:
                Log.Info($"Call to the cloud storage: {method}");
                return null;
        }
    }

    /// <summary>Uploads a file. The server chooses a name for it, and replies with its location.</summary>
    void Upload(string path, string folder)
    {
        progress = 0f;
        try
        {
            Ask("POST", $"{page}/{folder}", File.ReadAllBytes(path), request =>
            {
                progress = 1f;
                Answer(nameof(TXCosManager.OnPublish), request.Error.Length == 0 ? Done : Failed, request.Error.Length == 0 ? request.Text : "", path);
            });
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error(e.Message);
            Answer(nameof(TXCosManager.OnPublish), Failed, "", path);
        }
    }

    void Delete(string path)
    {
        try
        {
            Ask("DELETE", $"{page}/{path}", null,
                request => Answer(nameof(TXCosManager.OnDeleteFile), request.Error.Length == 0 ? Done : Failed, request.Error, path));
        }
        catch (ArgumentException e)
        {
            Log.Error(e.Message);
            Answer(nameof(TXCosManager.OnDeleteFile), Failed, e.Message, path);
        }
    }

    /// <summary>
    /// Sends a request through ScriptWeb, because scripts choose the address and an ordinary request could also read local files. Fails until scripts
    /// have set an address.
    /// </summary>
    static void Ask(string method, string address, byte[]? body, Action<WebRequest> done)
    {
        var request = LuaFramework.ScriptWeb.Request(method, address, body);
        LoginProof.AddTo(request);
        request.Finished += _ =>
        {
            if (request.Error.Length > 0) Log.Warning($"The cloud storage request {method} {address} failed: {request.Error}");
            done(request);
        };
        request.Send();
    }

    static void Answer(string method, params string[] fields) =>
        PhoneMessages.Post(nameof(TXCosManager), method, string.Join(INative.DATA_SPLITTER, fields.Select(static field => field.Replace('|', ' '))));
}
