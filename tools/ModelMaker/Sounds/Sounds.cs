/*
 * Maps sound names to functions that synthesise them, and offers the results as WAV files through
 * Works and Make. A recipe creates its own Tape, adds its layers, applies Room and finally calls
 * Wav, in that order where Room is used. Tune builds the music from a melody and a list of bass
 * notes, with Sing for the melody and Accompany for the chords. Short wraps the brief effects and
 * also serves FightSounds and FindSounds. Since Make runs recipes in parallel, they must not share
 * state that changes.
 */
namespace ModelMaker;

/// <summary>Generates all music and sounds of the game from synthesised strings, flutes, drums and noise.</summary>
public static class SoundStudio
{
    /// <summary>The notes of a tune: the number of beats until the next note, and the MIDI pitch (60 is middle C, 0 a rest).</summary>
    internal static readonly (float Beats, float Note)[] Lake =
    [
        (1, 69), (0.5f, 71), (1.5f, 74), (1, 71), (1.5f, 69), (0.5f, 66), (2, 64), (1, 66), (0.5f, 69), (1.5f, 71), (1, 69), (0.5f, 64),
            (0.5f, 66), (3, 62),
        (1, 74), (0.5f, 76), (1.5f, 78), (1, 76), (1.5f, 74), (0.5f, 71), (2, 69), (1, 71), (0.5f, 74), (1.5f, 76), (1, 74), (0.5f, 71),
            (0.5f, 69), (3, 71),
        (1, 69), (0.5f, 71), (1.5f, 74), (1, 78), (1.5f, 76), (0.5f, 74), (2, 71), (0.5f, 69), (0.5f, 71), (0.5f, 69), (0.5f, 66), (2, 64),
            (4, 62),
    ];
    /// <summary>
    /// One root for each bar of four beats. The beats of Lake add up to 48, which fits these 12
    /// roots; a change to one table needs the matching change to the other.
    /// </summary>
    static readonly float[] lakeRoots = [50, 50, 47, 50, 43, 50, 52, 45, 50, 47, 45, 50];

    /// <summary>
    /// Each row adds up to 16 beats, or four bars, so the three rows fill the 12 bars of passRoots.
    /// </summary>
    static readonly (float Beats, float Note)[] pass =
    [
        (2, 71), (1, 74), (1, 76), (3, 78), (1, 76), (1.5f, 74), (0.5f, 71), (2, 69), (4, 71),
        (2, 74), (1, 78), (1, 81), (3, 83), (1, 81), (1.5f, 78), (0.5f, 76), (2, 74), (4, 76),
        (1, 78), (1, 76), (1, 74), (1, 71), (3, 69), (1, 66), (2, 69), (2, 71), (4, 71),
    ];
    static readonly float[] passRoots = [47, 47, 43, 47, 50, 47, 50, 45, 47, 43, 45, 47];

    /// <summary>
    /// The arrival piece leaves out notes 14 to 27 of Lake, the second row of 16 beats, and so
    /// needs only 8 roots. At 0.86 seconds a beat its 32 beats take 27.52 seconds, which leaves
    /// about 2.5 of the 30 for the final chord.
    /// </summary>
    static readonly Dictionary<string, Func<byte[]>> all = new()
    {
        ["music/lake"] = () => Tune(Lake, lakeRoots, 0.86f, flute: false, drum: false),
        ["music/dusk"] = () => Tune(Lake, lakeRoots, 1.12f, flute: true, drum: false),
        ["music/pass"] = () => Tune(pass, passRoots, 0.94f, flute: true, drum: true),
        ["music/heroes"] = () => Tune(pass, passRoots, 1.05f, flute: false, drum: false),
        // Music for cutscenes. Each piece is as long as its cutscene.
        ["music/arrival"] = () => Tune([.. Lake[..14], .. Lake[28..]], [50, 50, 47, 50, 50, 47, 45, 50], 0.86f, flute: true, drum: false, length: 30),
        ["music/beacon"] = () => Tune(Lake[28..], [50, 47, 45, 50], 0.8f, flute: true, drum: true, length: 15),
        ["SceneBG/shore"] = Shore,
        ["SceneBG/stream"] = Stream,
        ["SceneBG/birds"] = Birds,
        ["SceneBG/cuckoo"] = Cuckoo,
        ["SceneBG/wind"] = Wind,
        ["SceneBG/rain"] = Rain,
        ["SceneBG/thunder"] = Thunder,
        ["SceneBG/fire"] = Fire,
        ["effect/step"] = () => Short(0.16f, t =>
        {
            t.Rush(0, 0.14f, 0, 3, x => (900 - 3000 * x, MathF.Exp(-x * 45)), 0.7f);
            t.Drum(0, 75, 0.2f, 0.12f);
        }),
        ["effect/step_other"] = () => Short(0.17f, t =>
        {
            t.Rush(0, 0.15f, 0, 8, x => (760 - 2400 * x, MathF.Exp(-x * 40)), 0.8f);
            t.Drum(0, 68, 0.2f, 0.13f);
        }),
        ["effect/hoof_1"] = () => Hoof(72, 5),
        ["effect/hoof_2"] = () => Hoof(67, 9),
        ["effect/splash"] = () => Short(0.4f, t =>
        {
            t.Rush(0, 0.36f, 0, 19, x => (900 + 2600 * x, MathF.Min(1, x * 60) * MathF.Exp(-x * 13)), 0.6f);
            Drops(t, 5, 0.05f, 0.25f, 0.2f);
        }),
        ["effect/wade"] = () => Short(0.9f, t =>
        {
            t.Rush(0, 0.85f, 0, 23, x => (380 + 500 * x, MathF.Pow(MathF.Sin(MathF.PI * x / 0.85f), 2)), 0.7f);
            Drops(t, 9, 0.2f, 0.75f, 0.14f);
        }),
        ["effect/click"] = () => Short(0.14f, t =>
        {
            t.Pluck(0, 86, 0.8f, 0, 0.12f, 0.2f); t.Add(0, 0.05f, 0,
            x => 0.5f * MathF.Exp(-x * 90) * MathF.Sin(x * 9000));
        }),
        ["effect/open"] = () => Short(0.5f, t =>
        {
            t.Rush(0, 0.35f, 0, 5, x => (700 + 2400 * x, 0.07f * MathF.Sin(MathF.PI * x / 0.35f)),
            0.5f); t.Pluck(0.05f, 81, 0.4f, 0, 0.4f); t.Pluck(0.12f, 86, 0.4f, 0, 0.38f);
        }),
        ["effect/close"] = () => Short(0.4f, t =>
        {
            t.Rush(0, 0.3f, 0, 5, x => (1500 - 2600 * x, 0.07f * MathF.Sin(MathF.PI * x / 0.3f)),
            0.5f); t.Pluck(0.03f, 86, 0.35f, 0, 0.3f); t.Pluck(0.1f, 81, 0.4f, 0, 0.28f);
        }),
        ["effect/enter"] = () => Short(2.2f, t =>
        {
            foreach ((var at, var note) in new[] { (0f, 62f), (0.09f, 69f), (0.18f, 74f), (0.27f, 78f), (0.4f, 81f),
                (0.55f, 86f) }) t.Pluck(at, note, 0.6f, note % 2 - 0.5f, 1.6f);
            t.Drum(0, 62, 0.3f, 0.9f);
        }, 0.4f),
        ["effect/journey"] = () => Short(3.4f, t =>
        {
            // Over 3.2 seconds sin(x) covers about half a cycle, so the brightness climbs from 350
            // to 770 and sinks back to about 325.
            t.Rush(0, 3.2f, 0, 29, x => (350 + 420 * MathF.Sin(x), 0.5f * MathF.Pow(MathF.Sin(MathF.PI * x / 3.2f), 2)), 0.35f);
            t.Pad(0.1f, 62, 1.9f, 0.1f);
            t.Pad(0.3f, 69, 1.7f, 0.08f);
        }, 0.4f),
        ["effect/swing"] = () => Short(0.34f, t => t.Rush(0, 0.32f, 0, 7,
            x => (500 + 9000 * x * (0.34f - x) * 4, MathF.Pow(MathF.Sin(MathF.PI * x / 0.32f), 2)), 0.55f)),
        ["effect/hit"] = () => Short(0.42f, t =>
        {
            t.Rush(0, 0.2f, 0, 11, x => (2600 - 8000 * x, MathF.Exp(-x * 30)), 0.6f);
            t.Drum(0, 68, 1, 0.3f);
            t.Add(0, 0.35f, 0.2f, x => 0.18f * MathF.Exp(-x * 14) * (MathF.Sin(x * 15800) + MathF.Sin(x * 21900)));
        }),
        ["effect/spell"] = () => Short(1.5f, t =>
        {
            t.Rush(0, 0.9f, 0, 13, x => (700 + 3800 * x, 0.35f * MathF.Sin(MathF.PI * x / 0.9f)), 0.3f);
            // The function below reads i, and a for loop has one i for all its rounds. The pitches
            // therefore depend on Add running the function before it returns.
            for (var i = 0; i < 7; i++) t.Add(0.06f * i, 0.9f, i % 2 - 0.5f,
                x => 0.22f * MathF.Exp(-x * 5) * MathF.Sin(x * MathF.Tau * Tape.Pitch(new[] { 74, 78, 81, 86, 90, 93, 98 }[i])));
        }, 0.35f),
        ["effect/level_up"] = () => Short(2.4f, t =>
        {
            for (var i = 0; i < 8; i++) t.Pluck(0.10f * i, new[] { 62, 66, 69, 74, 78, 81, 86, 90 }[i], 0.7f, i % 2 - 0.5f, 1.5f);
            t.Pad(0.3f, 74, 0.9f, 0.2f);
            t.Pad(0.3f, 78, 0.9f, 0.2f);
        }, 0.45f),
        ["effect/stone"] = () => Short(0.7f, t =>
        {
            t.Drum(0, 46, 1, 0.6f); t.Rush(0, 0.5f, 0, 17,
            x => (420 - 300 * x, 0.9f * MathF.Exp(-x * 9)), 0.8f);
        }),
    };

    /// <summary>
    /// The key becomes the file's path, so it must be unique across the three tables; Concat does
    /// not check that. The recipe is called inside the inner function, so listing the works
    /// generates no sound.
    /// </summary>
    public static IEnumerable<ArtWork> Works => all.Concat(FightSounds.All).Concat(FindSounds.All).Select(static s => new ArtWork(s.Key, () => [new ArtFile($"sounds/{s.Key}.wav", s.Value())]));

    /// <summary>
    /// AsOrdered keeps the files in the order of Works, although the sounds may be finished in
    /// another order.
    /// </summary>
    public static IEnumerable<ArtFile> Make() => Works.AsParallel().AsOrdered().SelectMany(static sound => sound.Make());

    /// <summary>Generates a hoofbeat, short and hollow, with a little loose earth.</summary>
    static byte[] Hoof(float pitch, uint seed) => Short(0.2f, t =>
    {
        t.Drum(0, pitch, 0.4f, 0.09f);
        // The second, higher drum comes 4 milliseconds after the first and is shorter, so the two
        // fuse into one knock.
        t.Drum(0.004f, pitch + 19, 0.35f, 0.04f);
        t.Rush(0, 0.16f, 0, seed, x => (1400 - 5000 * x, MathF.Exp(-x * 40)), 0.4f);
    });

    internal static byte[] Short(float seconds, Action<Tape> play, float room = 0.08f, float peak = 0.85f)
    {
        // A new tape for each call keeps parallel recipes apart. Room comes after play so that it
        // works on all the layers.
        var tape = new Tape(seconds, loops: false);
        play(tape);
        tape.Room(room, 1.1f);
        return tape.Wav(peak, stereo: false);
    }

    /// <summary>
    /// Generates a tune accompanied by a broken chord in each bar. A looping tune is played twice, with the flute and the strings taking turns.
    /// </summary>
    /// <param name="length">The length in seconds of a tune that ends, or 0 for a looping one.</param>
    static byte[] Tune((float Beats, float Note)[] notes, float[] roots, float beat, bool flute, bool drum, float length = 0)
    {
        // The length of one pass in seconds, taken from the bars and not from the notes. For
        // music/lake it is 12 * 4 * 0.86 = 41.28, so the looping tape lasts 82.56 seconds.
        var round = roots.Length * 4 * beat;
        var tape = length > 0 ? new Tape(length, loops: false) : new Tape(2 * round, loops: true);
        Sing(tape, 0, notes, beat, flute);
        Accompany(tape, 0, roots, beat, drum, length);
        // A tune that ends is played once, and its final chord starts where the next bar would.
        // The length must therefore exceed round.
        if (length > 0) Close(tape, round, roots[^1]);
        else
        {
            // The second pass repeats the notes and chords one round later, with !flute handing
            // the melody to the other instrument.
            Sing(tape, round, notes, beat, !flute);
            Accompany(tape, round, roots, beat, drum, length);
        }
        tape.Room(0.30f, 2.4f);
        return tape.Wav(0.8f, stereo: true, mean: 0.09f);
    }

    internal static void Sing(Tape tape, float at, (float Beats, float Note)[] notes, float beat, bool flute)
    {
        // Here at is a running clock in seconds that advances by the full value of each note,
        // whatever is played for it.
        foreach (var (beats, note) in notes)
        {
            // The flute holds a note for 92 percent of its time, which leaves a small gap before
            // the next one.
            if (flute) tape.Flute(at, note, beats * beat * 0.92f, 0.08f, 0.15f);
            else
            {
                tape.Pluck(at, note, 0.62f, 0.15f, 3.2f, 0.35f);
                // Long plucked notes are filled in, as a string fades: from 1.5 beats a faint
                // octave above follows half a beat later, and from 3 beats an octave below is
                // added shortly before the third beat.
                if (beats >= 1.5f) tape.Pluck(at + beat * 0.5f, note + 12, 0.13f, 0.4f, 2);
                if (beats >= 3) tape.Pluck(at - 0.07f + beat * 2, note - 12, 0.3f, -0.2f, 3);
            }
            at += beats * beat;
        }
    }

    internal static void Accompany(Tape tape, float from, float[] roots, float beat, bool drum, float length)
    {
        for (var bar = 0; bar < roots.Length; bar++)
        {
            float start = from + bar * 4 * beat, root = roots[bar];
            // The roots 47 and 52 get a minor third, 15 semitones above the root counting the
            // octave, and others a major third of 16. Root 47 thus gives 62 and root 50 gives 66.
            // A new root that needs a minor chord must be added here.
            var minor = root is 47 or 52;
            float[] chord = [root, root + 7, root + 12, root + (minor ? 15 : 16), root + 19, root + 12, root + 7, root + 12];
            // Eight plucks, half a beat apart, move from side -0.45 to 0.25. The first is the
            // loudest to mark the bar, and the odd ones come 12 milliseconds late, which loosens
            // the rhythm.
            for (var k = 0; k < 8; k++) tape.Pluck(start + k * beat / 2 + (k % 2) * 0.012f, chord[k], k == 0 ? 0.36f : 0.20f,
                -0.45f + 0.1f * k, 2.6f, 0.75f);
            // In the last bar of a tune that ends, the pads are held under the final chord up to
            // the end of the tape. As start already includes from, length is counted from the
            // start of the tape, and room is left for the pad's fades.
            var lasts = length > 0 && bar == roots.Length - 1 ? length - start - Tape.PadFades : beat * 4;
            tape.Pad(start, root + 12, lasts, 0.030f);
            tape.Pad(start, root + 19, lasts, 0.026f);
            tape.Pad(start, root + (minor ? 27 : 28), lasts, 0.018f);
            if (!drum) continue;
            tape.Drum(start, 55, 0.34f, 0.9f);
            tape.Drum(start + beat * 2.5f, 62, 0.18f, 0.6f);
            // Every fourth bar ends with a roll of four strokes within its last beat, growing in
            // volume from 0.08 to 0.23.
            if (bar % 4 == 3) for (var k = 0; k < 4; k++) tape.Drum(start + beat * (3 + k / 4f), 66, 0.08f + 0.05f * k, 0.5f);
        }
    }

    /// <summary>Adds a slow final chord that rings until the end.</summary>
    static void Close(Tape tape, float at, float root)
    {
        // The offsets spell a major chord whatever the root, so a tune that ends should have a
        // major chord in its last bar.
        foreach (var note in new[] { 0, 7, 12, 16, 19, 24 })
        {
            // Each string starts 0.07 seconds after the one before and gets just the time that is
            // left, so they all stop together at the end of the tape.
            tape.Pluck(at, root + note, 0.34f, note / 24f - 0.5f, tape.Seconds - at, 0.6f);
            at += 0.07f;
        }
    }

    /// <summary>Generates waves on the shore. Each has a different volume, length and position, and some come in pairs.</summary>
    static byte[] Shore()
    {
        const float length = 31;
        var tape = new Tape(length, loops: true);
        var dice = new Dice(29);
        for (var (at, i) = (0f, 0u); at < length; i++)
        {
            // Here peak is the fraction of the wave at which it is loudest. The exponent log(0.5)
            // / log(peak) maps that fraction to 0.5, where the sine is 1: for peak = 0.25 it is
            // 0.5, and 0.25 to the power 0.5 is 0.5. The value must stay between 0 and 1, both
            // excluded. Adding or reordering dice calls changes all the later waves.
            float lasts = dice.Between(2.6f, 5.6f), loud = dice.Between(0.12f, 0.36f), bright = dice.Between(300, 620), peak = dice.Between(0.25f, 0.55f);
            // The wave swells, breaks, and runs out on the sand.
            tape.Rush(at, lasts, dice.Between(-0.8f, 0.8f), i + 3, t => (bright + 260 * MathF.Sin(t / lasts * MathF.PI),
                loud * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(t / lasts, MathF.Log(0.5f) / MathF.Log(peak))), 2)), 0.9f);
            // About a quarter of the waves are followed closely by another, which makes the pairs.
            // Even the longer gaps are often shorter than a wave, so waves may overlap.
            at += dice.Next() < 0.25f ? dice.Between(0.7f, 1.2f) : dice.Between(1.9f, 4.3f);
        }
        // A quiet bed under the waves: each stretch lasts twice the distance between starts, so
        // one swells while the one before fades.
        for (var i = 0; i < 7; i++) tape.Rush(i * length / 7, length / 3.5f, 0.5f - i % 2, (uint)i + 90, t => (240, 0.07f * MathF.Sin(MathF.PI * t / (length / 3.5f))), 0.9f);
        tape.Room(0.12f, 1.5f);
        return tape.Wav(0.85f, stereo: true);
    }

    static byte[] Stream()
    {
        var tape = new Tape(10, loops: true);
        // Neighbouring stretches overlap by one second, and their loudness follows a sine and a
        // cosine whose squares add up to a constant, so the level stays even. The last stretch
        // reaches 11 seconds on a tape of 10, so the seam relies on the tape being a looping one.
        for (var i = 0; i < 10; i++) tape.Rush(i, 2, i % 2 - 0.5f, (uint)i + 31, t => (1300 + 500 * MathF.Sin(t * 5 + i),
            0.2f * MathF.Sin(MathF.PI * t / 2)), 0.8f);
        Drops(tape, 90, 0, 9.9f, 0.06f);
        return tape.Wav(0.5f, stereo: true);
    }

    /// <summary>Adds bubbles, which are short rising tones.</summary>
    static void Drops(Tape tape, int number, float first, float last, float loud)
    {
        // The dice start from the same number in each call, so callers get the same pattern of
        // bubbles, scaled to their own time range and number.
        var dice = new Dice(12);
        for (var i = 0; i < number; i++)
        {
            // The phase is summed sample by sample because the pitch rises, by 45 percent over the
            // 0.05 seconds. This needs one call per sample, in order.
            float at = dice.Between(first, last), from = dice.Between(500, 1500), phase = 0;
            tape.Add(at, 0.05f, dice.Between(-0.8f, 0.8f),
                t => { phase += from * (1 + 9 * t) * MathF.Tau / Tape.Rate; return loud * MathF.Sin(MathF.PI * t / 0.05f) * MathF.Sin(phase); });
        }
    }

    /// <summary>Generates the calls of two or three birds that answer each other.</summary>
    static byte[] Birds()
    {
        var tape = new Tape(4.5f, loops: false);
        var dice = new Dice(6);
        for (var i = 0; i < 4; i++)
        {
            float at = i * 0.95f + dice.Between(0, 0.25f), note = dice.Between(98, 106), side = dice.Between(-0.9f, 0.9f);
            var calls = 2 + dice.Below(4);
            // The bend lies between -45 and 63 semitones per second, which over 0.11 seconds is a
            // glide of about 5 down to 7 up. It is drawn anew for each whistle.
            for (var k = 0; k < calls; k++) Whistle(tape, at + k * 0.16f, 0.11f, side, note, dice.Between(-5, 7) * 9, 0.5f);
        }
        tape.Room(0.25f, 1.2f);
        return tape.Wav(0.85f, stereo: false);
    }

    static byte[] Cuckoo()
    {
        var tape = new Tape(4.5f, loops: false);
        // Each call falls by four semitones, from 78 to 74. The last one ends at 3.22 seconds,
        // leaving over a second for the echo.
        for (var i = 0; i < 3; i++)
        {
            Whistle(tape, i * 1.3f, 0.2f, 0, 78, -2, 0.5f);
            Whistle(tape, i * 1.3f + 0.34f, 0.28f, 0, 74, -2, 0.5f);
        }
        tape.Room(0.4f, 1.8f);
        return tape.Wav(0.85f, stereo: false);
    }

    /// <summary>Adds a whistled note.</summary>
    /// <param name="bend">The change in pitch, in semitones per second.</param>
    static void Whistle(Tape tape, float at, float length, float side, float note, float bend, float loud)
    {
        float phase = 0;
        tape.Add(at, length, side, t =>
        {
            // Adding up small steps keeps the wave continuous while the pitch bends. Multiplying
            // the current pitch by t instead would exaggerate the glide.
            phase += Tape.Pitch(note + bend * t) * MathF.Tau / Tape.Rate;
            return loud * MathF.Sin(MathF.PI * t / length) * MathF.Sin(phase);
        });
    }

    static byte[] Rain()
    {
        var tape = new Tape(8, loops: true);
        for (var i = 0; i < 8; i++)
            tape.Rush(i, 2, i % 2 - 0.5f, (uint)i + 61, t => (1800 + 500 * MathF.Sin(t * 3 + i), 0.22f * MathF.Sin(MathF.PI * t / 2)), 0.9f);
        Drops(tape, 140, 0, 7.9f, 0.05f);
        return tape.Wav(0.5f, stereo: true);
    }

    /// <summary>Generates distant thunder with an echo from the hills.</summary>
    static byte[] Thunder()
    {
        var tape = new Tape(6.5f, loops: false);
        var dice = new Dice(17);
        tape.Rush(0, 0.7f, 0.2f, 71, t => (700 - 700 * t, 0.4f * MathF.Exp(-t * 7)), 0.9f);
        for (var i = 0; i < 7; i++)
        {
            // Each roll is about 30 percent quieter than the one before: 0.8, 0.56, 0.4 and down
            // to 0.1. The last noise ends before 5 seconds, which leaves the rest of the tape to
            // the echo.
            float at = i * 0.42f + dice.Between(0, 0.2f), loud = 0.8f * MathF.Exp(-i * 0.35f);
            tape.Rush(at, 2.2f, dice.Between(-0.6f, 0.6f), (uint)i + 73, t => (120 + 60 * MathF.Sin(t * 5), loud * MathF.Min(1, t * 12) * MathF.Exp(-t * 2)), 0.7f);
            tape.Drum(at, 38, loud * 0.5f, 1.2f);
        }
        tape.Room(0.35f, 2.8f);
        return tape.Wav(0.7f, stereo: true);
    }

    static byte[] Fire()
    {
        var tape = new Tape(7, loops: true);
        var dice = new Dice(29);
        for (var i = 0; i < 7; i++) tape.Rush(i, 2, i % 2 - 0.5f, (uint)i + 81, t => (240 + 60 * MathF.Sin(t * 4 + i), 0.16f * MathF.Sin(MathF.PI * t / 2)), 0.9f);
        for (var i = 0; i < 60; i++)
        {
            // The loudness is drawn before the time and the side, and this order decides which
            // crackle gets which values. By the end of its 0.05 seconds a crackle has faded to
            // less than a hundredth.
            var loud = dice.Between(0.05f, 0.4f);
            tape.Rush(dice.Between(0, 6.9f), 0.05f, dice.Between(-0.5f, 0.5f), (uint)i + 91, t => (2600, loud * MathF.Exp(-t * 130)), 0.8f);
        }
        return tape.Wav(0.4f, stereo: true);
    }

    static byte[] Wind()
    {
        // This tape does not loop, so the three gusts have to fit: the last starts at 3.6 and ends
        // at 8.6 of 9 seconds. They move from one side to the other, each brighter than the one
        // before on average.
        var tape = new Tape(9, loops: false);
        for (var i = 0; i < 3; i++)
            tape.Rush(i * 1.8f, 5, i - 1, (uint)i + 51, t => (300 + 90 * i + 130 * MathF.Sin(t * 1.3f + i), 0.3f * MathF.Pow(MathF.Sin(MathF.PI * t / 5), 2)), 0.3f);
        return tape.Wav(0.5f, stereo: true);
    }
}
