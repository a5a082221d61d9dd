namespace Engine;

/// <summary>
/// Selects what is drawn to the sun's shadow maps. A large map contains stationary objects and is only updated when the camera has moved far enough
/// or something has changed. A small map around the camera contains characters and moving objects and is updated every frame.
/// </summary>
sealed class SunShadow
{
    const float ActorRadius = 17f, ActorAhead = 13f, Depth = 120f;
    /// <summary>The minimum time in seconds between updates of the large map that are caused by changed objects.</summary>
    const float RefreshPause = 0.4f;

    Vector3 sceneCentre, sun;
    float sceneRadius, refreshedAt = float.MinValue;
    int castersKnown = -1;

    public Matrix4 SceneView { get; private set; } = Matrix4.Identity;
    public Matrix4 ActorView { get; private set; } = Matrix4.Identity;
    public DrawList SceneList { get; } = new();
    public DrawList ActorList { get; } = new();

    /// <summary>Updates both views and their lists. Returns whether the large map must be drawn again.</summary>
    /// <param name="actors">Whether the small map is used.</param>
    public bool Update(Camera camera, Light light, bool actors)
    {
        var eye = camera.Transform.Position;
        var forward = camera.Transform.Forward;
        var flat = new Vector3(forward.x, 0f, forward.z).Normalised;
        var radius = MathF.Max(10f, RenderSettings.ShadowDistance * 0.75f);
        var towards = -light.Transform.Forward;
        var focus = eye + flat * (radius * 0.55f);
        var moved = (focus - sceneCentre).Length > radius * 0.25f || (towards - sun).Length > 0.01f || radius != sceneRadius;
        var changed = castersKnown != Renderer.SceneryRevision && Clock.UnscaledNow - refreshedAt > RefreshPause;
        if (moved || changed)
        {
            (sceneCentre, sun, sceneRadius, castersKnown, refreshedAt) = (focus, towards, radius, Renderer.SceneryRevision, Clock.UnscaledNow);
            SceneView = Around(focus, radius, towards, 1024f);
            Gather(SceneView, SceneList, moving: false);
        }
        if (!actors) return moved || changed;
        ActorView = Around(eye + forward * ActorAhead, ActorRadius, towards, 1024f);
        Gather(ActorView, ActorList, moving: true);
        return moved || changed;
    }

    /// <summary>Returns the view from the light to a sphere. Its position is rounded to whole texels, which prevents shadow edges from flickering.</summary>
    static Matrix4 Around(Vector3 centre, float radius, Vector3 towards, float texels)
    {
        var turn = Quaternion.Look(-towards, MathF.Abs(towards.y) > 0.99f ? Vector3.Forward : Vector3.Up);
        var at = turn.Inverse * centre;
        var step = radius * 2f / texels;
        at.x = MathF.Round(at.x / step) * step;
        at.y = MathF.Round(at.y / step) * step;
        var eye = turn * at + towards * Depth;
        var view = Matrix4.Pose(default, Quaternion.Identity, new Vector3(1f, 1f, -1f)) * Matrix4.Pose(eye, turn, Vector3.One).Inverse;
        return Matrix4.Orthographic(-radius, radius, -radius, radius, 0f, Depth * 2f) * view;
    }

    static void Gather(in Matrix4 view, DrawList list, bool moving)
    {
        list.Clear();
        var frustum = new Frustum(view);
        var renderers = Renderer.All;
        for (var i = 0; i < renderers.Count; i++)
        {
            var r = renderers[i];
            if (!r.CastsShadow || r.Moves != moving || (Layers.Shadowless & 1 << r.Object.Layer) != 0 || r.Object.IsDoomed || !frustum.Sees(r.Bounds)) continue;
            r.CollectShadow(list);
        }
        list.Sort();
    }
}
