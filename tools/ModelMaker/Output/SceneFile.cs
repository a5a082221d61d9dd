/*
 * Builds the JSON of a scene as a tree of named nodes with components and children, and returns it
 * as UTF-8 bytes. Writing a place puts the camera, the caller's own objects, the scenery, the
 * sounds and the optional parts under a single root, while the other public overload takes
 * finished objects and only adds the settings. Nodes start in a shared helper that leaves out
 * default values, and the calling method then sets the tag, layer, active flag or children. Meshes
 * and materials appear only as paths below the place's folder, and nodes refer to each other by
 * strings that begin with "@", so a name changed in one method must also change wherever it is
 * referred to.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>Writes a scene in the game's format, a tree of objects that refer to the meshes in a separate model file.</summary>
public static class SceneFile
{
    public static byte[] Write(Place place, params JsonObject[] more)
    {
        var root = Object(place.Root, default, [0, 0, 0], 1);
        // All parts become direct children of the root. The paths in Levels start with "@../",
        // which leads from that node to its siblings, so a group moved deeper into the tree would
        // no longer match its path.
        root["children"] = new JsonArray([Camera(place), .. more, .. Scenery(place), AmbientSounds(place)]);
        if (place.Climate is { } climate) ((JsonArray)root["children"]!).Add(climate.Write(place.Folder));
        if (place.Lake is { } lake)
            foreach (var part in lake.Write(place)) ((JsonArray)root["children"]!).Add(part);
        if (place.TallEnemies.Length > 0) ((JsonArray)root["children"]!).Add(Overviews(place));
        ((JsonArray)root["children"]!).Add(Levels(place));
        return Write(place.Name, Settings(place), root);
    }

    /// <summary>Returns the areas around tall enemies, in which the camera looks down more steeply.</summary>
    static JsonObject Overviews(Place place)
    {
        const float edge = 6;
        var areas = Object("Overviews", default, [0, 0, 0], 1,
            new JsonObject { ["type"] = "AreaCamCtrlManager", ["areaCamCtrls"] = new JsonArray([.. place.TallEnemies.Select((_, i) => (JsonNode)$"@Captain_{i}")]) });
        areas["children"] = new JsonArray([.. place.TallEnemies.Select((captain, i) => Object($"Captain_{i}", default, [0, 0, 0], 1,
            Climate.Shape(Area.Round(captain.At, captain.Radius), edge), new JsonObject { ["type"] = "AreaCamCtrl", ["CameraPitchDegree"] = captain.Further }))]);
        return areas;
    }

    /// <summary>Returns the component that shows and hides objects depending on the graphics settings.</summary>
    static JsonObject Levels(Place place) => Object("Levels", default, [0, 0, 0], 1, new JsonObject
    {
        ["type"] = "SceneObjQualityHandler", ["HideObj_Low"] = Meadow.Of(place).Any(meadow => meadow.Root == Meadow.Reeds) ? new JsonArray("@../" + Meadow.Reeds) : [],
        ["HideObj_High"] = place.Lake != null ? new JsonArray("@../" + Lake.Mirror) : [],
        ["HideObj_Medium"] = new JsonArray([.. Meadow.Of(place).Select(meadow => meadow.Root == Meadow.Lush ? "@../" + Meadow.Lush : $"@../{meadow.Root}/{meadow.Name}").Distinct().Select(path => (JsonNode)path),
            .. place.All.Where(a => a.Thing.OnlyOnHigh && !Meadow.Holds(place, a)).Select(a => a.Thing.Name).Distinct().Select(name => (JsonNode)("@../" + name)), .. place.Marks.Length > 0 ? [(JsonNode)"@../Marks"] : Array.Empty<JsonNode>()]),
    });

    static JsonObject Marks(Place place)
    {
        var marks = Object("Marks", default, [0, 0, 0], 1, new JsonObject { ["type"] = "MeshRenderer", ["sharedMaterials"] = new JsonArray($":{place.Folder}marks"), ["castsShadow"] = false },
            new JsonObject { ["type"] = "DecalBatchManager", ["cellSize"] = 3.2f });
        // The marks start hidden. Levels lists "@../Marks" under the same condition that creates
        // this node, so the path is only written when the node exists.
        marks["active"] = false;
        // A mark is a point on the map, so its Y becomes the Z of the scene, and the height comes
        // from the land at that point.
        marks["children"] = new JsonArray([.. place.Marks.Select((at, i) => Object($"Mark_{i}", new(at.X, place.Land.At(at), at.Y), [0, 0, 0], 1, new JsonObject { ["type"] = "DecalBatch" }))]);
        return marks;
    }

    /// <summary>
    /// For scenes without a place. They get no lightmaps, and each object becomes a root of its
    /// own.
    /// </summary>
    public static byte[] Write(string name, Air air, params JsonObject[] objects) => Write(name, Settings(air), objects);

    static byte[] Write(string name, JsonObject settings, params JsonObject[] objects) =>
        JsonSerializer.SerializeToUtf8Bytes(new JsonObject
        {
            ["name"] = name, ["settings"] = settings,
            ["objects"] = new JsonArray([.. objects])
        });

    /// <summary>Returns the sun, the ground and everything on it.</summary>
    public static IEnumerable<JsonObject> Scenery(Place place)
    {
        // The light is turned to where it shines, which is opposite to where the sun stands. With
        // SunFrom at 230, the yaw is 410 % 360 = 50.
        yield return Object("mainlight", default, [place.Air.SunHeight, (place.Air.SunFrom + 180) % 360, 0], 1,
            new JsonObject
            {
                ["type"] = "Light", ["kind"] = "Directional", ["colour"] = Hex(place.Air.Sun),
                ["intensity"] = place.Air.SunStrength, ["shadows"] = "Soft", ["shadowStrength"] = 0.85f
            });
        foreach (var thing in place.Ground) yield return LandPart(place, thing);
        // The game's settings find these groups by name in order to show or hide them.
        var effects = Object("texiao", default, [0, 0, 0], 1);
        effects["children"] = new JsonArray([.. place.Emitters.Select(e => e.Write(place.Folder))]);
        yield return effects;
        if (place.Marks.Length > 0) yield return Marks(place);
        // Plants that belong to a meadow are written here, one node per root name, and the next
        // loop skips them with Meadow.Holds. Both must use the same test, or plants would appear
        // twice or not at all.
        foreach (var meadows in Meadow.Of(place).GroupBy(meadow => meadow.Root)) yield return Meadow.Write(place, meadows.Key, [.. meadows]);
        foreach (var kind in place.All.Where(a => !Meadow.Holds(place, a)).GroupBy(a => a.Thing))
        {
            // The group has the bare name of the thing because Levels refers to it as "@../" plus
            // that name. Its members are numbered from 0 within the group.
            var group = Object(kind.Key.Name, default, [0, 0, 0], 1);
            group["children"] = new JsonArray([.. kind.Select((a, i) => Put(place, a, i))]);
            if (kind.Key.OnlyOnHigh) group["active"] = false;
            if (kind.Key.HiddenOnLow) group["tag"] = "MiscObjSmall";
            // Triangles holds three indices per triangle, so this limit means fewer than 200
            // triangles in all surfaces together.
            if (kind.Key.Surfaces.Sum(s => s.Triangles.Count) < 600) group["layer"] = "SmallObject";
            yield return group;
        }
        foreach (var group in place.Groups) yield return Together(place, group);
    }

    /// <summary>
    /// Calls itself for the groups inside, and ends at groups that contain no others. Positions of
    /// parts are written as they are given, without subtracting the position of the group.
    /// </summary>
    static JsonObject Together(Place place, Group group)
    {
        var o = Object(group.Name, group.At, [0, 0, 0], 1, [.. group.Components]);
        if (group.Tag != null) o["tag"] = group.Tag;
        if (group.Hidden) o["active"] = false;
        o["children"] = new JsonArray([.. group.Parts.Select((a, i) => Put(place, a, i)), .. group.Emitters.Select(e => e.Write(place.Folder)), .. group.Inside.Select(g => Together(place, g))]);
        return o;
    }

    /// <summary>Returns the ambient sounds, whose volume depends on the distance to the player. Their clips are in separate bundles.</summary>
    static JsonObject AmbientSounds(Place place)
    {
        // The position in the list keeps two sources with the same clip apart. The third entry
        // gets a name that ends in "_2".
        string Name(AmbientSound sound) => $"{sound.Sound}_{place.AmbientSounds.IndexOf(sound)}";
        // The three arrays for random sounds below are all built from this one, so equal indices
        // belong to the same sound. Sounds with a chance of 0 are left out here and loop instead.
        AmbientSound[] random = [.. place.AmbientSounds.Where(v => v.Chance > 0)];
        var root = Object("SceneSounds", default, [0, 0, 0], 1, new JsonObject
        {
            ["type"] = "SceneSoundsMng", ["AutoClipName"] = new JsonArray([.. place.AmbientSounds.Select(v => (JsonNode)v.Sound)]),
            ["m_RandomAudioList"] = new JsonArray([.. random.Select(v => (JsonNode)("@" + Name(v)))]),
            ["RandomGroup"] = new JsonArray([.. random.Select(v => (JsonNode)v.Chance)]),
            ["intervalTime"] = new JsonArray([.. random.Select(v => (JsonNode)v.Rest)]),
        });
        root["children"] = new JsonArray([.. place.AmbientSounds.Select(v =>
        {
            // At the maximum distance, a sixteenth of the volume is left, so it is barely noticeable when the sound stops.
            var source = Object(Name(v), v.At, [0, 0, 0], 1, new JsonObject { ["type"] = "AudioSource", ["playOnWake"] = false,
                ["loop"] = v.Chance == 0, ["volume"] = v.Loud, ["spatialBlend"] = 1, ["minDistance"] = v.Far / 16, ["maxDistance"] = v.Far });
            source["tag"] = "SceneSoundEffect";
            return source;
        })]);
        return root;
    }

    /// <summary>Returns the layers that the main camera draws. Windows have their own cameras.</summary>
    public static JsonArray Seen() => ["Default", "Water", "Terrain", "Ground", "LogicObj", "SmallObject", "NoShadow", "CityCha",
        "BackLayer", "CollisionCha"];

    public static JsonObject Logic(string name, string type) => Object(name, default, [0, 0, 0], 1, new JsonObject { ["type"] = type });

    static JsonObject Camera(Place place)
    {
        // The position behind the player where the game's own camera starts when it takes over.
        Vector3 at = new(place.Entry.X, place.Land.At(place.Entry), place.Entry.Y);
        var yaw = place.EntryYaw * MathF.PI / 180;
        // At yaw 0 the player faces along Z, so subtracting sine and cosine moves the eye 11.8
        // behind. At yaw 90 it moves along X only. Looking down by 19 degrees lowers the line of
        // sight by about 4.1 over that distance, so from a height of 5.5 it passes about 1.4 above
        // the entry point.
        var eye = at + new Vector3(-MathF.Sin(yaw) * 11.8f, 5.5f, -MathF.Cos(yaw) * 11.8f);
        var far = new JsonArray();
        for (var layer = 0; layer < 32; layer++) far.Add(layer == 31 ? 38 : 0);      // Grass and small objects are only drawn up to this distance.
        var camera = Object("Main Camera", eye, [19, place.EntryYaw, 0], 1,
            new JsonObject
            {
                ["type"] = "Camera", ["fieldOfView"] = 40, ["near"] = 0.3f, ["far"] = 420, ["layerDistances"] = far,
                ["cullingMask"] = Seen()
            }, new JsonObject { ["type"] = "AudioListener" });
        camera["tag"] = "MainCamera";
        return camera;
    }

    static JsonObject Settings(Place place)
    {
        var settings = Settings(place.Air);
        // This single entry is the one that lightmapIndex 0 in Renderer refers to. Both depend on
        // the place having a climate, and Day must have at least one element.
        if (place.Climate is { } climate) settings["lightmaps"] = new JsonArray($":{place.Folder}lamps_{climate.Day[0].Name}");
        return settings;
    }

    static JsonObject Settings(Air air) => new()
    {
        ["fog"] = true, ["fogMode"] = "Linear", ["fogColour"] = Hex(air.Fog), ["fogStart"] = air.FogStart, ["fogEnd"] = air.FogEnd,
        ["ambient"] = Hex(air.Sky), ["ambientGround"] = Hex(air.Ground), ["sky"] = ":kit/sky",
    };

    static JsonObject LandPart(Place place, Thing thing)
    {
        // Passing the renderer here also creates the "components" array, to which the climate
        // parts are added below.
        var o = Object(thing.Name, default, [0, 0, 0], 1, Renderer(place, thing));
        if (thing.Name.StartsWith("ground", StringComparison.Ordinal))
        {
            o["children"] = new JsonArray(Floor(place, thing));
            if (place.Climate is { } climate && thing.Name == "ground_10")
            {
                // Only the piece named "ground_10" receives these components, so renaming the
                // ground pieces would silently drop them.
                foreach (var part in climate.Ground()) ((JsonArray)o["components"]!).Add(part);
                ((JsonArray)o["children"]!).Add(Object("Wetness", default, [0, 0, 0], 1));
            }
        }
        if (thing.Name == "water") o["layer"] = "Water";
        return o;
    }

    /// <summary>
    /// Returns the collision mesh that lets players click on an object to walk there. It is a separate object, because water reflections must not
    /// include it.
    /// </summary>
    static JsonObject Floor(Place place, Thing thing)
    {
        var floor = Object("Floor", default, [0, 0, 0], 1, new JsonObject { ["type"] = "MeshCollider", ["mesh"] = $":{place.Folder}kit/{thing.Name}" });
        floor["layer"] = "Ground";
        return floor;
    }

    public static JsonObject Put(Place place, Placed a, int number)
    {
        // The lines below depend on the scaled height. A thing of height 2 at scale 1.2 measures
        // 2.4 and is returned without a collider of its own, but at scale 1.3 it measures 2.6 and
        // gets the Terrain layer and a collider. With a deck, 2.6 is still below the limit of 4.
        var o = Object($"{a.Thing.Name}_{number}", a.At, [0, MathF.Round(a.Yaw, 1), 0], a.Scale, Renderer(place, a.Thing));
        // This comes before the height test, so a tall bridge ends up in the Terrain layer but
        // keeps its floor.
        if (a.Thing.Deck != null) (o["layer"], o["children"]) = ("Default", new JsonArray(Floor(place, a.Thing)));
        // Objects taller than a character become transparent when they hide the player. The limit is higher for bridges, because players stand on
        // them.
        if (a.Thing.Height * a.Scale > (a.Thing.Deck == null ? 2.5f : 4)) o["layer"] = "Terrain";
        else return o;
        ((JsonArray)o["components"]!).Add(a.Thing.BlocksCamera ? Box(a.Thing) : new JsonObject { ["type"] = "MeshCollider", ["mesh"] = $":{place.Folder}kit/{a.Thing.Name}" });
        return o;
    }

    static JsonObject Box(Thing thing)
    {
        Vector3[] all = [.. thing.Surfaces.SelectMany(s => s.Vertices).Select(v => v.Position)];
        // Aggregate without a start value throws on an empty sequence, so the thing needs at least
        // one vertex. The box is in the thing's own units, because the scale is written on the
        // object. From -1 to 3, the centre is 1 and the size 4.
        Vector3 low = all.Aggregate(Vector3.Min), high = all.Aggregate(Vector3.Max), centre = (low + high) / 2, size = high - low;
        return new JsonObject
        {
            ["type"] = "BoxCollider", ["Center"] = new JsonArray(Cut(centre.X), Cut(centre.Y), Cut(centre.Z)),
            ["Size"] = new JsonArray(Cut(size.X), Cut(size.Y), Cut(size.Z))
        };
    }

    public static JsonObject Renderer(Place place, Thing thing)
    {
        // Surfaces without triangles add no material and do not count in the lightmap test below.
        // A single plant material among the others is enough to leave the whole object without a
        // lightmap.
        Surface[] surfaces = [.. thing.Surfaces.Where(s => s.Triangles.Count > 0)];
        var renderer = new JsonObject
        {
            ["type"] = "MeshRenderer", ["mesh"] = $":{place.Folder}kit/{thing.Name}",
            ["sharedMaterials"] = new JsonArray([.. surfaces.Select(s => (JsonNode)$":{place.Folder}{(s.Material is "ground" or "hills" ? "" : "kit/")}{s.Material}")]),
        };
        // The lightmap is used by the ground and by all solid objects. Plants have shaders that do not support it.
        if (place.Climate != null && Array.TrueForAll(surfaces, s => s.Material is "ground" or Thing.Craft or Thing.Stone or Thing.Lamp)) renderer["lightmapIndex"] = 0;
        return renderer;
    }

    /// <summary>
    /// Default values are omitted, so "components" exists only if at least one is passed, and code
    /// that adds more later relies on that. A JSON node can have only one parent, so each component
    /// must be new and not part of another tree.
    /// </summary>
    public static JsonObject Object(string name, Vector3 at, float[] turn, float scale, params JsonObject[] components)
    {
        var o = new JsonObject { ["name"] = name };
        if (at != default) o["position"] = new JsonArray(Cut(at.X), Cut(at.Y), Cut(at.Z));
        if (turn.Any(t => t != 0)) o["rotation"] = new JsonArray([.. turn.Select(t => (JsonNode)t)]);
        if (scale != 1) o["scale"] = Cut(scale);
        if (components.Length > 0) o["components"] = new JsonArray([.. components]);
        return o;
    }

    /// <summary>
    /// Rounds to three decimals, so 1.23456 is written as 1.235.
    /// </summary>
    static float Cut(float value) => MathF.Round(value, 3);

    /// <summary>
    /// Pads with zeros to six digits, so 255 becomes "0000FF". Values above FFFFFF would give more
    /// than six.
    /// </summary>
    public static string Hex(uint colour) => colour.ToString("X6", System.Globalization.CultureInfo.InvariantCulture);
}
