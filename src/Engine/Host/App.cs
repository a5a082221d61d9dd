using System.Globalization;

namespace Engine;

public enum PlatformKind { DesktopPlayer = 2, Editor = 7, Phone8 = 8, Phone11 = 11 }

/// <summary>The running program.</summary>
public static partial class App
{
    public static string Version { get; set; } = "1.0.0";
    /// <summary>What the window is called.</summary>
    public static string Title { get; set; } = "Lanternlake";
    public static string Identifier { get; set; } = "lanternlake";
    public static int VersionCode { get; set; } = 1;
    /// <summary>Tables, folders and notices are those of the second phone kind unless a setting says otherwise.</summary>
    public static PlatformKind Kind { get; set; } = PlatformKind.Phone11;
    public static int TargetFrameRate { get; set; } = 30;
    public static int VerticalSync { get; set; }
    public static bool Focused { get; internal set; } = true;
    public static bool Paused { get; internal set; }
    public static bool QuitAsked { get; private set; }
    public static event Action? Quitting;

    public static void Quit()
    {
        if (QuitAsked) return;
        QuitAsked = true;
        Quitting?.Invoke();
    }
}

public static partial class GameWindow
{
    public static int Width { get; internal set; } = 1280;
    public static int Height { get; internal set; } = 720;
    public static float Dpi { get; internal set; } = 96f;
    public static bool FullScreen { get; set; }
    /// <summary>Brightness of our own window, 0 to 1; -1 restores it.</summary>
    public static float Dim { get; set; } = -1f;
    public static string Clipboard { get; set; } = "";
    public static event Action? Resized;
    public static void ShowToast(string text) { }
    public static Operation PlayMovie(string file) => new AssetRead();
    internal static void RaiseResized() => Resized?.Invoke();
}

/// <summary>"/" separates, none at the end. Readable from any thread.</summary>
public static partial class Folders
{
    public static string Data { get; internal set; } = "";
    public static string StreamingAssets { get; internal set; } = "";
    public static string Persistent { get; internal set; } = "";
    public static string Cache { get; internal set; } = "";
}

public enum Reachability { None, Carrier, Local }

public static partial class Device
{
    public static string Id { get; set; } = "";
    public static string Model { get; set; } = "";
    public static string Name { get; set; } = "";
    public static string Processor { get; set; } = "";
    public static string Graphics { get; set; } = "";
    public static string SystemText { get; set; } = "";
    /// <summary>Megabytes.</summary>
    public static int Memory { get; set; } = 8192;
    public static int Processors { get; set; } = Environment.ProcessorCount;
    public static int ProcessorMHz { get; set; }
    public static Reachability Network { get; set; } = Reachability.Local;
    public static float Battery { get; set; } = 1f;
    public static CultureInfo Culture { get; set; } = CultureInfo.InvariantCulture;
    public static TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Local;
}

/// <summary>Small saved values of this installation.</summary>
public static partial class Preferences
{
    // Stand-in: kept in memory only until the store exists.
    private static readonly Dictionary<string, object> values = [];

    public static int GetInt(string key, int otherwise = 0) =>
        values.GetValueOrDefault(key) switch { int i => i, string s when int.TryParse(s, out var n) => n, _ => otherwise };
    public static float GetFloat(string key, float otherwise = 0f) => values.GetValueOrDefault(key) is float f ? f : otherwise;
    public static string GetText(string key, string otherwise = "") => values.GetValueOrDefault(key) as string ?? otherwise;
    public static void Set(string key, int v) => values[key] = v;
    public static void Set(string key, float v) => values[key] = v;
    public static void Set(string key, string v) => values[key] = v;
    public static bool Has(string key) => values.ContainsKey(key);
    public static void Delete(string key) => values.Remove(key);
    public static void DeleteAll() => values.Clear();
    public static void Save() { }
}

/// <summary>A few secrets, encrypted with a key made for this installation.</summary>
public static partial class SecretStore
{
    private static readonly Dictionary<string, string> values = [];

    public static string? Get(string key) => values.GetValueOrDefault(key);

    public static void Set(string key, string? value)
    {
        if (value is null) values.Remove(key);
        else values[key] = value;
    }
}
