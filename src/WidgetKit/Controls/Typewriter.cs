using Engine;

namespace WidgetKit;

/// <summary>Reveals the text of a label character by character.</summary>
public sealed class Typewriter : Component
{
    Label? label;
    string text = "";
    float shown;

    public int charsPerSecond = 20;
    /// <summary>How many seconds each character takes to fade in.</summary>
    public float fadeInTime;
    /// <summary>Whether the label has the size of the whole text from the start.</summary>
    public bool keepFullDimensions = true;
    public List<EventBinding> onFinished = [];

    public static Typewriter? Current { get; private set; }
    public bool IsActive { get; private set; }

    public override void OnEnabled() => ResetToBeginning();

    public void ResetToBeginning()
    {
        label = Get<Label>();
        if (label == null) return;
        text = label.Text;
        shown = 0f;
        IsActive = true;
        label.VisibleCharacters = 0;
        label.FadingCharacters = fadeInTime * charsPerSecond;
    }

    /// <summary>Shows the whole text immediately.</summary>
    public void Finish()
    {
        if (!IsActive) return;
        IsActive = false;
        if (label != null) label.VisibleCharacters = -1;
        var outer = Current;
        Current = this;
        Bindings.Run(onFinished);
        Current = outer;
    }

    public override void OnFrame() => Advance(Clock.UnscaledDelta);

    /// <summary>Advances the animation by the given time, for code that does not wait for the next frame.</summary>
    public void Advance(float seconds)
    {
        if (!IsActive || label == null) return;
        if (label.Text != text) ResetToBeginning();
        shown += seconds * Math.Max(1, charsPerSecond);
        if (shown >= label.PrintedCharacters + label.FadingCharacters) Finish();
        else label.VisibleCharacters = (int)shown;
    }
}
