using Engine;

// Stand-in: there are no teleport points.
public class KRTelePortPoint : Component
{
    public static bool IsCanPlaySounds;
}
