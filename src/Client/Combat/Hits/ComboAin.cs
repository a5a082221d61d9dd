/*
 * Registers itself in a static field while it exists, so that hit code can reach it through
 * Instance and pass on a new count.
 */
using Engine;
using GCGame.Table;

/// <summary>Shows the main player's combo count and damage bonus.</summary>
public class ComboAin : Component
{
    static ComboAin? m_Instance;
    public static ComboAin? Instance => m_Instance != null ? m_Instance : null;

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        // Leaves the field alone if another instance has registered since.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public void SetComboNum(int num)
    {
        if (UIManager.Instance.Lives(out var windows) && windows.IsHideLayer(UIPathData.UIType.TYPE_BASE)) return;
        // A fraction of 0.25 becomes 25; a count without a row shows 0.
        var percent = (int)((TableManager.GetCombohitByID(num, 0)?.DamageIncreaseCent ?? 0f) * 100f);
        GPUBillboardBuffer.DisplayComboDamage(num, percent, Colour.White);
    }
}
