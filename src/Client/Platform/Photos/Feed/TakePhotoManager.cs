/*
 * Asks the phone for a photo from the camera or the gallery and hands the resulting file names to
 * subscribers. The first use of Instance creates a scene object, the shared settings holder and
 * the manager component. The manager forwards requests to the holder, and TakePhotoAndroid sends
 * the stored settings to the Java picker. These calls return nothing, so results come back through
 * OnTakePhoto and OnClipPhoto. Set the options and callbacks before opening the camera or gallery,
 * because the settings are read at the moment of the call.
 */
using Engine;
using LuaFramework;

namespace com.trvn.media.image;

/// <summary>Takes photos, or picks them from the gallery, with the given settings.</summary>
public abstract class TakePhoto
{
    public bool IsCrop { get; set; } = true;

    /// <summary>The folder for the results, relative to the game's saved data.</summary>
    public string RelativePath { get; set; } = "";

    /// <summary>The compression quality in percent.</summary>
    public int Ratio { get; set; } = 100;
    public int Width { get; set; } = 256;
    public int Height { get; set; } = 256;

    public void Init(bool isCrop, string relativePath, int ratio, int width, int height) =>
        (IsCrop, RelativePath, Ratio, Width, Height) = (isCrop, relativePath, ratio, width, height);

    /// <summary>
    /// The cube crop choice belongs to a single request and is passed along, whereas the properties
    /// above stay in force for later requests.
    /// </summary>
    public abstract void OpenPhotoLibrary(bool isCubeCrop);
    public abstract void OpenCamera(bool isCubeCrop);
    /// <summary>
    /// Uses only its own arguments. The stored ratio and size are neither read nor changed.
    /// </summary>
    public abstract void ClipImage(string fileName, int ratio, int width, int height);
}

public class TakePhotoAndroid : TakePhoto
{
    public const string Picker = "com.trvn.takephoto.SimpleTakePhoto";

    public override void OpenPhotoLibrary(bool isCubeCrop) => Take("takeGallery", isCubeCrop);
    public override void OpenCamera(bool isCubeCrop) => Take("takePhoto", isCubeCrop);
    /// <summary>
    /// The arguments are positional, so their order must match the Java method. After Init(true,
    /// "/pics", 80, 256, 256), OpenCamera(false) sends "takePhoto", "/pics", true, 80, 256, 256,
    /// false.
    /// </summary>
    void Take(string way, bool isCubeCrop) => PhoneCalls.Static(Picker, "TakePhoto", way, RelativePath, IsCrop, Ratio, Width, Height, isCubeCrop);
    public override void ClipImage(string fileName, int ratio, int width, int height) => PhoneCalls.Static(Picker, "ClipImage", fileName, ratio, width, height);
}

/// <summary>Access to the camera and the gallery. The phone sends the names of the resulting files to this object.</summary>
public class TakePhotoManager : Component
{
    public delegate void TakePhotoDelegate(string fileName);
    public delegate void ClipPhotoDelegate(string fileName);

    public static readonly string Version = "1.0.0";

    static TakePhotoManager? _takephotoManager;
    static SceneObject? _takephotoObject;
    static TakePhoto? _takephoto;
    /// <summary>
    /// Drops all three references together when the game ends, so the next use of Instance starts
    /// with a new holder and default settings.
    /// </summary>
    static TakePhotoManager() => GameStatics.EndWithGame(static () => (_takephotoManager, _takephotoObject, _takephoto) = (null, null, null));

    /// <summary>The folder for photos and small pictures, relative to the game's saved data.</summary>
    internal static string ResultFolder => _takephoto?.RelativePath ?? "";

    public event TakePhotoDelegate? TakePhotoEvent;
    public event ClipPhotoDelegate? ClipPhotoEvent;

    public static TakePhotoManager Instance
    {
        get
        {
            if (_takephotoManager != null) return _takephotoManager;
            // An existing holder is kept when only the component or its object has to be created
            // again, so earlier settings carry over.
            _takephoto ??= new TakePhotoAndroid();
            if (_takephotoObject == null)
            {
                _takephotoObject = new SceneObject("TakePhoto");
                _takephotoObject.Survive();
            }
            return _takephotoManager = _takephotoObject.Add<TakePhotoManager>();
        }
    }

    /// <summary>Returns false and changes nothing if the folder is outside the game's own folders.</summary>
    public bool Init(bool isCrop, string relativePath, int ratio, int width, int height)
    {
        // Tests the folder joined to a file name both with and without a slash. For "/pics" the
        // paths end in "/pics/photo" and "/picsphoto", and refusal of either one leaves the
        // settings unchanged.
        if (!ScriptFolders.MayWrite($"{Folders.Persistent}{relativePath}/photo") || !ScriptFolders.MayWrite($"{Folders.Persistent}{relativePath}photo"))
        {
            Log.Error($"Cannot save photos to {relativePath}, because it is outside the game's folder.");
            return false;
        }
        _takephoto?.Init(isCrop, relativePath, ratio, width, height);
        return true;
    }

    public void OpenPhotoLibrary(bool isCubeCrop) => _takephoto?.OpenPhotoLibrary(isCubeCrop);
    public void OpenCamera(bool isCubeCrop) => _takephoto?.OpenCamera(isCubeCrop);
    public void ClipImage(string fileName, int ratio, int width, int height) => _takephoto?.ClipImage(fileName, ratio, width, height);

    public void SetCrop(bool isCrop)
    {
        if (_takephoto is not null) _takephoto.IsCrop = isCrop;
    }

    public void SetRatio(int ratio)
    {
        if (_takephoto is not null) _takephoto.Ratio = ratio;
    }

    public void SetSize(int width, int height)
    {
        if (_takephoto is not null) (_takephoto.Width, _takephoto.Height) = (width, height);
    }

    /// <summary>
    /// Assignment replaces every handler, including those added with +=, and null removes them all.
    /// </summary>
    public void SetTakePhotoEvent(TakePhotoDelegate? callback) => TakePhotoEvent = callback;
    public void SetClipPhotoEvent(ClipPhotoDelegate? callback) => ClipPhotoEvent = callback;

    /// <summary>
    /// Entry point for the phone's result. Without a subscriber the file name is dropped.
    /// </summary>
    public void OnTakePhoto(string fileName) => TakePhotoEvent?.Invoke(fileName);
    public void OnClipPhoto(string fileName) => ClipPhotoEvent?.Invoke(fileName);
}
