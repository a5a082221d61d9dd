using Engine;
using WidgetKit;

/// <summary>The root of the forge window.</summary>
public class ForgeManager : Component
{
    static ForgeManager? m_Instance;

    public SceneObject? m_topBar;

    public static ForgeManager? Instance => m_Instance.Lives(out var window) ? window : null;

    public override void OnWake() => m_Instance = this;

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }
}

/// <summary>A row for an attribute in the forge.</summary>
public class ForgeItemAtbData : Component
{
    public Label? lb_AtbName, lb_AtbCurValue, lb_AtbBaseValueNext, lb_AtbAddValueNext;
    public Sprite? sp_Arrow, sp_Arrow1, sp_Up;
}

/// <summary>Keeps the bundle of a loaded part open until the part is destroyed.</summary>
public class UIItemBundleControl : Component
{
    UIPathData? m_Data;

    public void SetUIPathDataInfo(UIPathData? data)
    {
        if (data == null) return;
        m_Data = data;
        UIManager.ShowItemUI(data);
    }

    public override void OnDestroyed()
    {
        if (m_Data != null) UIManager.CloseItemUI(m_Data);
    }
}
