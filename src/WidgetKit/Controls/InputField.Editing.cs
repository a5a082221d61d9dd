using Engine;

namespace WidgetKit;

public partial class InputField
{
    private int caret;

    public void OnSelect(bool on)
    {
        if (!Enabled) return;
        if (on)
        {
            Focused = this;
            MoveCaretToEnd();
            Run(onSelect);
        }
        else if (Focused == this)
        {
            Focused = null;
            Run(onDeselect);
        }
        ShowText();
    }

    public override void OnDisabled()
    {
        if (Focused == this) IsSelected = false;
    }

    // Stand-in: typed text is appended at the end; caret, selection and input methods follow.
    public override void OnFrame()
    {
        if (!IsSelected) return;
        if (InputState.Typed.Length > 0) Set(value + InputState.Typed);
    }

    private void MoveCaretToEnd() => caret = value.Length;

    private void ShowText()
    {
        if (label == null) return;
        var empty = value.Length == 0 && !IsSelected;
        label.Text = empty ? defaultText : inputType == InputKind.Password ? new string('•', value.Length) : value;
        label.Colour = empty ? defaultColour : activeTextColour;
    }
}
