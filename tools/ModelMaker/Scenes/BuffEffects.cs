/*
 * Describes the particle effects for buffs as data: a table from an effect's name to the emitters
 * that make it up. Most emitters are written out in the table, while spikes, ice splinters and
 * mist come from small helper methods that fill in the shared settings. The colour lists and the
 * table are static fields, which C# initialises from top to bottom, so the lists have to stay
 * above the table. If they were moved below it, the emitters would be built with null colours. The
 * helpers run during that same initialisation and follow the same rule.
 */
namespace ModelMaker;

/// <summary>
/// Effects that are shown on a character while a buff lasts. Harmful ones have distinct shapes that can be recognised from a distance and without
/// relying on colour: bubbles for poison, stars around a dazed head, thorns around rooted feet, and symbols on the ground for a curse. Helpful ones
/// are low and subtle.
/// </summary>
static class BuffEffects
{
    /// <summary>
    /// The time in seconds for shapes that should seem permanent, such as the shell, the rune under
    /// a cursed character and the spikes. They use it for both Life and Duration and emit
    /// everything in one burst, so the particles last exactly one cycle. Change both together: a
    /// Life shorter than Duration would leave a gap before the next burst, and a longer one would
    /// make two bursts overlap.
    /// </summary>
    const float Lasting = 30;

    /// <summary>
    /// Colours over a particle's life, from first to last, with the opacity in the last two digits.
    /// Venom, frost and gold begin and end at 00, so their particles fade in and out. Cold begins
    /// at FF, because breaking ice has to be visible at once. Curse never falls below C0, so its
    /// long-lived rune does not vanish at either end of its life. Several emitters share the same
    /// array, so changing an element would recolour all of them.
    /// </summary>
    static readonly string[] venom = ["C8F05000", "A8E030FF", "78B018FF", "50801000"], frost = ["F0FCFF00", "E0F8FFFF", "A0DCFF00"],
        cold = ["F0FCFFFF", "B8E8FFFF", "80C8F000"], curse = ["C060FFC0", "E0A0FFFF", "C060FFC0"], gold = ["FFE8A000", "FFE0A0FF", "E0A04000"];

    /// <summary>
    /// Effects that happen once, such as "ice_breaks" and "curse_burst", set Loop to false on each
    /// emitter, while a lasting effect may mix both kinds: "rooted" keeps its thorns but throws up
    /// earth only once. Local particles move with the character or projectile and the others stay
    /// behind, which is why the trail of "curse" is not local although its heart is. In "guarded",
    /// a ring lives 1 second but a cycle takes 0.5, so one ring is brightest while the next begins
    /// to fade in.
    /// </summary>
    public static readonly Dictionary<string, Emitter[]> All = new()
    {
        ["poisoned"] =
        [
            new("bubbles", "bubble") { Rate = 9, Life = 1.3f, Speed = 0.8f, Size = 0.42f, Shape = "Cone", Angle = 6, Box = new(0.5f), Local = true, Colours = venom,
                Grows = (0.5f, 1.1f) },
            new("vapour", "smoke") { Rate = 5, Life = 1.4f, Speed = 0.4f, Size = 0.55f, Shape = "Cone", Angle = 10, Box = new(0.4f), Colours = ["90C83000", "90C83070", "60902000"],
                Grows = (0.6f, 1.6f) },
        ],
        ["unsteady"] =
        [
            new("hoop", "disc_edge") { Burst = 1, Life = Lasting, Duration = Lasting, Size = 2, Spread = 0, Shape = "Point", Facing = "Ground", Spin = 300, Local = true,
                At = new(0, 0.9f, 0), Turn = [16, 0, 12], Colours = ["FF9040FF", "FF9040FF"] },
        ],
        ["dazed"] =
        [
            new("stars", "star") { Rate = 9, Life = 0.9f, Speed = 0.25f, Size = 0.42f, Spread = 0.3f, Spin = 160, Shape = "Circle", Box = new(0.5f), Local = true,
                At = new(0, -0.1f, 0),
                Colours = ["FFE05000", "FFE050FF", "FFE050FF", "FFE05000"] },
        ],
        ["frozen"] =
        [
            Spikes("shard", 13, 0.7f, 0.22f, 32, 0.75f, ["F0FCFFFF", "E0F6FFFF"]),
            new("breath", "smoke") { Rate = 5, Life = 1.6f, Speed = 0.25f, Size = 0.7f, Shape = "Circle", Box = new(0.6f), At = new(0, 0.15f, 0),
                Colours = ["E8F8FF00", "E8F8FF60", "E8F8FF00"] },
            new("glitter", "spark") { Rate = 6, Life = 0.8f, Size = 0.16f, Shape = "Box", Box = new(0.4f, 0.8f, 0.4f), At = new(0, 0.9f, 0), Colours = frost },
        ],
        // Ice that releases a character, and ice that shatters when the character inside it is killed.
        ["ice_breaks"] = [Splinters(26, 5), Mist(8, 1.2f)],
        ["ice_shatters"] = [Splinters(60, 7) with { Size = 0.24f }, Mist(16, 2),
            new("flash", "glow") { Burst = 1, Life = 0.2f, Size = 2.6f, Spread = 0, Loop = false, Colours = cold }],
        ["rooted"] =
        [
            Spikes("thorn", 16, 0.75f, 0.26f, 24, 1.1f, ["6B4A28FF", "6B4A28FF"]),
            new("earth", "smoke") { Burst = 8, Life = 0.7f, Speed = 1.2f, Size = 0.5f, Loop = false, Shape = "HalfSphere", Colours = ["A08860C0", "A0886000"],
                Grows = (0.5f, 1.6f) },
        ],
        ["cursed"] =
        [
            new("circle", "rune") { Burst = 1, Life = Lasting, Duration = Lasting, Size = 2.4f, Spread = 0, Shape = "Point", Facing = "Ground", Spin = -40, Local = true,
                At = new(0, 0.06f, 0), Colours = curse },
            new("wisps", "smoke") { Rate = 7, Life = 1.3f, Speed = 0.7f, Size = 0.4f, Spin = 120, Shape = "Circle", Box = new(0.7f),
                Colours = ["A040E000", "A040E0A0", "6020A000"] },
        ],
        // The curse as it flies to its target.
        ["curse"] =
        [
            new("heart", "glow") { Rate = 30, Life = 0.25f, Size = 1, Loop = false, Duration = 4, Local = true, Colours = curse },
            new("sign", "spark") { Rate = 8, Life = 0.5f, Size = 0.7f, Spin = 300, Loop = false, Duration = 4, Local = true, Colours = curse },
            new("trail", "smoke") { Rate = 34, Life = 0.9f, Speed = 0.3f, Size = 0.45f, Loop = false, Duration = 4, Colours = ["A040E0A0", "6020A000"], Grows = (0.6f, 1.6f) },
        ],
        ["curse_burst"] =
        [
            new("cloud", "smoke") { Burst = 16, Life = 0.8f, Speed = 2.2f, Size = 0.9f, Drag = 3, Loop = false, Colours = ["B060F0C0", "6020A000"], Grows = (0.6f, 1.8f) },
            new("leaves", "leaf") { Burst = 14, Life = 1, Speed = 4, Size = 0.18f, Gravity = 4, Drag = 2, Spin = 300, Loop = false, Colours = ["90C850FF", "5A803000"] },
        ],
        ["hastened"] =
        [
            new("wind", "slash") { Rate = 9, Life = 0.45f, Size = 2, Spread = 0.2f, Shape = "Point", Facing = "Ground", Spin = 700, Local = true, At = new(0, 0.18f, 0),
                Colours = ["D0FFE800", "C0FFE0C0", "90F0C000"] },
            new("wake", "glow") { Rate = 40, Life = 0.5f, Size = 0.2f, Shape = "Box", Box = new(0.25f, 0.35f, 0.25f), At = new(0, 0.4f, 0), Colours = ["C0FFE0A0", "60E0B000"],
                Grows = (1, 0.2f) },
        ],
        ["shielded"] =
        [
            new("shell", "shell") { Burst = 1, Life = Lasting, Duration = Lasting, Size = 2.5f, Spread = 0, Shape = "Point", Local = true, Spin = 12,
                Colours = ["80C8FF58", "80C8FF58"] },
        ],
        ["guarded"] =
        [
            new("edge", "ring") { Burst = 1, Life = 1, Duration = 0.5f, Size = 1.9f, Spread = 0, Shape = "Point", Facing = "Ground", Spin = 30, Local = true,
                At = new(0, 0.06f, 0), Colours = gold },
        ],
        // Shown around characters who are sitting to recover or teleporting home.
        ["calm"] =
        [
            new("edge", "ring") { Burst = 1, Life = 2, Duration = 1, Size = 1.9f, Spread = 0, Shape = "Point", Facing = "Ground", Local = true, At = new(0, 0.06f, 0),
                Colours = ["B0F0A000", "C8FFC0A0", "80D08000"], Grows = (0.5f, 1.3f) },
            new("petals", "petal") { Rate = 5, Life = 1.8f, Speed = 0.6f, Size = 0.13f, Spin = 120, Shape = "Cone", Angle = 8, Box = new(0.7f),
                Colours = ["FFE0F000", "FFD0E8FF", "F0A0C800"] },
            new("light", "glow") { Rate = 9, Life = 1.4f, Speed = 0.8f, Size = 0.1f, Shape = "Cone", Angle = 5, Box = new(0.6f), Colours = ["D8FFC800", "B0FFA0FF", "60C06000"] },
        ],
        ["homeward"] =
        [
            new("circle", "rune") { Burst = 1, Life = 4, Duration = 4, Size = 2.8f, Spread = 0, Shape = "Point", Facing = "Ground", Spin = 90, Local = true, At = new(0, 0.06f, 0),
                Colours = ["FFD87800", "FFE8A0FF", "FFE8A0FF", "FFF8E0FF"] },
            new("column", "glow") { Rate = 44, Life = 1.1f, Speed = 2.4f, Size = 0.14f, Shape = "Cone", Angle = 3, Box = new(0.9f), Colours = gold },
        ],
    };

    /// <summary>
    /// Motionless spikes that point up. The renderer stretches particles in proportion to their speed, so this uses a tiny speed and a large stretch
    /// factor.
    /// </summary>
    static Emitter Spikes(string texture, int number, float radius, float width, float angle, float length, string[] colours) => new(texture + "s", texture)
    {
        Burst = number, Life = Lasting, Duration = Lasting, Speed = 0.01f, Stretch = length * 100, Size = width, Spread = 0.3f, Shape = "Cone", Angle = angle, Box = new(radius),
        At = new(0, length * 0.8f, 0), Facing = "Flight", Local = true, Colours = colours
    };

    /// <summary>
    /// Throws all pieces out in a single burst, and gravity then pulls them down. The callers set
    /// how violent it looks: 26 pieces at speed 5 when the ice releases someone, and 60 at speed 7
    /// when it shatters. The latter also enlarges them using "with", which changes a copy and
    /// leaves the size here as it is.
    /// </summary>
    static Emitter Splinters(int number, float speed) => new("splinters", "shard")
    {
        Burst = number, Life = 0.9f, Speed = speed, Size = 0.17f, Gravity = 13, Drag = 0.6f, Spin = 400, Loop = false, Shape = "Sphere", Box = new(0.5f), Colours = cold
    };

    /// <summary>
    /// A single puff that accompanies the splinters. It starts partly transparent, at A0, so the
    /// pieces show through it, and thins out to nothing while it spreads. With these factors, a
    /// particle grows from 0.8 * 0.6 = 0.48 to 0.8 * 1.8 = 1.44.
    /// </summary>
    static Emitter Mist(int number, float speed) => new("mist", "smoke")
    {
        Burst = number, Life = 0.8f, Speed = speed, Size = 0.8f, Loop = false, Colours = ["E8F8FFA0", "E8F8FF00"], Grows = (0.6f, 1.8f)
    };
}
