/*
 * Shows device details on two developer pages. DeviceHelper logs its list when it wakes and draws
 * it again with each page, but grades the device only when its button is pressed. DeviceTest shows
 * its own fields, which stay blank until its first button fills them from DeviceNativeManager.
 */
using DeviceNative;
using Engine;

/// <summary>A developer page that lists the device details known to the engine.</summary>
public class DeviceHelper : Component
{
    const float LineHeight = 40f;

    string text = "未进行硬件检测";
    Vector2 scrollPos;

    /// <summary>
    /// Builds the list anew at each call, so a changed window size shows at once.
    /// </summary>
    static IEnumerable<(string Head, (string Name, object Value)[] Facts)> Groups() =>
    [
        ("Device",
        [
            ("deviceType", DeviceNativeManager.Instance.GetDeviceType()), ("deviceModel", Device.Model), ("deviceName", Device.Name),
            ("operatingSystem", Device.SystemText),
        ]),
        ("CPU", [("processorType", Device.Processor), ("processorFrequency", Device.ProcessorMHz), ("processorCount", Device.Processors)]),
        ("MEM", [("systemMemorySize", Device.Memory)]),
        ("GPU", DeviceNativeManager.Graphics),
        ("SCREEN", [("ScreenResolution", $"{GameWindow.Width} * {GameWindow.Height}")]),
    ];

    public override void OnWake()
    {
        foreach (var (name, value) in Groups().SelectMany(static group => group.Facts)) DeviceNativeManager.Line(name, value);
    }

    public override void OnDevPage()
    {
        // The colour is shared by the pages, so it is kept here and restored at the end.
        // Otherwise, whatever is drawn next would be red too.
        var colour = Gui.Colour;
        Gui.Colour = Colour.Red;
        scrollPos = Gui.BeginScroll(scrollPos);
        if (Gui.Button("硬件检测", 300f, LineHeight)) text = DeviceNativeManager.Instance.GetDeviceLevelString();
        Gui.Label(text);
        foreach (var (head, facts) in Groups())
        {
            Gui.Label($"*******{head}*******");
            foreach (var (name, value) in facts) Gui.Label($"{name}: {value}");
        }
        Gui.EndScroll();
        Gui.Colour = colour;
    }
}

/// <summary>A developer page that determines the device's performance level at the press of a button.</summary>
public class DeviceTest : Component
{
    public int width = 200, height = 50;
    DeviceInfo info = new();
    int level = -1;

    public override void OnDevPage()
    {
        // The order matters: a tuple is evaluated from left to right, so the level is determined
        // first. That runs Init, and the info is then collected from a started platform.
        if (Gui.Button("Test", width, height)) (level, info) = (DeviceNativeManager.Instance.GetCurrentDeviceLevel(), DeviceNativeManager.Instance.GetDeviceInfo());
        // Clears only what this page shows. The manager keeps its stored data.
        if (Gui.Button("Test2", width, height)) (level, info) = (-1, new DeviceInfo());
        foreach (var line in (string[])
        [
            info.operatingSystem, $"Porcessor Count :{info.processorCount}", $"Porcessor Frequency :{info.processorFrequency}", $"Processor Name:{info.processorName}",
            $"Memory: {info.systemMemorySize}", $"Screen Width:{info.screenWidth}", $"Screen Height:{info.screenHeight}", $"Device Model:{info.deviceModel}",
            $"Device Type:{info.deviceType}", $"Network Type{info.networkType}", $"Level:{level}",
        ]) Gui.Label(line, width, height);
    }
}
