/*
 * Builds the night scene of the prologue as one Place. The Shape and Colour functions define the
 * ground, and a single static Land wraps them, so the paving, the planting and the water share the
 * same terrain. Make sets light and limits, puts the masonry on the courtyard and the terrace,
 * then calls AddTale for the scripted groups and flights and Plant for the vegetation and the
 * lanterns on the lake. Positions are in world metres, and nearly all of them derive from the
 * constants at the top, so moving the court or the terrace means changing those first.
 */
using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>
/// The scene of the prologue, the night when the lamps go out for the first time. It consists of the keepers' courtyard on a rock above the lake,
/// with the terrace of the great flame high behind it.
/// </summary>
public static class FirstNight
{
    /// <summary>
    /// Axis, West and East are x positions, and CourtEnd is a z position. Court, Terrace, Lake and
    /// Bed are heights, so the lake is 7 m deep over its flat bed. Risen is how far the great
    /// lantern ends up above the point where it hangs.
    /// </summary>
    const float Axis = 93.6f, Court = 62, Terrace = 95.4f, Lake = 40, Bed = 33, CourtEnd = 101, West = 86.3f, East = 100.7f, Risen = 17;

    /// <summary>
    /// The Y of these vectors, and of each Vector2 passed to the place, is the z of the world.
    /// </summary>
    static readonly Vector2 court = new(Axis, 84), terrace = new(Axis, 147);
    /// <summary>
    /// Origin of the great lantern's flight and the target of the camera shots, so moving it moves
    /// both.
    /// </summary>
    static readonly Vector3 lamp = new(93.3f, Court + 5.6f, 86);

    /// <summary>Returns the height of a rock with a flat top.</summary>
    /// <param name="fall">How steeply the sides drop, in metres per metre.</param>
    static float Rock(float x, float z, float west, float east, float south, float north, float top, float fall)
    {
        // Distance to the rectangle, zero inside it. Combining both directions rounds the corners.
        float aside = Math.Max(Math.Max(west - x, x - east), 0), ahead = Math.Max(Math.Max(south - z, z - north), 0), off = MathF.Sqrt(aside * aside + ahead * ahead);
        if (off <= 0) return top;
        // The sides are partly cut into ledges 6 m high. With a fall of 2.4, no noise and 5.5 m
        // from the edge, the drop is 13.2 m or 2.2 ledges. The stepped drop is 12 m, and the blend
        // of 0.8 gives 12.24 m. Close to the edge the blend is weak, so the rim falls away evenly.
        float drop = off * fall * (1 + 0.35f * Noise.Cloud(x / 9, z / 9, 3, 7)), ledge = drop / 6, step = MathF.Floor(ledge);
        return top - float.Lerp(drop, (step + Land.Smooth(0.3f, 0.8f, ledge - step)) * 6, Land.Smooth(1.5f, 5, off) * 0.8f);
    }

    static float Shape(float x, float z)
    {
        // The higher surface wins, so the two rocks, the mountains and the lake bed can overlap
        // without seams. The court's rock extends 2.4 m beyond the kerbs, which leaves room for
        // the columns outside them.
        var h = Math.Max(Rock(x, z, West - 2.4f, East + 2.4f, 45.5f, 118, Court, 2.4f), Rock(x, z, 84.6f, 102.4f, 133.5f, 159.5f, Terrace, 2.7f));
        // Mountains on both sides of the lake.
        var far = new Vector2(x - Axis, 0.5f * (z - 96)).Length() + 8 * Noise.Cloud(x / 17, z / 17, 2, 19);
        // Halving z above makes the basin twice as long as it is wide. Within a distance of 46 the
        // ground stays at Bed, and from there to 100 it climbs by about 44 m, give or take the
        // noise.
        return Math.Max(h, Bed + Land.Smooth(46, 100, far) * (44 + 16 * Noise.Cloud(x / 21, z / 21, 3, 23)));
    }

    /// <summary>
    /// Takes the land as a parameter and samples its height three times per point, to get the slope
    /// from the rise over 0.7 m along x and z.
    /// </summary>
    static Vector4 Colour(Land land, float x, float z)
    {
        float h = land.Height(x, z), wild = Noise.Cloud(x / 7, z / 7, 3, 21), fine = Noise.At(x * 0.9f, z * 0.9f, 23);
        var slope = new Vector2(land.Height(x + 0.7f, z) - h, land.Height(x, z + 0.7f) - h).Length() / 0.7f;
        var moss = Palette.Mix(Palette.Hex(0x55705F), Palette.Hex(0x7E9271), 0.5f + 0.8f * wild);
        // The sine of the height gives the rock bands that repeat about every 3.7 m, and the noise
        // bends them.
        var rock = Palette.Mix(Palette.Hex(0x6C6A86), Palette.Hex(0x9A93A6), 0.5f + 0.35f * MathF.Sin(h * 1.7f + wild * 2) + 0.2f * fine).Fade(0);
        var colour = Palette.Mix(moss, rock, Land.Smooth(0.55f, 1, slope + 0.2f * fine));
        if (h < Lake + 0.6f) colour = Palette.Mix(Palette.Hex(0x24406A), Palette.Hex(0x3F5B7C), 0.5f + 0.5f * fine).Fade(0);
        // Zero or less means paving, apart from the ragged edge that the noise adds. Up to
        // CourtEnd the second term is 0, so the court is paved across its whole width. Further
        // north only a strip of 3.2 m on each side of the axis counts: 5 m from the axis at z =
        // 103 gives 1.8, which is already natural ground.
        var floor = Math.Min(MathF.Abs(x - Axis) - 3.2f, Math.Max(z - CourtEnd, 0)) + 0.7f * fine;
        return h is > Court - 0.3f and < Court + 0.3f || h > Terrace - 0.3f ? Palette.Mix(Palette.Mix(Palette.Hex(0x827C84), Palette.Hex(0x5F5C6A), 0.5f + 0.5f * fine).Fade(0), colour, Land.Smooth(0, 1.6f, floor)) : colour;
    }

    /// <summary>
    /// Water reaches under the shore until the ground is 2 m above the lake, so no gap shows at the
    /// waterline. Elsewhere null means no water.
    /// </summary>
    static readonly Land land = new() { Shape = Shape, Colour = Colour, Water = (x, z) => Shape(x, z) < Lake + 2 ? Lake : null };

    public static Place Make()
    {
        var place = new Place("first_night", "FirstNight", land, new Air
        {
            SunHeight = 44, SunFrom = 208, Sun = 0xCFD6FF, SunStrength = 0.8f, Sky = 0x66709E, Ground = 0x554A5C, Fog = 0x3A4678, FogStart = 26, FogEnd = 170,
            Zenith = 0x0E1638, Middle = 0x2B3A78, Horizon = 0x8A7FB4, Cloud = 0x9AA2DC, Shallow = 0x3F8098, Deep = 0x152C58,
        }, 17)
        {
            // The view in Unseen is a wedge that opens northwards from z = 139.5, centred half a
            // metre west of the axis. At z = 150 it is about 5.8 m wide on each side. Open covers
            // two strips, the court and the terrace.
            Entry = new Vector2(93, 54), Lookouts = [terrace],
            // Ground that is outside the view of the fixed camera in the final fight.
            Unseen = p => p.Y > 130 && (p.Y < 144 || MathF.Abs(p.X + 0.5f - Axis) > 0.55f * (p.Y - 139.5f)),
            Open = p => MathF.Abs(p.X - Axis) < 7.6f && p.Y is > 46 and < 102 || MathF.Abs(p.X - Axis) < 9.5f && p.Y is > 133 and < 160,
        };
        Thing kerb = Ruins.Wall("kerb", 6, 5.4f, 0.8f), column = Ruins.Column("column", 4.4f, false), stump = Ruins.Column("column_stump", 1.3f, true), lantern = Ruins.StoneLantern(), banner = Ruins.Banner();
        // Each floor is built from the land around the same centre at which it is then put, so
        // both points must change together.
        place.Put(Paving.Worn("court_floor", land, court, 6.6f, 1.5f), court.X, court.Y);
        place.Put(Paving.Worn("way_floor", land, new(Axis, 62), 5.6f, 1.3f), Axis, 62);
        place.Put(Paving.Worn("terrace_floor", land, terrace, 8.4f, 1.7f), terrace.X, terrace.Y);
        for (var i = 0; i < 6; i++)
        {
            // Six rows from z = 52 to 99, with a lantern half a step behind each column. The
            // columns are sunk by 0.1 m.
            float z = 52 + i * 9.4f;
            // The columns in the south are low, because the camera looks over them.
            foreach (var x in new[] { West - 1.1f, East + 1.1f })
            {
                place.Put(i < 2 ? stump : column, x, z, i * 37, 0.72f, Court - 0.1f);
                place.Put(lantern, x, z + 4.7f, x < Axis ? 90 : -90, 1.1f, Court);
            }
        }
        // Gives ten kerbs on each side, the last at z = 96.3.
        for (var z = 49.5f; z < CourtEnd; z += 5.2f)
            foreach (var x in new[] { West, East }) place.Put(kerb, x, z, x < Axis ? 90 : -90, y: Court);
        foreach (var side in new[] { -1, 1 })
        {
            place.Put(banner, Axis + side * 5.4f, CourtEnd + 1.6f, 180, 1.25f, Court);
            for (var i = 0; i < 3; i++) place.Put(lantern, Axis + side * 8.4f, 138 + i * 8.5f, side * -90, 1.2f, Terrace);
            place.Put(column, Axis + side * 5.5f, 159.2f, 0, 0.8f, Terrace - 0.1f);
            place.Put(banner, Axis + side * 8, 158.8f, 180, 1.2f, Terrace);
        }
        AddTale(place, lantern);
        Plant(place);
        place.AmbientSounds.AddRange([new("wind", new(Axis, Court, 90), 70, 0.8f, 75, 5), new("wind", new(Axis, Terrace, 147), 60, 1, 75, 4), new("shore", new(Axis, Lake, 40), 50, 0.4f)]);
        place.Emitters.AddRange(
        [
            new("mist", "smoke") { Rate = 6, Life = 10, Speed = 0.15f, Size = 8, Shape = "Box", Box = new(34, 0.5f, 26), At = new(Axis, Lake + 2, 40), Colours = ["98A8E000", "98A8E020", "98A8E000"], Grows = (0.8f, 1.4f) },
            new("moths", "glow") { Rate = 8, Life = 5, Speed = 0.2f, Size = 0.07f, Shape = "Box", Box = new(7, 1.4f, 24), At = new(Axis, Court + 1.5f, 74), Colours = ["FFD89000", "FFE8B0FF", "FFD89000"] },
        ]);
        return place;
    }

    /// <summary>
    /// Adds the objects that the script of the prologue shows, hides and moves. The script refers to them by index, so their order must not change.
    /// </summary>
    static void AddTale(Place place, Thing lantern)
    {
        var paper = Lakeside.FloatingLantern();
        // Positive gravity lets the ash sink slowly, while the negative gravity of the flame below
        // speeds it upwards.
        Emitter Ash(Vector3 at, Vector3 box) => new("ash", "glow") { Rate = 40, Life = 6, Speed = 0.3f, Size = 0.06f, Gravity = 0.12f, Drag = 0.3f, Shape = "Box", Box = box, At = at, Colours = ["B090F000", "C8B0FFE0", "6040A000"] };
        Emitter Flame(string name, Vector3 at, float size, params string[] colours) => new(name, "glow") { Rate = 34, Life = 0.9f, Speed = 1.7f, Size = size, Gravity = -0.5f, Spread = 0.15f, Shape = "Box", Box = new(size * 0.4f, 0.1f, size * 0.4f), At = at, Colours = colours, Grows = (1, 0.3f) };
        // The last two digits are alpha. Both lists start and end at 00, so particles fade in and
        // out instead of popping.
        string[] gold = ["FFE8A000", "FFC050FF", "F0702080", "C0301000"], dark = ["E0C0FF00", "A050FFFF", "5020C0A0", "20006000"];
        Vector3 hearth = new(Axis, Terrace, 157.4f);
        // Five lanterns from z = 75 to 95 at alternating heights. The box of light is centred on z
        // = 85 and reaches 10.5 m each way, so it covers the whole row.
        Group Lamps(string name, float x) => new(name)
        {
            Hidden = true, Parts = [.. Enumerable.Range(0, 5).Select(i => new Placed(paper, new(x, Court + 2.6f + i % 2 * 0.7f, 75 + i * 5), i * 40, 2.2f))],
            Emitters = [new("light", "glow") { Rate = 10, Life = 1.6f, Speed = 0.1f, Size = 1.3f, Shape = "Box", Box = new(0.3f, 0.4f, 10.5f), At = new(x, Court + 3.2f, 85), Colours = ["FFC87000", "FFC87060", "FFC87000"] }],
        };
        // The script's indices are 0 DarkSky, 1 GreatFlame, 2 BlackFlame, 3 RingOfFire, 4
        // WesternLamps and 5 EasternLamps. Only GreatFlame is visible at first. Both flames share
        // the hearth, so hiding one and showing the other turns the fire dark in place. The ring
        // has edges in the west, east and north and stays open to the south.
        Group[] known =
        [
            new("DarkSky") { Hidden = true, Emitters = [Ash(new(Axis, Court + 4, 78), new(9, 3, 26)), new("veil", "smoke") { Rate = 5, Life = 8, Speed = 0.3f, Size = 9, Shape = "Box", Box = new(18, 2, 26), At = new(Axis, Court + 14, 100), Colours = ["30205000", "30205070", "30205000"] }] },
            new("GreatFlame") { Parts = [new(lantern, hearth, 0, 2.4f)], Emitters = [Flame("flame", hearth + new Vector3(0, 3.2f, 0), 1.2f, gold)] },
            new("BlackFlame") { Hidden = true, Parts = [new(lantern, hearth, 0, 2.4f)], Emitters = [Flame("flame", hearth + new Vector3(0, 3.2f, 0), 2.2f, dark), Ash(new(Axis, Terrace + 2, 147), new(9, 2, 12))] },
            new("RingOfFire") { Hidden = true, Emitters = [.. new[] { (-9f, 0f, 0.2f, 12f), (9f, 0f, 0.2f, 12f), (0f, 12.6f, 9f, 0.2f) }.Select((edge, i) => new Emitter($"edge_{i}", "glow")
                { Rate = 46, Life = 1, Speed = 1.3f, Size = 0.5f, Gravity = -0.4f, Shape = "Box", Box = new(edge.Item3, 0.1f, edge.Item4), At = new(Axis + edge.Item1, Terrace + 0.2f, 146 + edge.Item2), Colours = dark, Grows = (1, 0.4f) })] },
            Lamps("WesternLamps", West - 1.2f),
            Lamps("EasternLamps", East + 1.2f),
        ];
        place.Groups.AddRange(known);
        // The holder finds the groups by name as its siblings, so they must stay at the same level
        // of the scene and keep unique names.
        place.Groups.Add(new("Tale") { Components = [new JsonObject { ["type"] = "NewbieLogicScripts.SceneObjHolder", ["allSceneObj"] = new JsonArray([.. known.Select(group => (JsonNode)$"@../{group.Name}")]) }] });

        // The great lantern floats in the air. During three shots it flares up and rises, and then it stays above the camera that films the fights.
        Flight turns = new("lamp", "Lamp"), eyes = new("eye", "Eye");
        (Vector3, float, float) Hang(float height, float lean, float round) => (new(0, height, 0), lean, round);
        // Heights are relative to the lamp point, and t runs from 0 to 1. Each idle01 shot starts
        // where the previous one ends: height 0.6 and turn 200, then height 1.5 and turn 620 with
        // the same lean. The last ends at Risen and 720 degrees, two full turns, so idle02 can
        // take over at 0 without a jump.
        turns.Add("waiting", 6, true, t => Hang(0.25f * MathF.Sin(t * MathF.Tau), 0, 360 * t))
            .Add("idle02", 6, true, t => Hang(Risen + 0.25f * MathF.Sin(t * MathF.Tau), 0, 360 * t))
            .Add("idle01_01", 3.4f, false, t => Hang(0.6f * Ease(t), 0, 200 * t * t))
            .Add("idle01_02", 3.2f, false, t => Hang(0.6f + 0.9f * Ease(t), 9 * MathF.Sin(t * 25) * t, 200 + 420 * t))
            .Add("idle01_03", 3.4f, false, t => Hang(1.5f + (Risen - 1.5f) * Ease(t), 9 * MathF.Sin(25 + t * 25) * (1 - t), 620 + 100 * Ease(t)));
        for (var i = 1; i <= 3; i++)
        {
            // The lantern tilts by 8, 16 or 24 degrees while it dips 0.4 m and comes back, which
            // is where the matching idle loop begins.
            var lean = i * 8f;
            turns.Add($"posui0{i}", 1, false, t => Hang(-0.4f * MathF.Sin(t * MathF.PI), lean * Ease(t), 0)).Add($"posui0{i}_idle", 4, true, t => Hang(0.1f * MathF.Sin(t * MathF.Tau), lean, 0));
        }
        // The shots last as long as idle01_01 to idle01_03, so change the lengths in pairs. Unlike
        // the lantern's, these positions are in world space, because the camera's group has no
        // offset.
        eyes.Add("camera_chuchang_01", 3.4f, false, t => Look(Vector3.Lerp(new(90.5f, Court + 2.2f, 70), new(91.5f, Court + 3, 76), Ease(t)), lamp))
            .Add("camera_chuchang_02", 3.2f, false, t => Look(lamp + new Vector3(MathF.Sin(2.6f + t * 1.2f) * 6.5f, 0.6f + t, MathF.Cos(2.6f + t * 1.2f) * 6.5f), lamp + new Vector3(0, 1.5f * t, 0)))
            .Add("camera_chuchang_03", 3.4f, false, t => Look(Vector3.Lerp(new(98, Court + 5, 68), new(94, Court + 8.5f, 52), Ease(t)), Vector3.Lerp(lamp, new(Axis, Terrace - 8, 130), Ease(t))));
        place.Flights.AddRange([turns, eyes]);
        // The group stays at the lamp point and only the inner Lamp moves. Its name matches the
        // one given to the Flight, as Eye does below.
        place.Groups.Add(new("GreatLantern")
        {
            Tag = "ShiJian", At = lamp, Components = [turns.Player("waiting")],
            Inside = [new("Lamp") { Parts = [new(paper, new(0, -1, 0), 0, 5.5f)], Emitters = [new("light", "glow") { Rate = 6, Life = 1.2f, Size = 4.6f, Spread = 0.1f, Shape = "Point", Local = true, Colours = ["FFC87000", "FFC87070", "FFC87000"] }] }],
        });
        // The camera starts disabled, so it films nothing until it is switched on.
        place.Groups.Add(new("LanternCamera")
        {
            Tag = "Xinshoucun_ShiJian_Camera", Components = [eyes.Player()],
            Inside = [new("Eye") { At = new(91, Court + 3, 70), Components = [new JsonObject { ["type"] = "Camera", ["enabled"] = false, ["fieldOfView"] = 46, ["near"] = 0.3f, ["far"] = 420, ["depth"] = 0.5f, ["cullingMask"] = SceneFile.Seen() }] }],
        });
    }

    static float Ease(float t) => Land.Smooth(0, 1, t);

    /// <summary>
    /// Returns the same triple as Hang: position, pitch and yaw in degrees. Looking down gives a
    /// positive pitch, and looking along +x gives a yaw of 90. The two points must differ, or the
    /// direction is not a number.
    /// </summary>
    static (Vector3, float, float) Look(Vector3 from, Vector3 to)
    {
        var way = Vector3.Normalize(to - from);
        return (from, -MathF.Asin(way.Y) * 180 / MathF.PI, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI);
    }

    static void Plant(Place place)
    {
        var land = place.Land;
        Thing pale = Plants.Tree("tree_pale", 3, 5.2f, 2.3f, Palette.Hex(0x5E79A8), Palette.Hex(0xC7D8F2), 7), pine = Plants.Pine("pine", 4, 8.5f, 2.2f), red = Plants.Tree("maple_ember", 12, 4.6f, 2.0f, Palette.Hex(0x7E2D34), Palette.Hex(0xE2694A), 6);
        // Keeps plants at least 1.5 m above the water.
        bool Dry(Vector2 p) => land.Height(p.X, p.Y) > Lake + 1.5f;
        place.Scatter(5000, 4.6f, p => Dry(p) && land.Slope(p.X, p.Y) < 1.1f && MathF.Abs(p.X - Axis) > 26 ? 0.8f : 0, 0.9f, 1.5f, pine, pale, pine, pine);
        // Maples grow only on the slope between the court and the terrace; the woods above keep to
        // the sides, more than 26 m from the axis.
        place.Scatter(5000, 3.4f, p => Dry(p) && land.Slope(p.X, p.Y) < 1.2f && MathF.Abs(p.X - Axis) < 26 && p.Y is > 107 and < 132 ? 0.8f : 0, 0.6f, 1, red, pine, red);
        place.Scatter(900, 3.2f, p => Dry(p) && land.Slope(p.X, p.Y) is > 0.4f and < 0.9f && Vector2.Distance(p, new(Axis, 96)) > 48 ? 0.5f : 0, 0.8f, 2.2f, Plants.Rock("boulder", 3, new(1.7f, 1.2f, 1.5f), 0.4f, Palette.Hex(0x9A97A8)));
        // Lanterns need at least 2 m of water below them.
        place.Scatter(3000, 3.6f, p => land.Height(p.X, p.Y) < Lake - 2 && p.Y < 90 ? 0.5f : 0, 1.2f, 1.8f, Lakeside.FloatingLantern());
        // Lifts the lanterns from the lake bed to the surface, so it must run after they are
        // scattered. It matches by name, so a floating lantern put anywhere else in the place
        // would also land at lake level.
        for (var i = 0; i < place.All.Count; i++)
            if (place.All[i].Thing.Name is "floating_lantern") place.All[i] = place.All[i] with { At = place.All[i].At with { Y = Lake + 0.02f } };
        Thing grass = Plants.Grass("grass", 1, Palette.Hex(0x3F6E5A), Palette.Hex(0x9CC796), 0.36f), bells = Plants.Grass("flowers_moon", 3, Palette.Hex(0x3F6E5A), Palette.Hex(0x9CC796), 0.34f, Palette.Hex(0xC8DCFF)), pebbles = Plants.Pebbles("pebbles", 6, Palette.Hex(0x9C9AAA));
        // Grass grows along both edges of the court and leaves the middle 4.4 m on each side of
        // the axis bare.
        place.Scatter(60000, 0.8f, p => land.Slope(p.X, p.Y) < 0.6f && MathF.Abs(p.X - Axis) is > 4.4f and < 8 && p.Y is > 46 and < 102 ? 0.7f : 0, 0.7f, 1.2f, grass, bells, grass, pebbles);
    }
}
