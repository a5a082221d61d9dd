/*
 * Makes the living bonus window available through a static Instance, which is set on waking and
 * cleared on destruction.
 */
using Engine;
using LuaFramework;

/// <summary>The window for activity bonuses, which is controlled by a script.</summary>
public class UIActivityBonusManager : UIModule
{
    static UIActivityBonusManager? m_Instance;

    static UIActivityBonusManager() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static UIActivityBonusManager? Instance => m_Instance.Lives(out var window) ? window : null;

    public override void OnWake()
    {
        m_Instance = this;
        base.OnWake();
    }

    public override void OnDestroyed()
    {
        // If a newer window has already replaced this one, its reference must survive the
        // destruction of the older window.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
        base.OnDestroyed();
    }
}
