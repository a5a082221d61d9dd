using Engine;

// Stand-in: there is no photo mode.
public class Photographer : Component
{
    public bool inPose;
    public ImageFilterEffect? ife;
}
