/*
 * Checks how the device manager rates a device, prints its properties and recognises its mobile
 * carrier. The tests set the static Device properties to describe a machine and then ask
 * DeviceNativeManager for a level, where 0 is the weakest. The rating test first writes a config
 * file, because the model and chip rules come from there.
 */
using DeviceNative;
using Engine;

public sealed class DeviceTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose() => world.Dispose();

    const string Config = """
        [PredefineDevice]
        Weak One = 0
        [Graphic]
        ADRENO =
        MALI =
        [FuzzyGraphic]
        ADRENO5XX = 1
        ADRENO6XX = 2
        [SpecialGraphic]
        ADRENO530 = 3
        MALI-G71 = 2
        """;

    /// <summary>
    /// A model rule comes first and matches part of the name in any case, so "A weak one plus" gets
    /// 0 despite its fast chip. An exact chip entry beats its series: Adreno 530 gets 3, while 540
    /// falls under ADRENO5XX and gets 1. Unlisted chips are rated by hardware, where the weakest
    /// value decides: 2199 MHz instead of 2200 lowers the level from 3 to 2.
    /// </summary>
    [Theory]
    [InlineData("Adreno (TM) 530", "PC", 8192, 4, 3000, 3)]
    [InlineData("Adreno (TM) 540", "PC", 8192, 4, 3000, 1)]
    [InlineData("Mali-G71", "PC", 512, 1, 500, 2)]
    [InlineData("Adreno (TM) 530", "A weak one plus", 8192, 4, 3000, 0)]
    [InlineData("Unheard of", "PC", 2400, 4, 2200, 3)]
    [InlineData("Unheard of", "PC", 2400, 4, 2199, 2)]
    [InlineData("Unheard of", "PC", 2400, 3, 2200, 2)]
    [InlineData("Unheard of", "PC", 1024, 2, 1400, 1)]
    [InlineData("Unheard of", "PC", 1023, 2, 1400, 0)]
    public void Devices_are_rated_by_model_then_graphics_chip_then_performance(string chip, string model, int memory, int processors, int megahertz, int level)
    {
        GCGame.Utils.WriteStringToFile(new ConfigParaser().GetConfigPath("AndroidDeviceConfig"), Config);
        (Device.Graphics, Device.Model, Device.Memory, Device.Processors, Device.ProcessorMHz) = (chip, model, memory, processors, megahertz);
        Assert.Equal(level, DeviceNativeManager.Instance.GetCurrentDeviceLevel());
    }

    /// <summary>
    /// llvmpipe renders on the processor. These memory, core and clock values would earn an
    /// unlisted chip level 3, so the name has to be recognised whatever its version and vector
    /// width.
    /// </summary>
    [Theory]
    [InlineData("llvmpipe (LLVM 15.0.6, 128 bits)")]
    [InlineData("llvmpipe (LLVM 19.1.7, 256 bits)")]
    [InlineData("llvmpipe (LLVM 19.1.7, 512 bits)")]
    public void Without_a_graphics_card_the_game_starts_at_a_low_quality_level(string processor)
    {
        (Device.Graphics, Device.Memory, Device.Processors, Device.ProcessorMHz) = (processor, 8192, 8, 3000);
        Assert.Equal(1, DeviceNativeManager.Instance.GetCurrentDeviceLevel());
    }

    [Fact]
    public void The_log_contains_the_device_properties()
    {
        var lines = new List<string>();
        void Listen(string text, string trace, LogKind kind) => lines.Add(text);
        Log.Received += Listen;
        try
        {
            DeviceNativeManager.Instance.Init();
            // Init may log lines of its own, which would shift the positions compared below.
            lines.Clear();
            DeviceNativeManager.Instance.PrintDeviceInfo();
        }
        finally
        {
            Log.Received -= Listen;
        }
        // The first and last lines are left out. In the others the second word is the property
        // name, and a colon may stick to it when the name fills its column.
        Assert.Equal(
        [
            "deviceType", "deviceModel", "deviceUniqueIdentifier", "operatingSystem", "cpuName", "processorName", "processorCount", "processorFrequency",
            "systemMemorySize", "telco", "newWorkType", "graphicsDeviceName", "graphicsDeviceVendor", "graphicsDeviceVendorID", "graphicsDeviceVersion",
            "graphicsMemorySize", "graphicsShaderLevel", "maxTextureSize", "ScreenResolution",
        ], lines[1..^1].Select(static line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1].TrimEnd(':')));
        Assert.Contains("*******SystemInfo*******  maxTextureSize         : 4096", lines);
    }

    sealed class Sim(string imsi) : DeviceInterfaceNull
    {
        public override string GetIMSI() => imsi;
    }

    /// <summary>
    /// Only the first five digits count: 460110000 is read as 46011. A number that is too short is
    /// a different carrier, not a missing one, which is reserved for empty text.
    /// </summary>
    [Theory]
    [InlineData("", TelcoType.NONE)]
    [InlineData("460110000", TelcoType.CHINA_TELECOM)]
    [InlineData("46004", TelcoType.OTHER)]
    [InlineData("460", TelcoType.OTHER)]
    public void Mobile_carriers_are_recognised_by_five_digits(string imsi, TelcoType carrier) => Assert.Equal(carrier, new Sim(imsi).GetTelcoType());
}
