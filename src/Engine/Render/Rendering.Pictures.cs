namespace Engine;

// Contains the steps from a camera to the window: anti-aliasing on graphics cards, reduced resolution with software rendering, and image effects.
public static partial class Rendering
{
    /// <summary>The screen density in DPI from which fewer anti-aliasing samples are sufficient.</summary>
    const float DenseDpi = 144f;
    /// <summary>The resolution of the scene with software rendering, relative to the window along each side.</summary>
    internal const float ProcessorResolution = 0.75f;
    /// <summary>The number of frames for which the image of the scene is reused while a window covers most of it.</summary>
    const int CoveredFrames = 8;
    /// <summary>The first render queue for text, which is drawn on top of everything in full resolution.</summary>
    const int WritingQueue = 3900;

    static readonly List<ImageEffect> effects = [];
    static RenderTexture? screen, covered;
    static Camera? coveredBy;
    static int coveredIn = -1, coveredSince;
    static bool fullResolution;

    static float Resolution => RenderSettings.Resolution > 0f ? RenderSettings.Resolution : IsSoftware && !fullResolution ? ProcessorResolution : 1f;

    /// <summary>Renders the next frame in full resolution, for example for a screenshot.</summary>
    public static void UseFullResolution() => fullResolution = true;

    static void Show(Camera camera, DrawList list, GlDevice device)
    {
        var target = camera.Target is { IsNone: false } own ? own : null;
        // A lower resolution is only used for cameras that fill the window, because it would blur what other cameras have drawn.
        var fills = target == null && !camera.Orthographic && camera.Clear is ClearMode.Skybox or ClearMode.Colour
            && camera.Viewport is { x: 0f, y: 0f, width: 1f, height: 1f };
        if (fills && device.Software && ScreenCover.IsBefore(camera)) ShowCovered(camera, list, device);
        else DrawWithEffects(camera, list, device, target, fills ? Resolution : 1f);
    }

    /// <summary>Shows an image of the scene that is only updated every few frames.</summary>
    static void ShowCovered(Camera camera, DrawList list, GlDevice device)
    {
        int width = Part(GameWindow.Width, Resolution), height = Part(GameWindow.Height, Resolution);
        if (covered != null && (covered.Width != width || covered.Height != height)) ForgetCovered();
        if (covered == null || !ReferenceEquals(coveredBy, camera) || Clock.Frame - coveredSince >= CoveredFrames)
        {
            if (covered == null) covered = RenderTexture.Rent(width, height, 24);
            (coveredBy, coveredSince) = (camera, Clock.Frame);
            DrawWithEffects(camera, list, device, covered, 1f);
        }
        coveredIn = Clock.Frame;
        Draw.Copy(covered, null);
    }

    static void ForgetCovered()
    {
        if (covered != null) covered.Return();
        (covered, coveredBy, coveredIn) = (null, null, -1);
    }

    /// <summary>
    /// Draws a camera. With image effects, anti-aliasing or a reduced resolution, it is drawn to a texture first, which is then passed from effect to
    /// effect.
    /// </summary>
    static void DrawWithEffects(Camera camera, DrawList list, GlDevice device, RenderTexture? target, float resolution)
    {
        effects.Clear();
        foreach (var c in onCamera)
            if (c is ImageEffect { ActiveAndEnabled: true, IsNeutral: false } effect) effects.Add(effect);
        var samples = target != null || camera.Orthographic ? 0
            : RenderSettings.AntiAliasing >= 0 ? RenderSettings.AntiAliasing : device.Software ? 0 : GameWindow.Dpi < DenseDpi ? 4 : 2;
        if (effects.Count == 0 && samples <= 1 && resolution == 1f)
        {
            Draws += device.Draw(camera, list, target);
            return;
        }
        if (screen == null || screen.Width != GameWindow.Width || screen.Height != GameWindow.Height) screen = RenderTexture.Screen(GameWindow.Width, GameWindow.Height);
        var end = target != null ? target : screen;
        var picture = RenderTexture.Rent(Part(end.Width, resolution), Part(end.Height, resolution), 24, Math.Max(1, samples));
        if (camera.Clear is ClearMode.Depth or ClearMode.Nothing && target == null) device.CopyScreen(picture);
        var writing = resolution < 1f && effects.Count == 0 ? FirstWriting(list) : list.Count;
        Draws += device.Draw(camera, list, picture, writing);
        if (effects.Count == 0)
        {
            Draw.Copy(picture, end);
            picture.Return();
            if (writing < list.Count) Draws += device.DrawLast(camera, list, writing);
        }
        for (var i = 0; i < effects.Count; i++)
        {
            var next = i == effects.Count - 1 ? end : RenderTexture.Rent(picture.Width, picture.Height);
            try
            {
                effects[i].OnImage(picture, next);
            }
            catch (Exception e)
            {
                Log.Exception(e, effects[i], nameof(ImageEffect.OnImage));
                Draw.Copy(picture, next);
            }
            picture.Return();
            picture = next;
        }
    }

    static int Part(int pixels, float share) => Math.Max(1, (int)MathF.Round(pixels * share));

    static int FirstWriting(DrawList list)
    {
        var first = list.Count;
        while (first > 0 && list[first - 1].Material.Queue >= WritingQueue) first--;
        return first;
    }
}
