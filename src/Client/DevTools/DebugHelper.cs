/*
 * Creates a helper object from a prefab unless one exists, and scales its control size to the
 * window when it starts. The static switches are shared by all scenes and are reset through
 * GameStatics.
 */
using Engine;

/// <summary>Adjusts the size of the developer controls to the screen. It is created with each scene and destroyed with it.</summary>
public class DebugHelper : Component
{
    const string Template = "Prefab/Logic/DebugHelper";

    public static SceneObject? helperInstance;
    public static bool m_bShowEffect = true, m_bShowDamageBoard = true, m_bEnableTestAccount;

    public bool bShowDebugHelper;
    float _widthValue = 200f, _heightValue = 80f;

    /// <summary>
    /// These values repeat the field initialisers above, so change both together.
    /// </summary>
    static DebugHelper() => GameStatics.EndWithGame(static () => (helperInstance, m_bShowEffect, m_bShowDamageBoard, m_bEnableTestAccount) = (null, true, true, false));

    public Vector2 ControlSize => new(_widthValue, _heightValue);

    public override void OnStart()
    {
        // The default sizes apply to a window of 2000 by 1000; a width of 1000 gives 100. Running
        // this twice would scale the already scaled value again.
        _widthValue = _widthValue * GameWindow.Width / 2000f;
        _heightValue = _heightValue * GameWindow.Height / 1000f;
    }

    public static void CreateDebugHelper()
    {
        if (helperInstance == null) helperInstance = ResourceManager.InstantiateResource(Template, nameof(DebugHelper));
        if (helperInstance == null) DebugLogger.Log("create debughelper fail");
    }
}
