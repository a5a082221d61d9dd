/*
 * Holds the recipes for gathering, dropped items and mission signals in one table that SoundStudio
 * joins to its own. As in FightSounds, an entry is a function that runs only when its sound is
 * wanted, and it draws its layers on the tape that SoundStudio.Short gives it.
 */
namespace ModelMaker;

/// <summary>The sounds of gathering, and of items that fall to the ground. They depend on the material.</summary>
static class FindSounds
{
    public static readonly Dictionary<string, Func<byte[]>> All = new()
    {
        // Rustling leaves and a snapping stalk.
        ["effect/gather_herb"] = () => SoundStudio.Short(1.3f, t =>
        {
            foreach (var (at, seed, loud) in new[] { (0f, 61u, 0.5f), (0.34f, 62u, 0.7f), (0.78f, 63u, 0.55f) })
                t.Rush(at, 0.3f, 0, seed, x => (2100 + 2600 * x, loud * MathF.Pow(MathF.Sin(MathF.PI * x / 0.3f), 2)), 0.55f);
            // The stalk snaps at 0.62 seconds, just as the second rustle (0.34 to 0.64) dies away
            // and before the third begins at 0.78.
            t.Drum(0.62f, 190, 0.5f, 0.05f);
            t.Rush(0.62f, 0.05f, 0, 64, x => (3200, MathF.Exp(-x * 90)), 0.4f);
        }),
        // A pickaxe on stone, and falling rubble.
        ["effect/gather_ore"] = () => SoundStudio.Short(1.3f, t =>
        {
            // The second blow is pitched 7 percent higher, so that the two do not sound like a
            // plain repeat. The rubble follows each blow by 0.06 seconds.
            foreach (var (at, pitch) in new[] { (0.05f, 1f), (0.68f, 1.07f) })
            {
                t.Drum(at, 120 * pitch, 0.8f, 0.12f);
                t.Add(at, 0.4f, 0, x => 0.4f * MathF.Exp(-x * 16) * (MathF.Sin(x * 13800 * pitch) + 0.7f * MathF.Sin(x * 20400 * pitch)));
                t.Rush(at + 0.06f, 0.3f, 0, 71, x => (900 - 1400 * x, 0.4f * MathF.Exp(-x * 12)), 0.4f);
            }
        }),
        ["effect/drop_soft"] = () => SoundStudio.Short(0.3f, t =>
        {
            t.Drum(0, 82, 0.9f, 0.16f);
            t.Rush(0, 0.2f, 0, 81, x => (700 - 1800 * x, 0.7f * MathF.Exp(-x * 24)), 0.7f);
        }),
        ["effect/drop_stone"] = () => SoundStudio.Short(0.5f, t =>
        {
            // Three bounces, with gaps that shrink from 0.13 to 0.08 seconds and a loudness that
            // halves each time, as for an object coming to rest.
            foreach (var (at, loud) in new[] { (0f, 1f), (0.13f, 0.5f), (0.21f, 0.25f) })
            {
                t.Drum(at, 170, 0.8f * loud, 0.09f);
                t.Rush(at, 0.08f, 0, 83, x => (1500, loud * MathF.Exp(-x * 60)), 0.3f);
            }
        }),
        ["effect/drop_glass"] = () => SoundStudio.Short(0.7f, t =>
        {
            // The last strike starts at 0.19 and lasts 0.5 seconds, so it ends at 0.69, just
            // inside the 0.7 seconds of the tape. A later strike needs a longer tape.
            foreach (var (at, loud) in new[] { (0f, 1f), (0.11f, 0.6f), (0.19f, 0.3f) })
                t.Add(at, 0.5f, 0, x => 0.5f * loud * MathF.Exp(-x * 13) * (MathF.Sin(x * 16900) + 0.6f * MathF.Sin(x * 25300)));
            t.Drum(0, 140, 0.4f, 0.08f);
        }),
        // The sound for accepting a mission ends on an open note, and the one for completing it on the keynote.
        ["UI/UI_Interface_Mission_Accept_1"] = () => SoundStudio.Short(1.2f, t =>
        {
            // The start time doubles as a volume step: the notes get 0.3, 0.41 and 0.54, so the
            // last and open one stands out.
            foreach ((var at, var note) in new[] { (0f, 69f), (0.11f, 74f), (0.24f, 76f) }) t.Pluck(at, note, 0.3f + at, 0, 0.9f);
            t.Drum(0, 74, 0.15f, 0.2f);
        }, 0.35f, peak: 0.6f),
        ["UI/UI_Interface_Mission_Accomplish_1"] = () => SoundStudio.Short(2.9f, t =>
        {
            // The expression note % 2 - 0.5f picks the side from the pitch: the odd note 81 goes
            // to 0.5 and the even ones to -0.5.
            foreach ((var at, var note) in new[] { (0f, 76f), (0.1f, 74f), (0.22f, 81f), (0.36f, 86f) }) t.Pluck(at, note, 0.65f, note % 2 - 0.5f, 1.4f);
            t.Pad(0.2f, 74, 1, 0.05f);
        }, 0.4f),
        // Rising bells for a rare item.
        ["effect/drop_rare"] = () => SoundStudio.Short(3, t =>
        {
            // The notes start 0.08 seconds apart and last 1.4 seconds each, so all five ring
            // together as a chord.
            for (var i = 0; i < 5; i++) t.Pluck(0.08f * i, new[] { 74, 78, 81, 86, 93 }[i], 0.7f, i % 2 - 0.5f, 1.4f);
            t.Pad(0.1f, 81, 1.2f, 0.05f);
        }, 0.4f),
    };
}
