/*
 * Builds, once and as plain data, a table from effect name to the particle emitters that make up
 * that effect. The table's initialiser calls small factory methods for the recurring pieces (blade
 * trails, sparks, dust, arrows, circles on the ground), adjusts some results using "with", and
 * writes the rest out in place. No emitter loops: one with Burst releases its particles together,
 * and one with Rate releases them for Duration seconds, so an effect ends by itself about one
 * particle life after its last release. The colour arrays are shared by the table and the
 * factories, so they must be initialised before the table.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>
/// The effects of skills. Sword skills are pale blue, arrows gold and moss green. Warnings of attacks on the player are red, and have exactly the
/// shape of the area that will be hit. Effects point along +z and have their origin on the ground.
/// </summary>
static class SkillEffects
{
    /// <summary>
    /// Static fields are initialised in the order in which they are written, so these arrays must
    /// stay above All, whose initialiser reads them directly and through the factories. Moved below
    /// it, they would still be null at that point, and Arrow and Rain would fail when they take the
    /// first element. The last two digits are the opacity. Every palette here ends in 00, so its
    /// particles fade out, except danger, which ends in FF so that the warning is still fully
    /// visible when the attack hits. A change to one palette affects all effects that use it.
    /// </summary>
    static readonly string[] steel = ["FFFFFFFF", "A8DCFFC0", "4078E000"], gold = ["FFF8E0FF", "FFD070C0", "E0802000"], moss = ["F0FFC0FF", "90D850C0", "3C802000"],
        dust = ["D8CCB870", "D8CCB800"], danger = ["FF4020A0", "FF5030C0", "FF3018E0", "FF8050FF"],
        foxfire = ["E0FFF0FF", "60F0D0C0", "2080C000"], ice = ["FFFFFFFF", "B0E8FFD0", "60B0F000"], moon = ["D8D0FF90", "9888F070", "5040C000"],
        lotus = ["FFFFFFFF", "FFB0D8D0", "F060A000"];

    /// <summary>
    /// Keys are set by index, so a repeated key would silently replace the earlier effect instead
    /// of failing. "with" changes only the properties it lists: the second blade of cut_across
    /// keeps the height and turn given by Cut, but is whiter and gone after 0.12 instead of 0.22
    /// seconds. Parts that belong together must keep matching times. In sky_lantern, the flame and
    /// paper sink at speed 3 for 1.15 seconds, which is 3.45 units, from a height of 3.9 to 0.45,
    /// and the rim lasts the same 1.15 seconds. Changing one of these numbers means changing the
    /// others.
    /// </summary>
    public static readonly Dictionary<string, Emitter[]> All = new()
    {
        ["cut_across"] = [Cut(4.6f, 0, -12), Cut(3.6f, 0, -8) with { Colours = ["FFFFFF80", "FFFFFF00"], Life = 0.12f }],
        ["cut_back"] = [Cut(4.6f, 0, 18), Cut(3.6f, 0, 22) with { Colours = ["FFFFFF80", "FFFFFF00"], Life = 0.12f }],
        ["cut_down"] = [Cut(5.4f, 0, -84), Cut(4.6f, 0, -78) with { Life = 0.3f }, Dust(5, 1.6f, 2.2f)],
        ["cut_up"] = [Cut(5.6f, -18, 84), Cut(4.8f, -18, 78) with { Life = 0.34f }, Sparks(steel, 14, 5) with { Shape = "Cone", Angle = 14, At = new(0, 0.6f, 1.4f) }],
        ["whirl"] =
        [
            .. new[] { 0, 120, 240 }.Select(turn => Cut(7, 0, 0) with { Turn = [0, turn, 0], Life = 0.34f, Grows = (0.8f, 1.08f) }),
            new("edge", "ring") { Burst = 1, Life = 0.36f, Size = 7.6f, Spread = 0, Loop = false, Facing = "Ground", Local = true, At = new(0, 0.9f, 0), Colours = steel,
                Grows = (0.5f, 1) },
            Dust(10, 2.4f, 1.2f),
        ],
        ["rush"] =
        [
            new("trail", "glow") { Rate = 130, Life = 0.34f, Size = 0.5f, Loop = false, Duration = 0.3f, Shape = "Box", Box = new(0.25f, 0.7f, 0.1f), At = new(0, 1, 0),
                Colours = ["C8ECFFA0", "4078E000"], Grows = (1, 0.2f) },
            Cut(4.2f, 0, 6), Dust(6, 0.8f, 0.2f),
        ],
        ["shock"] =
        [
            new("blade", "slash") { Burst = 1, Life = 0.8f, Size = 2.6f, Spread = 0, Loop = false, Facing = "Ground", Local = true, Turn = [0, 0, -90], At = new(0, 0.4f, -0.6f),
                Colours = ["FFFFFFFF", "A8DCFFE0", "4078E000"] },
            new("stones", "smoke") { Rate = 60, Life = 0.5f, Speed = 2.2f, Size = 0.55f, Gravity = 3, Loop = false, Duration = 0.8f, Shape = "Cone", Angle = 35, Box = new(0.4f),
                Colours = dust, Grows = (0.6f, 1.8f) },
            new("light", "glow") { Rate = 70, Life = 0.35f, Speed = 2.5f, Size = 0.2f, Loop = false, Duration = 0.8f, Shape = "Cone", Angle = 20, Box = new(0.4f), Colours = steel },
        ],
        ["star_fall"] =
        [
            new("burst", "spark") { Burst = 1, Life = 0.35f, Size = 7, Spread = 0, Loop = false, At = new(0, 0.8f, 0), Colours = steel, Grows = (0.6f, 1.2f) },
            new("edge", "ring") { Burst = 1, Life = 0.5f, Size = 10, Spread = 0, Loop = false, Facing = "Ground", Local = true, At = new(0, 0.1f, 0), Colours = steel,
                Grows = (0.2f, 1) },
            Sparks(steel, 40, 11), Dust(16, 4, 0),
        ],
        ["guard"] =
        [
            new("shield", "ring") { Burst = 1, Life = 1.4f, Size = 2, Spread = 0, Loop = false, Facing = "Ground", Local = true, Turn = [90, 0, 0], At = new(0, 1.1f, 0.6f),
                Colours = ["FFE8A000", "FFE8A0C0", "FFD070A0", "FFD07000"], Grows = (0.8f, 1.05f) },
        ],

        ["arrow"] = [Arrow(0.07f, gold), Trail(0.14f, ["FFE8B090", "FFB04000"])],
        ["arrow_heavy"] = [Arrow(0.14f, gold), Trail(0.36f, ["FFE8B0C0", "FF903000"]),
            new("head", "spark") { Burst = 1, Life = 1.2f, Size = 0.9f, Spread = 0, Loop = false, Local = true, Spin = 300, Colours = ["FFF8E0FF", "FFD070FF", "FFD07000"] }],
        ["string"] = [new("flash", "spark") { Burst = 1, Life = 0.14f, Size = 0.8f, Spread = 0, Loop = false, Local = true, At = new(0, 1.35f, 0.8f), Colours = gold }],
        ["arrow_rain"] = [Rain(3, 60, 0.07f, gold), Rim(3, 2, ["FFD07000", "FFD07080", "FFD07080", "FFD07000"]), Landing(3, gold)],
        ["star_rain"] = [Rain(5, 150, 0.16f, gold), Rim(5, 2.6f, ["FFD07000", "FFE8A0C0", "FFE8A0C0", "FFD07000"]), Landing(5, gold) with { Rate = 90, Size = 0.8f }],
        ["gust"] =
        [
            new("edge", "ring") { Burst = 1, Life = 0.4f, Size = 8, Spread = 0, Loop = false, Facing = "Ground", Local = true, At = new(0, 0.5f, 0),
                Colours = ["F0FFF0E0", "A0E8C080", "A0E8C000"], Grows = (0.15f, 1) },
            new("leaves", "leaf") { Burst = 26, Life = 0.9f, Speed = 9, Size = 0.2f, Drag = 3, Spin = 400, Loop = false, Shape = "HalfSphere",
                Colours = ["C8E870FF", "90B840FF", "90B84000"] },
            Dust(12, 4, 0),
        ],

        ["spore"] =
        [
            new("heart", "glow") { Rate = 30, Life = 0.2f, Size = 0.9f, Loop = false, Duration = 4, Local = true, Colours = moss },
            new("trail", "smoke") { Rate = 40, Life = 0.7f, Speed = 0.3f, Size = 0.4f, Loop = false, Duration = 4, Colours = ["A0D06090", "60903000"], Grows = (0.6f, 1.6f) },
        ],
        ["spore_burst"] =
        [
            new("flash", "glow") { Burst = 1, Life = 0.2f, Size = 2, Spread = 0, Loop = false, Colours = moss, Grows = (0.5f, 1.3f) },
            new("cloud", "smoke") { Burst = 12, Life = 0.9f, Speed = 2, Size = 0.7f, Drag = 3, Loop = false, Colours = ["A0D060A0", "60903000"], Grows = (0.6f, 1.8f) },
        ],
        // A circle with a radius of 1, which the game scales. It fills up during the second before the attack hits.
        ["danger"] =
        [
            new("edge", "disc_edge") { Burst = 1, Life = 1.04f, Size = 2, Spread = 0, Loop = false, Shape = "Point", Facing = "Ground", Local = true, At = new(0, 0.05f, 0), Colours = danger },
            new("fill", "disc") { Burst = 1, Life = 1.04f, Size = 2, Spread = 0, Loop = false, Shape = "Point", Facing = "Ground", Local = true, At = new(0, 0.04f, 0),
                Colours = ["FF301060", "FF3010A0", "FF4018C0"], Grows = (0.02f, 1) },
        ],
        ["quake"] =
        [
            new("flash", "glow") { Burst = 1, Life = 0.18f, Size = 6, Spread = 0, Loop = false, Colours = ["FFE8C0FF", "FF803000"] },
            new("wave", "smoke") { Burst = 34, Life = 0.9f, Speed = 7, Size = 1.2f, Drag = 3.5f, Loop = false, Shape = "HalfSphere", Colours = ["C8B8A0C0", "C8B8A000"],
                Grows = (0.5f, 1.8f) },
            new("stones", "leaf") { Burst = 22, Life = 0.9f, Speed = 8, Size = 0.28f, Gravity = 16, Spin = 500, Loop = false, Shape = "Cone", Angle = 40, Box = new(1.6f),
                Colours = ["807870FF", "807870FF", "80787000"] },
        ],

        // A stone guardian breaking into pieces.
        ["crumble"] =
        [
            new("flash", "glow") { Burst = 1, Life = 0.2f, Size = 3.4f, Spread = 0, Loop = false, Colours = ["F0FFC0FF", "90D85000"] },
            new("stones", "leaf") { Burst = 34, Life = 1.3f, Speed = 6, Size = 0.42f, Gravity = 13, Spin = 420, Loop = false, Shape = "HalfSphere", Colours = ["8C8880FF", "78746CFF", "78746C00"] },
            new("moss", "leaf") { Burst = 18, Life = 1.6f, Speed = 4, Size = 0.2f, Gravity = 3, Drag = 1.4f, Spin = 300, Loop = false, Shape = "HalfSphere", Colours = ["90C850FF", "60903000"] },
            Dust(16, 1.2f, 0),
        ],

        // The skills that all classes can learn, based on lanterns, frost and the moon.
        ["wisp"] =
        [
            new("heart", "glow") { Rate = 22, Life = 0.16f, Size = 0.6f, Loop = false, Duration = 2.4f, Local = true, Colours = foxfire },
            new("star", "spark") { Rate = 14, Life = 0.24f, Size = 0.6f, Spin = 300, Loop = false, Duration = 2.4f, Local = true, Colours = foxfire },
            Trail(0.34f, ["80FFE0B0", "2090C000"]) with { Duration = 2.4f, Life = 0.4f },
        ],
        ["frost"] =
        [
            FrostRing(2.2f, 0.3f), FrostRing(4.2f, 0.46f), FrostRing(6.2f, 0.62f),
            new("crystals", "spark") { Burst = 46, Life = 0.9f, Speed = 8, Size = 0.34f, Drag = 2.2f, Spin = 200, Loop = false, Shape = "HalfSphere", Colours = ice },
            new("breath", "smoke") { Burst = 22, Life = 1.1f, Speed = 5, Size = 1, Drag = 2, Loop = false, Shape = "HalfSphere", Colours = ["E0F4FF70", "C0E4FF00"], Grows = (0.5f, 2) },
        ],
        ["moon"] =
        [
            new("blade", "slash") { Rate = 12, Life = 0.2f, Size = 1.7f, Spread = 0, Loop = false, Duration = 4, Facing = "Ground", Local = true, At = new(0, 0.9f, 0), Colours = moon },
            new("light", "glow") { Rate = 14, Life = 0.2f, Size = 0.8f, Loop = false, Duration = 4, Local = true, At = new(0, 0.9f, 0), Colours = moon },
            Trail(0.4f, ["B0A0FF60", "5040C000"]) with { Duration = 4, Life = 0.5f, At = new(0, 0.9f, 0) },
        ],
        // The lantern descends for just over a second, while the area that it will hit is shown on the ground.
        ["sky_lantern"] =
        [
            new("flame", "glow") { Burst = 1, Life = 1.15f, Speed = 3, Size = 1.5f, Spread = 0, Loop = false, Shape = "Cone", Angle = 0, Box = default, Turn = [180, 0, 0],
                At = new(0, 3.9f, 0), Colours = ["FFB05000", "FFC060FF", "FFD080FF"] },
            new("paper", "spark") { Burst = 1, Life = 1.15f, Speed = 3, Size = 0.9f, Spread = 0, Loop = false, Shape = "Cone", Angle = 0, Box = default, Turn = [180, 0, 0],
                At = new(0, 3.9f, 0), Colours = ["FFF0D000", "FFF0D0FF", "FFFFFFFF"] },
            Rim(3.5f, 1.15f, ["FFB05000", "FFB050A0", "FFD080FF"]),
        ],
        ["lantern_burst"] =
        [
            new("flash", "glow") { Burst = 1, Life = 0.25f, Size = 7, Spread = 0, Loop = false, At = new(0, 0.8f, 0), Colours = gold, Grows = (0.5f, 1.2f) },
            new("flames", "glow") { Burst = 30, Life = 0.6f, Speed = 8, Size = 0.9f, Drag = 3, Loop = false, Shape = "HalfSphere", Colours = ["FFF0C0FF", "FF9030C0", "C0301000"],
                Grows = (0.6f, 1.5f) },
            Sparks(gold, 30, 10), Dust(12, 3, 0),
        ],
        ["lotus"] =
        [
            .. new[] { 0, 60, 120, 180, 240, 300 }.Select(turn => new Emitter($"petal{turn}", "slash") { Burst = 1, Life = 0.5f, Size = 4.4f, Spread = 0, Loop = false,
                Facing = "Ground", Local = true, Turn = [-24, turn, 0], At = new(0, 0.5f, 0), Colours = lotus, Grows = (0.3f, 1.15f) }),
            new("edge", "ring") { Burst = 1, Life = 0.45f, Size = 8, Spread = 0, Loop = false, Facing = "Ground", Local = true, At = new(0, 0.2f, 0), Colours = lotus, Grows = (0.1f, 1) },
            Sparks(lotus, 30, 8), Dust(10, 3, 0),
        ],
    };

    /// <summary>
    /// Returns one flat ring that widens from a tenth of its size to its full size during its life.
    /// Size is a diameter, hence the doubling: a radius of 4.2 gives a size of 8.4. The frost
    /// effect starts three rings at once, and because the larger ones live longer (0.3, 0.46 and
    /// 0.62 seconds), they finish from the inside out and look like one spreading wave. The radius
    /// is part of the name, which keeps the three names distinct.
    /// </summary>
    static Emitter FrostRing(float radius, float seconds) => new($"ring{radius}", "ring")
    {
        Burst = 1, Life = seconds, Size = radius * 2, Spread = 0, Loop = false, Facing = "Ground", Local = true, At = new(0, 0.15f, 0), Colours = ice, Grows = (0.1f, 1)
    };

    /// <summary>Returns the trail of a blade at chest height.</summary>
    static Emitter Cut(float size, float pitch, float roll) => new($"cut{roll}", "slash")
    {
        Burst = 1, Life = 0.22f, Size = size, Spread = 0, Loop = false, Facing = "Ground", Local = true, Turn = [pitch, 0, roll], At = new(0, 1.1f, 0.2f), Colours = steel,
        Grows = (0.9f, 1.06f)
    };

    /// <summary>
    /// Returns streaks thrown out in a half sphere, pulled down by gravity and slowed by drag.
    /// Their length depends on their speed, so a higher speed makes them longer as well as farther
    /// flying: 11 times the stretch of 0.05 gives 0.55 at the start, and 5 gives 0.25. The half
    /// sphere suits impacts on the ground; cut_up replaces it with a narrow cone in front of the
    /// character, so that the sparks follow the blade.
    /// </summary>
    static Emitter Sparks(string[] colours, int number, float speed) => new("sparks", "glow")
    {
        Burst = number, Life = 0.5f, Speed = speed, Size = 0.1f, Gravity = 8, Drag = 2, Loop = false, Facing = "Flight", Stretch = 0.05f, Shape = "HalfSphere", Colours = colours
    };

    /// <summary>
    /// Returns puffs that start in a flat square box, centred the given distance ahead along +z, so
    /// that dust can rise where a blow lands and not under the character. For example, cut_down
    /// puts it 2.2 ahead, while effects that spread in all directions pass 0. The box is 0.1 thick
    /// at a height of 0.15, which keeps the starting points above the ground. Each puff grows from
    /// 0.36 to 1.02 while it fades.
    /// </summary>
    static Emitter Dust(int number, float radius, float ahead) => new("dust", "smoke")
    {
        Burst = number, Life = 0.6f, Speed = 1, Size = 0.6f, Loop = false, Shape = "Box", Box = new(radius, 0.1f, radius), At = new(0, 0.15f, ahead), Colours = dust,
        Grows = (0.6f, 1.7f)
    };

    /// <summary>
    /// Returns an arrow. The game moves it, and particles are stretched in proportion to their own speed, so it has a low speed and a large stretch
    /// factor.
    /// </summary>
    static Emitter Arrow(float width, string[] colours) => new("arrow", "shaft")
    {
        Burst = 1, Life = 1.6f, Speed = 0.3f, Size = width, Spread = 0, Loop = false, Shape = "Cone", Angle = 0, Box = default, Turn = [90, 0, 0], Local = true,
        Facing = "Flight", Stretch = 3.4f, Colours = [colours[0], colours[0]]
    };

    /// <summary>
    /// Returns a stream of small glows that shrink to a fifth of their size. Unlike Arrow, it does
    /// not set Local, because the glows have to stay behind along the path instead of moving with
    /// the effect. With 90 per second living 0.22 seconds, about 20 exist at a time, which
    /// determines the length of the tail. The duration of 1.6 equals the life of an arrow, so both
    /// end together; effects that last longer, such as wisp and moon, must override it.
    /// </summary>
    static Emitter Trail(float size, string[] colours) => new("trail", "glow")
    {
        Rate = 90, Life = 0.22f, Size = size, Spread = 0.2f, Loop = false, Duration = 1.6f, Colours = colours, Grows = (1, 0.2f)
    };

    /// <summary>
    /// Returns shafts that fall straight down, since the cone has no angle and is turned over.
    /// Height, speed and life depend on each other: 20 times 0.36 is 7.2, exactly the starting
    /// height, so a shaft disappears as it reaches the ground. A longer life would push it through
    /// the ground, and a shorter one would end it in the air. The area is 0.85 of the radius, which
    /// keeps the shafts inside the rim. The first colour is used twice, so they do not fade, and
    /// the array must not be empty.
    /// </summary>
    static Emitter Rain(float radius, float rate, float width, string[] colours) => new("rain", "shaft")
    {
        Rate = rate, Life = 0.36f, Speed = 20, Size = width, Spread = 0.1f, Loop = false, Duration = 1.7f, Shape = "Cone", Angle = 0, Box = new(radius * 0.85f), Turn = [180, 0, 0],
        Facing = "Flight", Stretch = 0.05f, At = new(0, 7.2f, 0), Colours = [colours[0], colours[0]]
    };

    /// <summary>
    /// Returns the outline of the area that is hit. The size is twice the radius, so the circle
    /// matches the real area: a radius of 3 gives 6, in the same way that danger uses 2 for a
    /// radius of 1. It lies 0.05 above the ground so that it does not coincide with the surface.
    /// The caller chooses the time to suit the falling part of the effect.
    /// </summary>
    static Emitter Rim(float radius, float seconds, string[] colours) => new("rim", "disc_edge")
    {
        Burst = 1, Life = seconds, Size = radius * 2, Spread = 0, Loop = false, Shape = "Point", Facing = "Ground", Local = true, At = new(0, 0.05f, 0), Colours = colours
    };

    /// <summary>
    /// Returns flashes at random places just above the ground, where the shafts of Rain come down.
    /// They are not tied to single shafts. The box is square, but the area is round: with 0.7 of
    /// the radius to each side, a corner is 0.99 of the radius from the centre, so no flash starts
    /// outside the rim. A larger factor would break this. About 7 flashes are visible at a time (34
    /// times 0.2), and star_rain raises this to 18 to go with its denser rain.
    /// </summary>
    static Emitter Landing(float radius, string[] colours) => new("landing", "spark")
    {
        Rate = 34, Life = 0.2f, Size = 0.5f, Loop = false, Duration = 1.9f, Shape = "Box", Box = new(radius * 0.7f, 0.05f, radius * 0.7f), At = new(0, 0.2f, 0), Colours = colours
    };
}
