using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

public enum Reachability { None, Carrier, Local }

/// <summary>Information about the machine. All values can be set so that tests can simulate any device.</summary>
public static partial class Device
{
    static string? id;

    /// <summary>Gets an ID that is created on the first run and stored with the saved data.</summary>
    public static string Id
    {
        get => id ??= ReadId();
        set => id = value;
    }

    public static string Model { get; set; } = "";
    public static string Name { get; set; } = "";
    public static string Processor { get; set; } = "";
    /// <summary>The name of the graphics card.</summary>
    public static string Graphics { get; set; } = "";
    public static string GraphicsVendor { get; set; } = "";
    public static string GraphicsVersion { get; set; } = "";
    /// <summary>The maximum width and height in pixels.</summary>
    public static int MaxTextureSize { get; set; }
    public static int MaxCubeMapSize { get; set; }
    public static string SystemText { get; set; } = "";
    /// <summary>The total memory in megabytes.</summary>
    public static int Memory { get; set; }
    public static int Processors { get; set; }
    public static int ProcessorMHz { get; set; }
    /// <summary>The type of network connection. Always <see cref="Reachability.Local"/> on a computer, even if there is no connection.</summary>
    public static Reachability Network { get; set; }
    public static float Battery { get; set; }
    public static CultureInfo Culture { get; set; } = CultureInfo.InvariantCulture;
    public static TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Local;

    static Device() => Reset();

    /// <summary>Resets everything to the fixed values that headless runs use.</summary>
    internal static void Reset()
    {
        id = null;
        (Model, Name, Processor, SystemText) = ("PC", "headless", "", "");
        Graphics = GraphicsVendor = GraphicsVersion = "";
        (Memory, Processors, ProcessorMHz, Network, Battery) = (8192, 4, 2000, Reachability.Local, 1f);
        (MaxTextureSize, MaxCubeMapSize) = (4096, 4096);
        (Culture, Zone) = (CultureInfo.InvariantCulture, TimeZoneInfo.Local);
    }

    /// <summary>Reads the values of the actual machine.</summary>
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
        ProcessorMHz = Math.Max(ProcessorMHz, MaxMHz("/sys/devices/system/cpu"));
    }

    /// <summary>
    /// Returns the maximum clock speed of the processors, or 0 if the system does not provide it. The current clock speed is not used, because it is
    /// low while the machine is idle.
    /// </summary>
    internal static int MaxMHz(string processors)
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
                Log.Warning($"Cannot read {file}: {e.Message}");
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
            Log.Warning($"Cannot store the device ID in {path}: {e.Message}");
            return Guid.NewGuid().ToString("N");
        }
    }
}
