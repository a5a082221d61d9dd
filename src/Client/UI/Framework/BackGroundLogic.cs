using Engine;
using GCGame.Table;

/// <summary>The picture behind full-screen windows; it moves to the layer of the window that it serves.</summary>
public class BackGroundLogic : Component
{
    public SceneObject? background;
    static BackGroundLogic? m_instance;

    public static BackGroundLogic? Instance => m_instance;

    public override void OnWake()
    {
        m_instance = this;
        background.SetShown(false);
    }

    /// <summary>Serves the window with that row in the UI-setting table; without one the picture goes.</summary>
    public void SetBackground(int uiType, string? path, int uiKey)
    {
        Object.Active = true;
        DebugLogger.Log($"background, path =  {uiKey}\n");
        if (background == null) return;
        if (uiKey == 0 || string.IsNullOrEmpty(path))
        {
            background.Active = false;
            return;
        }
        background.Active = TableManager.GetUIDataSettingByID(uiKey, 0) is { IsBackGroundShow: 1 };
        background.Transform.LocalScale = Vector3.One;
        Object.Layer = uiType;
        background.SetLayer(uiType, true);
    }
}
