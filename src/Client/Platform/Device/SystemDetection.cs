/*
 * Takes the device level from DeviceNativeManager, applies it as the saved quality level, and
 * stores the separate graphic level in ConfigHelper.
 */
using DeviceNative;
using Engine;

/// <summary>Chooses the initial graphics quality for the device.</summary>
public static class SystemDetection
{
    public static void SystemDeviceDetection()
    {
        var level = DeviceNativeManager.Instance.GetCurrentDeviceLevel();
        Log.Info("SysDetect() : SetQualityLevel = " + level);
        PrintfSystemInfo();
        // The cast checks no range, so the device level must match a QualityLevel value.
        EngineEffectsInterface.SetQualitySaveData((QualityLevel)level);
        ConfigHelper.graphicLevel = DeviceNativeManager.Instance.GetGraphicLevel();
    }

    public static void PrintfSystemInfo() => DeviceNativeManager.Instance.PrintDeviceInfo();
}

public class SystemDetectionTest : Component;
