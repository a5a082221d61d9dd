/*
 * Keeps the minimap in step with the running scene and the player, checking both in every frame. A
 * change of scene drops the old texture, reads the new size and name, and requests a texture that
 * arrives later in OnTextureLoaded. Movement shifts the visible part of the texture, and the arrow
 * leaves the centre only where that part is held at the border. The field picture names the bundle
 * on which a reference is held, so each increase of the count is paired with a decrease in
 * ReleaseTexture.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The minimap, which shows the area around the player. Its texture is named after the scene's file.</summary>
public class MiniMapLogic : Component
{
    /// <summary>The width of the area that the minimap shows.</summary>
    const float Metres = 80f;
    const string PicturePrefix = "minimap_";

    static MiniMapLogic? m_Instance;

    int shownScene;
    float sceneSize = 1f;
    string? picture;
    Vector3 shownAt;

    public SceneObject? m_FirstChild;
    public TextureWidget? m_Map;

    /// <summary>The player's arrow.</summary>
    public Transform? m_Self;
    public Label? m_SceneName;

    public static MiniMapLogic? Instance() => m_Instance.Lives(out var map) ? map : null;

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        ReleaseTexture();
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public void Hide() => HudSlide.Hide(m_FirstChild);
    public void Show() => HudSlide.Show(m_FirstChild);

    public override void OnFrame()
    {
        if (shownScene != GameManager.gameManager.RunningScene) ShowScene(GameManager.gameManager.RunningScene);
        if (m_Map == null || m_Self == null || !ObjManager.Instance.PlayerCha.Lives(out var player)) return;
        // The turn around the vertical axis becomes a turn in the plane of the map with the
        // opposite sign, so 90 gives -90. This comes before the distance test, so the arrow also
        // turns while the player stands still.
        var heading = new Vector3(0f, 0f, -player.Transform.LocalEuler.y);
        if (m_Self.LocalEuler != heading) m_Self.LocalEuler = heading;
        // The limit is squared: 0.01 means a distance of 0.1. It is measured from the last drawn
        // position, so slow steps add up until the map moves.
        if ((player.Transform.Position - shownAt).LengthSquared < 0.01f) return;
        shownAt = player.Transform.Position;
        Follow(m_Map, m_Self);
    }

    /// <summary>Moves the map with the player. At the edge of the scene, the map stops and the arrow leaves the centre.</summary>
    void Follow(TextureWidget map, Transform self)
    {
        // The cap at 1 keeps the upper bound 1 - share from going below 0, where Math.Clamp would
        // throw. A scene 320 wide gives 0.25, and one 50 wide gives 1, the whole texture.
        var share = MathF.Min(1f, Metres / sceneSize);
        float x = shownAt.x / sceneSize, y = shownAt.z / sceneSize;
        // In a scene 320 wide, a player at 16 has x = 0.05. The left edge would be -0.075 and is
        // held at 0, so the arrow sits 0.05 / 0.25 - 0.5 = -0.3 map widths from the centre.
        float left = Math.Clamp(x - share / 2f, 0f, 1f - share), low = Math.Clamp(y - share / 2f, 0f, 1f - share);
        map.UvRect = new Rect(left, low, share, share);
        var offset = new Vector2((x - left) / share - 0.5f, (y - low) / share - 0.5f) * map.Width;
        // In a corner the offset could reach about 0.71 widths, so the arrow is pulled back onto a
        // circle of 0.45.
        var rim = map.Width * 0.45f;
        if (offset.Length > rim) offset = offset.Normalised * rim;
        self.LocalPosition = new Vector3(offset.x, offset.y, 0f);
    }

    void ShowScene(int id)
    {
        // Set before the table lookup, so a scene without an entry is not looked up again in every
        // frame.
        shownScene = id;
        // No player stands this far away, so the next distance test passes and the map is redrawn
        // for the new scene size.
        shownAt = new Vector3(float.MaxValue, 0f, 0f);
        ReleaseTexture();
        if (TableManager.GetSceneInfoByID(id, 0) is not { } scene) return;
        sceneSize = Math.Max(1, scene.SceneMapLogicWidth);
        m_SceneName.SetText(scene.DESC ?? "");
        TextureManager.LoadTexture(PicturePrefix + scene.FileName, true, OnTextureLoaded);
    }

    void OnTextureLoaded(string name, EngineObject? loaded, object? a, object? b, object? c)
    {
        // The answer may come after another change of scene. Comparing the names drops such a late
        // texture before a reference is taken on it.
        if (this == null || m_Map == null || loaded is not Texture texture || TableManager.GetSceneInfoByID(shownScene, 0) is not { } scene
            || PicturePrefix + scene.FileName != name)
            return;
        ReleaseTexture();
        picture = name;
        TextureManager.IncreaseBundleRef(name);
        m_Map.Texture = texture;
    }

    void ReleaseTexture()
    {
        // The widget lets go of the texture before the reference is given back. Clearing picture
        // afterwards means that a second call releases nothing.
        if (m_Map != null) m_Map.Texture = null;
        if (picture is { } name) TextureManager.DecreaseBundleRef(name);
        picture = null;
    }
}
