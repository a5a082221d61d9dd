using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace ModelMaker;

/// <summary>A time of day, with its light and the brightness of lamplight on the ground.</summary>
public sealed record Hour(string Name, Air Air, float Lamps);

/// <summary>A part of a scene with its own atmosphere, given by its corners.</summary>
public sealed record Area(string Name, params Vector2[] Corners)
{
    /// <summary>A tint for the light and all materials. It should be close to white, because it affects both.</summary>
    public uint Tint { get; init; } = 0xFFFFFF;
    public uint Fog { get; init; }
    public float FogStart { get; init; } = 20;
    public float FogEnd { get; init; } = 200;
    /// <summary>The distance over which the effect fades out beyond the edge, in metres.</summary>
    public float Edge { get; init; } = 12;
    public string? Sound { get; init; }

    public static Vector2[] Round(Vector2 at, float radius) =>
        [.. Enumerable.Range(0, 8).Select(i => at + radius * new Vector2(MathF.Sin(i * MathF.Tau / 8), MathF.Cos(i * MathF.Tau / 8)))];
}

/// <summary>
/// Everything in a scene that changes over time or with the player's position: the time of day, the weather, and areas with their own atmosphere. At
/// low graphics settings, it is always the first time of day.
/// </summary>
public sealed record Climate(params Hour[] Day)
{
    /// <summary>The length of each time of day and of the transition to the next, in seconds. With four times of day, a day takes twenty minutes.</summary>
    const float HourLasts = 300, FadeLasts = 110;

    /// <summary>The offset from the camera to the centre of the rain, which falls around the player.</summary>
    static readonly Vector3 ahead = new(0, 4, 10);

    const int LampPixels = 512, SkyPixels = 32;

    /// <summary>The name of the raindrop texture.</summary>
    public const string Drop = "drop";

    public Area[] Areas { get; init; } = [];

    /// <summary>The area where rain leaves puddles, and the height of the ground there.</summary>
    public (Vector2[] Outline, float Height) Puddles { get; init; } = ([], 0);

    /// <summary>Clips whose events switch the wet look of the ground on and off with a delay.</summary>
    public static Flight Wetness => new Flight("wetness", "Wetness").Add("Start", 8, false, _ => default, (5, "SetWet", 1)).Add("End", 20, false, _ => default, (16, "SetWet", 0));

    /// <summary>The outlines of roofs, seen from above. It does not rain below them.</summary>
    public Vector2[][] Roofs { get; init; } = [];

    public IEnumerable<ArtFile> Files(string folder, Place place)
    {
        foreach (var hour in Day)
        {
            yield return new ArtFile($"{folder}/lamps_{hour.Name}.png", Lamps(place, hour.Lamps));
            yield return new ArtFile($"{folder}/sky_{hour.Name}.png", Sky(hour.Air));
        }
        yield return new ArtFile($"{folder}/{Wetness.File}.glb", Wetness.Write());
    }

    /// <summary>Draws a lightmap with the light of all lamps, seen from above. It uses the same texture coordinates as the ground.</summary>
    static byte[] Lamps(Place place, float strength)
    {
        using var picture = new SKBitmap(new SKImageInfo(LampPixels, LampPixels, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(picture);
        canvas.Clear(SKColors.Black);
        foreach (var lamp in place.All)
        {
            var (far, bright) = lamp.Thing.Name switch
            {
                "lantern_post" or "stone_lantern" => (9f, 0.68f),
                "inn" or "pavilion" => (13f, 0.75f),
                "cottage" => (10f, 0.6f),
                "stall" => (6f, 0.6f),
                _ => (0f, 0f),
            };
            if (far == 0 || strength == 0) continue;
            const float scale = (float)LampPixels / Land.Size;
            float x = lamp.At.X * scale, y = LampPixels - lamp.At.Z * scale;
            using var shader = SKShader.CreateRadialGradient(new SKPoint(x, y), far * scale, [Warm(bright), Warm(bright * 0.32f), SKColors.Black], [0, 0.45f, 1], SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Plus };
            canvas.DrawCircle(x, y, far * scale, paint);
        }
        return PngFile.Of(picture);

        SKColor Warm(float light) => new((byte)(255 * Math.Min(1, light * strength)), (byte)(178 * Math.Min(1, light * strength)), (byte)(92 * Math.Min(1, light * strength)));
    }

    /// <summary>Draws the gradient of the sky, with the horizon at the bottom and the zenith at the top.</summary>
    static byte[] Sky(Air air)
    {
        const int width = 4;
        var pixels = new SKColor[width * SkyPixels];
        for (var row = 0; row < SkyPixels; row++)
        {
            var up = 1 - (row + 0.5f) / SkyPixels;
            var colour = Palette.Mix(Palette.Hex(air.Horizon), Palette.Hex(air.Middle), Land.Smooth(0, 0.18f, up));
            colour = Palette.Mix(colour, Palette.Hex(air.Zenith), Land.Smooth(0.12f, 0.75f, up));
            Array.Fill(pixels, colour.Ink2D(), row * width, width);
        }
        return PngFile.Of(pixels, width);
    }

    /// <summary>Returns the object with the day cycle and the area manager. The weather and the areas are its children.</summary>
    public JsonObject Write(string folder)
    {
        var manager = new JsonObject
        {
            ["type"] = "AreaTODManager", ["m_AreaBindings"] = List(Areas, a => $"@{a.Name}"), ["m_GlobalTODs"] = new JsonArray("@Weather"), ["MaxShadowIntensity"] = 0.85f,
            ["MinShadowIntensity"] = 0.35f, ["EnableTerrainWetEffect"] = true,
        };
        var root = SceneFile.Object("AreaTOD", default, [0, 0, 0], 1, Cycle(folder), manager);
        var sky = SceneFile.Object("Sky", default, [0, 0, 0], 1, new JsonObject { ["type"] = "MeshRenderer", ["sharedMaterials"] = new JsonArray($":{folder}kit/sky") });
        root["children"] = new JsonArray([sky, Weather(folder), .. Areas.Select(Write), .. Roofs.Select(Roof)]);
        if (Roofs.Length > 0) ((JsonArray)root["children"]!).Add(SceneFile.Object("Player", default, [0, 0, 0], 1, new JsonObject { ["type"] = "PlayerPlace" }));
        if (Puddles.Outline.Length > 0)
            ((JsonArray)root["children"]!).Add(Lake.Wading("Puddles", Puddles.Outline, Puddles.Height, Lake.Rings(folder, 0.5f), new JsonObject { ["type"] = "WaterArea", ["deepWaterJudgeType"] = "DeepWater", ["m_bWetEnable"] = false }));
        return root;
    }

    /// <summary>Returns components for the ground, which change its look with the weather.</summary>
    public JsonObject[] Ground() =>
        [new JsonObject { ["type"] = "TerrainEffectControl", ["waterArea"] = Puddles.Outline.Length > 0 ? new JsonArray("@/AreaTOD/Puddles") : [] }, new JsonObject { ["type"] = "Animator" }, Wetness.Player()];

    JsonObject Cycle(string folder) => new()
    {
        ["type"] = "DLSSystem", ["groupSum"] = Day.Length, ["timeInterval"] = HourLasts, ["timeFade"] = FadeLasts, ["skyboxObj"] = "@Sky",
        ["lightScenario"] = List(Day, h => $":{folder}lamps_{h.Name}"),
        ["skyboxTexSrc"] = List(Day, h => $":{folder}sky_{h.Name}"),
        ["skyboxTexUVAnimSrc"] = List(Day, _ => new JsonArray(0, 0)),
        ["fogColorSrc"] = List(Day, h => SceneFile.Hex(h.Air.Fog)),
        ["fogDensitySrc"] = List(Day, _ => 0.01f),
        ["fogLinearFogStartEndSrc"] = List(Day, h => new JsonArray(h.Air.FogStart, h.Air.FogEnd)),
        ["ambientLightSrc"] = List(Day, h => SceneFile.Hex(h.Air.Sky)),
        ["mainLightColorSrc"] = List(Day, h => SceneFile.Hex(h.Air.Sun)),
        ["mainLightIntensitySrc"] = List(Day, h => h.Air.SunStrength),
        ["mainLightDirSrc"] = List(Day, h => new JsonArray(h.Air.SunHeight, (h.Air.SunFrom + 180) % 360, 0)),
    };

    static JsonArray List<T>(IEnumerable<T> all, Func<T, JsonNode> write) => new([.. all.Select(write)]);

    static JsonObject Weather(string folder)
    {
        JsonArray slow = [new JsonArray(0, 0), new JsonArray(0.35f, 0.2f), new JsonArray(1, 1)];
        var weather = SceneFile.Object("Weather", default, [0, 0, 0], 1,
            new JsonObject { ["type"] = "AudioSource", ["playOnWake"] = false, ["loop"] = true, ["volume"] = 0.25f },
            new JsonObject
            {
                ["type"] = "GlobalTOD", ["DestColor"] = "B4BED0", ["ColorCurve"] = slow, ["EffectCurve"] = slow.DeepClone(), ["Effects"] = new JsonArray("@Rain", "@Splashes"), ["SoundName"] = "rain",
                ["lightningEffect"] = "@Lightning", ["TransitionTime"] = 40, ["TerrainEffect"] = "@/ground_10", ["EffectCameraOffset"] = new JsonArray(ahead.X, ahead.Y, ahead.Z),
            });
        var rain = new Emitter("Rain", Drop)
        {
            Rate = 2000, Life = 0.62f, Speed = 0, Size = 0.045f, Gravity = 46, Shape = "Box", Box = new(15, 1, 13), Facing = "Flight", Stretch = 0.045f,
            Colours = ["E6EEFF00", "E6EEFFE0", "E6EEFFD0"], At = new(0, -0.4f, 2),
        };
        var splashes = new Emitter("Splashes", Drop)
        {
            Rate = 400, Life = 0.26f, Speed = 0.5f, Size = 0.09f, Shape = "Box", Box = new(13, 0.1f, 11), Colours = ["EAF2FF90", "EAF2FF40", "EAF2FF00"], Grows = (0.4f, 1.5f), At = new(0, -9.6f, 2),
        };
        var lightning = SceneFile.Object("Lightning", default, [0, 0, 0], 1, new JsonObject { ["type"] = "AudioSource", ["playOnWake"] = false, ["volume"] = 0.8f },
            new JsonObject { ["type"] = "LightningEffect", ["ThunderSoundDelay"] = 2.4f, ["lightningData"] = new JsonArray(Flash(0.7f), Flash(1.1f), Flash(1)) });
        weather["children"] = new JsonArray(Waiting(rain), Waiting(splashes), lightning);
        return weather;

        JsonObject Waiting(Emitter drops)
        {
            var system = drops.Write(folder);
            system["components"]![0]!["playOnWake"] = false;
            return system;
        }
    }

    /// <summary>Returns a flash of lightning, which flickers twice.</summary>
    static JsonObject Flash(float seconds) => new()
    {
        ["LifeTime"] = seconds, ["ThunderSoundName"] = "thunder",
        ["Brightness"] = new JsonArray(new JsonArray(0, 0), new JsonArray(0.06f, 0.85f), new JsonArray(0.2f, 0.1f), new JsonArray(0.3f, 0.6f), new JsonArray(1, 0)),
        ["PostEffect"] = new JsonArray(new JsonArray(0, 0), new JsonArray(0.05f, 1), new JsonArray(0.16f, 0.8f), new JsonArray(0.22f, 0.2f), new JsonArray(0.3f, 0.7f), new JsonArray(1, 0)),
    };

    static JsonObject Write(Area area)
    {
        var shape = Shape(area.Corners, area.Edge);
        var binding = new JsonObject { ["type"] = "AreaBinding", ["blendColor"] = SceneFile.Hex(area.Tint), ["fogColor"] = SceneFile.Hex(area.Fog), ["fogDensity"] = 0.01f, ["fogStart"] = area.FogStart, ["fogEnd"] = area.FogEnd };
        var o = SceneFile.Object(area.Name, default, [0, 0, 0], 1, shape, binding);
        if (area.Sound == null) return o;
        o["children"] = new JsonArray(SceneFile.Object(area.Name + "Sound", default, [0, 0, 0], 1, (JsonObject)shape.DeepClone(),
            new JsonObject { ["type"] = "AudioSource", ["playOnWake"] = false, ["loop"] = true, ["clip"] = $"sounds/scenebg/{area.Sound}:{area.Sound}" }, new JsonObject { ["type"] = "AreaSound" }));
        return o;
    }

    static JsonObject Roof(Vector2[] corners, int number) => SceneFile.Object($"Roof_{number}", default, [0, 0, 0], 1,
        Shape(corners, 0.1f),
        new JsonObject { ["type"] = "AreaEffect", ["target"] = "@../Player", ["effects"] = new JsonArray("@../Weather/Rain", "@../Weather/Splashes") });

    internal static JsonObject Shape(Vector2[] corners, float edge) => new()
    {
        ["type"] = "AreaShape", ["useWorldSpace"] = true, ["m_fGradientDistance"] = edge, ["points"] = List(corners, c => new JsonArray(c.X, 0, c.Y)),
    };
}
