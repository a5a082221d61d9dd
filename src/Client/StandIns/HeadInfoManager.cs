using Engine;

// Stand-in: there are no name plates.
public class HeadInfoManager : Component
{
    public static HeadInfoManager? Instance => null;
    public static bool hasLoadItem;
    public static EngineObject? HeadInfoPrefab;
}
