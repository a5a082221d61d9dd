using System.ComponentModel;

namespace Engine;

/// <summary>
/// Plays a video in full screen on a black background. Any key, click or touch skips it and has no other effect. The last frame stays visible while
/// the next scene loads behind it, until <see cref="Leave"/> is called or five seconds have passed.
/// </summary>
sealed class Film : Operation
{
    /// <summary>Longer videos are cut off.</summary>
    public const float LongestSeconds = 300f;

    const float Patience = 5f, FadeSeconds = 0.4f;

    /// <summary>The hook order that runs before everything else that reads input.</summary>
    const int FirstReader = -99;

    static Film? shown;

    readonly string name;
    readonly float volume;
    readonly FilmReader reader;
    readonly DrawBatch batch = new("film", listed: false);
    Picture picture = new();
    AudioSource? sound;
    bool begun, over, leaves;
    float time, stillFor, endedAt, light, opacity;

    Film(string name, FilmReader reader, float volume)
    {
        (this.name, this.reader, this.volume) = (name, reader, volume);
        FrameLoop.Hook(FramePhase.Input, TakeInput, FirstReader);
        FrameLoop.Hook(FramePhase.FixedBegin, InputState.Step.Suppress, FirstReader);
    }

    protected override bool WorkDone => over;

    /// <summary>Starts a video. Logs the reason and returns null if it cannot be played.</summary>
    public static Film? Start(string name, float volume, string program)
    {
        if (Find(name) is not { } file)
        {
            Log.Warning($"There is no video {name}.");
            return null;
        }
        shown?.Release();
        try
        {
            return shown = new Film(name, new FilmReader(program, file), volume);
        }
        catch (Win32Exception e)
        {
            const int notFound = 2;
            Log.Info($"The video {name} is skipped, because {program} {(e.NativeErrorCode == notFound ? "is not installed" : "cannot be started")}: {e.Message}");
            return null;
        }
    }

    /// <summary>Finds a video in the patch folder or the packaged folder. Paths outside these folders are rejected.</summary>
    static string? Find(string name)
    {
        if (Path.IsPathRooted(name) || name.Split('/', '\\').Contains("..")) return null;
        string patched = $"{AssetStore.PatchFolder}/{name}", packaged = $"{Folders.StreamingAssets}/{name}";
        return AssetStore.PatchFolder.Length > 0 && File.Exists(patched) ? patched : File.Exists(packaged) ? packaged : null;
    }

    /// <summary>Fades out the video and reveals the scene behind it.</summary>
    public static void Leave()
    {
        if (shown is { leaves: false } film) film.BeginToLeave();
    }

    internal static void Forget() => shown?.Release();

    protected internal override void Advance()
    {
        if (over) return;
        opacity = MathF.Min(opacity + Fade, 1f);
        if (!begun && !TryBegin()) return;
        // Follow the sound if there is any, because it may have started late. Sounds advance at the end of a frame, so add this frame's time.
        time = (sound != null && sound.Playing ? sound.Time : time) + Clock.UnscaledDelta;
        stillFor += Clock.UnscaledDelta;
        // Show the frame that is closest in time.
        if (reader.TryTake(time + FilmReader.PictureSeconds / 2f, out var due))
        {
            Show(due);
            stillFor = 0f;
        }
        if (time > LongestSeconds) End($"it is longer than {LongestSeconds} seconds");
        else if (!reader.AtEnd && stillFor > Patience) End("it stopped before its end");
        else if (reader.AtEnd && stillFor >= FilmReader.PictureSeconds && (sound == null || !sound.Playing)) End(reader.Fault);
    }

    /// <summary>Starts the sound and the video together, after the screen has faded to black.</summary>
    bool TryBegin()
    {
        if (opacity < 1f || !(reader.AtEnd || (reader.HasPicture && reader.Sound.IsCompleted)))
        {
            if ((stillFor += Clock.UnscaledDelta) > Patience) End("it did not start");
            return false;
        }
        begun = true;
        if (reader.Sound is not { IsCompletedSuccessfully: true, Result: { Length: > 0 } samples })
        {
            if (reader.HasPicture) Log.Info($"The video {name} has no sound.");
            return true;
        }
        sound = new SceneObject("film").Add<AudioSource>();
        (sound.Clip, sound.Volume) = (AudioClip.From(samples), volume);
        sound.Play();
        return true;
    }

    void Show(in FilmPicture due)
    {
        if ((picture.Width, picture.Height) != (due.Width, due.Height))
        {
            EngineObject.DestroyNow(picture);
            picture = new Picture(due.Width, due.Height) { Wrap = TextureWrap.Clamp };
        }
        due.Pixels.CopyTo(picture.Bytes);
        picture.Apply();
        reader.Return(due);
        light = 1f;
    }

    void TakeInput()
    {
        var input = InputState.Frame;
        if (input.Pressed.Any(EndsFilm) || input.Touches.Exists(static touch => touch is { Phase: TouchPhase.Began, FromWheel: false })) End(null);
        input.Suppress();
    }

    /// <summary>
    /// Returns whether a key skips the video. Modifier keys are excluded because they begin shortcuts for the window, and unknown keys because they
    /// belong to the system.
    /// </summary>
    static bool EndsFilm(int key) => key is not (Keys.None or (>= Keys.RightShift and <= Keys.LeftAlt));

    void End(string? fault)
    {
        if (over) return;
        (over, endedAt) = (true, Clock.UnscaledNow);
        reader.Dispose();
        if (sound != null) EngineObject.Destroy(sound.Object);
        if (fault is not null) Log.Warning($"Cannot play the video {name} correctly: {fault}");
        if (light == 0f) BeginToLeave();
    }

    void BeginToLeave()
    {
        End(null);
        leaves = true;
        FrameLoop.Unhook(FramePhase.Input, TakeInput);
        FrameLoop.Unhook(FramePhase.FixedBegin, InputState.Step.Suppress);
    }

    void Release()
    {
        BeginToLeave();
        EngineObject.DestroyNow(picture);
        EngineObject.DestroyNow(batch);
        shown = null;
    }

    /// <summary>Gets the video's batch, which is drawn over the whole screen, or null if no video is shown.</summary>
    internal static DrawBatch? Overlay => shown?.Draw();

    /// <summary>Whether the video hides everything else.</summary>
    internal static bool Covers => shown is { leaves: false, opacity: 1f };

    /// <summary>Gets the change of opacity per frame. It is limited, because long frames while a scene loads would otherwise skip the fade.</summary>
    static float Fade => MathF.Min(Clock.UnscaledDelta / FadeSeconds, 0.25f);

    DrawBatch? Draw()
    {
        if (over && !leaves && Clock.UnscaledNow - endedAt > Patience) BeginToLeave();
        if (leaves && (opacity -= Fade) <= 0f)
        {
            Release();
            MainThread.Post(DesktopRun.Tidy);
            return null;
        }
        var scale = MathF.Min((float)GameWindow.Width / picture.Width, (float)GameWindow.Height / picture.Height);
        float x = MathF.Round((GameWindow.Width - picture.Width * scale) / 2f), y = MathF.Round((GameWindow.Height - picture.Height * scale) / 2f);
        float right = GameWindow.Width - x, top = GameWindow.Height - y;
        var corners = batch.Quads(5);
        batch.Texture = picture;
        var black = new Colour(0f, 0f, 0f, opacity);
        Fill(corners, 0f, 0f, x, GameWindow.Height, black);
        Fill(corners[4..], right, 0f, GameWindow.Width, GameWindow.Height, black);
        Fill(corners[8..], x, 0f, right, y, black);
        Fill(corners[12..], x, top, right, GameWindow.Height, black);
        Fill(corners[16..], x, y, right, top, new Colour(light, light, light, opacity));
        return batch;
    }

    static void Fill(Span<BatchVertex> corners, float left, float bottom, float right, float top, Colour colour)
    {
        var packed = colour.Packed;
        corners[0] = new BatchVertex(new Vector3(left, bottom, 0f), new Vector2(0f, 1f), packed);
        corners[1] = new BatchVertex(new Vector3(left, top, 0f), new Vector2(0f, 0f), packed);
        corners[2] = new BatchVertex(new Vector3(right, top, 0f), new Vector2(1f, 0f), packed);
        corners[3] = new BatchVertex(new Vector3(right, bottom, 0f), new Vector2(1f, 1f), packed);
    }
}
