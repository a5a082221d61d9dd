/*
 * Keeps an amount between 0 and MaxNumber and reports it on OK or cancel. Buttons, typing and
 * SetUp all change the amount through Change, which clamps it, writes it back to the input field
 * and refreshes the comment. OnWake sets default limits, which a later SetUp replaces, and OnStart
 * then enters the first amount.
 */
using System.Globalization;
using Engine;
using WidgetKit;

/// <summary>A window for entering an amount, with a comment that depends on the amount.</summary>
public class UINumberCounter : Component
{
    /// <summary>
    /// The amount arrives as a boxed int, so a callback has to unbox it as int before converting
    /// it.
    /// </summary>
    public delegate void OnSureDelegate(object num);
    public delegate void OnCancelDelegate(object num);

    static UINumberCounter? m_Instance;

    public OnSureDelegate? OnOK;
    public OnCancelDelegate? OnCancel;
    public int AddStep, MaxNumber, CurrentNumber;
    public InputField? NumberInput;
    public Label? Comment, CurrentComment, ColorComment;
    public string CurrentInputComment = "";
    public float CurrentInputFactor = 1f;
    bool writes;

    public static UINumberCounter? Instance() => m_Instance.Lives(out var window) ? window : null;

    public override void OnWake()
    {
        m_Instance = this;
        SetUp(100_000, 210_000_000, null, null, "", "", 1f, "");
    }

    public override void OnStart()
    {
        // The first amount is one step, or the maximum if that is lower.
        Change(AddStep);
        if (NumberInput != null) NumberInput.onChange.Add(new EventBinding(OnInputChanged));
    }

    public override void OnFrame()
    {
        if (UIManager.IsAskedForNumber(UIInfo.CountUI) && InputState.KeyPressed(Keys.Enter)) OnOKClick();
    }

    public override void OnDestroyed()
    {
        // Only the registered window may clear the reference, or destroying an old one would hide
        // its successor.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    /// <summary>
    /// A negative maximum becomes 0, because Math.Clamp throws if the upper limit is below the
    /// lower one.
    /// </summary>
    public void SetUp(int step, int max, OnSureDelegate? onOK, OnCancelDelegate? onCancel, string comment, string inputComment, float factor, string colorComment)
    {
        (AddStep, MaxNumber, OnOK, OnCancel, CurrentInputComment, CurrentInputFactor) = (step, Math.Max(0, max), onOK, onCancel, inputComment, factor);
        Comment.SetText(comment);
        ColorComment.SetText(colorComment);
        if (CurrentNumber > MaxNumber) Change(MaxNumber);
    }

    void OnInputChanged()
    {
        // Empty, unreadable or too large input for an int counts as 0. The flag ignores changes
        // that Change itself makes to the field.
        if (!writes) Change(int.TryParse(NumberInput!.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var typed) ? typed : 0);
    }

    /// <summary>
    /// Takes a long so that a step past the int range is clamped instead of wrapping around. With a
    /// maximum of 500, 450 plus a step of 100 gives 500.
    /// </summary>
    void Change(long wanted)
    {
        CurrentNumber = (int)Math.Clamp(wanted, 0, MaxNumber);
        if (NumberInput != null)
        {
            writes = true;
            NumberInput.Value = CurrentNumber.ToString(CultureInfo.InvariantCulture);
            writes = false;
        }
        if (CurrentComment == null) return;
        try
        {
            CurrentComment.Text = string.Format(CultureInfo.InvariantCulture, CurrentInputComment, CurrentInputFactor * CurrentNumber);
        }
        catch (FormatException)
        {
            // A comment with broken placeholders, such as a single brace, is shown unformatted.
            CurrentComment.Text = CurrentInputComment;
        }
    }

    public void OnAdd() => Change((long)CurrentNumber + AddStep);
    public void OnSub() => Change((long)CurrentNumber - AddStep);
    public void OnMaxClick() => Change(MaxNumber);

    public void OnOKClick()
    {
        OnOK?.Invoke(CurrentNumber);
        UIManager.CloseUI(UIInfo.CountUI);
    }

    public void OnCancelClick()
    {
        OnCancel?.Invoke(CurrentNumber);
        UIManager.CloseUI(UIInfo.CountUI);
    }
}
