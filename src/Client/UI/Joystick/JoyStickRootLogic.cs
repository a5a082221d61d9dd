/*
 * Lets other code reach the joystick panel through Instance, while HudSlide does the actual
 * sliding.
 */
using Engine;

/// <summary>Slides the joystick panel out of view and back.</summary>
public class JoyStickRootLogic : Component
{
    public SceneObject m_FirstChild = null!;

    public static JoyStickRootLogic? Instance { get; private set; }

    public override void OnWake() => Instance = this;

    public override void OnStart()
    {
        m_FirstChild.SetShown(true);
    }

    public void Hide() => HudSlide.Hide(m_FirstChild);

    public void Show()
    {
        HudSlide.Show(m_FirstChild);
        // Clears the direction and the tracked finger, so that the panel doesn't return with old
        // input.
        if (UIJoyStick.Instance.Lives(out var stick)) stick.ResetJoyStick();
    }
}
