/*
 * Offers two joystick entry points that both yield null, so callers have to check before using
 * either.
 */
using Engine;

// Stand-in: there is no joystick.
public class UIJoyStick : Component
{
    public static UIJoyStick? Instance => null;
    public void ResetJoyStick() { }
}

public class JoyStickLogic : Component
{
    /// <summary>
    /// A method here, whereas UIJoyStick.Instance is a property.
    /// </summary>
    public static JoyStickLogic? Instance() => null;
    public void ReleaseJoyStick() { }
    public void HideWayMarker() { }
    public void JoyStickEndMove() { }
    public void ClearPressState() { }
}
