using System.Diagnostics;
using Engine;

namespace FilmMaker;

/// <summary>Sends frames and sound to ffmpeg, which encodes them as a video of less than 4 MB.</summary>
sealed class Recorder : IDisposable
{
    const string Colours = "bt709", VideoRate = "1430k", SoundRate = "112k";

    readonly string home = Directory.CreateTempSubdirectory("film-").FullName;
    readonly Process camera;

    public Recorder(int width, int height) => camera = Start("-f", "rawvideo", "-pix_fmt", "rgba", "-s", $"{width}x{height}", "-r", $"{Stage.Rate}", "-i", "-",
        "-vf", $"vflip,scale=out_color_matrix={Colours}", "-pix_fmt", "yuv444p", "-c:v", "libx264", "-preset", "ultrafast", "-crf", "6", Takes);

    string Takes => home + "/takes.mkv";

    public void Take(Picture picture) => camera.StandardInput.BaseStream.Write(picture.Bytes);

    /// <param name="sound">The contents of a WAV file.</param>
    public void Finish(string file, byte[] sound)
    {
        End(camera);
        File.WriteAllBytes(home + "/sound.wav", sound);
        string[] pictures =
        [
            "-i", Takes, "-i", home + "/sound.wav", "-vf", "fade=in:d=0.8", "-pix_fmt", "yuv420p", "-c:v", "libx264", "-preset", "veryslow", "-b:v", VideoRate, "-passlogfile", home + "/pass",
            "-colorspace", Colours, "-color_primaries", Colours, "-color_trc", Colours,
        ];
        // Use two-pass encoding. The first pass only analyses the frames so that the second can distribute the bit rate.
        End(Start([.. pictures, "-pass", "1", "-an", "-f", "null", "-"]));
        End(Start([.. pictures, "-pass", "2", "-c:a", "aac", "-b:a", SoundRate, "-shortest", "-movflags", "+faststart", file]));
    }

    static Process Start(params string[] arguments) => Process.Start(new ProcessStartInfo("ffmpeg", ["-v", "error", "-y", .. arguments]) { RedirectStandardInput = true })!;

    static void End(Process program)
    {
        program.StandardInput.Close();
        program.WaitForExit();
        if (program.ExitCode != 0) throw new InvalidOperationException($"ffmpeg failed with exit code {program.ExitCode}.");
    }

    public void Dispose()
    {
        camera.Dispose();
        Directory.Delete(home, true);
    }
}
