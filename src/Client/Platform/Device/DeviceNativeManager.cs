/*
 * Collects the device's data once and answers questions about it through the Android
 * implementation. Init starts that implementation, builds the DeviceInfo from its answers and
 * hands the same object back to it for grading. GetCurrentDeviceLevel runs Init by itself, whereas
 * the other queries do not and return fallbacks if they come too early. The instance is created on
 * first use and dropped when the game ends.
 */
using Engine;

namespace DeviceNative;

/// <summary>Determines the performance level of the device and logs its details.</summary>
public class DeviceNativeManager : DeviceInterface
{
    const string Rule = "---------------------------Device Detection------------------------------------";
    const string LastRule = "------------------------Device Detection------------------------------------";

    /// <summary>The shader model that the game's shaders are written for, multiplied by 10.</summary>
    internal const int ShaderLevel = 40;

    static DeviceNativeManager? _instance;
    public static DeviceNativeManager Instance => _instance ??= new DeviceNativeManager();
    static DeviceNativeManager() => GameStatics.EndWithGame(static () => _instance = null);

    readonly DeviceInterface m_deviceInterface = new DeviceInterfaceAndroid();
    bool m_bHasBeenInited;
    DeviceInfo? info;

    public bool Init()
    {
        if (m_bHasBeenInited) return true;
        // Set before the work starts, so that it is done once at most. Only the first call reports
        // whether the platform is ready, and later calls return true.
        m_bHasBeenInited = true;
        // Must come before GetDeviceInfo, which asks the implementation for the carrier, network
        // and processor frequency and keeps the answers.
        var isReady = m_deviceInterface.Init();
        m_deviceInterface.SetDeviceInfo(GetDeviceInfo());
        return isReady;
    }

    /// <summary>
    /// The first call fixes the values for the life of this instance. Call Init first, because the
    /// carrier, network and frequency would otherwise be stored as NONE, NONE and 0.
    /// </summary>
    public DeviceInfo GetDeviceInfo() => info ??= new DeviceInfo
    {
        deviceType = GetDeviceType(), deviceId = Device.Id, deviceModel = Device.Model, operatingSystem = Device.SystemText, telco = GetTelcoType(),
        networkType = GetNetworkType(), screenWidth = GameWindow.Width, screenHeight = GameWindow.Height, dpi = GameWindow.Dpi, processorName = Device.Processor,
        processorFrequency = GetMaxProcessorFrequency(), processorCount = Device.Processors, systemMemorySize = Device.Memory,
        graphicsDeviceVersion = Device.GraphicsVersion,
    };

    public int GetCurrentDeviceLevel()
    {
        Init();
        return m_deviceInterface.GetCurrentDeviceLevel();
    }

    public DeviceInterface GetDeviceInterface() => m_deviceInterface;
    public DeviceType GetDeviceType() => m_deviceInterface.GetDeviceType();
    public int GetBatteryLevel() => m_deviceInterface.GetBatteryLevel();
    public int GetMaxProcessorFrequency() => m_deviceInterface.GetMaxProcessorFrequency();
    public int GetProcessorFrequency(int coreIndex) => m_deviceInterface.GetProcessorFrequency(coreIndex);
    public int GetGraphicLevel() => m_deviceInterface.GetGraphicLevel();
    public NetworkType GetNetworkType() => m_deviceInterface.GetNetworkType();
    public TelcoType GetTelcoType() => m_deviceInterface.GetTelcoType();
    public string GetIMSI() => m_deviceInterface.GetIMSI();
    public string GetCpuName() => m_deviceInterface.GetCpuName().ToUpperInvariant();
    public void SetDeviceInfo(DeviceInfo deviceInfo) => m_deviceInterface.SetDeviceInfo(deviceInfo);

    public string GetDeviceLevelString()
    {
        // Runs Init if necessary, so the graphics level read in the next line is already graded. G
        // is -1 if the chip is unknown.
        var level = GetCurrentDeviceLevel();
        return $"Level:{level} G:{GetGraphicLevel()} CM:{level}";
    }

    public void PrintDeviceInfo()
    {
        // Logging does not collect the data itself. It needs an earlier call to Init or
        // GetDeviceInfo.
        if (info is null)
        {
            Log.Info("Device Info is Null!");
            return;
        }
        Log.Info(Rule);
        foreach (var (name, value) in Facts(info)) Line(name, value);
        Line("ScreenResolution", $"{info.screenWidth} * {info.screenHeight}");
        Log.Info(LastRule);
    }

    /// <summary>
    /// Pads the name to 23 characters so that the colons line up. A longer name is not cut.
    /// </summary>
    internal static void Line(string name, object value) => Log.Info($"*******SystemInfo*******  {name,-23}: {value}");

    /// <summary>
    /// Most values come from the stored info, but the graphics details and the texture size are
    /// read from the engine at each call.
    /// </summary>
    static IEnumerable<(string Name, object Value)> Facts(DeviceInfo info) =>
    [
        ("deviceType", info.deviceType), ("deviceModel", info.deviceModel), ("deviceUniqueIdentifier", info.deviceId), ("operatingSystem", info.operatingSystem),
        ("cpuName", info.cpuName), ("processorName", info.processorName), ("processorCount", info.processorCount), ("processorFrequency", info.processorFrequency),
        ("systemMemorySize", info.systemMemorySize), ("telco", info.telco), ("newWorkType", info.networkType), .. Graphics, ("maxTextureSize", Device.MaxTextureSize),
    ];

    /// <summary>Details of the graphics chip. Its vendor ID and memory size are not available, so they are always 0.</summary>
    internal static (string Name, object Value)[] Graphics =>
    [
        ("graphicsDeviceName", Device.Graphics), ("graphicsDeviceVendor", Device.GraphicsVendor), ("graphicsDeviceVendorID", 0),
        ("graphicsDeviceVersion", Device.GraphicsVersion), ("graphicsMemorySize", 0), ("graphicsShaderLevel", ShaderLevel),
    ];
}
