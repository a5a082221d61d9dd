/*
 * Shows the progress within the current level, a clock, a network icon and a battery gauge.
 * OnStart writes the experience and the time, then has four update methods called repeatedly by
 * name. UpdateExp, UpdateMsg and SetWifiStatic remember what they last wrote and skip unchanged
 * texts and icons. Hide and Show slide the content through HudSlide, and IsHide keeps UpdateExp
 * from reading new values until the bar is back in place.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The bar along the bottom of the screen, with the experience for the current level, the time, and the state of the network and battery.</summary>
public class ExpLogic : Component
{
    const int LowerEdge = -339;
    const int Good = 1, Fair = 2, Poor = 3, Unknown = -1;
    const float LookEvery = 1f, BatteryEvery = 5f;

    static ExpLogic? m_Instance;

    /// <summary>
    /// The text last written to m_ExpLabel. While it is empty, UpdateExp writes even if the values
    /// equal the initial 0 and 0.
    /// </summary>
    string numbers = "";
    int writtenMinute = -1;

    public SceneObject? m_FirstChild;
    public ProgressBar? m_ExpProgress;
    public Widget? m_ExpBackground;
    public Widget? m_ExpSprite;

    /// <summary>The experience as a number, which is only visible while the bar is pressed.</summary>
    public Label? m_ExpLabel;
    public ProgressBar? m_OffLineExpProgress;
    public Label? lb_Level, lb_Time;
    public Sprite? sp_Power, sp_Wifi;
    public long m_CurExp, m_MaxExp;
    public int m_WifiStatie = Unknown;
    public float AddExpRatio = 0.005f;
    public bool IsHide, isPress;

    public static ExpLogic? Instance() => m_Instance.Lives(out var bar) ? bar : null;

    public override void OnWake()
    {
        m_Instance = this;
        Transform.LocalPosition = new Vector3(0f, LowerEdge, 0f);
    }

    /// <summary>
    /// A newer bar may already have put itself into m_Instance, so the field is cleared only if it
    /// still refers to this one.
    /// </summary>
    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public override void OnStart()
    {
        m_FirstChild.SetShown(true);
        if (m_ExpSprite != null) m_ExpSprite.Enabled = true;
        UpdateExp();
        UpdateMsg();
        CallRepeatedly(nameof(UpdateMsg), LookEvery, LookEvery);
        CallRepeatedly(nameof(UpdateExp), LookEvery, LookEvery);
        CallRepeatedly(nameof(UpdateNetwork), 0f, LookEvery);
        CallRepeatedly(nameof(UpdatePower), 0f, BatteryEvery);
    }

    /// <summary>
    /// UpdateExp sets the label's alpha to 0 whenever it runs, so the alpha is derived from isPress
    /// again in every frame.
    /// </summary>
    public override void OnFrame()
    {
        if (m_ExpLabel != null) m_ExpLabel.Alpha = isPress ? 1f : 0f;
    }

    public void OnPressExpHandler() => isPress = true;
    public void OnReleaseExpHandler() => isPress = false;

    public void UpdateExp()
    {
        if (m_ExpLabel != null) m_ExpLabel.Alpha = 0f;
        if (IsHide || ObjManager.Instance.PlayerCha == null || ClientCI.GetClientCI() is not { } record) return;
        if (TableManager.GetWLPLevelupByID(record.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level), 0) is not { } level) return;
        if (!long.TryParse(level.ExpNeed, CultureInfo.InvariantCulture, out var needed)) return;
        var gathered = record.GetBigtAtb(GlobalDefine.CharBigAtb.ChgBigAtb_CurExp);
        // With 250 gathered of 1000 needed, the bar is set to 0.25 and the label to "250/1000".
        // The cast to double prevents an integer division, which would give 0 here. If nothing is
        // needed, the bar keeps its value, but the label is still written.
        if (needed != 0 && m_ExpProgress != null) m_ExpProgress.Value = (float)((double)gathered / needed);
        if ((gathered, needed) == (m_CurExp, m_MaxExp) && numbers.Length > 0) return;
        (m_CurExp, m_MaxExp) = (gathered, needed);
        numbers = string.Create(CultureInfo.InvariantCulture, $"{gathered}/{needed}");
        m_ExpLabel.SetText(numbers);
    }

    public void UpdateMsg()
    {
        var now = DateTime.Now;
        if (lb_Time == null || now.Minute == writtenMinute) return;
        writtenMinute = now.Minute;
        lb_Time.Text = $"{now:t}";
    }

    public void UpdatePower()
    {
        if (sp_Power != null) sp_Power.FillAmount = PlatformHelper.Instance().GetDeviceBattery() / 100f;
    }

    void UpdateNetwork() => GetWifiInfo(AIToolkit.GameTimer.instance.AnswerTime);

    /// <param name="speed">The response time of the server in milliseconds.</param>
    public void GetWifiInfo(float speed) => SetWifiStatic(speed switch
    {
        >= 0f and <= 80f => Good,
        > 80f and <= 160f => Fair,
        > 160f => Poor,
        _ => Unknown,
    });

    /// <summary>
    /// An unknown state hides the icon. For example, 120 ms counts as Fair, which gives both the
    /// object and its sprite the name "mainui_wifi_good".
    /// </summary>
    public void SetWifiStatic(int state)
    {
        if (sp_Wifi == null || state == m_WifiStatie) return;
        m_WifiStatie = state;
        sp_Wifi.Object.Active = state is Good or Fair or Poor;
        if (state is Fair or Poor) sp_Wifi.Object.Name = state == Fair ? "mainui_wifi_good" : "wifi-hui";
        sp_Wifi.SpriteName = state is Fair or Poor ? sp_Wifi.Object.Name : "mainui_wifi";
    }

    public void Hide()
    {
        HudSlide.Hide(m_FirstChild);
        IsHide = true;
    }

    /// <summary>
    /// IsHide stays set until the slide has finished. If Hide is called before then, HudSlide
    /// discards this callback, so the bar remains marked as hidden.
    /// </summary>
    public void Show() => HudSlide.Show(m_FirstChild, () =>
    {
        IsHide = false;
        UpdateExp();
    });

    public void PlayTween(bool hides) => Object.Active = !hides;

    public void UpdateOffLineExp() { }
    public void UpdateOffLineProgress() { }
    public void OnLevelChange() { }
    public void UpdateExpAnimation() { }
}
