using com.trvn.media.cos;
using Engine;

/// <summary>
/// Takes the place of a cloud storage: files go to the game's own server. The region that a script names is the server's address, the bucket
/// its page.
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
                Log.Info($"The storage hears: {method}");
                return null;
        }
    }

    /// <summary>The page gives the file a name of its own; what it answers is where it lies.</summary>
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

    /// <summary>Scripts choose the address, and a request could read files as well. Before they have, there is none.</summary>
    static void Ask(string method, string address, byte[]? body, Action<WebRequest> done)
    {
        var request = LuaFramework.ScriptWeb.Request(method, address, body);
        LoginProof.AddTo(request);
        request.Finished += _ =>
        {
            if (request.Error.Length > 0) Log.Warning($"The storage fails at {method} {address}: {request.Error}");
            done(request);
        };
        request.Send();
    }

    static void Answer(string method, params string[] fields) =>
        PhoneMessages.Post(nameof(TXCosManager), method, string.Join(INative.DATA_SPLITTER, fields.Select(static field => field.Replace('|', ' '))));
}
