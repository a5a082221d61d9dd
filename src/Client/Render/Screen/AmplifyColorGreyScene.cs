using Engine;

// Stand-in: the picture keeps its colours.
public class AmplifyColorGreyScene : Component
{
    public float BlendAmount;
}

public class WaterWaveEffect : Component
{
    public Vector4 waveFactor;
    public float waveExtendSpeed;
}
