namespace Engine;

/// <summary>Draws each frame, camera by camera. If there is no graphics device, it still determines what each camera would draw.</summary>
public static partial class Rendering
{
    internal const string ErrorShader = "Engine/Error";

    static readonly List<Camera> inOrder = [];
    static readonly List<Component> onCamera = [];
    static float lens = 1f;

    /// <summary>A triangle that covers the whole screen. The sky shader calculates its positions.</summary>
    internal static readonly Mesh WholeScreen = new() { Name = "whole screen", Vertices = new Vector3[3], Triangles = [0, 1, 2] };

    internal static GlDevice? Device { get; set; }

    /// <summary>Whether the processor renders the frames instead of a graphics card, which makes every pixel expensive.</summary>
    public static bool IsSoftware => Device is { Software: true };

    /// <summary>Gets the graphics device, or null while the game is minimised.</summary>
    static GlDevice? SeenDevice => App.Paused ? null : Device;

    /// <summary>Gets the position of the camera that is being drawn.</summary>
    internal static Vector3 Eye { get; private set; }

    /// <summary>The number of draw calls in the last frame.</summary>
    public static int Draws { get; internal set; }

    /// <summary>Uses the OpenGL context that is current on this thread.</summary>
    /// <param name="find">The function that returns the address of an OpenGL function.</param>
    public static void Attach(Func<string, nint> find) => Device = new GlDevice(find);

    public static void Detach()
    {
        Device?.Dispose();
        Device = null;
    }

    /// <summary>Registers rendering with the frame loop.</summary>
    public static void Join()
    {
        FrameLoop.Unhook(FramePhase.Animation, Animate);
        FrameLoop.Unhook(FramePhase.Draw, DrawFrame);
        FrameLoop.Hook(FramePhase.Animation, Animate);
        FrameLoop.Hook(FramePhase.Draw, DrawFrame);
    }

    /// <summary>Clears the state at the end of a run.</summary>
    internal static void Forget()
    {
        Particles.Forget();
        DebugLines.Clear();
        DrawBatch.Forget();
        ForgetCovered();
        RenderTexture.ForgetPool();
        RenderSettings.Reset();
        inOrder.Clear();
        onCamera.Clear();
        lens = 1f;
    }

    static void Animate()
    {
        ClipPlayer.RunAll();
        Particles.RunAll();
        TrailRenderer.RunAll();
    }

    static void DrawFrame()
    {
        RenderTexture.DropIdle();
        Device?.BeginFrame();
        Draws = 0;
        inOrder.Clear();
        for (var i = 0; i < Camera.All.Count; i++) inOrder.Add(Camera.All[i]);
        // The sort is stable so that cameras of equal depth are drawn in the order in which they were enabled.
        for (var i = 1; i < inOrder.Count; i++)
            for (var j = i; j > 0 && inOrder[j].Depth < inOrder[j - 1].Depth; j--) (inOrder[j], inOrder[j - 1]) = (inOrder[j - 1], inOrder[j]);
        if (Camera.MainInUse is { IsNone: false } main) DebugLines.Update(main.Transform.Position);
        foreach (var camera in inOrder)
        {
            if (!camera.ActiveAndEnabled || camera.Object.IsDoomed) continue;
            try { DrawCamera(camera); }
            catch (Exception e) { Log.Exception(e, camera, nameof(Camera.Render)); }
        }
        if (coveredIn != Clock.Frame) ForgetCovered();
        fullResolution = false;
        Renderer.NotifyVisibility(frameEnds: true);
        Gui.Pass();
        if (SeenDevice is not { } device) return;
        if (Film.Overlay is { } film) Draws += device.DrawFlat(film);
        if (Gui.Picture is { } pages) Draws += device.DrawFlat(pages);
    }

    internal static void DrawCamera(Camera camera)
    {
        camera.Announce();
        var list = camera.List;
        list.Clear();
        Cull(camera, list);
        list.Sort();
        Renderer.NotifyVisibility(frameEnds: false);
        onCamera.Clear();
        camera.Object.GetAll(onCamera);
        Notify(static c => c.OnBeforeRender(), nameof(Component.OnBeforeRender));
        if (SeenDevice is { } device && !Film.Covers) Show(camera, list, device);
        Notify(static c => c.OnAfterRender(), nameof(Component.OnAfterRender));
    }

    static void Notify(Action<Component> callback, string method)
    {
        for (var i = 0; i < onCamera.Count; i++)
            if ((onCamera[i].Callbacks & CallbackSet.Render) != 0 && onCamera[i].ActiveAndEnabled) Lifecycle.Guard(onCamera[i], callback, method);
    }

    /// <summary>Returns the level of detail for a model of the given radius and distance.</summary>
    internal static int LevelFor(float radius, float distance)
    {
        var share = lens * radius / MathF.Max(distance, 0.01f) * RenderSettings.LodBias;
        var level = share > 0.22f ? 0 : share > 0.08f ? 1 : 2;
        return Math.Max(level, RenderSettings.MaximumDetail);
    }

    static void Cull(Camera camera, DrawList list)
    {
        // The fraction of half the screen's height that an object of radius 1 covers at distance 1. Orthographic cameras always use the highest level
        // of detail.
        lens = camera.Orthographic ? float.MaxValue : camera.Projection.m11;
        var frustum = new Frustum(camera.Projection * camera.View);
        var eye = Eye = camera.Transform.Position;
        var forward = camera.Transform.Forward;
        var mask = camera.CullingMask;
        if (mask == 0) return;
        if (camera.Clear == ClearMode.Skybox && RenderSettings.Sky is { IsNone: false } sky)
            list.Add(new DrawItem { Material = sky, Mesh = WholeScreen }, sky.Queue, 0, 0f);
        LodGroup.Choose(eye, lens);
        var renderers = Renderer.All;
        for (var i = 0; i < renderers.Count; i++)
        {
            var renderer = renderers[i];
            if (renderer.HiddenByLod) continue;
            var o = renderer.Object;
            if ((mask & 1 << o.Layer) == 0 || o.IsDoomed) continue;
            var bounds = renderer.Bounds;
            if (!frustum.Sees(bounds)) continue;
            var distance = Vector3.Dot(bounds.Centre - eye, forward);
            var limit = camera.LayerDistances[o.Layer];
            if (limit > 0f && distance - bounds.Extents.Length > limit) continue;
            renderer.Seen();
            renderer.Collect(list, distance);
        }
        var batches = DrawBatch.All;
        for (var i = 0; i < batches.Count; i++)
        {
            var batch = batches[i];
            if (!batch.Visible || batch.IndexCount == 0 || (mask & 1 << batch.Layer) == 0 || batch.Material is not { IsNone: false } material) continue;
            var distance = Vector3.Dot(batch.Place.Translation - eye, forward);
            list.Add(new DrawItem { Material = material, Batch = batch }, batch.Queue, batch.SortingOrder, distance);
        }
    }
}

/// <summary>The six planes that bound a camera's view.</summary>
readonly struct Frustum
{
    readonly Vector4 a, b, c, d, e, f;

    public Frustum(in Matrix4 m)
    {
        Vector4 x = new(m.m00, m.m01, m.m02, m.m03), y = new(m.m10, m.m11, m.m12, m.m13), z = new(m.m20, m.m21, m.m22, m.m23), w = new(m.m30, m.m31, m.m32, m.m33);
        (a, b, c, d, e, f) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    public bool Sees(in Bounds box) => Before(a, box) && Before(b, box) && Before(c, box) && Before(d, box) && Before(e, box) && Before(f, box);

    static bool Before(in Vector4 p, in Bounds box) =>
        p.x * box.Centre.x + p.y * box.Centre.y + p.z * box.Centre.z + p.w
        + MathF.Abs(p.x) * box.Extents.x + MathF.Abs(p.y) * box.Extents.y + MathF.Abs(p.z) * box.Extents.z >= 0f;
}
