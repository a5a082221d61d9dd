/*
 * Holds one shared list of atlases and finds them by name. OnLoadAtlasFinish copies the loaded
 * object under the game manager, OnWake publishes the component as m_Instance, and GetCommonAtlas
 * searches its list, returning null until then.
 */
using Engine;
using WidgetKit;

/// <summary>The atlases shared by all windows.</summary>
public class UIAtlasManager : Component
{
    public Atlas?[]? AtlasList;
    static UIAtlasManager? m_Instance;

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        // A newer instance may have taken over in OnWake, and destroying the older one must not
        // clear it.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public static void OnLoadAtlasFinish(EngineObject? resItem, object? param1)
    {
        if (resItem == null)
        {
            DebugLogger.LogError("load atlas fatal error");
            return;
        }
        // A repeated load must not create a second set.
        if (m_Instance != null) return;
        var set = SceneObject.Copy(resItem, GameManager.gameManager.Transform);
        if (set != null) set.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.Zero);
    }

    /// <summary>Returns the first atlas with exactly this name.</summary>
    public static Atlas? GetCommonAtlas(string atlasName)
    {
        if (m_Instance == null || m_Instance.AtlasList is not { } atlases) return null;
        foreach (var atlas in atlases)
            if (atlas != null && atlas.Name == atlasName) return atlas;
        return null;
    }
}
