using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using static Engine.OpenAl;

namespace Engine;

/// <summary>
/// Plays sounds with OpenAL Soft. If there is no sound device, and in tests, it mixes into memory instead, where tests can measure the result.
/// </summary>
sealed unsafe class OpenAlDevice : ISoundDevice
{
    const long MaxIdleBytes = 64L << 20;

    /// <summary>A sound's samples in OpenAL's memory. If they are still there when the sound is garbage-collected, the finaliser frees them.</summary>
    sealed class Buffer(uint id, long bytes, ConcurrentQueue<(uint Id, long Bytes)> dead)
    {
        public readonly uint Id = id;
        public int Users;

        ~Buffer() => Drop();

        public void Drop()
        {
            dead.Enqueue((Id, bytes));
            GC.SuppressFinalize(this);
        }
    }

    readonly nint device, context;
    readonly bool toMemory;
    readonly Stack<uint> free = new();
    readonly ConditionalWeakTable<SoundData, Buffer> buffers = [];
    readonly ConcurrentQueue<(uint Id, long Bytes)> dead = new();
    long bytes;

    OpenAlDevice(nint device, bool toMemory)
    {
        (this.device, this.toMemory) = (device, toMemory);
        var attributes = stackalloc int[] { FormatChannels, Stereo, FormatType, Float, Frequency, 48000, 0 };
        context = alcCreateContext(device, toMemory ? attributes : null);
        alcMakeContextCurrent(context);
        // The game calculates the volume at the listener itself.
        alDistanceModel(NoDistanceModel);
        for (var i = 0; i < Sounds.MaxVoices; i++)
        {
            uint id;
            alGenSources(1, &id);
            if (alGetError() != 0) break;
            free.Push(id);
        }
    }

    /// <summary>Opens the device. Logs a warning and returns null if the library is not available.</summary>
    public static OpenAlDevice? Open(bool toMemory = false)
    {
        try
        {
            var device = toMemory || !MayHaveDevice() ? 0 : alcOpenDevice(null);
            if (device == 0 && !toMemory) Log.Info("There is no sound device, so the game has no sound.");
            var silent = device == 0;
            if (silent) device = alcLoopbackOpenDeviceSOFT(null);
            return device == 0 ? null : new OpenAlDevice(device, silent);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException or BadImageFormatException)
        {
            Log.Warning($"Cannot load the sound library, so the game has no sound: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// Returns whether there may be a sound device. Check this before opening one, because that prints many errors to the console on a machine
    /// without a device.
    /// </summary>
    static bool MayHaveDevice()
    {
        if (!OperatingSystem.IsLinux() || Directory.Exists("/dev/snd") || Environment.GetEnvironmentVariable("PULSE_SERVER") is not null) return true;
        var session = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR");
        return session is not null && (File.Exists($"{session}/pulse/native") || File.Exists($"{session}/pipewire-0"));
    }

    /// <summary>Mixes the next samples, with left and right interleaved. Only available when mixing into memory.</summary>
    public void Render(Span<float> stereo)
    {
        if (!toMemory) throw new InvalidOperationException("Only devices that mix into memory can be read.");
        fixed (float* to = stereo) alcRenderSamplesSOFT(device, to, stereo.Length / 2);
    }

    public ISoundVoice? Start(SoundData sound, float at, bool loop)
    {
        if (free.Count == 0 || BufferOf(sound) is not { } buffer) return null;
        var source = free.Pop();
        buffer.Users++;
        alSourcei(source, BufferId, (int)buffer.Id);
        alSourcei(source, Looping, loop ? 1 : 0);
        alSourcei(source, SourceRelative, 1);
        alSourcef(source, SecondOffset, at);
        return new Voice(this, source, buffer);
    }

    /// <summary>Reopens the device if it was disconnected, for example when headphones are unplugged.</summary>
    public bool ReopenIfDisconnected()
    {
        if (toMemory) return false;
        var connected = 1;
        alcGetIntegerv(device, Connected, 1, &connected);
        if (connected != 0) return false;
        // This function is an extension that some builds of the library lack.
        var reopen = (delegate* unmanaged[Cdecl]<nint, byte*, int*, byte>)alcGetProcAddress(device, "alcReopenDeviceSOFT");
        return reopen != null && reopen(device, null, null) != 0;
    }

    public void Dispose()
    {
        alcMakeContextCurrent(0);
        alcDestroyContext(context);
        alcCloseDevice(device);
    }

    Buffer? BufferOf(SoundData sound)
    {
        if (buffers.TryGetValue(sound, out var known)) return known;
        if (sound.Samples is not { } samples) return null;
        MakeRoom();
        uint id;
        alGenBuffers(1, &id);
        fixed (short* data = samples) alBufferData(id, sound.Channels == 1 ? Mono16 : Stereo16, data, samples.Length * 2, sound.Rate);
        sound.FreeSamples();
        var made = new Buffer(id, samples.Length * 2L, dead);
        bytes += samples.Length * 2L;
        buffers.Add(sound, made);
        return made;
    }

    void MakeRoom()
    {
        if (bytes >= MaxIdleBytes)
        {
            foreach (var (sound, buffer) in buffers.Where(static b => b.Value.Users == 0).ToArray())
            {
                buffers.Remove(sound);
                buffer.Drop();
            }
        }
        while (dead.TryDequeue(out var it))
        {
            var id = it.Id;
            alDeleteBuffers(1, &id);
            bytes -= it.Bytes;
        }
    }

    sealed class Voice(OpenAlDevice device, uint source, Buffer buffer) : ISoundVoice
    {
        bool started;

        public void Set(float loudness, float pitch, Vector3 direction)
        {
            alSourcef(source, Gain, loudness);
            alSourcef(source, OpenAl.Pitch, MathF.Max(0.01f, pitch));
            // OpenAL looks along -z. The value 2 lets stereo sounds without a position keep their left and right channels.
            alSourcei(source, Spatialize, direction == default ? 2 : 1);
            alSource3f(source, Position, direction.x, direction.y, -direction.z);
            if (started) return;
            started = true;
            alSourcePlay(source);
        }

        public void Stop()
        {
            alSourceStop(source);
            alSourcei(source, BufferId, 0);
            buffer.Users--;
            device.free.Push(source);
        }
    }
}
