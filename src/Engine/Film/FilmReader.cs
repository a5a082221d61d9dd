using System.Collections.Concurrent;
using System.ComponentModel;
using System.Diagnostics;

namespace Engine;

/// <summary>Four bytes a pixel, row by row from the top.</summary>
readonly record struct FilmPicture(float At, int Width, int Height, byte[] Pixels);

/// <summary>
/// Has a film unpacked by ffmpeg, beside the game: it reads whatever a server may offer, and a damaged film can't hurt anybody else. It
/// ends when nobody reads its pipes any more, so it never outlives the game.
/// </summary>
sealed class FilmReader : IDisposable
{
    public const float PictureSeconds = 1f / 30f;

    const int MaxWaiting = 4;

    /// <summary>One in so many is kept even where the film itself is unpacked too slowly: better late than never.</summary>
    const int AlwaysShown = 4;

    const int ExitPatience = 1000;

    /// <summary>None of them names further files.</summary>
    const string Formats = "mov,matroska,avi,mpegts,mpeg,ogg,flv,asf";

    /// <summary>Those of the largest films that cameras make; beyond them a few bytes could fill the memory.</summary>
    const string MaxPixels = "8847360";

    /// <summary>Larger pictures than most screens only cost time. In one step: very wide pixels would need much room in between.</summary>
    const string Shrink = "min(1,min(1920/(iw*sar),1080/ih))";

    /// <summary>Each picture tells its size.</summary>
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

    /// <summary>Throws a <see cref="Win32Exception"/> when there is no such program.</summary>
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

    /// <summary>All of it as WAV; empty for a film without.</summary>
    public Task<byte[]> Sound { get; }

    public bool HasPicture => !waiting.IsEmpty;
    public bool AtEnd => reading.IsCompleted && waiting.IsEmpty;

    /// <summary>What went wrong, once it is at its end.</summary>
    public string? Fault => complaint;

    /// <summary>The last picture that is due; late ones before it are left out. Give it back with <see cref="Return"/>.</summary>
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
            // It has ended by itself.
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
                    // Where frames take long, too few would be fetched to keep up. The last picture counts however late it comes.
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
            // Waits for its last words, too.
            pictures.WaitForExit();
            if (pictures.ExitCode != 0) complaint ??= $"ffmpeg ended with {pictures.ExitCode}";
            if (number == 0) complaint ??= "it holds no pictures";
        }
    }

    /// <summary>The head of a PAM picture: a name and a value on each line.</summary>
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
