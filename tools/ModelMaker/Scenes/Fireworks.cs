using System.Numerics;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>The fireworks above the village in the evening: salvoes in three colours, with pauses in which the lake can be heard again.</summary>
static class Fireworks
{
    const float Evening = 600, Rest = 18, Climb = 14;

    /// <summary>
    /// The colours of each kind of firework. The stars do not use additive blending, because they would look white against the bright evening sky.
    /// </summary>
    static readonly (string Name, string[] Colours)[] shells =
    [
        ("Gold", ["FFFFF0FF", "FFC428FF", "FF8A10FF", "D0400000"]), ("Rose", ["FFFFFFFF", "FF4884FF", "F01858FF", "90104000"]), ("Jade", ["FFFFFFFF", "40F0B8FF", "08C890FF", "00605000"]),
    ];

    public static IEnumerable<Group> Over(Vector3 middle)
    {
        for (var i = 0; i < shells.Length; i++) yield return Show(shells[i].Name, middle, shells[i].Colours, i);
    }

    static Group Show(string name, Vector3 middle, string[] colours, int number)
    {
        var dice = new Dice((uint)(41 + number));
        JsonArray delays = [], durations = [], rotations = [], positions = [];
        // Each salvo has all three colours.
        for (float salvo = 2, before = 0; salvo < Evening; salvo += Rest)
        {
            for (var i = 0; i < 3; i++)
            {
                var at = salvo + number * 0.7f + i * dice.Between(1.6f, 2.2f);
                delays.Add(MathF.Round(at - before, 2));
                before = at;
                durations.Add(4.5f);
                rotations.Add(new JsonArray(0, dice.Below(360), 0));
                positions.Add(new JsonArray(dice.Below(10) - 5, dice.Below(11) - 4, dice.Below(52) - 26));
            }
        }
        return new Group("Fireworks" + name)
        {
            At = middle,
            Components = [new JsonObject { ["type"] = "Fireworks", ["m_ResObj"] = "@Burst", ["m_delays"] = delays, ["m_durations"] = durations, ["m_rotations"] = rotations, ["m_positions"] = positions }],
            Inside = [new("Burst") { Hidden = true, Emitters = Burst(colours) }],
        };
    }

    /// <summary>Returns a rocket that climbs and explodes into a ball of sinking stars.</summary>
    static Emitter[] Burst(string[] colours) =>
    [
        new("rocket", "glow") { Burst = 1, Life = 0.9f, Speed = Climb / 0.9f, Size = 0.7f, Spread = 0, Loop = false, Shape = "Cone", Angle = 0, Box = default, At = new(0, -Climb, 0),
            Facing = "Flight", Stretch = 0.16f, Colours = ["FFE8B000", "FFE8B0FF", "FFC070FF"] },
        new("flash", "glow") { Delay = 0.9f, Burst = 1, Life = 0.35f, Size = 20, Spread = 0, Loop = false, Colours = [colours[1][..6] + "A0", colours[^1]], Grows = (0.4f, 1.2f) },
        new("stars", "drop") { Delay = 0.9f, Burst = 130, Life = 2.3f, Speed = 21, Size = 1.35f, Spread = 0.22f, Gravity = 2.2f, Drag = 1.4f, Loop = false, Facing = "Flight", Stretch = 0.2f, Colours = colours },
        new("heart", "drop") { Delay = 0.9f, Burst = 45, Life = 1.7f, Speed = 10, Size = 1.1f, Spread = 0.2f, Gravity = 2, Drag = 1.4f, Loop = false, Facing = "Flight", Stretch = 0.2f,
            Colours = ["FFFFFFFF", "FFF0C0FF", colours[1], colours[^1]] },
        new("glitter", "spark") { Delay = 1.5f, Burst = 60, Life = 2, Speed = 5, Size = 1.6f, Spread = 0.6f, Gravity = 2, Drag = 1, Spin = 300, Loop = false, Box = new(9),
            Colours = ["FFF8E000", "FFF8E0FF", colours[1], colours[^1]] },
    ];
}
