using System.Collections;
using System.Globalization;
using Engine;
using WidgetKit;

/// <summary>A window for choosing a number between two limits. Its buttons repeat while they are pressed.</summary>
public class NumChooseController : UIControllerBase<NumChooseController>
{
    public delegate void OKClickDelegate(int num);

    public class NumChooseInfo
    {
        public int _minValue = 1, _maxValue = 999, _stepValue = 1;
        public string _szTitle = "";
        public OKClickDelegate? _okClickFun;
    }

    const float RepeatEvery = 0.1f;

    public InputField? inputNum;
    public Label? title;
    public OKClickDelegate? delOkClick;
    public int m_minValue = 1, m_maxValue = 999, m_curNum, m_stepValue = 1;
    bool m_isAdd, m_isDel;

    /// <summary>Whether a button was pressed since the last update. A short click can begin and end between two updates.</summary>
    bool addClicked, delClicked;

    public override void OnWake() => SetInstance(this);
    public override void OnStart() => StartTask(Repeat());

    public static void OnShowNumChoose(bool success, object? info)
    {
        if (!success) return;
        if (info is not NumChooseInfo wanted) DebugLogger.LogError(info is null ? "ShowNumChoose:param not define." : "NumChooseInfo:curInfo is null.");
        else if (Instance().Lives(out var window)) window.SetUp(wanted);
    }

    void SetUp(NumChooseInfo wanted)
    {
        (m_minValue, m_maxValue, m_stepValue, delOkClick) = (wanted._minValue, wanted._maxValue, Math.Max(1, wanted._stepValue), wanted._okClickFun);
        Write(m_curNum = m_minValue);
        title.SetText(wanted._szTitle);
    }

    IEnumerator Repeat()
    {
        for (; ; )
        {
            if (m_isAdd || addClicked) Step(NextAbove);
            if (m_isDel || delClicked) Step(NextBelow);
            addClicked = delClicked = false;
            yield return Wait.Seconds(RepeatEvery);
        }
    }

    void Step(Func<int, int> next)
    {
        m_curNum = Read() is { } value ? next(value) : 0;
        if (Read() != null) Write(m_curNum);
    }

    int? Read() => inputNum != null && int.TryParse(inputNum.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : null;

    void Write(int value)
    {
        if (inputNum != null) inputNum.Value = value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Returns the next higher value. From 1 it continues with multiples of the step, such as 1, 10, 20.</summary>
    internal int NextAbove(int value) => (int)Math.Min(m_maxValue, value == 1 && m_stepValue >= 2 ? m_stepValue : (long)value + m_stepValue);

    /// <summary>Returns the next lower value, or the maximum if the value is already the minimum.</summary>
    internal int NextBelow(int value)
    {
        var over = value % m_stepValue;
        if (over != 0 && value == m_maxValue) return Math.Max(m_minValue, value - over);
        return value == m_minValue ? m_maxValue : Math.Max(m_minValue, value - m_stepValue);
    }

    public void AddOnPress() => m_isAdd = addClicked = true;
    public void AddOnRelease() => m_isAdd = false;
    public void DelOnPress() => m_isDel = delClicked = true;
    public void DelOnRelease() => m_isDel = false;
    public void OnClickCancel() { }

    public void OnClickOk()
    {
        if (delOkClick is null) return;
        Write(m_curNum = Math.Clamp(Read() ?? 1, 1, Math.Max(1, m_maxValue)));
        delOkClick(m_curNum);
    }

    /// <summary>Clears a value of 1 so that the player does not have to delete it before typing.</summary>
    public void OnClickInput()
    {
        if (inputNum != null && Read() is { } value && Math.Clamp(value, 1, Math.Max(1, m_maxValue)) == 1) inputNum.Value = "";
    }
}
