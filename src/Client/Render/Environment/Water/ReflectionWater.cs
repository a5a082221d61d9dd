/*
 * Renders a mirrored copy of the main camera's view into a texture for the water material and
 * moves its waves. OnBeforeCull does the reflection just before the main camera culls: MirrorFor
 * supplies the texture and a second camera, Reflect sets up that camera and renders it, and the
 * texture then goes into the shared material. The fog and face settings are global, so they are
 * saved before and restored after. OnFrame works apart from this and only updates the wave
 * vectors, while ETA_Water writes the light direction once at the start.
 */
using Engine;

/// <summary>Water that reflects the shore and the sky. The main camera's view is rendered a second time, mirrored at the surface.</summary>
public class ReflectionWater : Component, EngineEffect
{
    /// <summary>
    /// Reflect removes this layer's bit from the culling mask, so objects on the layer are not
    /// drawn into the reflection.
    /// </summary>
    const int WaterLayer = 4;
    const float SlowWaves = 0.4f, SlowerWaves = 0.45f;
    const double Seconds = 20.0;

    static readonly int propertyMainTex = Shader.PropertyId("_MainTex"), propertyWaterWaveSpeed = Shader.PropertyId("WaveSpeed"),
        propertyWaterWaveScale = Shader.PropertyId("_WaveScale"),
        propertyWaterWaveOffset = Shader.PropertyId("_WaveOffset"), propertyWaterWaveScale4 = Shader.PropertyId("_WaveScale4");

    /// <summary>Whether a reflection is being rendered. Water inside a reflection has no reflection of its own.</summary>
    static bool s_InsideWater;

    public int m_TextureSize = 512;
    public float m_ClipPlaneOffset = 0.07f;
    public int m_ReflectLayers = -1;
    public Vector3 offset, upDir = Vector3.Up;
    public bool m_ReflectFog;
    /// <summary>
    /// Maps each source camera to the mirror camera made for it. This component owns the mirrors
    /// and destroys them in OnDisabled.
    /// </summary>
    readonly Dictionary<Camera, Camera> m_ReflectionCameras = [];
    RenderTexture? m_ReflectionTexture;
    int m_OldReflectionTextureSize;
    QualityLevel currentQualityLevel = QualityLevel.High;
    Renderer? objRenderer;

    public override void OnWake()
    {
        objRenderer = Get<Renderer>();
        // The event belongs to the Camera class and not to one camera, so the handler stays
        // attached while this component is disabled. OnBeforeCull therefore checks
        // ActiveAndEnabled itself, and OnDestroyed must detach it.
        Camera.BeforeCull += OnBeforeCull;
    }

    public override void OnStart() => EngineEffectsInterface.RegisiterEngineEffect(this);

    public override void OnDestroyed()
    {
        EngineEffectsInterface.UnRegisiterEngineEffect(this);
        Camera.BeforeCull -= OnBeforeCull;
    }

    public void SetQualityLevel(QualityLevel level)
    {
        currentQualityLevel = level;
        // Without a game manager, or with running scene 0, the layers no longer depend on the
        // level and the texture is larger.
        var isGame = GameManager.gameManager != null && GameManager.gameManager.RunningScene != 0;
        string[] layers = !isGame ? ["Terrain", "DramaActor"] : level switch
        {
            QualityLevel.High => ["Terrain", "CityCha", "BackLayer", "Default"],
            QualityLevel.Medium => ["Terrain", "CityCha", "BackLayer"],
            QualityLevel.Low => ["Terrain", "BackLayer"],
            _ => ["Terrain"],
        };
        m_ReflectLayers = Layers.Mask(layers);
        m_TextureSize = isGame ? level switch { QualityLevel.High => 1024, QualityLevel.Medium => 512, _ => 256 } : level == QualityLevel.VeryLow ? 512 : 1024;
    }

    void OnBeforeCull(Camera camera)
    {
        if (camera.Object.Tag != "MainCamera" || !ActiveAndEnabled || s_InsideWater || !objRenderer.Lives(out var surface)
            || !surface.Enabled || !surface.Visible || surface.SharedMaterial == null)
            return;
        s_InsideWater = true;
        // Reflect overwrites both settings. The finally block puts them back even if rendering
        // throws, as the main view would otherwise be drawn with swapped faces and the water's fog
        // setting.
        var (fog, swapped) = (RenderSettings.Fog, RenderSettings.SwapFaces);
        try
        {
            Reflect(camera, MirrorFor(camera));
            surface.SharedMaterial.Set(propertyMainTex, m_ReflectionTexture);
        }
        catch (Exception e)
        {
            // The rest of the scene must still be drawn, so disable the reflection.
            Log.Exception(e);
            Enabled = false;
        }
        finally
        {
            (RenderSettings.Fog, RenderSettings.SwapFaces, s_InsideWater) = (fog, swapped, false);
        }
    }

    Camera MirrorFor(Camera camera)
    {
        // A change of quality only alters m_TextureSize. The texture is replaced here at the next
        // reflection, for example when a game goes from High to Medium and the size drops from
        // 1024 to 512.
        if (m_ReflectionTexture == null || m_OldReflectionTextureSize != m_TextureSize)
        {
            if (m_ReflectionTexture != null) DestroyNow(m_ReflectionTexture);
            m_ReflectionTexture = new RenderTexture(m_TextureSize, m_TextureSize, 24) { Name = $"__WaterReflection{Id}" };
            m_OldReflectionTextureSize = m_TextureSize;
        }
        if (m_ReflectionCameras.TryGetValue(camera, out var mirror) && mirror != null) return mirror;
        mirror = new SceneObject($"Water Refl Camera id{Id} for {camera.Id}").Add<Camera>();
        // A disabled camera is not drawn by the engine on its own, so it renders only when Reflect
        // calls Render.
        mirror.Enabled = false;
        return m_ReflectionCameras[camera] = mirror;
    }

    void Reflect(Camera source, Camera mirror)
    {
        (mirror.Clear, mirror.Background, mirror.Far, mirror.Near) = (source.Clear, source.Background, source.Far, source.Near);
        (mirror.Orthographic, mirror.FieldOfView, mirror.Aspect, mirror.OrthographicSize) = (source.Orthographic, source.FieldOfView, source.ActualAspect, source.OrthographicSize);
        Vector3 point = Transform.Position + offset, up = upDir;
        // The mirror plane lies m_ClipPlaneOffset above the surface along upDir. With the surface
        // at y = 10 and an offset of 0.07, d is -10.07 and a point at y = 12 lands at 24.14 / 2 *
        // 2 - 4 - 12 = 8.14. The formula in Mirrored expects upDir to have length 1.
        mirror.View = source.View * Mirrored(up, -Vector3.Dot(up, point) - m_ClipPlaneOffset);
        // PlaneSeen needs the finished mirror view, because Cut works in the space of that camera.
        // The plane is raised by the same offset as the mirror plane.
        mirror.Projection = Cut(source.Projection, PlaneSeen(mirror.View, point + up * m_ClipPlaneOffset, up));
        (mirror.CullingMask, mirror.Target) = (m_ReflectLayers & ~(1 << WaterLayer), m_ReflectionTexture);
        mirror.Transform.Position = Mirrored(up, -Vector3.Dot(up, point) - m_ClipPlaneOffset).Point(source.Transform.Position);
        var turn = source.Transform.Euler;
        mirror.Transform.Euler = new Vector3(-turn.x, turn.y, turn.z);
        (RenderSettings.SwapFaces, RenderSettings.Fog) = (true, m_ReflectFog);
        // Mirroring reverses the winding of triangles, so SwapFaces has to be on before this call
        // or the wrong sides would be culled.
        mirror.Render();
        mirror.Transform.Position = source.Transform.Position;
    }

    /// <summary>Returns a matrix that mirrors the world at a plane.</summary>
    internal static Matrix4 Mirrored(Vector3 n, float d) => new()
    {
        m00 = 1f - 2f * n.x * n.x, m01 = -2f * n.x * n.y, m02 = -2f * n.x * n.z, m03 = -2f * n.x * d,
        m10 = -2f * n.y * n.x, m11 = 1f - 2f * n.y * n.y, m12 = -2f * n.y * n.z, m13 = -2f * n.y * d,
        m20 = -2f * n.z * n.x, m21 = -2f * n.z * n.y, m22 = 1f - 2f * n.z * n.z, m23 = -2f * n.z * d,
        m33 = 1f,
    };

    /// <summary>
    /// Converts a point and normal in the world to a plane in camera space. The first three parts
    /// are the normal, and w is chosen so that the sum is 0 for points on the plane.
    /// </summary>
    static Vector4 PlaneSeen(in Matrix4 view, Vector3 point, Vector3 normal)
    {
        var n = view.Direction(normal).Normalised;
        return new Vector4(n.x, n.y, n.z, -Vector3.Dot(view.Point(point), n));
    }

    /// <summary>Moves the near plane to the surface of the water so that nothing below it is drawn.</summary>
    static Matrix4 Cut(Matrix4 projection, Vector4 plane)
    {
        // q is the camera-space position of the far corner of the view that lies on the side the
        // plane faces. The new third row is c minus the fourth row, so a point on the plane, where
        // c gives 0, gets a depth of -w, the near limit. At q, c gives 2 and w is 1, so the depth
        // is 2 - 1 = 1, the far limit.
        var q = projection.Inverse * new Vector4(MathF.Sign(plane.x), MathF.Sign(plane.y), 1f, 1f);
        var dot = plane.x * q.x + plane.y * q.y + plane.z * q.z + plane.w * q.w;
        // The scale below divides by dot, so the projection stays as it is when dot is 0.
        if (dot == 0f) return projection;
        var c = plane * (2f / dot);
        (projection.m20, projection.m21, projection.m22, projection.m23) = (c.x - projection.m30, c.y - projection.m31, c.z - projection.m32, c.w - projection.m33);
        return projection;
    }

    /// <summary>
    /// Frees the texture and the mirror cameras. MirrorFor creates them again at the first
    /// reflection after the component is enabled.
    /// </summary>
    public override void OnDisabled()
    {
        if (m_ReflectionTexture != null) DestroyNow(m_ReflectionTexture);
        m_ReflectionTexture = null;
        foreach (var mirror in m_ReflectionCameras.Values)
            if (mirror != null) DestroyNow(mirror.Object);
        m_ReflectionCameras.Clear();
    }

    public override void OnFrame()
    {
        if (!objRenderer.Lives(out var surface) || !surface.SharedMaterial.Lives(out var water)) return;
        var speed = water.GetVector(propertyWaterWaveSpeed);
        var scale = water.GetFloat(propertyWaterWaveScale);
        var scale4 = new Vector4(scale, scale, scale * SlowWaves, scale * SlowerWaves);
        var time = Clock.SinceSceneLoad / Seconds;
        water.Set(propertyWaterWaveOffset, new Vector4(Wave(speed.x, scale4.x), Wave(speed.y, scale4.y), Wave(speed.z, scale4.z), Wave(speed.w, scale4.w)));
        water.Set(propertyWaterWaveScale4, scale4);

        // Wraps the offset to between -0.5 and 0.5 in double precision, so it keeps its fine steps
        // however long the scene runs. After 40 seconds time is 2, and a speed of 9 with a scale
        // of 0.1 gives 1.8, which wraps to -0.2.
        float Wave(float way, float size) => (float)Math.IEEERemainder(time * way * size, 1.0);
    }
}

/// <summary>Does nothing. Existing scenes use it to request a depth texture, which the water does not need here.</summary>
public class GenWaterDepthMode : Component;

/// <summary>Passes the direction of the light to the water.</summary>
public class ETA_Water : Component
{
    public ETA_DirectionalLight? m_light;

    /// <summary>
    /// Negates the light's forward direction, so the vector points towards the light. Without a
    /// light it is zero.
    /// </summary>
    public override void OnStart()
    {
        if (Get<Renderer>().Lives(out var surface) && surface.SharedMaterial.Lives(out var water))
            water.Set("_LightDir", m_light != null ? (Vector4)(-m_light.Transform.Forward) : Vector4.Zero);
    }
}
