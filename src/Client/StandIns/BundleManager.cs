using Engine;

// Stand-in: no bundle is loaded.
public class BundleManager
{
    public static void UpateTick(Component host) { }
}
