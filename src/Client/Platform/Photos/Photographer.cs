using Engine;

// Stand-in: there is no photo mode.
public class Photographer : Component
{
    public bool inPose;
    public ImageFilterEffect? ife;
}

public class ImageFilterEffect : Component
{
    public void SetEffectParameter(string name, string parameter, float x, float y, float z, float w) { }
}
