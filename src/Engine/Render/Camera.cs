namespace Engine;

public enum ClearMode { Skybox = 1, Colour = 2, Depth = 3, Nothing = 4 }

/// <summary>A camera. It renders the layers of its mask. Cameras are drawn in the order of their <see cref="Depth"/>.</summary>
public sealed partial class Camera : Component
{
    static readonly List<Camera> all = [];
    Matrix4? view, projection;

    public static IReadOnlyList<Camera> All => all;
    /// <summary>Gets the enabled camera tagged "MainCamera". While a scene wakes, this can be a camera that has not been enabled yet.</summary>
    public static Camera? Main => MainInUse ?? Waking();

    /// <summary>Like <see cref="Main"/>, but without searching for a camera that is still waking. Used by code that runs every frame.</summary>
    internal static Camera? MainInUse => all.Find(static c => c.Object.Tag == "MainCamera");
    public static event Action<Camera>? BeforeCull;

    public int CullingMask { get; set; } = -1;
    public ClearMode Clear { get; set; } = ClearMode.Skybox;
    public Colour Background { get; set; } = new(0.19f, 0.3f, 0.47f, 0f);
    public float Depth { get; set; }
    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1000f;
    public float FieldOfView { get; set; } = 60f;
    /// <summary>The width divided by the height. 0 uses that of the target.</summary>
    public float Aspect { get; set; }
    public bool Orthographic { get; set; }
    public float OrthographicSize { get; set; } = 5f;
    public Rect Viewport { get; set; } = new(0f, 0f, 1f, 1f);
    public RenderTexture? Target { get; set; }
    /// <summary>The maximum distance for each layer, or 0 for <see cref="Far"/>.</summary>
    public float[] LayerDistances { get; set; } = new float[32];

    public int PixelWidth => (int)((Target != null ? Target.Width : GameWindow.Width) * Viewport.width);
    public int PixelHeight => (int)((Target != null ? Target.Height : GameWindow.Height) * Viewport.height);
    public float ActualAspect => Aspect > 0f ? Aspect : PixelHeight > 0 ? (float)PixelWidth / PixelHeight : 1f;

    /// <summary>
    /// The matrix from world to camera space, in which the camera looks along -z. A value that is set stays until <see cref="ResetMatrices"/> is
    /// called.
    /// </summary>
    [NotCopied]
    public Matrix4 View
    {
        get => view ?? Matrix4.Pose(default, Quaternion.Identity, new Vector3(1f, 1f, -1f)) * Matrix4.Pose(Transform.Position, Transform.Rotation, Vector3.One).Inverse;
        set => view = value;
    }

    [NotCopied]
    public Matrix4 Projection
    {
        get => projection ?? (Orthographic
            ? Matrix4.Orthographic(-OrthographicSize * ActualAspect, OrthographicSize * ActualAspect, -OrthographicSize, OrthographicSize, Near, Far)
            : Matrix4.Perspective(FieldOfView, ActualAspect, Near, Far));
        set => projection = value;
    }

    public void ResetMatrices() => view = projection = null;

    /// <summary>
    /// Converts a point to pixels from the bottom left. The z component is the distance along the view direction, which is negative behind the
    /// camera.
    /// </summary>
    public Vector3 WorldToScreen(Vector3 p)
    {
        var v = WorldToViewport(p);
        return new Vector3(v.x * PixelWidth, v.y * PixelHeight, v.z);
    }

    public Vector3 WorldToViewport(Vector3 p)
    {
        var eye = View.Point(p);
        var clip = Projection * new Vector4(eye.x, eye.y, eye.z, 1f);
        var w = clip.w == 0f ? 1e-6f : clip.w;
        return new Vector3(clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, -eye.z);
    }

    public Vector3 ScreenToViewport(Vector3 p) => new(p.x / PixelWidth, p.y / PixelHeight, p.z);
    public Vector3 ScreenToWorld(Vector3 p) => ViewportToWorld(ScreenToViewport(p));

    public Vector3 ViewportToWorld(Vector3 p)
    {
        float x = p.x * 2f - 1f, y = p.y * 2f - 1f;
        var proj = Projection;
        var eye = Orthographic
            ? new Vector3((x - proj.m03) / proj.m00, (y - proj.m13) / proj.m11, -p.z)
            : new Vector3((x + proj.m02) * p.z / proj.m00, (y + proj.m12) * p.z / proj.m11, -p.z);
        return View.Inverse.Point(eye);
    }

    public Ray ScreenRay(Vector2 p)
    {
        Vector3 near = ScreenToWorld(new Vector3(p.x, p.y, Near)), far = ScreenToWorld(new Vector3(p.x, p.y, Near + 10f));
        return new Ray(near, far - near);
    }

    /// <summary>Renders immediately into <see cref="Target"/>, even if the camera is disabled.</summary>
    public void Render() => Rendering.DrawCamera(this);

    /// <summary>
    /// Makes the camera render all objects with the given shader, which uses the values of their own materials. Null restores their own shaders.
    /// </summary>
    /// <param name="tag">If this is not empty, only objects whose shader has this tag are rendered.</param>
    public void SetReplacement(Shader? shader, string tag = "") => (Replacement, ReplacementTag) = (shader, tag);

    internal Shader? Replacement { get; private set; }
    internal string ReplacementTag { get; private set; } = "";

    /// <summary>Gets the renderers that this camera drew last, in drawing order.</summary>
    public IEnumerable<Renderer> Drawn
    {
        get
        {
            for (var i = 0; i < List.Count; i++)
                if (List[i].Renderer is { } renderer) yield return renderer;
        }
    }

    internal DrawList List { get; } = new();

    static Camera? Waking()
    {
        var camera = SceneObject.FindTagged("MainCamera") is { } found ? found.Get<Camera>() : null;
        return camera != null && camera.Enabled ? camera : null;
    }

    internal void Announce() => BeforeCull?.Invoke(this);

    public override void OnEnabled() => all.Add(this);

    public override void OnDisabled()
    {
        all.Remove(this);
        List.Clear();
    }

    /// <summary>Clears the list, because it would keep everything alive that the camera has drawn.</summary>
    private protected override void Released() => List.Clear();
}
