using Engine;

// Stand-in: the picture keeps its colours.
public class ColourGrading : Component
{
    public float BlendAmount;
}
