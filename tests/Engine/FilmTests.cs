/*
 * Plays real and imitated video files and checks picture, sound, input and failures. The
 * constructor makes a temporary folder the patch folder, so that GameWindow.PlayMovie finds the
 * files that Make or a test writes there. Frames are run by hand through the stage or FrameLoop,
 * and the result is judged by the colour of single screen pixels, the Film object and the log
 * messages collected in told. The decoder is a separate process that needs real time, so Until
 * sleeps between frames.
 */
using System.Diagnostics;
using Engine;

namespace EngineTests;

public sealed class FilmTests : IDisposable
{
    /// <summary>
    /// The filter joins one second of red and one of blue, 25 frames each. On the 320x180 stage the
    /// square picture covers x 70 to 250, so x 160 shows the film and x 20 the bar beside it.
    /// </summary>
    const string Name = "film.mp4", Square = "color=red:s=90x90:r=25:d=1[a];color=blue:s=90x90:r=25:d=1[b];[a][b]concat";

    readonly Stage stage = new(320, 180);
    readonly string folder = Directory.CreateTempSubdirectory("film-").FullName;
    readonly List<string> told = [];

    public FilmTests()
    {
        AssetStore.PatchFolder = folder;
        GameWindow.FilmProgram = "ffmpeg";
        Log.Received += Listen;
        var behind = new SceneObject("camera").Add<Camera>();
        (behind.Clear, behind.Background) = (ClearMode.Colour, Colour.Green);
    }

    public void Dispose()
    {
        // The event is static and would otherwise keep this object alive and add messages from
        // later tests.
        Log.Received -= Listen;
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    void Listen(string text, string trace, LogKind kind) => told.Add(text);

    /// <summary>Creates a video with one second of red and one of blue.</summary>
    void Make(params string[] sound) =>
        Run(["-f", "lavfi", "-i", Square, .. sound, "-pix_fmt", "yuv420p", "-movflags", "+faststart", $"{folder}/{Name}"]);

    static void Run(params string[] wishes)
    {
        using var making = Process.Start("ffmpeg", ["-v", "error", .. wishes]);
        making.WaitForExit();
        Assert.Equal(0, making.ExitCode);
    }

    static readonly string[] tone = ["-f", "lavfi", "-i", "sine=440:d=2"];

    /// <summary>Runs frames until the condition is true. Waits longer than the frames' duration so that ffmpeg keeps up on a busy machine.</summary>
    void Until(Func<bool> condition, float frame = 0.02f)
    {
        // The condition is checked before the first frame. A frame of 0.02 s is followed by a
        // sleep of 40 ms.
        for (var begun = Stopwatch.GetTimestamp(); !condition(); Thread.Sleep((int)(frame * 2000f)))
        {
            // The limit counts real time, so a film that hangs fails the test instead of blocking
            // it. The failure shows the log messages collected so far.
            Assert.True(Stopwatch.GetElapsedTime(begun).TotalSeconds < 30, string.Join('\n', told));
            FrameLoop.Step(frame);
        }
    }

    static Colour Middle => At(160);

    static Colour At(int x)
    {
        var screen = new Picture();
        // Reads a single pixel at half the height of the stage.
        screen.ReadScreen(new Rect(x, 90f, 1f, 1f));
        return screen.Get(0, 0);
    }
    /// <summary>
    /// Video compression changes colours slightly, so the channel differences may add up to just
    /// under 0.1.
    /// </summary>
    static bool IsNear(Colour a, Colour b) => MathF.Abs(a.r - b.r) + MathF.Abs(a.g - b.g) + MathF.Abs(a.b - b.b) < 0.1f;

    [FilmFact]
    public void Picture_and_sound_stay_in_sync_and_the_last_frame_stays_visible()
    {
        // Use a sample rate that no device supports so that it must be converted.
        Make("-f", "lavfi", "-i", "sine=440:r=384000:d=2", "-c:a", "flac", "-strict", "experimental");
        var film = GameWindow.PlayMovie(Name, 0.5f);
        Until(static () => IsNear(Middle, Colour.Red));
        var source = Assert.Single(Sounds.Playing);
        Assert.Equal(0.5f, source.Loudness);
        Assert.Equal(Colour.Black, At(20));
        Until(static () => IsNear(Middle, Colour.Blue));
        // Blue begins after exactly one second, so the position of the sound at this moment
        // measures how far picture and sound are apart. Two frames of the video, 0.08 s, are
        // allowed.
        Assert.Equal(1f, source.Time, 0.08f);
        Until(() => film.Done);
        Assert.Empty(Sounds.Playing);
        stage.Step(30);
        // The end of the film does not remove its picture. Only HideMovie brings the scene back.
        Assert.True(IsNear(Middle, Colour.Blue));
        GameWindow.HideMovie();
        stage.Step(30);
        Assert.True(IsNear(Middle, Colour.Green));
        Assert.Empty(told);
    }

    [FilmFact]
    public void Long_frames_do_not_slow_down_a_video()
    {
        Make(tone);
        var film = GameWindow.PlayMovie(Name);
        Until(static () => IsNear(Middle, Colour.Red));
        var begun = Clock.UnscaledNow;
        Until(() => film.Done, frame: 0.4f);
        // Frames of 0.4 s are far longer than the 0.04 s between pictures, so pictures must be
        // skipped. The tolerance allows for about two frames, since start and end are noticed only
        // at frame limits.
        Assert.Equal(2f, Clock.UnscaledNow - begun, 0.81f);
        Assert.True(IsNear(Middle, Colour.Blue));
    }

    [FilmFact]
    public void Input_that_skips_a_video_has_no_other_effect()
    {
        Make(tone);
        // The flag tells whether the input ends the film. Pressing an ordinary key, a mouse button
        // or the screen does. Moving the pointer, turning the wheel, Alt and Keys.None do not.
        foreach (var (input, ends) in new (Action, bool)[]
        {
            (static () => InputFeed.KeyDown(Keys.Escape), true), (static () => InputFeed.PointerDown(new Vector2(5f, 5f)), true),
            (static () => InputFeed.TouchBegan(1, new Vector2(5f, 5f)), true), (static () => InputFeed.PointerMoved(new Vector2(9f, 9f)), false),
            (static () => InputFeed.Wheel(1f), false), (static () => InputFeed.KeyDown(Keys.LeftAlt), false), (static () => InputFeed.KeyDown(Keys.None), false),
        })
        {
            var film = GameWindow.PlayMovie(Name);
            Until(static () => IsNear(Middle, Colour.Red));
            input();
            stage.Step();
            // The game must not see the input in the frame that receives it, not even when it
            // leaves the film running.
            Assert.False(InputState.AnyKeyPressed || InputState.ButtonPressed || InputState.Touches.Count > 0);
            stage.Step();
            Assert.Equal(ends, film.Done);
            GameWindow.HideMovie();
            // Releases the held key, button or touch so that the next case begins without input.
            InputFeed.ReleaseAll();
            stage.Step(30);
        }
        // Once no film is shown, the game receives keys again.
        InputFeed.KeyDown('w');
        stage.Step();
        Assert.True(InputState.KeyPressed('w'));
    }

    [FilmFact]
    public void A_damaged_video_ends_with_a_log_message()
    {
        Make(tone);
        var whole = File.ReadAllBytes($"{folder}/{Name}");
        // The file has its index at the front, so 60% of it still starts to play and breaks off
        // later. 2% is too little to decode, and 0 leaves an empty file. All three must end with
        // exactly one message.
        foreach (var part in new[] { 0.6, 0.02, 0 })
        {
            File.WriteAllBytes($"{folder}/{Name}", whole[..(int)(whole.Length * part)]);
            var film = GameWindow.PlayMovie(Name);
            Until(() => film.Done);
            GameWindow.HideMovie();
            Assert.Contains("Cannot play the video", Assert.Single(told));
            told.Clear();
        }
    }

    /// <summary>Without limits, a small file with non-square pixels or huge frames could use up all memory.</summary>
    [FilmFact]
    public void Extreme_video_sizes_are_limited()
    {
        // Width is multiplied by the pixel shape: 720 * 16 / 11 gives 1047. Larger pictures are
        // scaled down in proportion, so 4096x2160 becomes 1920 wide and 2160 * 1920 / 4096 =
        // 1012.5, rounded to 1013, high. No side falls below 1, and a pixel shape of 0 means
        // unknown and counts as square. The last size is refused and yields no picture.
        foreach (var (size, pixel, expected) in new[]
        {
            ("1280x720", "1", "1280x720"), ("641x361", "0", "641x361"), ("720x576", "16/11", "1047x576"), ("4096x2160", "1", "1920x1013"),
            ("90x90", "1000000", "1920x1"), ("90x90", "1/1000", "1x90"), ("4096x4096", "1", ""),
        })
        {
            var film = $"{folder}/film.mkv";
            Run("-y", "-f", "lavfi", "-i", $"testsrc=s={size}:d=0.04", "-vf", $"setsar={pixel}:max=1000000", "-c:v", "ffv1", film);
            using var reader = new FilmReader("ffmpeg", film);
            // A refused video never has a picture, so the end of the reader must also stop the
            // wait.
            Assert.True(SpinWait.SpinUntil(() => reader.HasPicture || reader.AtEnd, TimeSpan.FromSeconds(30)));
            // The size is on both sides only so that a failure names the case.
            Assert.Equal((size, expected), (size, reader.TryTake(0f, out var picture) ? $"{picture.Width}x{picture.Height}" : ""));
        }
    }

    [FilmFact]
    public void A_video_without_sound_is_played()
    {
        Make();
        var film = GameWindow.PlayMovie(Name);
        // Without a sound source to follow, the film must still advance with the frames.
        Until(static () => IsNear(Middle, Colour.Blue));
        Until(() => film.Done);
        Assert.Equal([$"The video {Name} has no sound."], told);
    }

    /// <param name="wait">The duration of a frame in seconds, from frame 200 onwards. Earlier frames are short, to give the program time to start.</param>
    [Theory]
    [InlineData("exec sleep 60", 6f, "it did not start")]
    [InlineData("exit 3", 6f, "exit code 3")]
    [InlineData("printf 'P7\\nWIDTH 1\\nHEIGHT 1\\nENDHDR\\nrgba'; exec sleep 60", 6f, "it stopped before its end")]
    [InlineData("while printf 'P7\\nWIDTH 1\\nHEIGHT 1\\nENDHDR\\nrgba'; do :; done", Film.LongestSeconds + 1f, "it is longer than")]
    [InlineData(null, 0f, "is not installed")]
    public void A_video_ends_if_the_decoder_fails(string? script, float wait, string complaint)
    {
        var program = GameWindow.FilmProgram = $"{folder}/program";
        File.WriteAllText($"{folder}/{Name}", "");
        if (script is not null)
        {
            // The second process, which decodes the sound, outputs nothing.
            File.WriteAllText(program, $"#!/bin/sh\ncase \"$*\" in *wav*) exit;; esac\necho $$ > {folder}/id\n{script}\n");
            Process.Start("chmod", ["+x", program]).WaitForExit();
        }
        var film = GameWindow.PlayMovie(Name);
        // The first 200 frames take at least two seconds of real time but only four of game time.
        // Later frames last as long as wait, so the limits for a silent or endless decoder are
        // reached without waiting for them.
        for (var frame = 0; !film.Done; frame++, Thread.Sleep(10)) FrameLoop.Step(frame < 200 ? 0.02f : wait);
        Assert.Single(told, line => line.Contains(complaint));
        // A film that has ended must also have stopped its decoder. On Linux, /proc has a folder
        // for each existing process.
        if (script is not null) Until(() => !Directory.Exists($"/proc/{File.ReadAllText($"{folder}/id").Trim()}"));
    }

    [Theory]
    [InlineData("missing.mp4")]
    [InlineData("../film.mp4")]
    [InlineData("/etc/passwd")]
    public void Only_videos_in_the_content_folders_are_opened(string name)
    {
        File.WriteAllText($"{folder}/{Name}", "");
        // The patch folder is now one level below the video, so ../film.mp4 names a file that does
        // exist. It must be refused because of its location, with the same message as a missing
        // file.
        AssetStore.PatchFolder = Directory.CreateDirectory($"{folder}/patches").FullName;
        var film = GameWindow.PlayMovie(name);
        stage.Step(2);
        Assert.True(film.Done);
        Assert.Equal([$"There is no video {name}."], told);
    }
}
