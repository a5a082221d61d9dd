/*
 * Answers calls meant for Java classes by switching on the method name and reading this computer,
 * the game window or the process. PhonePlatform registers one PhoneDevice under several class
 * names, so callers through any of them share its last processor reading. Results are returned as
 * plain objects, so changing the type of one, such as float to double, can break a caller that
 * unboxes it. Disk works the same way but keeps no state.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Engine;

/// <summary>Replaces the phone's Java classes, and returns data about this computer.</summary>
sealed class PhoneDevice : IPhoneHandler
{
    const int FullBrightness = 100;
    const float Megabyte = 1048576f;

    /// <summary>
    /// Both fields belong to the previous ProcessorUse call and change together. A lastAsked of 0
    /// means that there is no reading yet.
    /// </summary>
    TimeSpan lastUse;
    long lastAsked;

    public object? Call(string method, object?[] args)
    {
        switch (method)
        {
            case "getDeviceInfo":
                return true;
            // With any arguments this case is skipped, and the call ends in the default branch,
            // which logs it and returns null.
            case "getBatteryLevel" when args.Length == 0:
                return ((int)(Device.Battery * 100f)).ToString(CultureInfo.InvariantCulture);
            case "getProcessorFrequency" or "getSpecificProcessorFrequency":
                return Device.ProcessorMHz * 1000;
            case "getNetworkTypeId":
                return (int)(Device.Network switch
                {
                    Reachability.Local => DeviceNative.NetworkType.LAN,
                    Reachability.Carrier => DeviceNative.NetworkType.CDN,
                    _ => DeviceNative.NetworkType.NONE,
                });
            case "getIMSI":
                return "";
            case "getObbDir":
                return Folders.Persistent + "/obb";
            case "setClipboardData":
                GameWindow.Clipboard = args[0] as string ?? "";
                return null;
            case "getScreenBrightness":
                // A negative Dim stands for automatic brightness and is reported as full.
                // Otherwise 0.5 gives 50.
                return GameWindow.Dim < 0f ? FullBrightness : (int)(GameWindow.Dim * FullBrightness);
            case "setScreenBrightness":
                return SetBrightness(args[0] as string);
            case "isAutoBrightness":
                return GameWindow.Dim < 0f;
            case "startAutoBrightness" or "stopAutoBrightness":
                return false;
            case "getPURSS":
                return MathF.Round(Environment.WorkingSet / Megabyte, 1);
            case "getGameMemorySize":
                return Environment.WorkingSet / Megabyte;
            case "getProcessCpuRate":
                // Shares its reading with getGameCpuRate, so a call to either one starts a new
                // measuring interval for both.
                return Math.Round(ProcessorUse(), 1);
            case "getGameCpuRate":
                return (float)ProcessorUse();
            case "getBuildCount":
                return App.VersionCode;
            case "encode":
                // Latin-1 turns each byte into the character with the same value, so the string
                // carries the GBK bytes unchanged, one per character.
                return args is ["GBK", string text] ? Encoding.Latin1.GetString(ConverUtil.utf8ToGbkString(text)) : "";
            case "processKeyDown":
                App.Quit();
                return null;
            case "SaveImageToPhotos":
                SaveToGallery(args[0] as string ?? "", args[1] as string ?? "");
                return null;
            default:
                Log.Info($"Call to the phone: {method}");
                return null;
        }
    }

    static bool SetBrightness(string? text)
    {
        // Text that is null or not a whole number leaves the brightness as it was.
        if (!int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)) return false;
        // Any negative value selects automatic brightness, 50 becomes 0.5, and 250 is capped to 1.
        // The cast to float prevents an integer division.
        GameWindow.Dim = value < 0 ? -1f : Math.Min(value, FullBrightness) / (float)FullBrightness;
        return true;
    }

    /// <summary>Returns the processor time used since the last call, as a percentage of one core.</summary>
    double ProcessorUse()
    {
        using var self = Process.GetCurrentProcess();
        var (use, now) = (self.TotalProcessorTime, Stopwatch.GetTimestamp());
        // The first call has nothing to compare with and returns 0. Later, 0.5 s of processor time
        // within 2 s gives 25, and two busy cores give about 200.
        var rate = lastAsked == 0 ? 0 : (use - lastUse) / Stopwatch.GetElapsedTime(lastAsked, now) * 100.0;
        (lastUse, lastAsked) = (use, now);
        return rate;
    }

    /// <summary>Copies a picture to the gallery, and returns its new path.</summary>
    internal static string SaveToGallery(string folder, string name) => CopyToGallery($"{folder}/{name}", Folders.Pictures);

    /// <summary>
    /// Copies a file to the gallery. If there is already a picture with the same name, a number is added to the new one. The extension is changed to
    /// match the content.
    /// </summary>
    internal static string CopyToGallery(string file, string gallery)
    {
        Directory.CreateDirectory(gallery);
        // A JPEG stored as "a.png" becomes "a.jpg"; other content keeps its extension.
        string name = Path.GetFileNameWithoutExtension(file), extension = IsJpeg(file) ? ".jpg" : Path.GetExtension(file), target = $"{gallery}/{name}{extension}";
        // Tries "a.jpg", then "a (2).jpg", "a (3).jpg" and so on, because File.Copy throws if the
        // target exists.
        for (var i = 2; File.Exists(target); i++) target = $"{gallery}/{name} ({i}){extension}";
        File.Copy(file, target);
        return target;
    }

    static bool IsJpeg(string path)
    {
        Span<byte> start = stackalloc byte[3];
        using var file = File.OpenRead(path);
        // A file shorter than three bytes gives a smaller count and so false, not an exception.
        return file.ReadAtLeast(start, start.Length, throwOnEndOfStream: false) == start.Length && start.SequenceEqual((ReadOnlySpan<byte>)[0xff, 0xd8, 0xff]);
    }
}

/// <summary>Space on the disk that holds the player's files, in megabytes.</summary>
sealed class Disk : IPhoneHandler
{
    public object? Call(string method, object?[] args)
    {
        var drive = new DriveInfo(Path.GetFullPath(Folders.Persistent));
        // The shift turns bytes into megabytes, so 5368709120 becomes 5120. Unknown methods give
        // 0, and the cap keeps the cast to int from overflowing.
        return (int)Math.Min(int.MaxValue, (method switch
        {
            "availableSpace" => drive.AvailableFreeSpace,
            "totalSpace" => drive.TotalSize,
            "busySpace" => drive.TotalSize - drive.TotalFreeSpace,
            _ => 0L,
        }) >> 20);
    }
}
