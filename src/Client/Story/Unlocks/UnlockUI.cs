/*
 * Shows one window per announcement and keeps the others in a static queue. Announce adds an entry
 * and opens the window, OnEnabled takes the next entry, and CloseUI opens the window again while
 * entries remain. OnFixedStep measures the time and starts the closing animation if the player
 * does not click. The timer and the closing flags are not reset here, so each announcement needs a
 * new instance of the window.
 */
using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>Announces new skills and features, one after another.</summary>
public class UnlockUI : UIControllerBase<UnlockUI>
{
    public enum UnlockType { Skill = 0, Function = 1 }

    public record struct UnlockArgs(UnlockType unLockType, int arg1, int arg2);

    /// <summary>
    /// Static, so that waiting announcements outlast the window that is closing. It is emptied when
    /// the login ends.
    /// </summary>
    static readonly Queue<UnlockArgs> AllNeedUnLockCall = [];

    public Atlas? SkillAtals, FunctionIconAtlas;
    public Sprite? m_Description, m_skillSprite;
    public Label? m_skillName;
    public WidgetKit.MessageSender? m_buttonMessage;
    public TweenScale? m_tweenScale;
    public SceneObject? text;
    public int m_buttonEnableTime = 1;
    public float m_startDelay = 3f;
    UnlockArgs? currentArgs;
    float m_time;
    bool m_IsPlaying, isClosed;

    static UnlockUI() => GameStatics.EndWithLogin(AllNeedUnLockCall.Clear);

    public static void ShowFunctionUnLockUI(int functionId) => Announce(new UnlockArgs(UnlockType.Function, functionId, 0));

    /// <summary>Announces a skill that has just been learned, unless it is a basic attack or a sidestep.</summary>
    public static void ShowSillUnLockUI(int skillId, int skillLevel)
    {
        // Only level 1 counts as newly learned, so an upgrade to level 2 is not announced. A skill
        // that is not found has no type and passes this test, but ShowSkill then leaves the texts
        // unchanged.
        if (skillLevel == 1 && GameManager.gameManager.MethodManager.GetModelPlayerSkillByID(skillId)?.skillType is not (SkillType.SKILLTYPE_ATTACK or SkillType.SKILLTYPE_SIDEWAY))
            Announce(new UnlockArgs(UnlockType.Skill, skillId, 1));
    }

    static void Announce(UnlockArgs what)
    {
        AllNeedUnLockCall.Enqueue(what);
        UIManager.ShowUI(UIInfo.SkillUnlockUIRoot);
    }

    public override void OnEnabled()
    {
        SetInstance(this);
        // With an empty queue, currentArgs keeps its value, so an enabled window shows its own
        // entry again.
        if (AllNeedUnLockCall.TryDequeue(out var next)) currentArgs = next;
        if (currentArgs is not { } shown) return;
        if (shown.unLockType == UnlockType.Function) ShowFunction(shown.arg1);
        else ShowSkill(shown.arg1);
    }

    void ShowFunction(int function)
    {
        if (m_skillSprite != null) m_skillSprite.Atlas = FunctionIconAtlas;
        if (TableManager.GetGameFunctionOpenFlagByID(function, 0) is { } row) Fill(row.FunctionName, row.FunctionIcon, "jiesuo_gongneng");
    }

    void ShowSkill(int id)
    {
        if (m_skillSprite != null) m_skillSprite.Atlas = SkillAtals;
        // Blocks clicks at first; OnFixedStep enables the button again after m_buttonEnableTime
        // seconds, 1 by default.
        if (m_buttonMessage != null) m_buttonMessage.Enabled = false;
        var skills = GameManager.gameManager.MethodManager;
        if (ClientCI.GetClientCI()?.GetAtb(CharAtb.ChgAtb_Profesion) is >= 0 and var calling && skills.GetModelPlayerLearnSkillsByID(calling) != null
            && skills.GetModelPlayerSkillByID(id) is { } skill) Fill(skill.skillName, skill.skillIconID, "jiesuo_jineng");
    }

    void Fill(string name, string icon, string heading)
    {
        m_skillName.SetText(name);
        if (m_Description != null) m_Description.SpriteName = heading;
        if (m_skillSprite == null) return;
        m_skillSprite.SpriteName = icon;
        m_skillSprite.MakePixelPerfect();
    }

    public override void OnFixedStep()
    {
        m_time += Clock.Delta;
        if (m_time >= m_buttonEnableTime && m_buttonMessage != null) m_buttonMessage.Enabled = true;
        if (m_time > m_startDelay) ScaleCloseUI();
    }

    public void ScaleCloseUI()
    {
        // OnFixedStep calls this at each step once the delay has passed. Without the flag, each
        // call would add another binding and restart the animation.
        if (m_IsPlaying) return;
        m_IsPlaying = true;
        text.SetShown(false);
        if (m_tweenScale == null)
        {
            CloseUI(null);
            return;
        }
        m_tweenScale.Finished.Add(new EventBinding(() => CloseUI(null)));
        m_tweenScale.Rewind();
        m_tweenScale.Forward();
    }

    /// <summary>Closes the window after a click or at the end of the animation, whichever comes first.</summary>
    public void CloseUI(object? obj)
    {
        // A click during the animation closes the window, and the animation's end then calls this
        // again. Without the flag, that second call would close the window of the next
        // announcement.
        if (isClosed) return;
        isClosed = true;
        if (currentArgs is { unLockType: UnlockType.Function } shown) NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.FunctionOpen, shown.arg1);
        UIManager.CloseUI(UIInfo.SkillUnlockUIRoot);
        if (AllNeedUnLockCall.Count > 0) UIManager.ShowUI(UIInfo.SkillUnlockUIRoot);
    }
}
