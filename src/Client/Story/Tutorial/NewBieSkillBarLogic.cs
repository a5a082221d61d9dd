using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>A button of the tutorial's skill bar, and its current state.</summary>
public struct NewBieSkillBarInfo()
{
    public SceneObject? buttonInfo;
    public Sprite? CDPicInfo, cannotUsePic;
    /// <summary>The skill's ID, or -1 if there is none.</summary>
    public int SkillIndex = -1;
    public bool IsPress;
    public int iSkillGroupID = -1;
    /// <summary>The ID of the effect that highlights the button, and the ID for stopping it. Both are 0 if there is no effect.</summary>
    public int effectID;
    public uint effectGlobalID;

    public void CleanUp() => this = new NewBieSkillBarInfo();
}

/// <summary>The tutorial's skill bar. Its skills come from the tables, and its buttons appear one after another.</summary>
public partial class NewBieSkillBarLogic : Component, INewBieGuide
{
    public enum NewPlayerGuideEnum
    {
        Invalid = -1, NormalAttack = 1, Skill1 = 2, Skill2 = 3, Skill3 = 4, Skill4 = 5, SkillS = 6, SkillBiSha = 7, SideWays = 8, QiBao = 9, Fangyu = 10
    }

    const int SlotCount = 13, WheelSlots = 8, OwnSkills = 4, Attack = 8, Treasure = 9, Finisher = 10, Guard = 12;
    internal const int SideStep = 11;

    static readonly int[] groups = [3, 5, 2, 4, 17, 18, -1, -1];
    static NewBieSkillBarLogic? m_Instance;

    public SceneObject? m_FirstChild;
    public Sprite? m_Skill1CDPic, m_Skill2CDPic, m_Skill3CDPic, m_Skill4CDPic, m_Skill5CDPic, m_Skill6CDPic, m_Skill7CDPic, m_Skill8CDPic,
        m_SideWayCDPic, m_DefendCDPic, m_SkillNormalAttackCDPic, m_SkillBiSha1CDPic;
    public Sprite? m_Skill1IconPic, m_Skill2IconPic, m_Skill3IconPic, m_Skill4IconPic, m_Skill5IconPic, m_Skill6IconPic, m_Skill7IconPic, m_Skill8IconPic;
    public SceneObject? m_Skill1Bt, m_Skill2Bt, m_Skill3Bt, m_Skill4Bt, m_Skill5Bt, m_Skill6Bt, m_Skill7Bt, m_Skill8Bt;
    public Sprite?[] m_SkillCannotUsePic = [];
    public Sprite? m_SideWayCannotUsePic;
    public SceneObject? m_FangyuBt, m_SkillAttackBt, m_SkillBiSha1, m_SideWays, m_SkillQiBaoBt;
    public Turntable? m_Turntable;
    public Sprite? m_nuqiSp;

    NewBieSkillBarInfo[] m_MySkillBarInfo = NewSlots();
    public bool m_bFirstUpdate, m_bSetSkillBarSuccess;
    public bool defButtonPressing, normalAttackPressing;

    static NewBieSkillBarLogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static NewBieSkillBarLogic? Instance => m_Instance.Lives(out var bar) ? bar : null;
    public NewBieSkillBarInfo[] MySkillBarInfo { get => m_MySkillBarInfo; set => m_MySkillBarInfo = value; }

    /// <summary>The step that the guide last requested.</summary>
    public int NewPlayerGuide_Step { get; set; } = (int)NewPlayerGuideEnum.Invalid;
    /// <summary>Whether a button is shown when its skill is set.</summary>
    public bool IsNeedSetSkillButtonsActive { get; set; } = true;
    public bool bIsCheckBiShaAndQiBao { get; set; } = true;
    public Dictionary<int, int> skillButtonId2SkillId { get; set; } = [];

    static ClientCha? Player => ObjManager.Instance.PlayerCha.Lives(out var cha) ? cha : null;
    static ModelPlayerSkill? ModelOf(int skill) => GameManager.gameManager.MethodManager?.GetModelPlayerSkillByID(skill);

    static NewBieSkillBarInfo[] NewSlots()
    {
        var slots = new NewBieSkillBarInfo[SlotCount];
        Array.Fill(slots, new NewBieSkillBarInfo());
        return slots;
    }

    public override void OnWake()
    {
        m_Instance = this;
        this.RegisterNewBieGuide(NewBieGuideManager.NewBieSkillBarLogic);
    }

    public override void OnStart()
    {
        m_MySkillBarInfo = NewSlots();
        SceneObject?[] buttons = [m_Skill1Bt, m_Skill2Bt, m_Skill3Bt, m_Skill4Bt, m_Skill5Bt, m_Skill6Bt, m_Skill7Bt, m_Skill8Bt];
        Sprite?[] cooling = [m_Skill1CDPic, m_Skill2CDPic, m_Skill3CDPic, m_Skill4CDPic, m_Skill5CDPic, m_Skill6CDPic, m_Skill7CDPic, m_Skill8CDPic];
        for (var i = 0; i < WheelSlots; i++) InitMySkillBarInfo(i, buttons[i], cooling[i], m_SkillCannotUsePic.ElementAtOrDefault(i), -1, groups[i]);
        InitMySkillBarInfo(Attack, m_SkillAttackBt, null, null, -1, -1);
        InitMySkillBarInfo(Treasure, m_SkillQiBaoBt, null, null, -1, -1);
        InitMySkillBarInfo(Finisher, m_SkillBiSha1, null, null, -1, -1);
        InitMySkillBarInfo(SideStep, m_SideWays, m_SideWayCDPic, m_SideWayCannotUsePic, -1, -1);
        InitMySkillBarInfo(Guard, m_FangyuBt, m_DefendCDPic, null, -1, -1);
        Show(m_SkillQiBaoBt, false);
        InitSkillBar();
        if (ClientCI.GetClientCI() is { } player) ChangeRage(player.GetAtb(CharAtb.ChgAtb_Dander), player.GetAtb(CharAtb.ChgAtb_MaxDander));
    }

    void InitMySkillBarInfo(int nIndex, SceneObject? button, Sprite? obj, Sprite? cannotUsePic, int value, int iSkillGroupID)
    {
        if ((uint)nIndex >= SlotCount) return;
        m_MySkillBarInfo[nIndex] = new() { buttonInfo = button, CDPicInfo = obj, cannotUsePic = cannotUsePic, SkillIndex = value, iSkillGroupID = iSkillGroupID };
        if (obj != null) Show(obj.Object, false);
    }

    /// <summary>Releases all buttons, because a touch can end outside the skill bar or not at all.</summary>
    public override void OnDisabled() => ReleaseTouch();

    public override void OnDestroyed()
    {
        // Keep the instance if it already belongs to another skill bar.
        if (!ReferenceEquals(m_Instance, this)) return;
        m_Instance = null;
        this.UnRegisterNewBieGuide(NewBieGuideManager.NewBieSkillBarLogic);
    }

    /// <summary>Unlocks the attack and four skills. The sidestep is only registered, and is unlocked later.</summary>
    public void InitSkillBar()
    {
        if (!Player.Lives(out var player) || TableManager.GetNewbieRoleConfigByID(GCGame.Utils.GetProfessionID(player.objAttrID), 0) is not { } role) return;
        for (var i = 0; i < OwnSkills; i++) skillButtonId2SkillId[i] = role.Skill.ElementAtOrDefault(i);
        (skillButtonId2SkillId[Attack], skillButtonId2SkillId[SideStep]) = (role.Attack, role.Flat);
        foreach (var button in (ReadOnlySpan<int>)[Attack, 0, 1, 2, 3]) OpenSkillBySkillButtonId(button);
    }

    public void OpenSkillBySkillButtonId(int skillButtonId)
    {
        if (skillButtonId2SkillId.TryGetValue(skillButtonId, out var skill)) SetDemoSkillBarInfo(skillButtonId, skill);
        else DebugLogger.LogError("OpenSkillBySkillButtonId error ");
    }

    public void SetDemoSkillBarInfo(int skillBarIndex, int skillIDinTalbe)
    {
        if ((uint)skillBarIndex >= SlotCount || ClientCI.GetClientCI() is not { } player || !Player.Lives(out var cha) || ModelOf(skillIDinTalbe) is not { } skill
            || !player.SkillManager.IsCareerSkill(skillIDinTalbe, cha.chaProfession)) return;
        ref var info = ref m_MySkillBarInfo[skillBarIndex];
        info.SkillIndex = skillIDinTalbe;
        if (info.CDPicInfo.Lives(out var cover)) Empty(cover);
        if (IsNeedSetSkillButtonsActive) Show(info.buttonInfo, true);
        if (info.buttonInfo.Lives(out var o) && o.Get<Button>().Lives(out var button))
        {
            button.hoverSprite = button.pressedSprite = button.disabledSprite = skill.skillIconID;
            button.NormalSprite = skill.skillIconID;
        }
        m_bSetSkillBarSuccess = true;
    }

    static void Empty(Sprite cover)
    {
        cover.FillAmount = 0f;
        Show(cover.Object, false);
    }

    static void Show(SceneObject? part, bool on)
    {
        if (part != null && part.Active != on) part.Active = on;
    }

    public void SetSkillButtonsActive(bool isActive)
    {
        foreach (var button in (ReadOnlySpan<SceneObject?>)[m_Skill1Bt, m_Skill2Bt, m_Skill3Bt, m_Skill4Bt]) Show(button, isActive);
    }

    public void SetSideWayAndFangyuActive(bool isActive)
    {
        Show(m_SideWays, isActive);
        Show(m_FangyuBt, isActive);
    }

    public void HideSkillButtons()
    {
        SetSkillButtonsActive(false);
        SetSideWayAndFangyuActive(false);
        Show(m_SkillBiSha1, false);
    }

    public void SetCheckBishaAndQiBao(bool active) => bIsCheckBiShaAndQiBao = active;
    public void PlayTween(bool nDirection) => Object.Active = !nDirection;

    public SceneObject? GetGuideObj(int nIndex)
    {
        if (!Enum.IsDefined((NewPlayerGuideEnum)nIndex))
        {
            DebugLogger.LogError($"{GetType()} NewPlayerGuide index {nIndex} is error");
            return null;
        }
        NewPlayerGuide_Step = nIndex;
        return (NewPlayerGuideEnum)nIndex switch
        {
            NewPlayerGuideEnum.NormalAttack => Shown(m_SkillAttackBt),
            NewPlayerGuideEnum.Skill1 => Shown(m_Skill1Bt),
            NewPlayerGuideEnum.Skill2 or NewPlayerGuideEnum.SkillS => Shown(m_Skill2Bt),
            NewPlayerGuideEnum.Skill3 => Shown(m_Skill3Bt),
            NewPlayerGuideEnum.Skill4 => Shown(m_Skill4Bt),
            NewPlayerGuideEnum.SkillBiSha => Shown(m_SkillBiSha1),
            NewPlayerGuideEnum.SideWays => m_SideWays,
            NewPlayerGuideEnum.QiBao => m_SkillQiBaoBt,
            NewPlayerGuideEnum.Fangyu => m_FangyuBt,
            _ => null
        };

        static SceneObject? Shown(SceneObject? button)
        {
            Show(button, true);
            return button;
        }
    }

    public void SkipPlayerGuide(object? obj) { }
}
