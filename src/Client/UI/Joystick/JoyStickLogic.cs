using Engine;
using WidgetKit;

/// <summary>
/// The joystick in the corner, which reads touches directly. The offset of the stick from the centre of the ring steers the main player. If the
/// finger leaves the ring, the ring follows it.
/// </summary>
public class JoyStickLogic : Component, INewBieGuide
{
    public enum NewPlayerGuideEnum { Invald = 0, JoyStickMove = 1, SlideWay = 2 }

    const int NoFinger = -1;
    const float RestingAlpha = 0.5f;

    static bool mbPress;

    public Widget m_JoyStickSprite = null!;
    public Widget m_BackGround1 = null!;
    public Widget m_BackGround2 = null!;

    /// <summary>The resting position of the stick.</summary>
    public Vector3 m_nJoyStickOrigin;
    /// <summary>How far the stick can move from the centre of the ring, in pixels.</summary>
    public float m_MaxRadius = 50f;
    /// <summary>How fast the ring follows a finger outside it.</summary>
    public float lerpSpeed = 5f;
    public int NewPlayerGuide_Step;
    int m_FingerID = NoFinger;
    readonly RayHit[] hitTouch = new RayHit[5];

    public static JoyStickLogic? Instance { get; private set; }
    public static bool OnPressing => mbPress;
    public int FingerID => m_FingerID;

    Transform Stick => m_JoyStickSprite.Transform;
    Transform Ring => m_BackGround1.Transform;
    static Camera? WindowCamera => UIManager.Instance.Lives(out var windows) && windows.UICamera.Lives(out var kit) ? kit.Camera : null;

    /// <summary>Returns the stick's offset in pixels. The player moves unless it is zero. It is also zero while the stick returns to the centre.</summary>
    public Vector2 getPosition() => m_FingerID != NoFinger && m_JoyStickSprite != null ? Stick.LocalPosition : default;

    public override void OnWake()
    {
        Instance = this;
        this.UnRegisterNewBieGuide(NewBieGuideManager.JoyStick);
        this.RegisterNewBieGuide(NewBieGuideManager.JoyStick);
    }

    public override void OnStart()
    {
        m_nJoyStickOrigin = new Vector3(Stick.LocalPosition.x, Stick.LocalPosition.y, m_nJoyStickOrigin.z);
        JoyStickEndMove();
    }

    public override void OnDestroyed()
    {
        this.UnRegisterNewBieGuide(NewBieGuideManager.JoyStick);
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public override void OnFrame()
    {
        var player = ObjManager.Instance.PlayerCha;
        if (player == null || player.isDie) return;
        var touches = InputState.Touches;
        if (touches.Count == 0)
        {
            if (m_FingerID != NoFinger) Release();
            return;
        }
        if (m_FingerID == NoFinger) LookForFinger(touches);
        if (m_FingerID == NoFinger) return;
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Finger != m_FingerID) continue;
            if (touches[i].Phase == TouchPhase.Moved) JoyStickInMoving(touches[i].Position);
            else if (touches[i].Phase == TouchPhase.Ended) Release();
        }
    }

    void Release()
    {
        mbPress = false;
        JoyStickEndMove();
    }

    /// <summary>Starts tracking a finger that touches the stick, even if it slid there. If there are several, the last one is used.</summary>
    void LookForFinger(IReadOnlyList<TouchPoint> touches)
    {
        var camera = WindowCamera;
        if (camera == null) return;
        for (var i = 0; i < touches.Count && CheckCanDealTouch(); i++)
        {
            if (touches[i].FromWheel) continue;
            var hits = Physics.RayInto(camera.ScreenRay(touches[i].Position), hitTouch, camera.Far - camera.Near, Layers.Mask("UIBase"));
            for (var hit = 0; hit < hits; hit++)
            {
                if (hitTouch[hit].Object != Object) continue;
                m_FingerID = touches[i].Finger;
                mbPress = true;
                JoyStickStartMove();
            }
        }
    }

    /// <summary>Whether the stick reacts to touches. It ignores them while a window is open, the main screen is hidden or another control has focus.</summary>
    bool CheckCanDealTouch()
    {
        if (!UIManager.Instance.Lives(out var windows) || windows.IsHideLayer(UIPathData.UIType.TYPE_BASE) || UIManager.IsSubUIShow()) return false;
        var selected = KitCamera.Selected;
        return selected == null || selected == Object || UIEventDefaultHandler.Instance.Lives(out var clicks) && selected == clicks.Object;
    }

    void JoyStickStartMove()
    {
        m_JoyStickSprite.Alpha = 1f;
        if (Stick.Get<TweenPosition>().Lives(out var back))
        {
            back.SetStartToCurrentValue();
            back.Enabled = false;
        }
        if (NewPlayerGuide_Step == (int)NewPlayerGuideEnum.JoyStickMove) FinishGuide();
        StopAllTasks();
    }

    void FinishGuide()
    {
        NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.JoyStick, NewPlayerGuide_Step);
        NewPlayerGuide_Step = 0;
    }

    void JoyStickInMoving(Vector2 touch)
    {
        var camera = WindowCamera;
        if (camera == null) return;
        Vector3 centre = camera.WorldToScreen(Ring.Position), offset = new Vector3(touch.x, touch.y, centre.z) - centre;
        if (offset.Length <= m_MaxRadius)
        {
            Stick.LocalPosition = offset;
            return;
        }
        var goal = camera.ScreenToWorld(new Vector3(touch.x, touch.y, centre.z) - offset.Normalised * m_MaxRadius);
        Ring.Position += (goal - Ring.Position) * Maths.Clamp01(Clock.Delta * lerpSpeed);
        centre = camera.WorldToScreen(Ring.Position);
        Stick.LocalPosition = (new Vector3(touch.x, touch.y, centre.z) - centre).Normalised * m_MaxRadius;
    }

    /// <summary>Ends a drag. The stick returns to the centre and the ring to its corner.</summary>
    public void JoyStickEndMove()
    {
        Rest();
        if (Stick.Get<TweenPosition>().Lives(out var back))
        {
            back.SetStartToCurrentValue();
            back.Play(true);
        }
        Stick.LocalPosition = m_nJoyStickOrigin;
        Ring.LocalPosition = Vector3.Zero;
        m_FingerID = NoFinger;
    }

    /// <summary>Stops tracking the finger, but leaves the ring where it is.</summary>
    public void ReleaseJoyStick()
    {
        if (m_FingerID == NoFinger) return;
        m_FingerID = NoFinger;
        Rest();
        Stick.LocalPosition = m_nJoyStickOrigin;
    }

    void Rest()
    {
        m_JoyStickSprite.Alpha = m_BackGround1.Alpha = m_BackGround2.Alpha = RestingAlpha;
        Ring.LocalScale = Vector3.One;
    }

    public void ClearPressState() => mbPress = false;
    public void OnPress(bool down) => mbPress = down;

    public SceneObject? GetGuideObj(int nIndex)
    {
        if (!Enum.IsDefined((NewPlayerGuideEnum)nIndex)) return null;
        NewPlayerGuide_Step = nIndex;
        return nIndex == (int)NewPlayerGuideEnum.SlideWay ? m_BackGround1.Object : nIndex == (int)NewPlayerGuideEnum.JoyStickMove ? m_JoyStickSprite.Object : null;
    }

    public void SkipPlayerGuide(object? guide) { }
}
