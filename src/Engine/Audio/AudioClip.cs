using System.Buffers.Binary;

namespace Engine;

public enum LoadState { Unloaded, Loading, Loaded, Failed }

/// <summary>A sound in Ogg Vorbis or WAV format. The length is known immediately, but the samples are only decoded when the sound is first played.</summary>
public sealed class AudioClip : EngineObject, IPackedAsset<AudioClip>
{
    AudioClip(SoundData data) => Data = data;

    public float Length => Data.Length;
    public LoadState State => Data.Failed ? LoadState.Failed : LoadState.Loaded;

    protected internal override long HeldBytes => Data.Bytes;

    /// <summary>Gets the sound data. Playing sources keep a reference to it, so they continue after the clip is destroyed.</summary>
    internal SoundData Data { get; }

    /// <exception cref="InvalidDataException">The file is not a supported sound.</exception>
    public static AudioClip From(byte[] file) => new(SoundData.Open(file));

    /// <summary>Creates a clip from generated samples between -1 and 1. Channels are interleaved.</summary>
    public static AudioClip From(float[] samples, int channels, int rate) => new(SoundData.From(samples, channels, rate));

    static string IPackedAsset<AudioClip>.Kind => "sound";
    static AudioClip IPackedAsset<AudioClip>.Read(AssetData data) => From(data.Bytes.ToArray());
}

/// <summary>The samples of a sound, which are decoded on demand.</summary>
sealed class SoundData
{
    readonly Func<short[]> unpack;
    Task<short[]>? samples;

    SoundData(int channels, int rate, float length, Func<short[]> unpack) => (Channels, Rate, Length, this.unpack) = (channels, rate, length, unpack);

    public int Channels { get; }
    public int Rate { get; }
    public float Length { get; }
    public bool Failed => samples is { IsFaulted: true };
    /// <summary>Gets the size of the decoded samples, or 0 while there are none.</summary>
    public long Bytes => samples is { IsCompletedSuccessfully: true } ready ? ready.Result.Length * sizeof(short) : 0;
    public bool IsDecoding => samples is { IsCompleted: false };
    /// <summary>Whether the samples were not decoded yet when they were last requested. This does not change when decoding finishes.</summary>
    public bool Awaited { get; private set; }

    /// <summary>Gets the samples, or null if decoding is still running or has failed. The first access starts decoding on a worker thread.</summary>
    public short[]? Samples
    {
        get
        {
            if (samples is null) samples = Task.Run(unpack);
            var ready = samples.IsCompleted;
            Awaited = !ready;
            return ready && !Failed ? samples.Result : null;
        }
    }

    /// <summary>
    /// Frees the decoded samples after they have been copied, because they take about ten times as much memory as the file. They can be decoded
    /// again.
    /// </summary>
    public void FreeSamples() => samples = null;

    public static SoundData From(float[] samples, int channels, int rate) => new(channels, rate, (float)samples.Length / channels / rate, () =>
    {
        var made = new short[samples.Length];
        for (var i = 0; i < made.Length; i++) made[i] = (short)(Maths.Clamp(samples[i], -1f, 1f) * short.MaxValue);
        return made;
    });

    public static SoundData Open(byte[] file)
    {
        if (file.AsSpan().StartsWith("OggS"u8))
        {
            using var reader = new NVorbis.VorbisReader(new MemoryStream(file));
            return Checked(reader.Channels, reader.SampleRate, (float)reader.TotalTime.TotalSeconds, () => UnpackVorbis(file));
        }
        if (file.Length > 12 && file.AsSpan().StartsWith("RIFF"u8) && file.AsSpan(8, 4).SequenceEqual("WAVE"u8)) return OpenWave(file);
        throw new InvalidDataException("it is neither an Ogg Vorbis nor a WAV file");
    }

    static SoundData Checked(int channels, int rate, float length, Func<short[]> unpack) =>
        channels is 1 or 2 && rate is >= 4000 and <= 192000 ? new SoundData(channels, rate, length, unpack)
            : throw new InvalidDataException($"{channels} channels at {rate} Hz are not supported");

    static short[] UnpackVorbis(byte[] file)
    {
        using var reader = new NVorbis.VorbisReader(new MemoryStream(file));
        var all = new List<short>((int)(reader.TotalSamples * reader.Channels));
        var part = new float[16384];
        for (int n; (n = reader.ReadSamples(part, 0, part.Length)) > 0;)
            for (var i = 0; i < n; i++) all.Add((short)(Maths.Clamp(part[i], -1f, 1f) * short.MaxValue));
        return [.. all];
    }

    static SoundData OpenWave(byte[] file)
    {
        int kind = 0, channels = 0, rate = 0, bits = 0;
        for (var at = 12; at + 8 <= file.Length;)
        {
            var name = file.AsSpan(at, 4);
            var length = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 4));
            at += 8;
            if (length < 0 || at + length > file.Length) length = file.Length - at;
            if (name.SequenceEqual("fmt "u8) && length >= 16)
            {
                var format = file.AsSpan(at);
                (kind, channels) = (BinaryPrimitives.ReadUInt16LittleEndian(format), BinaryPrimitives.ReadUInt16LittleEndian(format[2..]));
                (rate, bits) = (BinaryPrimitives.ReadInt32LittleEndian(format[4..]), BinaryPrimitives.ReadUInt16LittleEndian(format[14..]));
            }
            else if (name.SequenceEqual("data"u8))
            {
                // Format 1 is integer and 3 is float. 0xFFFE refers to an extended header, but such files contain integers in practice.
                if (bits is not (8 or 16 or 24 or 32) || kind is not (1 or 3 or 0xFFFE)) throw new InvalidDataException($"WAV format {kind} with {bits} bits is not supported");
                int start = at, count = length / (bits / 8);
                var floats = kind == 3;
                return Checked(channels, rate, (float)count / Math.Max(1, channels) / Math.Max(1, rate), () => UnpackWave(file, start, count, bits / 8, floats));
            }
            at += length + (length & 1);
        }
        throw new InvalidDataException("the WAV file contains no samples");
    }

    static short[] UnpackWave(byte[] file, int start, int count, int width, bool floats)
    {
        var made = new short[count];
        for (var i = 0; i < count; i++)
        {
            var at = file.AsSpan(start + i * width);
            made[i] = floats ? (short)(Maths.Clamp(BinaryPrimitives.ReadSingleLittleEndian(at), -1f, 1f) * short.MaxValue)
                : width == 1 ? (short)((at[0] - 128) << 8)
                // The two most significant bytes of a wider sample.
                : BinaryPrimitives.ReadInt16LittleEndian(at[(width - 2)..]);
        }
        return made;
    }
}
