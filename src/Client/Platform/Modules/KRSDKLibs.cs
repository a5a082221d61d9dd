// Stand-in: the platform's modules are not opened.
public class KRSDKLibs
{
    public static void InitSDKLibs() { }
    public static void RecvResult(string json) { }
}
