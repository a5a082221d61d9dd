using AIToolkit;

// Stand-in: only the server's time.
public class UtilsForLua
{
    public static uint GetServerTime() => (uint)GameTimer.instance.ServerTimeStamp;
    public static void IsHideBaseLayer(bool isHide) { }
}
