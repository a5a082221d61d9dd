using Engine;
using GCGame.Table;

/// <summary>The background image of full-screen windows. It moves to the layer of the window that uses it.</summary>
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

    /// <summary>Shows the background on a layer if the window with this ID has one, according to the UI settings table. An ID of 0 hides it.</summary>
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
