/*
 * Turns button events into skill use. UseSkill maps a button's name to a slot, and UseIndexSkill
 * presses that slot through the player control and reports the tutorial step. Holding the attack
 * or the guard sets a flag, which Look reads on its next run.
 */
using Engine;

// Handles presses of the buttons.
public partial class SkillBarLogic
{
    bool normalAttackPressing, defButtonPressing;

    /// <summary>Uses the skill of a button. Buttons are identified by their names.</summary>
    public void UseSkill(SceneObject button)
    {
        if (m_Turntable.Turning) return;
        switch (button.Name)
        {
            // The fixed names must come before the numbered pattern, because "BiSha1Button" fits
            // that too and would be read as skill 1.
            case "AttackButton": UseIndexSkill(Attack, true, NewPlayerGuideEnum.NormalAttack); break;
            case "SkillLightButton": UseIndexSkill(Treasure, true, NewPlayerGuideEnum.QiBao); break;
            case "BiSha1Button": UseIndexSkill(Finisher, true, NewPlayerGuideEnum.SkillBiSha); break;
            case "SideWayButton": UseIndexSkill(SideStep, false, NewPlayerGuideEnum.SideWays); break;
            case "DefineButton": UseIndexSkill(Guard, false, NewPlayerGuideEnum.Fangyu); break;
            case var name when name.IndexOf("Button", StringComparison.Ordinal) is >= 6 and var end:
                // The number starts after five characters and ends before "Button", so
                // "Skill3Button" gives 3, which is slot 2.
                if (int.TryParse(name.AsSpan(5, end - 5), out var number)) UseIndexSkill(number - 1, true, NewPlayerGuideEnum.Skill1);
                else DebugLogger.LogError("parse int error ");
                break;
        }
    }

    void UseIndexSkill(int index, bool scanTarget, NewPlayerGuideEnum step)
    {
        if (!PlayerControl.Instance.Lives(out var hand) || !hand.PressSkillButton(index, scanTarget)) return;
        // A refused press has already returned, so it does not trigger the tutorial step.
        if (NewPlayerGuide_Step == (int)step) NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.SkillBarLogic, (int)step);
    }

    /// <summary>The attack starts when the button is pressed, and repeats while it is held.</summary>
    public void OnPressBegin()
    {
        normalAttackPressing = true;
        UseIndexSkill(Attack, true, NewPlayerGuideEnum.NormalAttack);
    }

    public void OnPressEnd() => normalAttackPressing = false;
    public void OnDefBegin() => defButtonPressing = true;
    public void OnDefEnd() => defButtonPressing = false;

    /// <summary>
    /// Clears both flags, because Look would go on attacking or guarding for as long as they are
    /// set.
    /// </summary>
    public void ReleaseTouch() => normalAttackPressing = defButtonPressing = false;

    public void SwitchOverBtnHandler() => m_Turntable.Drag(new Vector2(20f, 20f));
}
