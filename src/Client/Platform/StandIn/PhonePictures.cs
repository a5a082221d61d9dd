using com.trvn.media.image;
using Engine;

/// <summary>
/// Replaces the phone's camera and gallery. Photo mode serves as the camera, so the newest photo is used. For the gallery, players choose a file, or
/// get the newest photo if the system has no file dialog.
/// </summary>
sealed class PhonePictures : IPhoneHandler
{
    const string Receiver = "TakePhoto";
    const int MaxBytes = 64 << 20;

    /// <summary>Asks the player for a file, and passes its path to the callback.</summary>
    public Action<Action<string?>> Ask { get; init; } = GameWindow.ChooseImage;

    public object? Call(string method, object?[] args)
    {
        switch (method)
        {
            case "TakePhoto" when args is [string way, string, bool isCropped, int ratio, int width, int height, bool isSquare]:
                if (isSquare) width = height = Math.Min(width, height);
                if (way == "takePhoto") Take(Newest(), isCropped, ratio, width, height);
                else Ask(path => Take(path ?? Newest(), isCropped, ratio, width, height));
                break;
            case "ClipImage" when args is [string name, int ratio, int width, int height]:
                var small = PatchPaths.IsInside(name) ? Make(PathOf(name), "small_" + Path.GetFileName(name), false, ratio, width, height) : "";
                PhoneMessages.Post(Receiver, "OnClipPhoto", small);
                break;
        }
        return null;
    }

    void Take(string path, bool isCropped, int ratio, int width, int height) =>
        PhoneMessages.Post(Receiver, "OnTakePhoto", path.Length == 0 ? "" : Make(path, $"photo{DateTime.Now.Ticks}.jpg", isCropped, ratio, width, height));

    string PathOf(string name) => $"{Folders.Persistent}/{TakePhotoManager.ResultFolder.Trim('/')}/{name}";

    static string Newest() => Directory.Exists(Folders.Pictures)
        ? new DirectoryInfo(Folders.Pictures).EnumerateFiles().Where(static file => file.Extension is ".jpg" or ".png")
            .OrderByDescending(static file => file.LastWriteTimeUtc).FirstOrDefault()?.FullName ?? ""
        : "";

    /// <summary>Creates a resized JPEG and returns its file name, or an empty string if the source is not a valid picture.</summary>
    string Make(string from, string name, bool isCropped, int ratio, int width, int height)
    {
        try
        {
            if (new FileInfo(from).Length > MaxBytes) throw new InvalidDataException("it is too large");
            var picture = new Picture();
            if (!picture.Load(File.ReadAllBytes(from))) return "";
            if (isCropped) picture = Middle(picture, width, height);
            var scale = Math.Min(1f, Math.Min((float)width / picture.Width, (float)height / picture.Height));
            var result = scale < 1f ? picture.Shrunk((int)(picture.Width * scale), (int)(picture.Height * scale)) : picture;
            SafeFile.Write(PathOf(name), result.ToJpeg(Math.Clamp(ratio, 1, 100)));
            return name;
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error($"Cannot create a photo from {from}: {e.Message}");
            return "";
        }
    }

    /// <summary>Returns the largest centred part of a picture that has the given proportions.</summary>
    static Picture Middle(Picture picture, int width, int height)
    {
        var scale = Math.Min((float)picture.Width / width, (float)picture.Height / height);
        int w = Math.Clamp((int)(width * scale), 1, picture.Width), h = Math.Clamp((int)(height * scale), 1, picture.Height);
        return picture.Cut((picture.Width - w) / 2, (picture.Height - h) / 2, w, h);
    }
}
