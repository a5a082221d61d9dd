/*
 * Answers questions about the phone and grades its speed from 0 to 3. DeviceInterfaceNull supplies
 * neutral answers, the carrier lookup and the list of known models, and the iOS and Android
 * classes override what their platform can tell. Init reads the platform's configuration and
 * SetDeviceInfo then hands over the collected data. Until that data arrives, GetCurrentDeviceLevel
 * returns a fixed level on iOS and Android. Android tries the model list first, then the graphics
 * chip, and last the processor and memory.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Engine;

namespace DeviceNative;

public enum DeviceType { UNKNOWN = 0, IOS = 1, ANDROID = 2, OTHER = 3 }
/// <summary>
/// GetNetworkType on Android casts the number that Java returns to this type, so these values must
/// stay in step with the Java side.
/// </summary>
public enum NetworkType { NONE = 0, LAN = 1, CDN = 2, CDN_2G = 3, CDN_3G = 4, CDN_4G = 5, OTHER = 6 }
public enum TelcoType { NONE = 0, CHINA_MOBILE = 1, CHINA_UNICOM = 2, CHINA_TELECOM = 3, CHINA_TIETONG = 4, OTHER = 5 }

/// <summary>Data about the device, collected once.</summary>
public class DeviceInfo
{
    public DeviceType deviceType;
    public string deviceId = "", deviceModel = "", operatingSystem = "";
    public TelcoType telco;
    public NetworkType networkType;
    public int screenWidth, screenHeight;
    public float dpi;
    public string processorName = "";

    /// <summary>In kilohertz.</summary>
    public int processorFrequency;
    public int processorCount;

    /// <summary>In megabytes.</summary>
    public int systemMemorySize;
    public string graphicsDeviceVersion = "", cpuName = "";
}

public interface DeviceInterface
{
    bool Init();
    DeviceType GetDeviceType();
    int GetBatteryLevel();
    /// <summary>
    /// In kilohertz, because the result fills DeviceInfo.processorFrequency. It is 0 if the
    /// frequency is unknown.
    /// </summary>
    int GetMaxProcessorFrequency();
    int GetProcessorFrequency(int coreIndex);

    /// <summary>Returns the performance level of the graphics chip, or -1 if it is unknown.</summary>
    int GetGraphicLevel();
    NetworkType GetNetworkType();
    TelcoType GetTelcoType();
    string GetIMSI();
    string GetCpuName();

    /// <summary>Returns the performance level of the device, from 0 (slowest) to 3.</summary>
    int GetCurrentDeviceLevel();
    void SetDeviceInfo(DeviceInfo info);
}

/// <summary>The fallback for devices without platform services.</summary>
public class DeviceInterfaceNull : DeviceInterface
{
    protected const int Best = 3;
    const int CarrierDigits = 5;

    /// <summary>
    /// The keys are the first five digits of an IMSI: the country code 460 for China, then two
    /// digits for the network. One carrier can own several networks.
    /// </summary>
    static readonly Dictionary<string, TelcoType> m_telcoNames = new()
    {
        ["46000"] = TelcoType.CHINA_MOBILE, ["46002"] = TelcoType.CHINA_MOBILE, ["46007"] = TelcoType.CHINA_MOBILE, ["46008"] = TelcoType.CHINA_MOBILE,
        ["46001"] = TelcoType.CHINA_UNICOM, ["46006"] = TelcoType.CHINA_UNICOM, ["46009"] = TelcoType.CHINA_UNICOM,
        ["46003"] = TelcoType.CHINA_TELECOM, ["46005"] = TelcoType.CHINA_TELECOM, ["46011"] = TelcoType.CHINA_TELECOM,
        ["46020"] = TelcoType.CHINA_TIETONG,
    };

    /// <summary>
    /// Null until SetDeviceInfo is called. It refers to the caller's object, so later changes to
    /// that object are seen here.
    /// </summary>
    protected DeviceInfo? deviceInfo;

    /// <summary>Device models with a fixed performance level, in the order of the configuration file. The first match counts.</summary>
    readonly List<(string Model, int Level)> predefineDeviceInfoList = [];

    public virtual bool Init()
    {
        InitDeviceConfig();
        return true;
    }

    protected virtual void InitDeviceConfig() { }

    public virtual DeviceType GetDeviceType() => DeviceType.OTHER;
    public virtual int GetBatteryLevel() => 100;
    public virtual int GetMaxProcessorFrequency() => 0;
    public virtual int GetProcessorFrequency(int coreIndex) => 0;
    public virtual int GetGraphicLevel() => Best;
    public virtual NetworkType GetNetworkType() => Reachable;
    public virtual string GetIMSI() => "";
    public virtual string GetCpuName() => "";
    public virtual int GetCurrentDeviceLevel() => Best;
    public void SetDeviceInfo(DeviceInfo info) => deviceInfo = info;

    protected static NetworkType Reachable => Device.Network switch
    {
        Reachability.None => NetworkType.NONE,
        Reachability.Carrier => NetworkType.CDN,
        Reachability.Local => NetworkType.LAN,
        _ => NetworkType.OTHER,
    };

    /// <summary>
    /// The IMSI 460011234567890 gives the key 46001 and thus CHINA_UNICOM. An empty IMSI gives
    /// NONE, while one that is too short or has an unlisted key gives OTHER.
    /// </summary>
    public TelcoType GetTelcoType() => GetIMSI() switch
    {
        "" => TelcoType.NONE,
        { Length: >= CarrierDigits } imsi => m_telcoNames.GetValueOrDefault(imsi[..CarrierDigits], TelcoType.OTHER),
        _ => TelcoType.OTHER,
    };

    /// <summary>
    /// The model is stored in upper case because CheckPredefineDeviceLevel compares ordinally. A
    /// level that is not an integer becomes 0, which is the slowest level and not "unknown".
    /// </summary>
    protected void AddDeviceInfo(string model, string level) => predefineDeviceInfoList.Add((model.ToUpperInvariant(), Number(level)));

    protected int CheckPredefineDeviceLevel(string model)
    {
        var name = model.ToUpperInvariant();
        // An entry matches if it occurs anywhere in the model name: "SM-G9" also matches
        // "SM-G9500". A more specific entry must therefore come before a shorter one. No match
        // gives -1, which tells the callers to use their own grading.
        var known = predefineDeviceInfoList.FindIndex(entry => name.Contains(entry.Model, StringComparison.Ordinal));
        return known < 0 ? -1 : predefineDeviceInfoList[known].Level;
    }

    protected void ReadKnownDevices(ConfigParaser config)
    {
        // A missing section counts as an empty one, so no model then has a fixed level.
        foreach (var (model, level) in config.GetConfigDic("PredefineDevice", false) ?? []) AddDeviceInfo(model, level);
    }

    protected static int Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;
}

public class DeviceInterfaceIOS : DeviceInterfaceNull
{
    public override DeviceType GetDeviceType() => DeviceType.IOS;

    protected override void InitDeviceConfig()
    {
        var config = new ConfigParaser();
        config.InitConfig("IOSDeviceConfig");
        ReadKnownDevices(config);
    }

    /// <summary>
    /// An unlisted model gets the best level, so only slower models need an entry. Level 2 applies
    /// until the device data is set.
    /// </summary>
    public override int GetCurrentDeviceLevel() =>
        deviceInfo is null ? 2 : CheckPredefineDeviceLevel(deviceInfo.deviceModel) is >= 0 and var level ? level : Best;
}

public class DeviceInterfaceAndroid : DeviceInterfaceNull
{
    /// <summary>Identifies the activity's device info object in calls to Java, in place of a class name.</summary>
    public const string DeviceInfoClass = "currentActivity.getDeviceInfo";

    const int FullBattery = 100;

    /// <summary>
    /// Guards the calls in Ask. While it is false, the queries return their fallbacks without
    /// calling Java.
    /// </summary>
    bool hasDeviceInfo;
    /// <summary>
    /// Stays -1 if the chip could not be graded. GetCurrentDeviceLevel then falls back to processor
    /// and memory.
    /// </summary>
    int graphicLevel = -1;

    public override bool Init()
    {
        // This reads the configuration before Java is called, so the model list and the graphics
        // level are available even if the call below fails.
        base.Init();
        try
        {
            hasDeviceInfo = PhoneCalls.Static<bool>("currentActivity", "getDeviceInfo");
            if (!hasDeviceInfo) Log.Warning("GetDeviceInfo called failed!");
        }
        catch (Exception e)
        {
            Log.Warning("[DeviceInterfaceAndroid] Init failed: " + e.Message);
        }
        return hasDeviceInfo;
    }

    public override DeviceType GetDeviceType() => DeviceType.ANDROID;
    public override int GetBatteryLevel() => Ask("getBatteryLevel", FullBattery);
    public override int GetMaxProcessorFrequency() => Ask("getProcessorFrequency", 0);
    public override int GetProcessorFrequency(int coreIndex) => Ask("getSpecificProcessorFrequency", 0, coreIndex);
    public override string GetIMSI() => Ask("getIMSI", "");
    public override int GetGraphicLevel() => graphicLevel;
    /// <summary>
    /// Without device info, the answer is NONE. The engine's own view of the network is used only
    /// if the call to Java fails.
    /// </summary>
    public override NetworkType GetNetworkType() => hasDeviceInfo ? (NetworkType)Ask("getNetworkTypeId", (int)Reachable) : NetworkType.NONE;

    T Ask<T>(string method, T otherwise, params object[] args)
    {
        if (!hasDeviceInfo) return otherwise;
        try
        {
            // The fallback replaces null only. A number such as 0 from Java is returned as it is.
            return PhoneCalls.Static<T>(DeviceInfoClass, method, args) ?? otherwise;
        }
        catch (Exception e)
        {
            Log.Warning($"Cannot call {method} on the device: {e.Message}");
            return otherwise;
        }
    }

    protected override void InitDeviceConfig()
    {
        var config = new ConfigParaser();
        config.InitConfig("AndroidDeviceConfig");
        ReadKnownDevices(config);
        // Grading needs all three sections. The chip's name loses its spaces and is put in upper
        // case, so "Adreno (TM) 530" becomes "ADRENO(TM)530". The keys in the configuration must
        // be written the same way, because they are compared ordinally.
        if (config.GetConfigDic("Graphic", true) is { } families && config.GetConfigDic("FuzzyGraphic", true) is { } series
            && config.GetConfigDic("SpecialGraphic", true) is { } models)
            GradeGraphics(Device.Graphics.ToUpperInvariant().Replace(" ", ""), families.Keys, series, models);
        else
            Log.Warning("Android Graphic Card Dictionary Init Failed!");
    }

    /// <summary>Sets the graphics level. If several families match the chip's name, the last one counts. An exact model overrides its series.</summary>
    void GradeGraphics(string chip, IEnumerable<string> families, Dictionary<string, string> series, Dictionary<string, string> models)
    {
        foreach (var family in families)
        {
            if (!chip.Contains(family, StringComparison.Ordinal)) continue;
            // Drops the result of an earlier family, so that the last matching family decides even
            // if it finds no level.
            graphicLevel = -1;
            // Finds a three-digit number after the family name that no further digit follows.
            // "ADRENO(TM)530" gives the ID 530. The family name must not directly follow another
            // letter.
            var match = Regex.Match(chip, $@"(.*?[^a-zA-Z]|^)({Regex.Escape(family)})([^a-zA-Z].*?[\D]|[^a-zA-Z0-9]{{0,1}})(?<ID>\d{{3}})([\D].*|$)", RegexOptions.IgnoreCase);
            if (match.Success)
            {
                var model = family + match.Groups["ID"].Value;
                // For ADRENO530, this looks up the series ADRENO5XX. The exact model comes second
                // so that it can override the series.
                if (series.TryGetValue(model[..^2] + "XX", out var level)) graphicLevel = Number(level);
                if (models.TryGetValue(model, out level)) graphicLevel = Number(level);
                continue;
            }
            // Handles names without a three-digit number. For the family MALI and the chip
            // MALI-G72, the entry MALI-G72 leaves "-G72", which the chip's name contains. If
            // several entries match, the last one counts.
            foreach (var (model, level) in models)
                if (model.StartsWith(family, StringComparison.Ordinal) && chip.Contains(model.Replace(family, ""), StringComparison.Ordinal))
                    graphicLevel = Number(level);
        }
    }

    public override int GetCurrentDeviceLevel()
    {
        if (deviceInfo is null) return 1;
        if (CheckPredefineDeviceLevel(deviceInfo.deviceModel) is >= 0 and var known) return known;
        if (graphicLevel != -1) return graphicLevel;
        // The frequency is in kilohertz, so 2000000 becomes 2.0 gigahertz. With 3000 megabytes of
        // memory, that gives level 2, whatever the number of cores. An unknown frequency of 0
        // gives level 0.
        float gigahertz = deviceInfo.processorFrequency * 1e-6f, memory = deviceInfo.systemMemorySize;
        return deviceInfo.processorCount >= 4 && memory >= 2400 && gigahertz >= 2.2f ? 3
            : memory >= 1800 && gigahertz >= 1.8f ? 2
            : memory >= 1024 && gigahertz >= 1.4f ? 1
            : 0;
    }
}
