using Engine;
using static GlobalDefine;

/// <summary>The wheel with the skill buttons. Half of them are visible, and half a turn shows the others.</summary>
public class Turntable : Component
{
    const int Buttons = 8, FirstLevel = 30, TurnSound = 108;
    const float Step = 45f, MaxAspect = 1.7778f;

    /// <summary>The turning speed in degrees per second.</summary>
    public float speed = 1f;
    public float radius = 180f;
    /// <summary>The number of positions that the wheel moves per turn.</summary>
    public int changeGears = 1;
    /// <summary>The buttons, in the order of the slots in the skill book.</summary>
    public List<SceneObject> skillbarlist = [];
    /// <summary>The parts that are shown together with the first and the second half of the buttons.</summary>
    public SceneObject? m_FristUI, m_SecoendUI;
    /// <summary>How far the first and last visible buttons are placed beyond the ends of a quarter circle.</summary>
    public int deflectionDistance = 27;
    /// <summary>Whether the radius is smaller on narrow screens. <see cref="left"/> and <see cref="center"/> are then moved to match.</summary>
    public bool isAutoRadius;
    public Transform? left, center;
    /// <summary>The minimum distance of a drag, both horizontally and vertically.</summary>
    public float offsetToFlip = 10f;

    sbyte m_TurnDirection;
    int m_Gears;
    bool m_bTurning;
    float m_TurnEuler;

    /// <summary>The index of the button in the first position.</summary>
    public int Gears { get => m_Gears; set => m_Gears = value; }
    public bool Turning { get => m_bTurning; set => m_bTurning = value; }

    int Half => skillbarlist.Count / 2;
    static bool IsLocal => GameManager.gameManager.ClientNetType == ClientNetConnectType.Client_Local;

    public override void OnStart()
    {
        if (!IsLocal) m_Gears = 0;
        ResetSkillBarPos();
        UpdateSkillBarShow();
    }

    void ResetSkillBarPos()
    {
        if (skillbarlist.Count != Buttons) return;
        if (isAutoRadius) FitRadius(MathF.Min(MaxAspect, (float)GameWindow.Width / GameWindow.Height));
        var beyond = MathF.Asin(deflectionDistance / radius);
        float first = MathF.PI + beyond, last = MathF.PI / 2f - beyond;
        for (var i = 0; i < Buttons / 2; i++)
        {
            var (y, x) = MathF.SinCos(first - i * (first - last) / 3f);
            var place = new Vector3(radius * x, radius * y, 0f);
            skillbarlist[i].Transform.LocalPosition = place;
            skillbarlist[i + Buttons / 2].Transform.LocalPosition = -place;
        }
    }

    void FitRadius(float aspect)
    {
        const float narrow = 114f;
        radius = aspect <= 1.5f ? narrow : (aspect * 86f / 0.2778f - 464.36285f) * 0.25f + narrow;
        var wider = radius - narrow;
        if (left != null) left.LocalPosition -= new Vector3(wider, 0f, 0f);
        if (center != null) center.LocalPosition += new Vector3(-wider, wider, 0f);
    }

    public void UpdateSkillBarShow()
    {
        var isFirst = m_Gears < Half;
        for (var i = 0; i < skillbarlist.Count; i++) skillbarlist[i].Active = i < Half == isFirst;
        m_FristUI.SetShown(isFirst);
        m_SecoendUI.SetShown(!isFirst);
    }

    public void UpdateSkillBarShow_Drag()
    {
        foreach (var button in skillbarlist) button.Active = true;
    }

    /// <summary>Returns the current position of a button, counted from the first position.</summary>
    public int GetNewListIndex(int oldIndex)
    {
        var index = skillbarlist.Count + oldIndex - m_Gears;
        return index >= skillbarlist.Count ? index - skillbarlist.Count : index;
    }

    public void Press(bool pressed) { }

    /// <summary>Whether the player has the required level and a skill on the other half. Always false when the game runs without a server.</summary>
    public bool CanTurn()
    {
        if (ClientCI.GetClientCI() is not { } player || player.GetAtb(CharAtb.ChgAtb_Level) < FirstLevel || IsLocal) return false;
        var others = m_Gears < 1 ? Buttons / 2 : 0;
        var own = player.SkillManager.OwnSkillInfo;
        for (var i = others; i < others + Buttons / 2; i++)
            if (own[i] > 0) return true;
        return false;
    }

    /// <param name="delta">The distance of the drag, which must go up and right or down and left.</param>
    /// <returns>Whether the wheel handled the drag. While it is turning, it handles every drag.</returns>
    public bool Drag(Vector2 delta)
    {
        if (!CanTurn()) return false;
        if (m_bTurning) return true;
        if (delta.x > offsetToFlip && delta.y > offsetToFlip) m_TurnDirection = 1;
        else if (delta.x < -offsetToFlip && delta.y < -offsetToFlip) m_TurnDirection = -1;
        else return false;
        UIManager.CloseUI(UIInfo.SkillPlayerGuide);
        MoveTurn();
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(TurnSound, 1f);
        return true;
    }

    public void MoveUp(SceneObject button) => Move(1);
    public void MoveDown(SceneObject button) => Move(-1);

    void Move(sbyte direction)
    {
        m_TurnDirection = direction;
        MoveTurn();
    }

    void MoveTurn()
    {
        if (m_TurnDirection == 0) return;
        m_Gears += m_TurnDirection * changeGears;
        if (m_Gears >= skillbarlist.Count) m_Gears -= skillbarlist.Count;
        else if (m_Gears < 0) m_Gears += skillbarlist.Count;
        UpdateSkillBarShow_Drag();
        m_bTurning = true;
        PlayerPreferenceData.SkillGears = m_Gears;
    }

    public override void OnFrame()
    {
        if (!m_bTurning) return;
        var step = speed * Clock.Delta * m_TurnDirection;
        m_TurnEuler -= step;
        if (MathF.Abs(m_TurnEuler) >= changeGears * Step)
        {
            EndTurn();
            return;
        }
        Transform.LocalRotation = Quaternion.FromEuler(0f, 0f, -step) * Transform.LocalRotation;
        foreach (var button in skillbarlist) button.Transform.LocalRotation = Quaternion.FromEuler(0f, 0f, step) * button.Transform.LocalRotation;
    }

    void EndTurn()
    {
        Transform.LocalRotation = Quaternion.FromEuler(0f, 0f, 360f - m_Gears * Step);
        foreach (var button in skillbarlist) button.Transform.LocalRotation = Quaternion.FromEuler(0f, 0f, m_Gears * Step);
        (m_TurnEuler, m_bTurning, m_TurnDirection) = (0f, false, 0);
        UpdateSkillBarShow();
    }
}
