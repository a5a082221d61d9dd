// Stand-in: the ground is flat.
public class PathFinder
{
    public static float GetHeight(float x, float z) => 0f;
}
