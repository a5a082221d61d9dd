using Engine;

// Stand-in: the picture keeps its colours.
public class GrayScaleEffect : Component
{
    public float Blend;
}
