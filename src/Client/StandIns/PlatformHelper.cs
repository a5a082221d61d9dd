/*
 * Maps a brightness percentage onto GameWindow.Dim: 50 is stored as 0.5, while any negative value
 * is stored as -1 and reads back as 100.
 */
using Engine;

// Stand-in: brightness only.
public class PlatformHelper
{
    public static bool IsEnableUpdate() => true;
    public static bool IsEnableDebugMode() => true;
    public static int GetScreenBrightness() => GameWindow.Dim < 0f ? 100 : (int)(GameWindow.Dim * 100f);
    public static void SetScreenBrightness(int brightness) => GameWindow.Dim = brightness < 0 ? -1f : brightness / 100f;
}
