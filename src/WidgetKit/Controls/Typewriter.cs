using Engine;

namespace WidgetKit;

/// <summary>Lets a label's text appear character by character.</summary>
public sealed class Typewriter : Component
{
    Label? label;
    string text = "";
    float shown;

    public int charsPerSecond = 20;
    /// <summary>Seconds in which each character comes into sight.</summary>
    public float fadeInTime;
    /// <summary>The label has the size of the whole text from the beginning.</summary>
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

    /// <summary>Shows everything at once.</summary>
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

    /// <summary>One step at once, for code that doesn't wait for the next frame.</summary>
    public void Advance(float seconds)
    {
        if (!IsActive || label == null) return;
        if (label.Text != text) ResetToBeginning();
        shown += seconds * Math.Max(1, charsPerSecond);
        if (shown >= label.PrintedCharacters + label.FadingCharacters) Finish();
        else label.VisibleCharacters = (int)shown;
    }
}
