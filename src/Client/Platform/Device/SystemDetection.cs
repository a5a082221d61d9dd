using DeviceNative;
using Engine;

/// <summary>Chooses the graphics quality for a device that the game starts on for the first time.</summary>
public static class SystemDetection
{
    public static void SystemDeviceDetection()
    {
        var level = DeviceNativeManager.Instance.GetCurrentDeviceLevel();
        Log.Info("SysDetect() : SetQualityLevel = " + level);
        PrintfSystemInfo();
        EngineEffectsInterface.SetQualitySaveData((QualityLevel)level);
        ConfigHelper.graphicLevel = DeviceNativeManager.Instance.GetGraphicLevel();
    }

    public static void PrintfSystemInfo() => DeviceNativeManager.Instance.PrintDeviceInfo();
}

public class SystemDetectionTest : Component;
