namespace ModelMaker;

/// <summary>The music and sounds of the intro film. Their times must match the cuts and the lamps in tools/FilmMaker.</summary>
public static class FilmMusic
{
    const float Dock = 4.8f, LastLamp = 8.8f, Gate = 9.6f, Login = 13.4f, Light = 14.1f, Name = 18, End = 19.8f;

    /// <summary>The time at which each shot ends, in seconds.</summary>
    public static readonly float[] Cuts = [Dock, Gate, Login, End];

    public static byte[] Make()
    {
        var tape = new Tape(End, loops: false);
        Feast(tape);
        GoOut(tape);
        Pass(tape);
        Return(tape);
        tape.Room(0.3f, 2.2f);
        return tape.Wav(0.85f, stereo: true, mean: 0.09f);
    }

    /// <summary>Adds the beginning of the lake's theme, until the lanterns start to go out.</summary>
    static void Feast(Tape tape)
    {
        const float beat = 0.6f;
        SoundStudio.Sing(tape, 0.3f, SoundStudio.Lake[..7], beat, flute: false);
        SoundStudio.Accompany(tape, 0.3f, [50, 47], beat, drum: false, length: 0);
        for (var i = 0; i < 3; i++) tape.Rush(i * 2.1f, 3.4f, i - 1, (uint)i + 5, t => (420 + 120 * MathF.Sin(t), 0.09f * MathF.Pow(MathF.Sin(MathF.PI * t / 3.4f), 2)), 0.8f);
    }

    /// <summary>Adds a note for each of the first lanterns that go out, and then a rush of sound for all the others.</summary>
    static void GoOut(Tape tape)
    {
        (float At, float Note)[] alone = [(0.5f, 74), (0.91f, 71), (1.22f, 69), (1.5f, 66), (1.76f, 64)];
        foreach (var (at, note) in alone)
        {
            tape.Pluck(Dock + at, note, 0.6f, 0.3f - at * 0.3f, 2, 0.5f);
            Puff(tape, Dock + at + 0.1f, 0.16f, (uint)note);
        }
        tape.Pad(Dock + 0.4f, 47, 3.1f, 0.03f);
        tape.Pad(Dock + 1.4f, 54, 2.1f, 0.024f);
        for (var i = 0; i < 22; i++)
        {
            var at = Dock + 2 + 1.6f * MathF.Pow(i / 22f, 0.75f);
            tape.Pluck(at, 62 - i * 0.9f, 0.16f + 0.006f * i, i % 2 - 0.5f, 0.7f, 0.8f);
            Puff(tape, at, 0.07f, (uint)i + 100);
        }
        tape.Rush(Dock + 1.7f, 2.5f, 0, 31, t => (240 + 420 * t, 0.32f * MathF.Pow(t / 2.5f, 2) * MathF.Min(1, (2.5f - t) * 6)), 0.4f);
        // The last lantern to go out has a note of its own, like the first ones.
        tape.Pluck(LastLamp, 50, 0.8f, -0.3f, 1.6f, 0.7f);
        Puff(tape, LastLamp + 0.1f, 0.4f, 9);
    }

    static void Puff(Tape tape, float at, float loud, uint seed) => tape.Rush(at, 0.3f, 0, seed, t => (900 - 2200 * t, loud * MathF.Min(1, t * 40) * MathF.Exp(-t * 16)), 0.5f);

    /// <summary>Adds wind, footsteps, and a chord for the moment when the monster looks at the camera.</summary>
    static void Pass(Tape tape)
    {
        tape.Rush(Gate - 0.6f, 4, 0.3f, 51, t => (280 + 90 * MathF.Sin(t * 1.6f), 0.2f * MathF.Sin(MathF.PI * t / 4)), 0.25f);
        float[] steps = [0.35f, 1.08f, 1.8f, 2.53f];
        for (var i = 0; i < steps.Length; i++)
        {
            float at = Gate + steps[i], loud = 0.15f + 0.05f * i;
            tape.Drum(at, 36, loud, 1.1f);
            tape.Drum(at + 0.01f, 58, 0.5f * loud, 0.4f);
            tape.Rush(at, 0.8f, 0, (uint)i + 61, t => (420 - 300 * t, 0.5f * loud * MathF.Exp(-t * 8)), 0.6f);
        }
        // The chord stops abruptly at the cut to the next shot.
        const float looks = 2.2f, lasts = 1.55f;
        foreach (var note in (float[])[35, 41, 47.3f])
        {
            float phase = 0;
            tape.Add(Gate + looks, lasts, 0, t =>
            {
                phase += Tape.Pitch(note) * MathF.Tau / Tape.Rate;
                return 0.07f * MathF.Pow(t / lasts, 1.5f) * MathF.Min(1, (lasts - t) * 25) * (MathF.Sin(phase) + 0.5f * MathF.Sin(phase * 2) + 0.3f * MathF.Sin(phase * 3));
            });
        }
    }

    /// <summary>After a silence, adds the flame, a flute that takes up the theme again, and the chord that the login music starts with.</summary>
    static void Return(Tape tape)
    {
        tape.Rush(Light, 0.7f, 0, 71, t => (1100 + 1500 * t, 0.16f * MathF.Min(1, t * 25) * MathF.Exp(-t * 6)), 0.3f);
        tape.Pluck(Light + 0.05f, 81, 0.7f, 0, 2.4f, 0.3f);
        tape.Pluck(Light + 0.35f, 86, 0.4f, 0.2f, 2, 0.3f);
        (float At, float Note, float Length)[] tune = [(0.8f, 69, 0.5f), (1.35f, 71, 0.3f), (1.7f, 74, 0.8f), (2.55f, 78, 0.75f), (3.3f, 76, 0.5f), (Name - Light, 74, 1.4f)];
        foreach (var (at, note, length) in tune) tape.Flute(Light + at, note, length, 0.11f, 0.1f);
        foreach (var (at, note) in ((float, float)[])[(1.7f, 50), (2.1f, 57), (2.55f, 59), (2.95f, 62), (3.3f, 57), (3.6f, 61)]) tape.Pluck(Light + at, note, 0.45f, -0.3f, 2, 0.7f);
        foreach (var (note, loud) in ((float, float)[])[(62, 0.03f), (69, 0.028f), (78, 0.016f)]) tape.Pad(Light + 1.7f, note, End - Light - 1.7f - Tape.PadFades, loud);
        var stroke = Name;
        foreach (var note in (float[])[38, 50, 57, 62, 66, 69, 74])
        {
            tape.Pluck(stroke, note, 0.8f, note / 40 - 1.4f, End - stroke, 0.55f);
            stroke += 0.055f;
        }
    }
}
