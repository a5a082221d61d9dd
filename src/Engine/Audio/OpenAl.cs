/*
 * Declares the native entry points through which OpenAlDevice opens a device, creates a context
 * and plays buffers on sources. The alc functions take a device or context handle, while the al
 * functions act on the current context, so alcMakeContextCurrent must come first. Failures show up
 * as zero handles or through alGetError, not as exceptions.
 */
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Bindings for the functions of OpenAL Soft that the game uses.</summary>
static unsafe partial class OpenAl
{
    /// <summary>
    /// Looping and Frequency share 0x1007 without conflict, because one is a source key and the
    /// other a context attribute.
    /// </summary>
    public const int Looping = 0x1007, Position = 0x1004, Gain = 0x100A, Pitch = 0x1003, BufferId = 0x1009, SourceRelative = 0x202, SecondOffset = 0x1024,
        Mono16 = 0x1101, Stereo16 = 0x1103, NoDistanceModel = 0, Spatialize = 0x1214,
        FormatChannels = 0x1990, FormatType = 0x1991, Frequency = 0x1007, Stereo = 0x1501, Float = 0x1406, Connected = 0x313;

    const string Library = "openal";

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] public static partial nint alcOpenDevice(string? name);
    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] public static partial nint alcLoopbackOpenDeviceSOFT(string? name);
    /// <summary>
    /// Counts sample frames, not floats: a stereo buffer of 960 floats holds 480.
    /// </summary>
    [LibraryImport(Library)] public static partial void alcRenderSamplesSOFT(nint device, float* buffer, int samples);
    /// <summary>
    /// The attributes are key and value pairs ended by a 0, or null for the defaults.
    /// </summary>
    [LibraryImport(Library)] public static partial nint alcCreateContext(nint device, int* attributes);
    [LibraryImport(Library)] public static partial byte alcMakeContextCurrent(nint context);
    [LibraryImport(Library)] public static partial void alcDestroyContext(nint context);
    [LibraryImport(Library)] public static partial byte alcCloseDevice(nint device);
    [LibraryImport(Library)] public static partial void alcGetIntegerv(nint device, int key, int count, int* values);
    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] public static partial nint alcGetProcAddress(nint device, string name);
    [LibraryImport(Library)] public static partial void alDistanceModel(int model);
    [LibraryImport(Library)] public static partial void alGenSources(int n, uint* ids);
    [LibraryImport(Library)] public static partial void alGenBuffers(int n, uint* ids);
    [LibraryImport(Library)] public static partial void alDeleteBuffers(int n, uint* ids);
    /// <summary>
    /// The size is in bytes, so 1000 16-bit samples need 2000.
    /// </summary>
    [LibraryImport(Library)] public static partial void alBufferData(uint buffer, int format, void* data, int bytes, int rate);
    [LibraryImport(Library)] public static partial void alSourcef(uint source, int key, float value);
    [LibraryImport(Library)] public static partial void alSourcei(uint source, int key, int value);
    [LibraryImport(Library)] public static partial void alSource3f(uint source, int key, float x, float y, float z);
    [LibraryImport(Library)] public static partial void alSourcePlay(uint source);
    [LibraryImport(Library)] public static partial void alSourceStop(uint source);
    /// <summary>
    /// Reading the error also clears it; 0 means none.
    /// </summary>
    [LibraryImport(Library)] public static partial int alGetError();
}
