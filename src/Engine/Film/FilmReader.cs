using System.Collections.Concurrent;
using System.ComponentModel;
using System.Diagnostics;

namespace Engine;

/// <summary>A frame of a video. The pixels are RGBA, row by row from the top.</summary>
readonly record struct FilmPicture(float At, int Width, int Height, byte[] Pixels);

/// <summary>
/// Decodes a video with ffmpeg. Running it as a separate process protects the game from damaged videos. The process ends when its pipes are closed,
/// so it never outlives the game.
/// </summary>
sealed class FilmReader : IDisposable
{
    public const float PictureSeconds = 1f / 30f;

    const int MaxWaiting = 4;

    /// <summary>Frames that are decoded too late are dropped, except every fourth one, so that the video never seems to stop.</summary>
    const int AlwaysShown = 4;

    const int ExitPatience = 1000;

    /// <summary>The allowed file formats. Playlist formats are excluded, because they can refer to other files.</summary>
    const string Formats = "mov,matroska,avi,mpegts,mpeg,ogg,flv,asf";

    /// <summary>
    /// The maximum frame size in pixels, which covers the largest common videos. Without a limit, a few bytes could request gigabytes of memory.
    /// </summary>
    const string MaxPixels = "8847360";

    /// <summary>
    /// Scales larger videos down to fit into 1920×1080. This happens in the same step as the correction of non-square pixels, which could otherwise
    /// produce a very wide image.
    /// </summary>
    const string Shrink = "min(1,min(1920/(iw*sar),1080/ih))";

    /// <summary>Requests PAM images, because their header contains the size.</summary>
    static readonly string[] asPictures =
    [
        "-map", "0:v:0", "-vf", $"fps=30:start_time=0,scale='max(1,round(iw*sar*{Shrink}))':'max(1,round(ih*{Shrink}))'",
        "-f", "image2pipe", "-c:v", "pam", "-pix_fmt", "rgba",
    ];

    static readonly string[] asSound = ["-map", "0:a:0", "-t", $"{Film.LongestSeconds}", "-af", "aresample=async=1:first_pts=0", "-ar", "48000", "-ac", "2", "-f", "wav"];

    readonly Process pictures, sound;
    readonly BlockingCollection<byte[]> free = [];
    readonly ConcurrentQueue<FilmPicture> waiting = [];
    readonly Task reading;
    volatile string? complaint;
    volatile float now;

    /// <summary>Starts decoding.</summary>
    /// <exception cref="Win32Exception">The program does not exist.</exception>
    public FilmReader(string program, string file)
    {
        for (var i = 0; i < MaxWaiting; i++) free.Add([]);
        pictures = Start(program, file, asPictures);
        try { sound = Start(program, file, asSound); }
        catch
        {
            End(pictures);
            throw;
        }
        pictures.ErrorDataReceived += (_, e) => complaint ??= e.Data;
        pictures.BeginErrorReadLine();
        reading = Task.Run(ReadPictures);
        sound.BeginErrorReadLine();
        Sound = Task.Run(ReadSound);
    }

    /// <summary>Gets the complete sound as WAV, or an empty array if the video has none.</summary>
    public Task<byte[]> Sound { get; }

    public bool HasPicture => !waiting.IsEmpty;
    public bool AtEnd => reading.IsCompleted && waiting.IsEmpty;

    /// <summary>Gets the first error that occurred while decoding, or null if there was none.</summary>
    public string? Fault => complaint;

    /// <summary>Takes the latest frame that is due and skips earlier ones. Return it with <see cref="Return"/>.</summary>
    public bool TryTake(float time, out FilmPicture due)
    {
        (due, now) = (default, time);
        while (waiting.TryPeek(out var next) && next.At <= time && waiting.TryDequeue(out next))
        {
            if (due.Pixels is not null) Return(due);
            due = next;
        }
        return due.Pixels is not null;
    }

    public void Return(in FilmPicture shown) => free.Add(shown.Pixels);

    public void Dispose()
    {
        free.CompleteAdding();
        End(pictures);
        End(sound);
    }

    static Process Start(string program, string file, string[] wanted)
    {
        string[] arguments =
        [
            "-nostdin", "-v", "error", "-protocol_whitelist", "file", "-format_whitelist", Formats, "-max_pixels", MaxPixels,
            "-i", $"file:{file}", .. wanted, "pipe:1",
        ];
        return Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true, CreateNoWindow = true })!;
    }

    static void End(Process process)
    {
        try { process.Kill(); }
        catch (Exception e) when (e is InvalidOperationException or Win32Exception)
        {
            // The process has already exited.
        }
    }

    void ReadPictures()
    {
        using (pictures)
        {
            var number = 0;
            FilmPicture late = default;
            try
            {
                using var pipe = new BufferedStream(pictures.StandardOutput.BaseStream);
                foreach (var room in free.GetConsumingEnumerable())
                {
                    if (!TryReadSize(pipe, out var width, out var height)) break;
                    var pixels = room.Length == width * height * 4 ? room : new byte[width * height * 4];
                    pipe.ReadExactly(pixels);
                    if (late.Pixels is not null) free.Add(late.Pixels);
                    var next = new FilmPicture(number * PictureSeconds, width, height, pixels);
                    // If the game runs slowly, it takes too few frames from the queue to keep up. Drop the late ones, except every fourth and the
                    // last.
                    late = next.At < now && number % AlwaysShown != 0 ? next : default;
                    if (late.Pixels is null) waiting.Enqueue(next);
                    number++;
                }
            }
            catch (Exception e) when (e is IOException or FormatException or InvalidOperationException)
            {
                complaint ??= e.Message;
            }
            if (late.Pixels is not null) waiting.Enqueue(late);
            if (!pictures.WaitForExit(ExitPatience)) End(pictures);
            // The overload without a timeout also waits for the error output.
            pictures.WaitForExit();
            if (pictures.ExitCode != 0) complaint ??= $"ffmpeg failed with exit code {pictures.ExitCode}";
            if (number == 0) complaint ??= "it contains no images";
        }
    }

    /// <summary>Reads the header of a PAM image, which has a name and a value on each line.</summary>
    static bool TryReadSize(Stream pipe, out int width, out int height)
    {
        width = height = 0;
        var line = new System.Text.StringBuilder();
        for (int letter; (letter = pipe.ReadByte()) >= 0;)
        {
            if (letter != '\n')
            {
                line.Append((char)letter);
                continue;
            }
            var words = line.ToString().Split(' ');
            line.Clear();
            if (words[0] == "WIDTH") width = int.Parse(words[1]);
            else if (words[0] == "HEIGHT") height = int.Parse(words[1]);
            else if (words[0] == "ENDHDR") return true;
        }
        return false;
    }

    byte[] ReadSound()
    {
        using (sound)
        {
            using var all = new MemoryStream();
            sound.StandardOutput.BaseStream.CopyTo(all);
            return all.ToArray();
        }
    }
}
