using Engine;
using WidgetKit;
using static GlobalDefine;

/// <summary>
/// The skill bar, with eight skills on a wheel, the attack, the treasure skill, the finisher, the sidestep and the guard. Each button shows the
/// skill in its slot of the skill book, and uses it when pressed.
/// </summary>
public partial class SkillBarLogic : Component, INewBieGuide
{
    public enum NewPlayerGuideEnum
    {
        Invalid = -1, NormalAttack = 1, Skill1 = 2, Skill2 = 3, Skill3 = 4, Skill4 = 5, SkillBiSha = 6, SideWays = 7, QiBao = 8, Fangyu = 9, AutoFight = 10,
    }

    internal const int SlotCount = 13, WheelSlots = 8, Attack = 8, Treasure = 9, Finisher = 10, SideStep = 11, Guard = 12;

    public static SkillBarLogic? m_Instance;

    /// <summary>The parent of everything that slides out with the main screen.</summary>
    public SceneObject m_FirstChild = null!;
    public Turntable m_Turntable = null!;
    public SceneObject? m_Skill1Bt, m_Skill2Bt, m_Skill3Bt, m_Skill4Bt, m_Skill5Bt, m_Skill6Bt, m_Skill7Bt, m_Skill8Bt;
    public Sprite? m_Skill1CDPic, m_Skill2CDPic, m_Skill3CDPic, m_Skill4CDPic, m_Skill5CDPic, m_Skill6CDPic, m_Skill7CDPic, m_Skill8CDPic;
    public SceneObject? m_Skill1GrayPic, m_Skill2GrayPic, m_Skill3GrayPic, m_Skill4GrayPic, m_Skill5GrayPic, m_Skill6GrayPic, m_Skill7GrayPic, m_Skill8GrayPic;
    public SceneObject? m_SkillAttackBt, m_SkillNormalAttackGrayPic;
    public SceneObject? m_SkillLightBt, m_SkillLightGrayPic, QiBaoButton;
    public Sprite? m_SkillLightCDPic;
    public SceneObject? m_SkillBiSha1, m_SkillBiSha1GrayPic, m_BiShaButtonBack;
    public Button? m_SkillBiSha1Btn;
    public SceneObject? m_SkillSideWays, m_SkillSideWayGrayPic;
    public Sprite? m_SkillSideWayCDPic, m_SideWayCannotUsePic;
    public SceneObject? m_FangyuBt, m_SkillDefendGrayPic;
    public Sprite? m_SkillDefendCDPic;
    /// <summary>The overlays for unusable skills, in this order: skills 1 to 8, the treasure skill and the finisher.</summary>
    public Sprite?[] m_SkillCannotUsePic = [];
    public SceneObject? m_AutoFightBtn;
    /// <summary>The ring that fills with rage. <see cref="m_Effect"/> is the glow of a finisher that is ready.</summary>
    public Sprite? m_nuqiSp;
    public SceneObject? m_Effect;

    /// <summary>The flashes for skills that are ready again, one for each slot.</summary>
    public SpriteAnimation?[] m_ReadyPics = [];
    /// <summary>The button that turns the wheel. <see cref="m_WaitingPics"/> are small icons of the skills on the other half.</summary>
    public SceneObject? m_TurnButton;
    public Sprite?[] m_WaitingPics = [];

    public bool m_bIsLightSkillPage;
    public float m_fLightSkillCDTime;
    /// <summary>Used by existing scripts.</summary>
    public int m_NewSkillEffectID = 60, m_XPSkillEffectID = 64;

    /// <summary>The character that scripts test skills on.</summary>
    public ClientCha? CCha;

    SkillBarInfo[] m_MySkillBarInfo = NewSlots();
    int count = FramesPerLook;
    bool m_bFirstUpdate;

    public SkillBarInfo[] MySkillBarInfo { get => m_MySkillBarInfo; set => m_MySkillBarInfo = value; }
    /// <summary>The last tutorial step that pointed at this bar.</summary>
    public int NewPlayerGuide_Step { get; set; } = (int)NewPlayerGuideEnum.Invalid;
    /// <summary>How many times the treasure button has been shown without being hidden again.</summary>
    public int ShowQiBaoFlag { get; set; }

    public static SkillBarLogic? Instance() => m_Instance.Lives(out var bar) ? bar : null;

    static ClientCha? Player => ObjManager.Instance.PlayerCha.Lives(out var cha) ? cha : null;

    public override void OnWake()
    {
        m_Instance = this;
        this.RegisterNewBieGuide(NewBieGuideManager.SkillBarLogic);
        if (m_SkillBiSha1Btn == null && m_SkillBiSha1 != null) m_SkillBiSha1Btn = m_SkillBiSha1.Get<Button>();
    }

    public override void OnStart()
    {
        m_FirstChild.Active = true;
        BuildSlots();
        Show(m_SkillLightBt, false);
        UpdateSkillBarInfo();
        if (ClientCI.GetClientCI() is { } player) ChangeRage(player.GetAtb(CharAtb.ChgAtb_Dander), player.GetAtb(CharAtb.ChgAtb_MaxDander));
        Show(m_Effect, false);
    }

    /// <summary>Releases held buttons, because a disabled skill bar does not notice when the player lets go.</summary>
    public override void OnDisabled() => ReleaseTouch();

    public override void OnDestroyed()
    {
        // Do nothing if the next skill bar has already replaced this one.
        if (!ReferenceEquals(m_Instance, this)) return;
        m_Instance = null;
        this.UnRegisterNewBieGuide(NewBieGuideManager.SkillBarLogic);
    }

    public void Show() => HudSlide.Show(m_FirstChild);
    public void Hide() => HudSlide.Hide(m_FirstChild);
    public void PlayTween(bool direction) => Object.Active = !direction;

    static void Show(SceneObject? part, bool on)
    {
        if (part != null && part.Active != on) part.Active = on;
    }

    public SceneObject? GetGuideObj(int step)
    {
        if (!Enum.IsDefined((NewPlayerGuideEnum)step))
        {
            DebugLogger.LogError($"{GetType()} NewPlayerGuide index {step} is error");
            return null;
        }
        NewPlayerGuide_Step = step;
        switch ((NewPlayerGuideEnum)step)
        {
            case NewPlayerGuideEnum.NormalAttack: return m_SkillAttackBt;
            case >= NewPlayerGuideEnum.Skill1 and <= NewPlayerGuideEnum.Skill4:
                var skill = m_MySkillBarInfo[step - (int)NewPlayerGuideEnum.Skill1].buttonInfo;
                Show(skill, true);
                return skill;
            case NewPlayerGuideEnum.SkillBiSha:
                if (m_SkillBiSha1Btn is { State: ButtonState.Disabled } button) button.SetState(ButtonState.Disabled, true);
                return m_SkillBiSha1;
            case NewPlayerGuideEnum.SideWays: return m_SkillSideWays;
            case NewPlayerGuideEnum.QiBao: return QiBaoButton;
            case NewPlayerGuideEnum.Fangyu: return m_FangyuBt;
            case NewPlayerGuideEnum.AutoFight: return m_AutoFightBtn;
            default: return null;
        }
    }

    public void SkipPlayerGuide(object? guide) { }

    // Existing scripts may still call these methods.
    public void ReleaseSkill() { }
    public void PressSkill() { }
    public void UseItem() { }
    public void XPNewPlayGuid() { }
    public void SwitchXPAndLightButton() { }
    public void LearnLightSkill() { }

    /// <summary>Finds the character for testing skills, if there is one.</summary>
    public void UsetTestSkill()
    {
        if (CCha == null && SceneObject.Find("PlayerNode/PlayerModel(Clone)") is var model && model != null) CCha = model.Get<ClientCha>();
    }
}
