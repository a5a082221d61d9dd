/*
 * Combines the press and drag events of the buttons in this object's tree into one gesture.
 * OnPress stores the start point, OnDrag picks the direction and places the hidden group a quarter
 * turn away, and OnFrame turns both groups until the hidden one reaches angle zero. The click
 * handlers are independent of this and pass a skill index to the player's control.
 */
using Engine;
using WidgetKit;

/// <summary>A simpler skill bar. A drag across it rotates it by a quarter turn, which swaps two groups of buttons.</summary>
public class UISkillBoard : Component
{
    const float Far = 20f, Quarter = 90f, SwapsPerSecond = 3.5f, Done = 2f;

    public Transform? SkillRoation;
    public Transform Skills1 = null!, Skills2 = null!;
    public float rotTime = Done;
    public bool fRotating, fColockRot = true;
    public float skill1Angle, skill2Angle;
    /// <summary>Whether the first group is shown.</summary>
    public bool currentShow1 = true;
    public Vector3 touchBeginPos;
    public bool fPressing;

    public override void OnStart()
    {
        // Inactive buttons are included, so a group that is hidden at the start also reacts to
        // drags.
        ListPool.Instance.Get(out List<UIButtonEx> buttons, 20);
        Object.GetAllInTree(inactive: true, buttons);
        foreach (var button in buttons) (button.OnPressDelegateFun, button.OnDragDelegateFun) = (OnPress, OnDrag);
        ListPool.Instance.Remove(buttons);
    }

    static Vector3 Touched => new(KitCamera.LastPosition.x, KitCamera.LastPosition.y, 0f);

    public void OnPress(bool pressed)
    {
        fPressing = pressed;
        if (pressed) touchBeginPos = Touched;
    }

    public void OnDrag(Vector2 delta)
    {
        // A swap must finish before another can start. Its end moves the start point to the
        // finger, so a continued drag needs another 20 units.
        if (!fPressing || fRotating || (Touched - touchBeginPos).Length <= Far) return;
        var pivot = new Vector3(GameWindow.Width, 0f, 0f);
        Vector3 from = touchBeginPos - pivot, to = Touched - pivot;
        // The sign of the cross product gives the direction around the corner. From (-100, 0) to
        // (-100, 50) it is -5000, so fColockRot is true.
        fColockRot = from.x * to.y - from.y * to.x <= 0f;
        (currentShow1 ? Skills2 : Skills1).LocalEuler = new Vector3(0f, 0f, fColockRot ? Quarter : -Quarter);
        (skill1Angle, skill2Angle) = (Skills1.LocalEuler.z, Skills2.LocalEuler.z);
        (rotTime, fRotating) = (0f, true);
    }

    public override void OnFrame()
    {
        if (!fRotating) return;
        rotTime += Clock.Delta * SwapsPerSecond;
        // The cap prevents a long frame from overshooting: a group that starts at 90 ends at 90 -
        // 90 = 0.
        var turned = (fColockRot ? -Quarter : Quarter) * MathF.Min(rotTime, 1f);
        Skills1.LocalEuler = new Vector3(0f, 0f, skill1Angle + turned);
        Skills2.LocalEuler = new Vector3(0f, 0f, skill2Angle + turned);
        if (rotTime < 1f) return;
        (fRotating, rotTime, currentShow1, touchBeginPos) = (false, Done, !currentShow1, Touched);
    }

    public void OnNormalAttackClick() => Use(0);
    public void OnSkill1Click() => Use(1);
    public void OnSkill2Click() => Use(2);
    public void OnSkill3Click() => Use(3);
    public void OnSkill4Click() => Use(4);

    static void Use(int index)
    {
        if (SceneObject.FindTagged("Player").Lives(out var player) && player.Get<PlayerControl>().Lives(out var control)) control.OnSkillButton(index, true, false, Vector3.Zero);
    }
}
