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
    public int CullingMask { get; set; } = -1;
    public ShadowKind Shadows { get; set; }
    public float ShadowStrength { get; set; } = 1f;

    static readonly List<Light> enabled = [];

    /// <summary>Returns the brightest directional light that affects any layer of the camera.</summary>
    internal static Light? SunFor(Camera camera)
    {
        Light? best = null;
        foreach (var light in enabled)
            if (light.Kind == LightKind.Directional && (light.CullingMask & camera.CullingMask) != 0 && (best is null || light.Intensity > best.Intensity)) best = light;
        return best;
    }

    public override void OnEnabled() => enabled.Add(this);
    public override void OnDisabled() => enabled.Remove(this);
}

/// <summary>The render settings of the scene and the graphics options. They can be changed at any time.</summary>
public static partial class RenderSettings
{
    static RenderSettings() => Reset();

    public static bool Fog { get; set; }
    public static FogMode FogMode { get; set; }
    public static Colour FogColour { get; set; }
    public static float FogDensity { get; set; }
    public static float FogStart { get; set; }
    public static float FogEnd { get; set; }
    /// <summary>How much brighter the fog is in the direction of the sun.</summary>
    public static float FogSunlight { get; set; }
    /// <summary>The wind, which moves plants. x and y are the direction on the ground, followed by strength and speed.</summary>
    public static Vector4 Wind { get; set; }
    /// <summary>The ambient light from above. <see cref="AmbientGround"/> is the light from below.</summary>
    public static Colour Ambient { get; set; }
    public static Colour AmbientGround { get; set; }
    public static Material? Sky { get; set; }
    public static Texture?[] Lightmaps { get; set; } = [];
    /// <summary>The number of bones per vertex in the graphics options: 1, 2 or 4. It has no effect on rendering, which always uses four.</summary>
    public static int SkinBones { get; set; }
    /// <summary>The most detailed level that models may use. 0 allows the original models.</summary>
    public static int MaximumDetail { get; set; }
    public static float LodBias { get; set; }
    public static float ShadowDistance { get; set; }
    public static bool Shadows { get; set; }
    /// <summary>
    /// The number of samples per pixel for perspective cameras that draw to the window: 0, 2, 4 or 8. -1 chooses automatically: 4 on a graphics card,
    /// 2 on high-DPI screens and 0 with software rendering.
    /// </summary>
    public static int AntiAliasing { get; set; }
    /// <summary>
    /// The resolution of the scene relative to the window, along each side. The interface always has the full resolution. 0 chooses automatically: 1
    /// on a graphics card and 0.75 with software rendering.
    /// </summary>
    public static float Resolution { get; set; }
    /// <summary>Whether front and back faces are swapped, which is necessary for mirrored views.</summary>
    public static bool SwapFaces { get; set; }

    /// <summary>Gets the fog parameters for shaders: mode, density, start and the inverse of the length.</summary>
    internal static Vector4 FogNumbers => new((int)FogMode, FogDensity, FogStart, 1f / MathF.Max(FogEnd - FogStart, 0.01f));

    internal static void Reset()
    {
        (Fog, FogMode, FogColour, FogDensity, FogStart, FogEnd) = (false, FogMode.ExponentialSquared, Colour.Grey, 0.01f, 0f, 300f);
        (Ambient, AmbientGround, Sky, Lightmaps) = (new Colour(0.42f, 0.47f, 0.55f), new Colour(0.26f, 0.22f, 0.2f), null, []);
        (FogSunlight, Wind) = (0.25f, new Vector4(0.8f, 0.6f, 0.5f, 1.6f));
        (SkinBones, MaximumDetail, LodBias) = (4, 0, 1f);
        (ShadowDistance, Shadows, AntiAliasing, Resolution, SwapFaces) = (60f, true, -1, 0f, false);
    }
}
