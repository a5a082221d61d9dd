using Engine;

// Stand-in: the picture keeps its colours.
public class AmplifyColorGreyScene : Component
{
    public float BlendAmount;
}

public class WaterWaveEffect : Component;
