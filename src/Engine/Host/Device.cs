using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

public enum Reachability { None, Carrier, Local }

/// <summary>Facts about the machine. All can be set, so that a test plays any device.</summary>
public static partial class Device
{
    static string? id;

    /// <summary>The same for the life of this installation.</summary>
    public static string Id
    {
        get => id ??= ReadId();
        set => id = value;
    }

    public static string Model { get; set; } = "";
    public static string Name { get; set; } = "";
    public static string Processor { get; set; } = "";
    /// <summary>The graphics chip's name, its maker, and the version of what it is spoken to with.</summary>
    public static string Graphics { get; set; } = "";
    public static string GraphicsVendor { get; set; } = "";
    public static string GraphicsVersion { get; set; } = "";
    /// <summary>Pixels on each side.</summary>
    public static int LargestTexture { get; set; }
    public static int LargestCubeMap { get; set; }
    public static string SystemText { get; set; } = "";
    /// <summary>Megabytes.</summary>
    public static int Memory { get; set; }
    public static int Processors { get; set; }
    public static int ProcessorMHz { get; set; }
    /// <summary>A machine that only reaches itself counts as local.</summary>
    public static Reachability Network { get; set; }
    public static float Battery { get; set; }
    public static CultureInfo Culture { get; set; } = CultureInfo.InvariantCulture;
    public static TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Local;

    static Device() => Reset();

    /// <summary>The values of a plain machine, the same for every run without a display.</summary>
    internal static void Reset()
    {
        id = null;
        (Model, Name, Processor, SystemText) = ("PC", "headless", "", "");
        Graphics = GraphicsVendor = GraphicsVersion = "";
        (Memory, Processors, ProcessorMHz, Network, Battery) = (8192, 4, 2000, Reachability.Local, 1f);
        (LargestTexture, LargestCubeMap) = (4096, 4096);
        (Culture, Zone) = (CultureInfo.InvariantCulture, TimeZoneInfo.Local);
    }

    /// <summary>Reads what this machine really is.</summary>
    internal static void ReadFacts()
    {
        Name = Environment.MachineName;
        SystemText = RuntimeInformation.OSDescription;
        Memory = (int)Math.Min(int.MaxValue, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
        Processors = Environment.ProcessorCount;
        Culture = CultureInfo.InstalledUICulture;
        Zone = TimeZoneInfo.Local;
        if (!File.Exists("/proc/cpuinfo")) return;
        foreach (var line in File.ReadLines("/proc/cpuinfo"))
        {
            if (line.Split(':', 2, StringSplitOptions.TrimEntries) is not [var key, var value]) continue;
            if (key == "model name") Processor = value;
            else if (key == "cpu MHz" && float.TryParse(value, CultureInfo.InvariantCulture, out var mhz)) ProcessorMHz = (int)mhz;
            if (Processor.Length > 0 && key == "cpu MHz") break;
        }
        ProcessorMHz = Math.Max(ProcessorMHz, HighestMHz("/sys/devices/system/cpu"));
    }

    /// <summary>What the processors reach, where the system tells it, else 0. The clock of the moment is that of an idle machine.</summary>
    internal static int HighestMHz(string processors)
    {
        var highest = 0;
        if (!Directory.Exists(processors)) return highest;
        foreach (var processor in Directory.EnumerateDirectories(processors, "cpu*", new EnumerationOptions()))
        {
            var file = $"{processor}/cpufreq/cpuinfo_max_freq";
            try
            {
                if (File.Exists(file) && int.TryParse(File.ReadAllText(file), CultureInfo.InvariantCulture, out var kilohertz)) highest = Math.Max(highest, kilohertz / 1000);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{file} can't be read: {e.Message}");
            }
        }
        return highest;
    }

    static string ReadId()
    {
        var path = $"{Folders.Persistent}/device.id";
        try
        {
            if (File.Exists(path) && Guid.TryParse(File.ReadAllText(path), out var known)) return known.ToString("N");
            var made = Guid.NewGuid().ToString("N");
            SafeFile.Write(path, System.Text.Encoding.ASCII.GetBytes(made));
            return made;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be kept: {e.Message}");
            return Guid.NewGuid().ToString("N");
        }
    }
}
