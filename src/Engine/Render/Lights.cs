namespace Engine;

public enum LightKind { Spot = 0, Directional = 1, Point = 2 }
public enum ShadowKind { None, Hard, Soft }
public enum FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 }

public sealed partial class Light : Component
{
    public LightKind Kind { get; set; } = LightKind.Directional;
    public Colour Colour { get; set; } = Colour.White;
    public float Intensity { get; set; } = 1f;
    public float Range { get; set; } = 10f;
    public float SpotAngle { get; set; } = 30f;
    public int CullingMask { get; set; } = -1;
    public ShadowKind Shadows { get; set; }
    public float ShadowStrength { get; set; } = 1f;
}

/// <summary>Fog, ambient light and sky of the scene; writable in play.</summary>
public static partial class RenderSettings
{
    public static bool Fog { get; set; }
    public static FogMode FogMode { get; set; } = FogMode.ExponentialSquared;
    public static Colour FogColour { get; set; } = Colour.Grey;
    public static float FogDensity { get; set; } = 0.01f;
    public static float FogStart { get; set; }
    public static float FogEnd { get; set; } = 300f;
    public static Colour Ambient { get; set; } = new(0.21f, 0.23f, 0.26f);
    public static Colour AmbientGround { get; set; } = new(0.05f, 0.04f, 0.035f);
    public static Material? Sky { get; set; }
    public static Texture?[] Lightmaps { get; set; } = [];
    /// <summary>Bones per vertex: 1, 2 or 4.</summary>
    public static int SkinBones { get; set; } = 4;
    /// <summary>Models coarser than this are never drawn finer.</summary>
    public static int MaximumDetail { get; set; }
    public static float LodBias { get; set; } = 1f;
    public static float ShadowDistance { get; set; } = 60f;
    public static bool Shadows { get; set; } = true;
    public static int AntiAliasing { get; set; }
}
