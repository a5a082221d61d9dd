/*
 * Turns held keys into skill use and remembers when the keyboard was last used. UpdateKeyBoard
 * maps each held key to a binding, then to a skill bar slot, and passes the slot to the newcomer
 * bar or to the skill methods. In the test scene, UseTestKey replaces this path with fixed keys
 * and indexes into the character's own skill list.
 */
using Engine;

public partial class PlayerControl
{
    /// <summary>
    /// Both arrays are read with the same index, so they must keep the same length and order.
    /// Earlier keys win if several are held, and -1 stands for a dodge.
    /// </summary>
    static readonly int[] testKeys = ['j', 'k', 'l', 'u', 'i', 'o', 'p', 'n', 'm', ',', '.', ';', '/', Keys.LeftShift, Keys.Space];
    static readonly int[] testSkills = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, -1, 12];

    float lastKeyBoardTime;

    /// <summary>Gets the time of the last key press.</summary>
    public float LastKeyBoardTime
    {
        // Reading can change the value: after ClearState has set it to 0, the first read starts
        // the clock, so the keyboard counts as just used.
        get
        {
            if (lastKeyBoardTime <= 0f) lastKeyBoardTime = Clock.Now;
            return lastKeyBoardTime;
        }
    }

    /// <summary>Records a key press. Also called for keys that are used in conversations.</summary>
    internal void RememberKeyBoard() => lastKeyBoardTime = Clock.Now;

    public bool IsPlayerUseKeyBoard(float notUseTime) => Clock.Now - LastKeyBoardTime < notUseTime;

    /// <summary>Uses the skills whose keys are held. Called by the skill bar every frame.</summary>
    public void UpdateKeyBoard(float delta)
    {
        if (!bIsInUse || clientCha == null) return;
        if (isInTestScnen)
        {
            UseTestKey();
            return;
        }
        if (GCGame.Utils.DetectSkillMoveKey() is not { Count: > 0 } held) return;
        lastKeyBoardTime = Clock.Now;
        for (var i = 0; i < held.Count; i++)
        {
            // Movement keys and unbound keys have no slot and are skipped, but they have already
            // renewed the time above. The side step is not aimed at a target.
            if (SlotOf((KeyBoardManager.keyIndexEnum)KeyBoardManager.Instance().GetkeyIndex(held[i])) is not { } slot) continue;
            // Holding a key keeps using the skill, but the notice about missing mana is only shown once.
            if (NewBieSkillBarLogic.Instance.Lives(out var night)) night.PressKey(slot);
            else if (InputState.KeyPressed(held[i])) PressSkillButton(slot, slot != SideStep);
            else OnSkillButton(slot, slot != SideStep, false, Vector3.Zero);
        }
    }

    /// <summary>
    /// The configurable keys map to slots 0 to 7, for example SKILL_CONFIG_3 (8) minus
    /// SKILL_CONFIG_1 (6) gives slot 2.
    /// </summary>
    static int? SlotOf(KeyBoardManager.keyIndexEnum key) => key switch
    {
        KeyBoardManager.keyIndexEnum.SKILL_NORMAL_ATTACK => NormalAttack,
        KeyBoardManager.keyIndexEnum.SKILL_SIDEWAY => SideStep,
        KeyBoardManager.keyIndexEnum.SKILL_QIBAO_BISHA => SkillBarLogic.Instance().Lives(out var bar) && bar.IsShowQibao() ? LightSkill : Ultimate,
        >= KeyBoardManager.keyIndexEnum.SKILL_CONFIG_1 and <= KeyBoardManager.keyIndexEnum.SKILL_CONFIG_8 => key - KeyBoardManager.keyIndexEnum.SKILL_CONFIG_1,
        _ => null,
    };

    public void OnKeyBoardUseSkill(int skillIndex, bool scanTarget, bool isReuseSkill)
    {
        // Outside the test scene, index 0 is the normal attack in slot 8, 1 to 8 become slots 0 to
        // 7, and higher ones stay as they are.
        if (isInTestScnen) OnTestSkillButton(skillIndex, scanTarget, isReuseSkill, Vector3.Zero);
        else OnSkillButton(skillIndex switch { 0 => NormalAttack, <= 8 => skillIndex - 1, _ => skillIndex }, scanTarget, isReuseSkill, Vector3.Zero);
    }

    void UseTestKey()
    {
        var pressed = Array.FindIndex(testKeys, InputState.KeyHeld);
        if (pressed < 0) return;
        lastKeyBoardTime = Clock.Now;
        if (testSkills[pressed] < 0) OnDodgeSkillButton(Vector3.Zero);
        else OnKeyBoardUseSkill(testSkills[pressed], true, false);
    }

    static void ReadTestKeys(ref float h, ref float v)
    {
        // The later checks win, so right beats left and up beats down. Without a held key, the
        // caller's values remain.
        if (InputState.KeyHeld('a') || InputState.KeyHeld(Keys.Left)) h = -1f;
        if (InputState.KeyHeld('d') || InputState.KeyHeld(Keys.Right)) h = 1f;
        if (InputState.KeyHeld('s') || InputState.KeyHeld(Keys.Down)) v = -1f;
        if (InputState.KeyHeld('w') || InputState.KeyHeld(Keys.Up)) v = 1f;
    }
}
