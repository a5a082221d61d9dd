/*
 * Holds the recipes for combat sounds, keyed by the name under which SoundStudio turns them into
 * sound files. Building the table only stores functions; a sound is computed when its function is
 * called. Each function hands SoundStudio.Short a length and a callback that layers noise, drums,
 * plucked notes or sine tones on a fresh tape. Inside the layer functions x is the time in seconds
 * since that layer began, and a noise layer returns a pair, its brightness and its loudness.
 */
namespace ModelMaker;

/// <summary>The sounds of combat. Most hits combine a low thud with a sharp crack. Sounds that are heard often have three variants.</summary>
static class FightSounds
{
    /// <summary>
    /// ToDictionary throws on a duplicate key, so a name repeated among these recipes would stop
    /// the class from initialising.
    /// </summary>
    public static readonly Dictionary<string, Func<byte[]>> All = new[] { 1, 2, 3 }.SelectMany(Variants).Concat(Single()).ToDictionary();

    static IEnumerable<KeyValuePair<string, Func<byte[]>>> Variants(int n)
    {
        // The variant number shifts the pitch by 9 percent: n = 1, 2, 3 gives up = 0.91, 1, 1.09
        // and seed = 7, 14, 21. The recipes add different offsets to seed, so the noise layers
        // within one variant do not share a seed.
        var (seed, up) = ((uint)n * 7, 1 + 0.09f * (n - 2));
        // A light cut, short and bright.
        yield return new($"effect/cut_{n}", () => SoundStudio.Short(0.4f, t =>
        {
            t.Rush(0, 0.18f, 0, seed, x => (3400 * up - 11000 * x, MathF.Exp(-x * 34)), 0.5f);
            t.Drum(0, 74 * up, 0.45f, 0.24f);
            // Ring puts its pitch straight into a sine, so it counts in radians per second: 15200
            // is about 2400 Hz.
            Ring(t, 0.01f, 15200 * up, 0.14f, 17);
        }));
        // A heavy hit.
        yield return new($"effect/blow_{n}", () => SoundStudio.Short(0.7f, t =>
        {
            t.Rush(0, 0.4f, 0, seed + 1, x => (1900 * up - 3600 * x, MathF.Exp(-x * 15)), 0.6f);
            t.Drum(0, 50 * up, 0.5f, 0.55f);
            t.Drum(0.02f, 92 * up, 0.3f, 0.2f);
            Ring(t, 0.01f, 9800 * up, 0.16f, 9);
        }));
        // The impact of an arrow.
        yield return new($"effect/arrow_{n}", () => SoundStudio.Short(0.3f, t =>
        {
            t.Rush(0, 0.1f, 0, seed + 2, x => (2400 * up - 9000 * x, MathF.Exp(-x * 60)), 0.6f);
            t.Drum(0, 108 * up, 0.45f, 0.14f);
            t.Add(0.02f, 0.22f, 0, x => 0.3f * MathF.Exp(-x * 22) * MathF.Sin(x * 1180 * up) * MathF.Sin(x * 240));
        }));
        // Stone creatures and people being hit.
        yield return new($"effect/stone_hurt_{n}", () => SoundStudio.Short(0.5f, t =>
        {
            t.Drum(0, 62 * up, 0.4f, 0.3f);
            for (var i = 0; i < 5; i++)
            {
                // Here up also stretches the spacing. With up = 1 the five chips start at 0.02,
                // 0.065, 0.11, 0.155 and 0.2 seconds.
                var at = 0.02f + 0.045f * i * up;
                t.Rush(at, 0.07f, i % 2 - 0.5f, seed + 3 + (uint)i, x => (900 * up + 160 * i, 0.7f * MathF.Exp(-x * 50)), 0.25f);
            }
        }));
        yield return new($"effect/hurt_{n}", () => SoundStudio.Short(0.34f, t =>
        {
            t.Drum(0, 86 * up, 0.7f, 0.16f);
            // The factor Min(1, x * 60) fades the noise in over the first sixtieth of a second, so
            // it swells behind the drum instead of starting with a crack.
            t.Rush(0.01f, 0.28f, 0, seed + 9, x => (620 * up - 700 * x, 0.9f * MathF.Min(1, x * 60) * MathF.Exp(-x * 13)), 0.12f);
        }));
        // The brightness follows a parabola that peaks at x = 0.18, where it reaches (520 + 1166)
        // * up. The squared sine makes the loudness peak at almost the same moment and brings it
        // to zero at both ends.
        yield return new($"effect/sweep_{n}", () => SoundStudio.Short(0.42f, t => t.Rush(0, 0.34f, 0, seed + 10,
            x => ((520 + 9000 * x * (0.36f - x) * 4) * up, MathF.Pow(MathF.Sin(MathF.PI * x / 0.34f), 2)), 0.5f)));
    }

    static IEnumerable<KeyValuePair<string, Func<byte[]>>> Single()
    {
        yield return new("effect/sweep_great", () => SoundStudio.Short(0.7f, t => t.Rush(0, 0.66f, 0, 41,
            x => (260 + 2600 * x * (0.7f - x) * 4, MathF.Pow(MathF.Sin(MathF.PI * x / 0.66f), 2)), 0.45f)));
        yield return new("effect/bow", () => SoundStudio.Short(0.4f, t =>
        {
            // The decaying term inside the sine bends the pitch upwards: the rate starts at 830 -
            // 3 * 40 = 710 radians per second and settles at 830, or from about 113 to 132 Hz.
            t.Add(0, 0.3f, 0, x => 0.6f * MathF.Exp(-x * 20) * MathF.Sin(x * 830 + 3 * MathF.Exp(-x * 40)));
            t.Rush(0.02f, 0.3f, 0, 43, x => (2600 - 5000 * x, 0.7f * MathF.Min(1, x * 80) * MathF.Exp(-x * 14)), 0.5f);
        }));
        yield return new("effect/guard", () => SoundStudio.Short(0.7f, t =>
        {
            t.Drum(0, 96, 0.6f, 0.16f);
            Ring(t, 0, 6900, 0.3f, 8);
            Ring(t, 0, 11300, 0.22f, 10);
        }));
        yield return new("effect/gust", () => SoundStudio.Short(0.9f, t =>
            t.Rush(0, 0.85f, 0, 47, x => (480 + 900 * MathF.Exp(-x * 6), MathF.Min(1, x * 30) * MathF.Exp(-x * 5)), 0.5f)));
        yield return new("effect/stars", () => SoundStudio.Short(1.6f, t =>
        {
            for (var i = 0; i < 9; i++) t.Pluck(0.05f * i, 98 - 3 * i, 0.5f, i % 2 - 0.5f, 0.9f);
            t.Rush(0, 1.2f, 0, 53, x => (3800 - 2400 * x, 0.3f * MathF.Sin(MathF.PI * x / 1.2f)), 0.4f);
        }, 0.35f));
        // A rising rumble that warns of a dangerous attack.
        yield return new("effect/warning", () => SoundStudio.Short(1.3f, t =>
        {
            // The loudness grows with x to the power 1.5, and the Min factor closes it within the
            // last 0.05 seconds, so the rumble breaks off at its strongest.
            t.Rush(0, 1.05f, 0, 59, x => (90 + 240 * x, 0.9f * MathF.Pow(x, 1.5f) * MathF.Min(1, (1.05f - x) * 20)), 0.3f);
            t.Drum(0, 44, 0.5f, 0.5f);
        }));
        yield return new("effect/quake", () => SoundStudio.Short(1.4f, t =>
        {
            t.Drum(0, 34, 0.5f, 1.2f);
            t.Drum(0.01f, 58, 0.4f, 0.5f);
            t.Rush(0, 1.2f, 0, 61, x => (700 - 450 * x, MathF.Exp(-x * 5)), 0.6f);
        }, 0.2f));
        yield return new("effect/spore", () => SoundStudio.Short(0.6f, t =>
        {
            t.Rush(0, 0.5f, 0, 67, x => (340 + 1500 * x, 0.8f * MathF.Sin(MathF.PI * x / 0.5f)), 0.12f);
            t.Drum(0, 120, 0.4f, 0.2f);
        }));
        // Water freezing.
        yield return new("effect/freeze", () => SoundStudio.Short(0.8f, t =>
        {
            t.Rush(0, 0.4f, 0, 71, x => (2600 + 5200 * x, MathF.Exp(-x * 9)), 0.3f);
            // The starts grow with the square of i, at 0, 0.015, 0.06, 0.135, 0.24 and 0.375
            // seconds, so the cracks begin in a burst and then thin out.
            for (var i = 0; i < 6; i++) Ring(t, 0.03f * i * i * 0.5f, 12000 + 2300 * (i % 3), 0.16f, 14);
        }));
        yield return new("effect/curse", () => SoundStudio.Short(1.1f, t =>
        {
            // The quadratic term lowers the rate from 700 to 700 - 380 = 320 radians per second
            // over the one second, while the inner sine adds a wobble of about six per second.
            t.Add(0, 1, 0, x => 0.6f * MathF.Sin(MathF.PI * x) * MathF.Sin(x * 700 - 190 * x * x + 2 * MathF.Sin(x * 38)));
            t.Rush(0, 0.9f, 0, 73, x => (900 - 600 * x, 0.6f * MathF.Sin(MathF.PI * x / 0.9f)), 0.15f);
        }));
        yield return new("effect/calm", () => SoundStudio.Short(8, t =>
        {
            for (var i = 0; i < 4; i++) t.Pluck(2 * i, 69 - (i % 3) * 5, 0.5f, i % 2 - 0.5f, 1.2f);
        }, 0.5f));
        yield return new("effect/homeward", () => SoundStudio.Short(4, t =>
        {
            // The integer division i / 3 adds an extra semitone at every third note, giving 62,
            // 64, 66, 69, 71, 73, 76 and so on. Making it a float division would put the notes
            // between the semitones.
            for (var i = 0; i < 12; i++) t.Pluck(0.24f * i, 62 + 2 * i + i / 3, 0.25f + 0.03f * i, i % 2 - 0.5f, 1);
            t.Rush(0, 3, 0, 79, x => (400 + 800 * x, 0.12f * x), 0.3f);
        }, 0.4f));
    }

    /// <summary>Adds the ringing of steel.</summary>
    static void Ring(Tape tape, float at, float pitch, float loud, float fade) =>
        tape.Add(at, 0.6f, 0.1f, x => loud * MathF.Exp(-x * fade) * (MathF.Sin(x * pitch) + 0.6f * MathF.Sin(x * pitch * 1.39f)));
}
