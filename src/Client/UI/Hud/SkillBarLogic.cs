using Engine;
using WidgetKit;

// Stand-in: plain buttons. Missing are the wheel with four further skills, the treasure button, highlights by buffs, and steps of the guide.

/// <summary>The fighting hand: a button for each slot of the skill book, whose press asks the player's character for the skill there.</summary>
public class SkillBarLogic : Component
{
    const int FramesPerLook = 3, AttackSlot = 8, FinisherSlot = 10, SideStepSlot = 11, GuardSlot = 12;

    /// <summary>What a finisher takes, and what the ring shows without any.</summary>
    const int FinisherRage = 2000;
    const float EmptyRing = 0.367f;

    /// <summary>Seconds without a key after which the letters go.</summary>
    const float KeysForgotten = 20f;

    /// <summary>The keyboard's own list has none for guarding.</summary>
    const int GuardKey = 'f';

    static SkillBarLogic? m_Instance;

    readonly Dictionary<int, Slot> slots = [];
    int frames;
    bool attackHeld;

    /// <summary>Parents of the buttons, which are called "AttackButton", "Skill1Button" and so on.</summary>
    public SceneObject m_FirstChild = null!;
    public Sprite m_nuqiSp = null!;
    public SceneObject m_Effect = null!;

    public static SkillBarLogic? Instance() => m_Instance.Lives(out var bar) ? bar : null;

    public override void OnWake()
    {
        m_Instance = this;
        for (var i = 0; i < m_FirstChild.Transform.ChildCount; i++)
        {
            var button = m_FirstChild.Transform.Child(i).Object;
            if (SlotOf(button) is { } slot) slots[slot] = new Slot(button);
        }
    }

    public override void OnStart()
    {
        if (ClientCI.GetClientCI() is { } player) ChangeRage(player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Dander), player.GetAtb(GlobalDefine.CharAtb.ChgAtb_MaxDander));
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    static int? SlotOf(SceneObject button) => button.Name switch
    {
        "AttackButton" => AttackSlot,
        "BiSha1Button" => FinisherSlot,
        "SideWayButton" => SideStepSlot,
        "DefineButton" => GuardSlot,
        ['S', 'k', 'i', 'l', 'l', >= '1' and <= '8' and var number, 'B', 'u', 't', 't', 'o', 'n'] => number - '1',
        _ => null,
    };

    public override void OnFrame()
    {
        if (attackHeld) Press(AttackSlot);
        if (PlayerControl.Instance.Lives(out var hand)) hand.UpdateKeyBoard(Clock.Delta);
        if (InputState.KeyPressed(GuardKey) && GCGame.Utils.DetectSkillMoveKey() != null && InputField.Focused == null) Press(GuardSlot);
        if (frames++ % FramesPerLook != 0 || !ObjManager.Instance.PlayerCha.Lives(out var cha) || ClientCI.GetClientCI() is not { } player) return;
        var showKeys = hand != null && hand.IsPlayerUseKeyBoard(KeysForgotten);
        foreach (var (index, slot) in slots) slot.Draw(index, cha, player.SkillManager, showKeys);
        m_Effect.Active = cha.ragePoint >= FinisherRage && player.SkillManager.IsSkillIndexConfig(FinisherSlot);
    }

    public void UseSkill(SceneObject button)
    {
        if (SlotOf(button) is { } slot) Press(slot);
    }

    /// <summary>The attack begins with the touch, and goes on while it lasts.</summary>
    public void OnPressBegin()
    {
        attackHeld = true;
        Press(AttackSlot);
    }

    public void OnPressEnd() => attackHeld = false;
    public void ReleaseTouch() => attackHeld = false;

    static void Press(int slot)
    {
        if (PlayerControl.Instance.Lives(out var control)) control.PressSkillButton(slot, slot is not (SideStepSlot or GuardSlot));
    }

    public void OpenSkillBook() => UIManager.ShowUI(UIInfo.SkillLearnUIRoot);

    public void ChangeRage(int rage, int most) => m_nuqiSp.FillAmount = most <= 0 ? EmptyRing : (float)rage / most * (1f - EmptyRing) + EmptyRing;

    /// <summary>The buttons follow the skill book by themselves.</summary>
    public void ResetSkillUpdate() => frames = 0;

    public void ShowQiBaoButton(bool show) { }
    public bool IsShowQibao() => false;
    public void RefreshEffectQuanlity(bool hide) { }
    public void ResetQiBaoButton() { }

    /// <summary>What a button shows of its skill.</summary>
    sealed class Slot(SceneObject button)
    {
        const string NoSkill = "skill_common_empty_0";

        readonly Sprite icon = Part<Sprite>(button, "Icon"), cooling = Part<Sprite>(button, "Cool");
        readonly SceneObject tooDear = Part<Sprite>(button, "Grey").Object;
        readonly Label key = Part<Label>(button, "Key");
        int shown = int.MinValue;

        static T Part<T>(SceneObject button, string name) where T : Component => button.Transform.Find(name)!.Object.Get<T>()!;

        public void Draw(int index, ClientCha cha, SkillLogicManager book, bool showKey)
        {
            var id = book.OwnSkillInfo[index];
            var skill = GameManager.gameManager.MethodManager.GetModelPlayerSkillByID(id);
            if (shown != id) Change(id, index, skill?.skillIconID ?? NoSkill);
            key.Object.Active = showKey && skill != null;
            int level = book.GetSkillLevel(id), talent = book.GetSkillTalent(id);
            var group = skill?.GetModelMethodGroup(talent);
            var whole = group?.GetMethodGroupCoolDown(level) ?? 0f;
            cooling.FillAmount = whole > 0f ? book.GetCoolDown(group!.coolDownIndex) / whole : 0f;
            tooDear.Active = skill != null && (cha.manaPoint < skill.getSkillManaCost(level, talent) || cha.ragePoint < skill.getSkillRageCost(level, talent));
        }

        void Change(int id, int index, string picture)
        {
            shown = id;
            icon.SpriteName = picture;
            // Places for skills to come may be empty; a guard or a side-step that nobody has needs no place.
            button.Active = id >= 0 || index is < AttackSlot or AttackSlot or FinisherSlot;
            key.Text = NameOf(index == GuardSlot ? GuardKey : KeyBoardManager.Instance().KeyDatas[(int)KeyOf(index)]);
        }

        static KeyBoardManager.keyIndexEnum KeyOf(int index) => index switch
        {
            AttackSlot => KeyBoardManager.keyIndexEnum.SKILL_NORMAL_ATTACK,
            SideStepSlot => KeyBoardManager.keyIndexEnum.SKILL_SIDEWAY,
            FinisherSlot => KeyBoardManager.keyIndexEnum.SKILL_QIBAO_BISHA,
            _ => KeyBoardManager.keyIndexEnum.SKILL_CONFIG_1 + index,
        };

        static string NameOf(int key) => key == Keys.Space ? "Space" : key > ' ' ? char.ToUpperInvariant((char)key).ToString() : "";
    }
}
