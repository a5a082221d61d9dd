using System.Numerics;
using System.Text;

namespace ModelMaker;

/// <summary>
/// A stereo recording to which sounds are added. In a loop, sounds that extend beyond the end continue at the start, so it repeats seamlessly.
/// </summary>
public sealed class Tape(float seconds, bool loops)
{
    public const int Rate = 22050;

    /// <summary>How long pads take to fade out after their end, in seconds.</summary>
    public const float PadFades = 1.2f;

    readonly Vector2[] samples = new Vector2[(int)(seconds * Rate)];

    public float Seconds => seconds;

    /// <summary>Adds a sound.</summary>
    /// <param name="side">The stereo position, from -1 (left) to 1 (right).</param>
    /// <param name="wave">Returns the amplitude at a time in seconds.</param>
    public void Add(float at, float length, float side, Func<float, float> wave)
    {
        int first = (int)(at * Rate), count = (int)(length * Rate);
        Vector2 pan = new(MathF.Cos((side + 1) * MathF.PI / 4), MathF.Sin((side + 1) * MathF.PI / 4));
        for (var i = 0; i < count; i++)
        {
            var to = first + i;
            if (to >= samples.Length)
            {
                if (!loops) return;
                to %= samples.Length;
            }
            samples[to] += pan * wave((float)i / Rate);
        }
    }

    /// <summary>Adds a plucked string, using Karplus–Strong synthesis: noise in a delay line that gradually loses its high frequencies.</summary>
    public void Pluck(float at, float note, float loud, float side, float ring = 3, float soft = 0.5f)
    {
        // The low-pass filter adds a delay of half a sample. The rest of the period is interpolated between samples.
        float period = Rate / Pitch(note) - 0.5f, part = period - (int)period;
        int steps = (int)period, size = steps + 3, place = 0;
        var dice = new Dice((uint)(at * 977) + (uint)(note * 31));
        var line = new float[size];
        float last = 0;
        for (var i = 0; i < size; i++) line[i] = last = float.Lerp(dice.Between(-1, 1), last, soft);
        // Remove the DC offset.
        var middle = line.Average();
        for (var i = 0; i < size; i++) line[i] -= middle;
        var keep = MathF.Pow(0.001f, 1 / (ring * Pitch(note)));
        Add(at, ring, side, t =>
        {
            float Back(int n) => line[(place - n + size) % size];
            float a = Back(steps), b = Back(steps + 1), c = Back(steps + 2), value = keep * 0.5f * (a + b + part * (c - a));
            line[place] = value;
            place = (place + 1) % size;
            return value * loud * Math.Min(1, t * 400) * Math.Min(1, (ring - t) * 8);
        });
    }

    /// <summary>Adds a bamboo flute with breath noise, vibrato and a soft attack.</summary>
    public void Flute(float at, float note, float length, float loud, float side)
    {
        float phase = 0, air = 0;
        var dice = new Dice((uint)(at * 613) + 7);
        Add(at, length + 0.25f, side, t =>
        {
            float tremble = 1 + 0.006f * MathF.Sin(t * 33) * Math.Min(1, t * 1.5f),
                rise = Math.Min(1, t * 9) * Math.Min(1, (length + 0.25f - t) * 5);
            phase += Pitch(note) * tremble * (1 - 0.02f * MathF.Exp(-t * 30)) * MathF.Tau / Rate;
            air += (dice.Between(-1, 1) - air) * 0.35f;
            return loud * rise * (MathF.Sin(phase) + 0.22f * MathF.Sin(phase * 2) + 0.07f * MathF.Sin(phase * 3) + 0.06f * air);
        });
    }

    /// <summary>Adds a soft string pad that fades in and out.</summary>
    public void Pad(float at, float note, float length, float loud)
    {
        foreach ((var off, var side) in new[] { (-0.07f, -0.7f), (0.06f, 0.7f), (0f, 0f) })
        {
            float step = Pitch(note + off) * MathF.Tau / Rate, phase = note * 1.7f + off * 9;
            Add(at, length + PadFades, side, t =>
            {
                phase += step;
                var swell = Land.Smooth(0, 1.1f, t) * Land.Smooth(length + PadFades, length, t);
                return loud * swell * (MathF.Sin(phase) + 0.35f * MathF.Sin(phase * 2) + 0.18f * MathF.Sin(phase * 3) + 0.08f * MathF.Sin(phase * 5));
            });
        }
    }

    public void Drum(float at, float low, float loud, float length = 0.5f) =>
        Add(at, length, 0,
            t => loud * MathF.Exp(-t * 9 / length * 0.5f) * MathF.Sin(MathF.Tau * (low * t + 30 * (1 - MathF.Exp(-t * 26)) / 26)));

    /// <summary>Adds band-pass filtered noise, whose pitch and volume can change over time.</summary>
    public void Rush(float at, float length, float side, uint seed, Func<float, (float Pitch, float Loud)> shape, float narrow = 0.25f)
    {
        var dice = new Dice(seed);
        float low = 0, band = 0;
        Add(at, length, side, t =>
        {
            (var pitch, var loud) = shape(t);
            var f = 2 * MathF.Sin(MathF.PI * Math.Min(pitch, Rate / 7f) / Rate);
            low += f * band;
            band += f * (dice.Between(-1, 1) - low - narrow * band);
            return band * loud;
        });
    }

    /// <summary>Adds reverb, using a few delay lines that feed into each other.</summary>
    public void Room(float amount, float length)
    {
        (int Delay, float Side)[] walls = [(1557, -0.6f), (1901, 0.6f), (2311, -0.3f), (2677, 0.3f)];
        var lines = walls.Select(w => new float[w.Delay]).ToArray();
        var places = new int[walls.Length];
        var dull = new float[walls.Length];
        var wet = new Vector2[samples.Length];
        // Process a loop twice so that the reverb from its end is audible at the start.
        for (var round = loops ? 0 : 1; round < 2; round++)
            for (var i = 0; i < samples.Length; i++)
            {
                float sum = 0;
                for (var w = 0; w < walls.Length; w++) sum += lines[w][places[w]];
                Vector2 heard = default;
                for (var w = 0; w < walls.Length; w++)
                {
                    float back = lines[w][places[w]], keep = MathF.Pow(0.001f, walls[w].Delay / (length * Rate));
                    dull[w] += (back - sum * 0.5f - dull[w]) * 0.55f;
                    lines[w][places[w]] = (samples[i].X + samples[i].Y) * 0.35f + dull[w] * keep;
                    places[w] = (places[w] + 1) % lines[w].Length;
                    heard += new Vector2(1 - walls[w].Side, 1 + walls[w].Side) * back * 0.5f;
                }
                wet[i] = heard;
            }
        for (var i = 0; i < samples.Length; i++) samples[i] += wet[i] * amount;
    }

    /// <summary>Returns the recording as a WAV file.</summary>
    /// <param name="mean">The maximum root mean square, which gives long recordings a similar loudness.</param>
    /// <param name="peak">The maximum amplitude, from 0 to 1.</param>
    public byte[] Wav(float peak, bool stereo, float mean = 1)
    {
        float loudest = samples.Max(s => Math.Max(MathF.Abs(s.X), MathF.Abs(s.Y))),
            dense = MathF.Sqrt(samples.Average(s => s.LengthSquared() / 2)), scale = Math.Min(peak / Math.Max(loudest, 1e-6f), mean / Math.Max(dense, 1e-6f));
        int channels = stereo ? 2 : 1, size = samples.Length * channels * 2;
        using var memory = new MemoryStream();
        using var w = new BinaryWriter(memory, Encoding.ASCII);
        w.Write("RIFF"u8);
        w.Write(36 + size);
        w.Write("WAVEfmt "u8);
        w.Write(16);
        w.Write((short)1);
        w.Write((short)channels);
        w.Write(Rate);
        w.Write(Rate * channels * 2);
        w.Write((short)(channels * 2));
        w.Write((short)16);
        w.Write("data"u8);
        w.Write(size);
        for (var i = 0; i < samples.Length; i++)
        {
            // Fade in and out briefly to avoid clicks.
            var s = samples[i] * (loops ? 1 : Math.Min(1, Math.Min((i + 1) / 40f, (samples.Length - i) / 200f)));
            if (stereo)
            {
                w.Write((short)(s.X * scale * short.MaxValue));
                w.Write((short)(s.Y * scale * short.MaxValue));
            }
            else w.Write((short)((s.X + s.Y) * 0.5f * scale * short.MaxValue));
        }
        return memory.ToArray();
    }

    public static float Pitch(float note) => 440 * MathF.Pow(2, (note - 69) / 12);
}
