using Engine;

// Stand-in: what stands before the player stays solid.
public class OccTransparent : Component
{
    public static bool m_bNeedUpdate = true, bRunFunction = true, IsEdgeValid;
    public static float EdgeValidDis;
}

public class AutoTransparent
{
    public static bool m_bNeedUpdate = true, bRunFunction = true;
}
