/*
 * Checks the timing, loudness, device output and decoding of sounds. A Headless run drives the
 * frames by hand, so playback advances by the durations given to run.Step and not by real time.
 * Tests without a device look only at the state of AudioSource and Sounds, while the others assign
 * Sounds.Device, either an OpenAL device that renders to memory or the recording Loudspeakers.
 * Samples become available some time after AudioClip.From returns, so a test that listens to the
 * output first waits for Data.Samples and then steps again. xUnit creates and disposes an instance
 * per test case, which gives each case a new run.
 */
using Engine;

namespace EngineTests;

public sealed class AudioTests : IDisposable
{
    readonly Headless run = Headless.Create();
    public void Dispose() => run.Dispose();

    static AudioClip Tone(float seconds, int channels = 1)
    {
        var samples = new float[(int)(seconds * 8000f) * channels];
        // The integer division gives the channels of one frame the same value. With two channels,
        // samples 6 and 7 both use time index 3.
        for (var i = 0; i < samples.Length; i++) samples[i] = MathF.Sin(i / channels * 440f * 2f * MathF.PI / 8000f);
        return AudioClip.From(samples, channels, 8000);
    }

    static AudioSource Source(AudioClip? clip)
    {
        var source = new SceneObject("source").Add<AudioSource>();
        source.Clip = clip;
        return source;
    }

    [Fact]
    public void Sounds_end_on_time_without_a_device()
    {
        // The sounds end at different times: fast after 0.5 s because of its double pitch, once
        // after 1 s, and late after 1.5 s, which is 1 s of delay plus 0.5 s of sound.
        AudioSource once = Source(Tone(1f)), looped = Source(Tone(1f)), late = Source(Tone(0.5f)), fast = Source(Tone(1f)), held = Source(Tone(1f));
        looped.Loop = true;
        fast.Pitch = 2f;
        foreach (var s in new[] { once, looped, fast, held }) s.Play();
        late.Play(1f);
        held.Pause();
        run.Step(6, 0.1f);
        Assert.Equal((true, true, true, false, false), (once.Playing, looped.Playing, late.Playing, fast.Playing, held.Playing));
        // A source that is already playing must outlast its clip. The time is now 0.6 s, so once
        // has 0.4 s left and must still play at 0.9 s.
        EngineObject.DestroyNow(once.Clip);
        run.Step(3, 0.1f);
        Assert.True(once.Playing);
        // This reaches 1.3 s, when once is over and late is in the middle of its sound. The next
        // five frames reach 1.8 s, after the end of late.
        run.Step(4, 0.1f);
        Assert.Equal((false, true, true), (once.Playing, looped.Playing, late.Playing));
        run.Step(5, 0.1f);
        Assert.False(late.Playing);
        held.Play();
        Assert.True(held.Playing);
        held.Object.Active = false;
        Assert.False(held.Playing);
        AudioSource.PlayAt(Tone(0.2f), default);
        // The two are looped and the new one-shot sound. The one-shot sound lasts 0.2 s, so after
        // 0.4 s both it and its scene object must be gone.
        Assert.Equal(2, Sounds.Playing.Count);
        run.Step(4, 0.1f);
        Assert.Equal([looped], Sounds.Playing);
        Assert.Null(SceneObject.Find("One shot audio"));
    }

    [Fact]
    public void Loudness_depends_on_distance_and_master_volume()
    {
        new SceneObject("ear").Add<AudioListener>();
        var source = Source(Tone(5f));
        (source.Volume, source.MinDistance, source.MaxDistance) = (0.8f, 2f, 20f);
        source.Transform.Position = new Vector3(8f, 0f, 0f);
        source.Play();
        // With a spatial blend of 0 the distance of 8 has no effect, and the loudness equals the
        // volume.
        Assert.Equal(0.8f, source.Loudness);
        source.SpatialBlend = 1f;
        // Loudness falls as minimum distance divided by distance: 0.8 * 2 / 8 = 0.2.
        Assert.Equal(0.2f, source.Loudness, 4);
        source.Transform.Position = new Vector3(200f, 0f, 0f);
        // Beyond the maximum distance the loudness stops falling. The distance counts as 20
        // instead of 200, so 0.8 * 2 / 20 = 0.08 remains.
        Assert.Equal(0.08f, source.Loudness, 4);
        AudioListener.Volume = 0f;
        Assert.Equal(0f, source.Loudness);
    }

    [Fact]
    public void The_beginning_of_a_short_sound_is_audible()
    {
        using var device = OpenAlDevice.Open(toMemory: true)!;
        Sounds.Device = device;
        try
        {
            // Loud for the first 10 ms, which is less than a frame.
            var knock = new float[2000];
            Array.Fill(knock, 0.8f, 0, 80);
            var source = Source(AudioClip.From(knock, 1, 8000));
            source.Play();
            // This frame runs before the wait for the samples and lasts 50 ms, longer than the
            // knock. If the voice began at the time that has passed since Play, the knock would be
            // skipped and only silence heard.
            run.Step(1, 0.05f);
            Assert.True(SpinWait.SpinUntil(() => source.Clip!.Data.Samples is not null, 10000));
            run.Step(1, 0.05f);
            var heard = new float[9600];
            device.Render(heard);
            Assert.InRange(heard.Max(), 0.5f, 1f);
        }
        finally
        {
            // The finally block runs before the using declaration disposes the device, so Sounds
            // gives up its voices and the device while the device still exists.
            Sounds.Clear();
            Sounds.Device = null;
        }
    }

    [Fact]
    public void A_sound_without_references_is_freed()
    {
        using var device = OpenAlDevice.Open(toMemory: true)!;
        Sounds.Device = device;
        try
        {
            var heard = Hear();
            GC.Collect();
            Assert.False(heard.IsAlive);
        }
        finally
        {
            Sounds.Device = null;
        }

        // Without inlining, the local variables of Hear are gone when it returns. Otherwise the
        // test method's own stack frame could keep the clip alive and the collection would prove
        // nothing.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        WeakReference Hear()
        {
            var source = Source(Tone(1f));
            source.Play();
            Assert.True(SpinWait.SpinUntil(() => source.Clip!.Data.Samples is not null, 10000));
            run.Step(2);
            // The device must really have been playing the data. Without a voice, the test would
            // pass without checking that a stopped voice releases it.
            Assert.NotNull(source.Voice);
            var heard = new WeakReference(source.Clip!.Data);
            EngineObject.DestroyNow(source.Object);
            run.Step(2);
            return heard;
        }
    }

    /// <summary>
    /// Records the position and loop flag of every start and produces no sound. Swapped imitates a
    /// change of the output device and stays true once it is set.
    /// </summary>
    sealed class Loudspeakers : ISoundDevice
    {
        public readonly List<(float At, bool Loop)> Started = [];
        public bool Swapped;

        public ISoundVoice Start(SoundData sound, float at, bool loop)
        {
            Started.Add((at, loop));
            return new Voice();
        }

        public bool ReopenIfDisconnected() => Swapped;
        public void Dispose() { }

        sealed class Voice : ISoundVoice
        {
            public void Set(float loudness, float pitch, Vector3 direction) { }
            public void Stop() { }
        }
    }

    [Fact]
    public void Music_continues_after_the_headphones_are_unplugged()
    {
        var device = new Loudspeakers();
        Sounds.Device = device;
        var music = Source(Tone(10f));
        music.Loop = true;
        music.Play();
        run.Step(25, 0.1f);
        Assert.Equal([(0f, true)], device.Started);
        device.Swapped = true;
        run.Step(10, 0.1f);
        // The music started once on the old device and once more after the change. Because Swapped
        // stays true, a restart in each of the ten frames would show up as a higher count.
        Assert.Equal(2, device.Started.Count);
        // The new voice must continue at the position reached. The change came after 2.5 s and ten
        // more frames end at 3.5 s, so a start near 0 would mean that the music began again.
        Assert.InRange(device.Started[1].At, 2.4f, 3.5f);
    }

    [Theory]
    [InlineData(5f, 1)]
    [InlineData(-5f, 1)]
    [InlineData(5f, 2)]
    public void A_sound_is_louder_on_its_own_side(float x, int channels)
    {
        using var device = OpenAlDevice.Open(toMemory: true)!;
        Sounds.Device = device;
        try
        {
            new SceneObject("ear").Add<AudioListener>();
            var source = Source(Tone(10f, channels));
            source.SpatialBlend = 1f;
            // The source is 5 away, within the minimum distance, so distance does not reduce the
            // loudness and only the direction matters.
            source.MinDistance = 10f;
            source.Transform.Position = new Vector3(x, 0f, 0f);
            source.Play();
            Assert.True(SpinWait.SpinUntil(() => source.Clip!.Data.Samples is not null, 10000));
            run.Step(2);
            var heard = new float[9600];
            device.Render(heard);
            // The second call overwrites the first result, so the start of the sound is not
            // measured. The same is done after Stop, where the first buffer may still contain the
            // end of the tone.
            device.Render(heard);
            float left = 0f, right = 0f;
            // The buffer alternates between left and right samples, so 9600 values are 4800 stereo
            // frames.
            for (var i = 0; i < heard.Length; i += 2) (left, right) = (left + MathF.Abs(heard[i]), right + MathF.Abs(heard[i + 1]));
            Assert.True(x > 0f ? right > left * 1.5f : left > right * 1.5f, $"left {left}, right {right}");
            source.Stop();
            device.Render(heard);
            device.Render(heard);
            Assert.All(heard, static s => Assert.True(MathF.Abs(s) < 0.01f));
        }
        finally
        {
            Sounds.Clear();
            Sounds.Device = null;
        }
    }

    [Theory]
    [InlineData(1, 8)]
    [InlineData(1, 16)]
    [InlineData(1, 24)]
    [InlineData(3, 32)]
    public void Wave_files_are_decoded(short kind, short bits)
    {
        using var file = new MemoryStream();
        using var w = new BinaryWriter(file);
        w.Write("RIFF"u8);
        // The RIFF length is left at 0, so the decoder must find its way by the lengths of the
        // chunks.
        w.Write(0);
        w.Write("WAVEfmt "u8);
        w.Write(16);
        w.Write(kind);
        w.Write((short)1);
        w.Write(4000);
        w.Write(4000 * bits / 8);
        w.Write((short)(bits / 8));
        w.Write(bits);
        // An unknown chunk precedes the data and must be skipped. Its length is 3, but chunks are
        // padded to an even size, so four bytes follow. A reader that skips only three would miss
        // the data chunk.
        w.Write("LISTxxxx"u8.ToArray().AsSpan(0, 4));
        w.Write(3);
        w.Write("abc\0"u8);
        w.Write("data"u8);
        w.Write(2 * bits / 8);
        // Each format encodes 0.5 and -0.5. 8-bit samples are unsigned around 128, so 192 gives 64
        // / 128. The 16-bit and 24-bit samples are signed and little-endian: bytes 0, 64 are
        // 16384, and 16384 / 32768 is also 0.5.
        w.Write(bits switch { 8 => [192, 64], 16 => [0, 64, 0, 192], 24 => [0, 0, 64, 0, 0, 192], _ => [.. BitConverter.GetBytes(0.5f), .. BitConverter.GetBytes(-0.5f)] });
        var clip = AudioClip.From(file.ToArray());
        // The length is already known here, before the wait for the samples. Invalid data is
        // likewise reported by From itself.
        Assert.Equal(2f / 4000f, clip.Length);
        Assert.True(SpinWait.SpinUntil(() => clip.Data.Samples is not null, 10000));
        Assert.Equal([0.5f, -0.5f], clip.Data.Samples!.Select(static s => MathF.Round(s / 32768f, 3)));
        Assert.Throws<InvalidDataException>(() => AudioClip.From([1, 2, 3]));
    }
}
