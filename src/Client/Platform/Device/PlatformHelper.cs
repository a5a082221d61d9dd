/*
 * Gives the game and its scripts one entry point to the phone's functions. PlatformHelper passes
 * most calls unchanged to a PlatformHelperInterface, by default PlatformHelperAndroid, which calls
 * Java methods by name. It adds logic of its own to the download addresses, which get the game's
 * folder name, and to saving pictures, where it checks the name and tells the player the result.
 * The shared instance is created on first use and dropped when the game ends, together with its
 * cached folder name.
 */
using System.Globalization;
using System.Text;
using Engine;

/// <summary>Access to device functions, such as download addresses, battery, clipboard, brightness, disk space and photos.</summary>
public class PlatformHelper
{
    const string FolderNameResource = "UpdateFolderName", PhoneFolder = "_android";
    const int SavedText = 10554;

    static PlatformHelper? platformHelper;
    /// <summary>
    /// The default for instances made without arguments. The internal constructor replaces it with
    /// the implementation it is given.
    /// </summary>
    PlatformHelperInterface platformHelperInterface = new PlatformHelperAndroid();
    /// <summary>
    /// Empty means that the name has not been read yet.
    /// </summary>
    string currentUpdateFolderName = "";

    public static PlatformHelper Instance() => platformHelper ??= new PlatformHelper();
    static PlatformHelper() => GameStatics.EndWithGame(static () => platformHelper = null);

    /// <summary>Public because scripts also create instances.</summary>
    public PlatformHelper() { }
    internal PlatformHelper(PlatformHelperInterface device) => platformHelperInterface = device;

    /// <summary>
    /// Utils.Text.BytesToString depends on this and would return an empty string if it were false.
    /// </summary>
    public static bool IsEnableDebugMode() => true;

    /// <summary>The folder name that identifies this game on a patch server.</summary>
    internal string UpdateFolderName
    {
        get
        {
            // Reads the resource on first use. If it is missing or empty, the name stays empty and
            // the next access tries again. Trimming removes a line break at the end of the text,
            // which would otherwise end up inside the download address.
            if (currentUpdateFolderName.Length == 0 && BuiltIn.Load<TextAsset>(FolderNameResource).Lives(out var name) && name.Bytes.Length > 0)
                currentUpdateFolderName = Encoding.Default.GetString(name.Bytes).Trim();
            return currentUpdateFolderName;
        }
    }

    /// <summary>
    /// The server "base" and the folder name "demo" give "base/demo_android". The server must not
    /// end with a slash, or the result would contain two. Without a server, the result is empty and
    /// not a bare "/demo_android", so callers can tell that there is no address.
    /// </summary>
    string FolderAt(string? server) => string.IsNullOrEmpty(server) ? "" : $"{server}/{UpdateFolderName}{PhoneFolder}";

    public int GetGameVersion() => platformHelperInterface.getGameVersion();
    public int GetProgramVersion() => platformHelperInterface.getProgramVersion();
    /// <summary>
    /// Empty until the login data contains a server region.
    /// </summary>
    public string GetResDonwloadUrl() => FolderAt(platformHelperInterface.getResDonwloadUrl());

    /// <summary>Returns an empty string if there is no second server.</summary>
    public string GetSecondResDownloadUrl() => FolderAt(platformHelperInterface.getSecondResDownloadUrl());
    public bool IsEnableUpdate() => platformHelperInterface.isEnableUpdate();
    /// <summary>
    /// Unlike the download addresses above, this one and the server list address are passed on
    /// without the folder name.
    /// </summary>
    public string GetUpdateAppUrl() => platformHelperInterface.getUpdateAppUrl();
    public string GetServerListUrl() => platformHelperInterface.getServerListUrl();
    public int GetDeviceBattery() => platformHelperInterface.getBatteryLevel();
    public void SetClipboardData(string data) => platformHelperInterface.setClipboardData(data);
    public void InitPUVSDKWithProjectID(string id) => platformHelperInterface.initPUVSDKWithProjectID(id);
    public void SetPUVParamWithKey(string key, string value) => platformHelperInterface.setPUVParamWithKey(key, value);
    public void LaunchTVQNPUVH5Page() => platformHelperInterface.launchTVQNPUVH5Page();
    public void InitCellphoneFeedback(string location) => platformHelperInterface.initCellphoneFeedback(location);
    public void BingCellphone(string ver, string aid, string locat, string uid, string rid, string sid, int lv) =>
        platformHelperInterface.bingCellphone(ver, aid, locat, uid, rid, sid, lv);
    public void SubmitFeedback(string aid, string sid, string uid, string acc, string sc) => platformHelperInterface.submitFeedback(aid, sid, uid, acc, sc);

    /// <summary>Returns the memory used by the game, in megabytes.</summary>
    public float GetPURSS() => platformHelperInterface.GetPURSS();
    public double GetProcessCpuRate() => platformHelperInterface.GetProcessCpuRate();

    /// <summary>Returns the free disk space in megabytes.</summary>
    public int GetAvailableDiskSpace(bool isExternalStorage) => platformHelperInterface.GetAvailableDiskSpace(isExternalStorage);
    public int GetTotalDiskSpace(bool isExternalStorage) => platformHelperInterface.GetTotalDiskSpace(isExternalStorage);
    public int GetBusyDiskSpace(bool isExternalStorage) => platformHelperInterface.GetBusyDiskSpace(isExternalStorage);
    public int GetScreenBrightness() => platformHelperInterface.GetScreenBrightness();
    public bool SetScreenBrightness(int brightness) => platformHelperInterface.SetScreenBrightness(brightness);
    public bool IsAutoBrightness() => platformHelperInterface.IsAutoBrightness();
    public bool StartAutoBrightness() => platformHelperInterface.StartAutoBrightness();
    public bool StopAutoBrightness() => platformHelperInterface.StopAutoBrightness();
    public string StringToGBK(string text) => platformHelperInterface.StringToGBK(text);
    public int GetBuildCount() => platformHelperInterface.GetBuildCount();
    public void CleanAllNotification() => platformHelperInterface.CleanAllNotification();
    /// <summary>
    /// Answered here with a fixed value, without asking the platform.
    /// </summary>
    public bool IsEncrypt() => false;
    public void HideSplashImage() => platformHelperInterface.HideSplashImage();

    /// <summary>Saves a picture to the game's folder and to the gallery, and shows the player whether that succeeded.</summary>
    public void SavePhoto(byte[] bytes, string file_name)
    {
        // Both checks must pass before the name is used in a path. The path checked here is the
        // one that PlatformHelperAndroid.SavePhoto writes to, so change the two together. A
        // refused name is only logged, and the player gets no notice.
        if (!PatchPaths.IsInside(file_name) || !LuaFramework.ScriptFolders.MayWrite($"{Folders.Persistent}/{file_name}"))
        {
            Log.Error($"Cannot save a picture as {file_name}, because the name is not allowed.");
            return;
        }
        try
        {
            platformHelperInterface.SavePhoto(bytes, file_name);
            // Comes after the save so that an exception skips it. The player thus sees either this
            // notice or the one about the failure.
            CentreNoticeLogic.AddNotice(SavedText);
        }
        catch (Exception e) when (FileFault.Is(e))
        {
            Log.Error($"Cannot save the picture {file_name}: {e.Message}");
            CentreNoticeLogic.AddNotice("The photo could not be saved. Check that the disk is not full and that you can write to your pictures folder.");
        }
    }
}

/// <summary>The device functions that each platform implements.</summary>
public abstract class PlatformHelperInterface
{
    public abstract int getGameVersion();
    public abstract int getProgramVersion();
    /// <summary>
    /// Null or an empty string means that there is no server. PlatformHelper turns both into an
    /// empty address.
    /// </summary>
    public abstract string? getResDonwloadUrl();
    public abstract string? getSecondResDownloadUrl();
    public abstract string getUpdateAppUrl();
    public abstract string getServerListUrl();
    public abstract bool isEnableUpdate();
    public abstract int getBatteryLevel();
    public abstract void setClipboardData(string data);
    public abstract void initPUVSDKWithProjectID(string id);
    public abstract void setPUVParamWithKey(string key, string value);
    public abstract void launchTVQNPUVH5Page();
    public abstract void initCellphoneFeedback(string location);
    public abstract void bingCellphone(string ver, string aid, string locat, string uid, string rid, string sid, int lv);
    public abstract void submitFeedback(string aid, string sid, string uid, string acc, string sc);
    public abstract float GetPURSS();
    public abstract double GetProcessCpuRate();
    public abstract int GetAvailableDiskSpace(bool isExternalStorage);
    public abstract int GetTotalDiskSpace(bool isExternalStorage);
    public abstract int GetBusyDiskSpace(bool isExternalStorage);
    public abstract int GetScreenBrightness();
    public abstract bool SetScreenBrightness(int brightness);
    public abstract bool IsAutoBrightness();
    public abstract bool StartAutoBrightness();
    public abstract bool StopAutoBrightness();
    public abstract string StringToGBK(string text);
    public abstract int GetBuildCount();
    public abstract void CleanAllNotification();
    /// <summary>
    /// An implementation must report failure by throwing an exception, because PlatformHelper takes
    /// a normal return as success.
    /// </summary>
    public abstract void SavePhoto(byte[] bytes, string file_name);
    public abstract void HideSplashImage();
}

/// <summary>Forwards each call to the phone's Java classes.</summary>
public class PlatformHelperAndroid : PlatformHelperInterface
{
    /// <summary>
    /// The disk functions belong to a different Java class, so they use PhoneCalls directly.
    /// AndroidHelper always calls its own PLATFORM_CLASS.
    /// </summary>
    const string Disk = "com.dikra.diskutils.DiskUtils";

    /// <summary>
    /// Both versions are fixed here and not read from the phone.
    /// </summary>
    public override int getGameVersion() => 1;
    public override int getProgramVersion() => 1;
    /// <summary>
    /// The region data is null until it has been set. The result is then null too and does not
    /// cause an exception.
    /// </summary>
    public override string? getResDonwloadUrl() => LoginData.serverRegionData?.resource_url;
    public override string? getSecondResDownloadUrl() => LoginData.serverRegionData?.resource_secondUrl;
    public override string getUpdateAppUrl() => PlatformSettings.Get("UpdateAppAddress");
    /// <summary>
    /// Appends the current millisecond, from 0 to 999, as a query, for example "IPList11.txt?437".
    /// The address thus changes between requests, which makes it unlikely that a cache answers with
    /// an old list.
    /// </summary>
    public override string getServerListUrl() =>
        string.Create(CultureInfo.InvariantCulture, $"{PlatformSettings.Get("ServerListBase")}IPList11.txt?{DateTime.Now.Millisecond}");
    public override bool isEnableUpdate() => true;
    /// <summary>
    /// Java returns the level as text. Null becomes an empty string, which int.Parse rejects with a
    /// FormatException, as it does any other text that is not an integer.
    /// DeviceInterfaceAndroid.GetBatteryLevel asks for the same value in another way and falls back
    /// to 100.
    /// </summary>
    public override int getBatteryLevel() => int.Parse(AndroidHelper.platformHelper<string>("getBatteryLevel") ?? "", CultureInfo.InvariantCulture);
    /// <summary>
    /// The method names in these calls are plain text that is looked up on the phone, so the
    /// compiler does not notice a misspelt one. doSdk passes exactly one string, and onFuncCall
    /// takes any number of arguments.
    /// </summary>
    public override void setClipboardData(string data) => AndroidHelper.doSdk("setClipboardData", data);
    public override void initPUVSDKWithProjectID(string id) => AndroidHelper.doSdk("initPUVSDKWithProjectID", id);
    public override void setPUVParamWithKey(string key, string value) => AndroidHelper.onFuncCall("setPUVParamWithKey", key, value);
    public override void launchTVQNPUVH5Page() => AndroidHelper.onFuncCall("launchTVQNPUVH5Page");
    public override void initCellphoneFeedback(string location) => AndroidHelper.doSdk("initCellphoneCollector", location);
    public override void bingCellphone(string ver, string aid, string locat, string uid, string rid, string sid, int lv) =>
        AndroidHelper.onFuncCall("bingCellphone", ver, aid, locat, uid, rid, sid, lv);
    public override void submitFeedback(string aid, string sid, string uid, string acc, string sc) =>
        AndroidHelper.onFuncCall("submitFeedback", aid, sid, uid, acc, sc);
    public override float GetPURSS() => AndroidHelper.platformHelper<float>("getPURSS");
    public override double GetProcessCpuRate() => AndroidHelper.platformHelper<double>("getProcessCpuRate");
    public override int GetAvailableDiskSpace(bool isExternalStorage) => PhoneCalls.Static<int>(Disk, "availableSpace", isExternalStorage);
    public override int GetTotalDiskSpace(bool isExternalStorage) => PhoneCalls.Static<int>(Disk, "totalSpace", isExternalStorage);
    public override int GetBusyDiskSpace(bool isExternalStorage) => PhoneCalls.Static<int>(Disk, "busySpace", isExternalStorage);
    public override int GetScreenBrightness() => AndroidHelper.platformHelper<int>("getScreenBrightness");
    /// <summary>
    /// The brightness is sent as text because this overload of platformHelper accepts only a
    /// string. The invariant culture keeps its format independent of the phone's language.
    /// </summary>
    public override bool SetScreenBrightness(int brightness) =>
        AndroidHelper.platformHelper<bool>("setScreenBrightness", brightness.ToString(CultureInfo.InvariantCulture));
    public override bool IsAutoBrightness() => AndroidHelper.platformHelper<bool>("isAutoBrightness");
    public override bool StartAutoBrightness() => AndroidHelper.platformHelper<bool>("startAutoBrightness");
    public override bool StopAutoBrightness() => AndroidHelper.platformHelper<bool>("stopAutoBrightness");
    /// <summary>
    /// Needs platformHelperForString because it passes two arguments, the name of the encoding and
    /// the text. Null from Java becomes an empty string.
    /// </summary>
    public override string StringToGBK(string text) => AndroidHelper.platformHelperForString<string>("encode", "GBK", text) ?? "";
    public override int GetBuildCount() => AndroidHelper.platformHelper<int>("getBuildCount");
    /// <summary>
    /// Does nothing here, so notifications that are already shown stay.
    /// </summary>
    public override void CleanAllNotification() { }
    public override void HideSplashImage() => AndroidHelper.onFuncCall("hideSplashImage");

    public override void SavePhoto(byte[] bytes, string file_name)
    {
        // The file must be written first, because the Java method receives only the folder and the
        // name, not the bytes. If writing throws an exception, the picture is not offered to the
        // gallery either.
        SafeFile.Write($"{Folders.Persistent}/{file_name}", bytes);
        AndroidHelper.onFuncCall("SaveImageToPhotos", Folders.Persistent, file_name);
    }
}
