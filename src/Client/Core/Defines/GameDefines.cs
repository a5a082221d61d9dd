/*
 * Holds build-wide settings and works out which app store the build is for. The static fields can
 * be changed at run time, while the constants are fixed when the code is compiled. OutputVerDefs
 * maps the text from ReadSdkPlatform to an enum value; nothing is cached, so each access outside
 * the editor opens the file and writes to the log again.
 */
using Engine;

/// <summary>The app stores that a build can be made for.</summary>
public enum OutputVersionDefs
{
    Windows = 0, Nd91Android = 1, Nd91iPhone = 2, GfanAndroid = 3, GfaniPhone = 4, UCAndroid = 5, UCiPhone = 6, PPAndroid = 7,
    PPiPhone = 8, MiAndroid = 9, MiiPhone = 10, AppStore = 11,
}

/// <summary>The build's version, addresses and default settings.</summary>
public class GameDefines
{
    const string SdkPlatformFile = "Resources/SDKPlatform.txt";

    public static string GameChannel = "1";
    public static string GameVersion = "1.1.0";
    public static int PublicResVersionKey = 0;
    public static string GameHomepageUrl = "http://localhost/";
    public static string DownloadSkipToUrl = "http://localhost/";
    public static string OfficialSkipToUrl = "http://localhost/";
    public static string FlagiADUrl = "http://localhost/flag.txt";
    public static string LOCAL_FILE_FLAG = "resources/";
    public static string GMCMD_BEGINORDER = ",,";
    public static string CLIENTGMCMD_BEGINORDER = "..";
    public static int MAX_TRY_CONNECT = 1;

    public static bool Setting_IsAutoLogin = true;
    public static bool Setting_IsGuest = false;
    public static string Setting_LoginName = "";
    public static string Setting_LoginPass = "";
    public static string Setting_LogingServer = "";
    public static int Setting_ScreenQuality = 1;
    public static bool Setting_Gravity = false;
    public static int Setting_MusicVol = 50;
    public static int Setting_SoundVol = 50;
    public static int Setting_Language = 0;
    public static bool Setting_SkipCopyCameraTrack = false;
    public static bool Setting_ShakeEnable = true;

    public const float CONNECT_TIMEOUT = 30f, CONNECT_WAIT_DELAY = 1f;
    public const int RESLEVEL_LOCAL = 0;

    public static string Manifest => "Artist/manifest.xml";
    public static string ManifestPackage => "00004";
    public static string AssetPackageFile => "Artist/AssetPackage.xml";
    public static string AssetPackagePackage => "00001";

    /// <summary>The app store that this build was made for. Except in the editor, it is read from a text file.</summary>
    public static OutputVersionDefs OutputVerDefs
    {
        get
        {
            // The editor returns here, before the file is touched.
            if (App.Kind == PlatformKind.Editor) return OutputVersionDefs.Windows;
            var platform = ReadSdkPlatform();
            DebugLogger.Log("Current sdkPlatform is " + platform);
            // The match is exact and case-sensitive: "xiaomi" gives MiAndroid, but "Xiaomi" falls
            // through to GfanAndroid. So does the empty string that stands for a missing or
            // unreadable file.
            return platform switch
            {
                "91" => OutputVersionDefs.Nd91Android,
                "uc" => OutputVersionDefs.UCAndroid,
                "pp" => OutputVersionDefs.PPAndroid,
                "xiaomi" => OutputVersionDefs.MiAndroid,
                _ => OutputVersionDefs.GfanAndroid,
            };
        }
    }

    /// <summary>
    /// Returns the first line of the file as it stands, without trimming, or an empty string if
    /// there is none.
    /// </summary>
    static string ReadSdkPlatform()
    {
        try
        {
            // The path is relative to the process's current directory. OpenOrCreate makes an empty
            // file if none exists, and ReadLine then returns null. Disposing the reader also
            // closes the stream.
            using var file = new StreamReader(new FileStream(SdkPlatformFile, FileMode.OpenOrCreate, FileAccess.Read));
            return file.ReadLine() ?? "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A missing folder ends up here as well, since DirectoryNotFoundException is an
            // IOException.
            return "";
        }
    }
}
