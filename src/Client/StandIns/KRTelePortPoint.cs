using Engine;

// Stand-in: there are no teleport points.
public class KRTelePortPoint : Component
{
    public static SceneObject? telePortRoot;
    public static void InitTeleports(int sceneId) { }
    public static void DealPortalSounds() => IsCanPlaySounds = false;
    public static bool IsCanPlaySounds;
}
