using Engine;
using WidgetKit;

/// <summary>Keyboard control for a skill bar. Keys press its buttons, and while the player uses the keyboard, each button shows its key.</summary>
public sealed class SkillBarKeys : Component
{
    /// <summary>The time in seconds without a key press after which the keys are hidden.</summary>
    internal const float Forgotten = 20f;

    /// <summary>Keys for two actions that are not in the game's list of keys.</summary>
    const int GuardKey = 'f', TurnKey = Keys.Tab;

    readonly List<Cap> caps = [];
    /// <summary>Null in the tutorial, which has a skill bar of its own with the same slots.</summary>
    SkillBarLogic? bar;

    public override void OnStart()
    {
        bar = Get<SkillBarLogic>();
        for (var slot = 0; slot < SkillBarLogic.SlotCount; slot++) AddCap(bar != null ? bar.MySkillBarInfo[slot].buttonInfo : TutorialSlots?[slot].buttonInfo, slot);
        if (bar != null) AddCap(bar.m_TurnButton, SkillBarLogic.SlotCount);
    }

    static NewBieSkillBarInfo[]? TutorialSlots => NewBieSkillBarLogic.Instance.Lives(out var night) ? night.MySkillBarInfo : null;

    void AddCap(SceneObject? button, int place)
    {
        if (button != null) caps.Add(new Cap(button, place));
    }

    public override void OnFrame()
    {
        if (!PlayerControl.Instance.Lives(out var hand)) return;
        hand.UpdateKeyBoard(Clock.Delta);
        var listens = UIManager.HeroHearsKeys(Object);
        if (listens && InputState.KeyPressed(GuardKey)) hand.PressSkillButton(SkillBarLogic.Guard, false);
        if (listens && bar != null && InputState.KeyPressed(TurnKey)) bar.SwitchOverBtnHandler();
        var shows = hand.IsPlayerUseKeyBoard(Forgotten);
        foreach (var cap in caps) cap.Update(KeyOf(cap.Place), listens, shows && HasSkill(cap.Place));
    }

    bool HasSkill(int place) => place == SkillBarLogic.SlotCount || (bar != null ? bar.MySkillBarInfo[place].SkillIndex : TutorialSlots?[place].SkillIndex) >= 0;

    static int KeyOf(int place) => place switch
    {
        SkillBarLogic.SlotCount => TurnKey,
        SkillBarLogic.Guard => GuardKey,
        SkillBarLogic.Attack => Bound(KeyBoardManager.keyIndexEnum.SKILL_NORMAL_ATTACK),
        SkillBarLogic.SideStep => Bound(KeyBoardManager.keyIndexEnum.SKILL_SIDEWAY),
        SkillBarLogic.Finisher or SkillBarLogic.Treasure => Bound(KeyBoardManager.keyIndexEnum.SKILL_QIBAO_BISHA),
        _ => Bound(KeyBoardManager.keyIndexEnum.SKILL_CONFIG_1 + place),
    };

    static int Bound(KeyBoardManager.keyIndexEnum key) => KeyBoardManager.Instance().KeyDatas[(int)key];

    /// <summary>The key shown on a button.</summary>
    sealed class Cap(SceneObject button, int place)
    {
        const int Margin = 12;

        readonly Button? look = button.Get<Button>();
        readonly Sprite plate = button.Transform.Find("Key")!.Object.Get<Sprite>()!;
        int key = Keys.None;
        bool held;

        public int Place => place;

        public void Update(int bound, bool listens, bool shows)
        {
            if (key != bound) Name(key = bound);
            var visible = shows && key > 0;
            if (plate.Object.Active != visible) plate.Object.Active = visible;
            var isHeld = listens && InputState.KeyHeld(key);
            if (held == isHeld) return;
            held = isHeld;
            if (look is { ActiveAndEnabled: true }) look.SetState(held ? ButtonState.Pressed : ButtonState.Normal, held);
        }

        void Name(int code)
        {
            var letter = plate.GetInTree<Label>(inactive: true)!;
            letter.Text = code switch { Keys.Space => "Space", Keys.Tab => "Tab", > ' ' and < Keys.Delete => char.ToUpperInvariant((char)code).ToString(), _ => "" };
            plate.Width = Math.Max(plate.Height, (int)letter.PrintedSize.x + Margin);
        }
    }
}
