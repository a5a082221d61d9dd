/*
 * Holds fixed settings and a few changeable static values for the script framework; only
 * FrameworkRoot is computed, from Folders.Data on each read.
 */
using Engine;

namespace LuaFramework;

public static class AppConst
{
    /// <summary>
    /// Constants are compiled into the code that uses them, so after a change, other assemblies
    /// that refer to them must be rebuilt too.
    /// </summary>
    public const bool DebugMode = false;
    public const bool ExampleMode = true;
    public const bool UpdateMode = false;
    public const bool LuaByteMode = false;
    public const bool LuaBundleMode = true;
    public const int TimerInterval = 1;
    public const int GameFrameRate = 30;
    public const string AppName = "LuaFramework";
    public const string LuaTempDir = "Lua/";
    public const string LuaBundleDir = "LuaBundle/";
    public const string ExtName = ".assetbundle";
    public const string AppPrefix = "LuaFramework_";
    public const string WebUrl = "http://localhost:6688/";

    public static string UserId = "";
    public static int SocketPort = 0;
    public static string SocketAddress = "";

    public static string FrameworkRoot => Folders.Data + "/KRMain/KRScript/LuaFramework";
}
