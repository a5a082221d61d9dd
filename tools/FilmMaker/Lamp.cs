using Engine;

namespace FilmMaker;

/// <summary>A lamp in a scene, with adjustable brightness.</summary>
sealed class Lamp
{
    public static readonly Colour Warm = new(1f, 0.6f, 0.27f);

    static readonly int glow = Shader.PropertyId("_Glow");
    static readonly Lazy<Material> shine = new(static () => Bundle.Open(BundleManager.GetLoadFromFileUrl(BundleManager.PathEffectPrefab, "ember_rise", BundleManager.m_bundleExt))!.Read<Material>("glow")!);

    readonly (Material Glass, float Glow, Colour Colour)[] glasses;
    readonly Material? halo;
    readonly float phase;

    /// <param name="flame">The position of the light, in the object's local space.</param>
    /// <param name="shine">The radius of the glow in the air around it, in metres.</param>
    public Lamp(SceneObject thing, Vector3 flame, float shine)
    {
        Thing = thing;
        Place = thing.Transform.ToWorld(flame);
        phase = Place.x * 1.7f + Place.z * 2.3f;
        var renderer = thing.Get<Renderer>()!;
        renderer.SharedMaterials = Array.ConvertAll(renderer.SharedMaterials, static material => material.GetFloat(glow) > 0f ? new Material(material) : material);
        glasses = [.. renderer.SharedMaterials.Where(static m => m.GetFloat(glow) > 0f).Select(static m => (m, m.GetFloat(glow), m.Colour))];
        if (shine > 0f) halo = Shine(Place, shine);
        Light = 1f;
    }

    public SceneObject Thing { get; }
    public Vector3 Place { get; }

    /// <summary>The colour of the lantern's paper when it is not lit.</summary>
    public Colour Paper { get; init; } = new(0.8f, 0.8f, 0.9f);

    /// <summary>The strength of the glow in the air, from 0 to 1.</summary>
    public float Haze { get; set; } = 1f;

    public float Light
    {
        get;
        set
        {
            field = value;
            foreach (var (glass, full, colour) in glasses)
            {
                glass.Set(glow, full * value);
                glass.Colour = Colour.Lerp(colour * Paper, colour, value);
            }
            if (halo != null) halo.Colour = Warm * (0.5f * value * Haze);
        }
    }

    /// <summary>Sets the brightness, with a slight flicker.</summary>
    public void Burn(float at, float light) => Light = light * (0.93f + 0.04f * MathF.Sin(at * 7.3f + phase) + 0.03f * MathF.Sin(at * 17.1f + phase * 2f));

    /// <summary>Makes the lamp burn until the given time, flare up briefly and then go out.</summary>
    public void GoOut(float at, float when)
    {
        const float flares = 0.12f, lasts = 0.42f;
        var since = at - when;
        Burn(at, since < 0f ? 1f : since < flares ? 1f + 0.5f * since / flares : MathF.Max(0f, 1.5f * (1f - (since - flares) / (lasts - flares))));
    }

    static Material Shine(Vector3 place, float size)
    {
        var (air, picture) = Glow(size);
        air.Transform.Position = place;
        return picture;
    }

    /// <summary>Creates a glow that always faces the camera.</summary>
    public static (SceneObject, Material) Glow(float size)
    {
        var air = new SceneObject("Shine");
        var picture = new Material(shine.Value);
        var renderer = air.Add<MeshRenderer>();
        // The particle shader reads the offsets of the corners from the normals.
        renderer.Mesh = new Mesh
        {
            Vertices = new Vector3[4], Normals = [new(-size, -size, 0f), new(size, -size, 0f), new(size, size, 0f), new(-size, size, 0f)],
            Uv = [new(0f, 0f), new(1f, 0f), new(1f, 1f), new(0f, 1f)], Colours = [Colour.White, Colour.White, Colour.White, Colour.White],
            Triangles = [0, 1, 2, 0, 2, 3], Surfaces = [(0, 6)],
        };
        renderer.SharedMaterial = picture;
        return (air, picture);
    }
}
