using Engine;

namespace WidgetKit;

public partial class InputField
{
    /// <summary>Whose the keys are is settled before anybody acts on them.</summary>
    const int BeforeReaders = -1;

    /// <summary>Whether the selected field has the keys.</summary>
    static bool hasKeys;

    /// <summary>Shows the selected field, unless something covers it.</summary>
    static KitCamera? eye;

    /// <summary>Strokes that wait until the player sees what they do.</summary>
    static readonly List<Stroke> unread = [];

    /// <summary>Places in the value: where typing goes on, and where the selection began.</summary>
    int caret, anchor;

    /// <summary>The press that brings the keys here leaves the whole text selected, unless it turns into a drag from this place; else -1.</summary>
    int firstPress = -1;

    int selectedIn;

    public int Caret => caret;
    public string SelectedText => value[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    public void OnSelect(bool on)
    {
        if (!on) LetGo();
        if (!on || !Enabled) return;
        Begin();
        Focused = this;
        // What was pressed before belongs to whoever brought the keys here.
        TakeKeys();
        FrameLoop.Hook(FramePhase.Input, FollowSight, BeforeReaders);
        selectedIn = Clock.Frame;
        // The next letter replaces what stands there.
        (anchor, caret) = (0, value.Length);
        blinkFrom = Clock.UnscaledNow;
        ShowFocus(true);
        ShowText();
        Run(onSelect);
    }

    void LetGo()
    {
        if (Focused != this) return;
        Focused = null;
        FrameLoop.Unhook(FramePhase.Input, FollowSight);
        GiveKeysBack();
        unread.Clear();
        eye = null;
        ShowFocus(false);
        ShowText();
        Run(onDeselect);
    }

    void TakeKeys()
    {
        InputState.TakeStrokes();
        (hasKeys, InputState.Typing, InputState.Secret) = (true, true, inputType == InputKind.Password);
        if (KitCamera.ForLayer(Object.Layer).Lives(out var camera)) eye = camera;
    }

    static void GiveKeysBack() => hasKeys = InputState.Typing = InputState.Secret = false;

    /// <summary>
    /// What covers the field has the keys until the player sees it again and goes on where he was. When its camera is off, as behind a loading
    /// picture or in a game that sleeps, nobody else wants them.
    /// </summary>
    void FollowSight()
    {
        var isMine = KitCamera.Shows(Object) || eye.Lives(out var camera) && !camera.Camera.ActiveAndEnabled;
        if (isMine == hasKeys) return;
        if (isMine) TakeKeys();
        else GiveKeysBack();
    }

    public override void OnDisabled() => IsSelected = false;

    public void OnPress(bool down)
    {
        if (!Enabled || !IsSelected || label == null) return;
        firstPress = down && selectedIn == Clock.Frame ? IndexUnderFinger() : -1;
        if (down && firstPress < 0) MoveTo(IndexUnderFinger(), extend: false);
    }

    public void OnDrag(Vector2 delta)
    {
        if (!Enabled || !IsSelected || label == null) return;
        if (firstPress >= 0) (anchor, firstPress) = (firstPress, -1);
        MoveTo(IndexUnderFinger(), extend: true);
    }

    public void OnDoubleClick()
    {
        if (!Enabled) return;
        (anchor, caret) = (0, value.Length);
        ShowText();
    }

    public override void OnFrame()
    {
        if (!IsSelected || !hasKeys) return;
        // Nobody writes where he can't read. What he goes on typing comes in its turn.
        unread.AddRange(InputState.TakeStrokes());
        if (!KitCamera.Shows(Object)) return;
        Stroke[] strokes = [.. unread];
        unread.Clear();
        // A tab among the strokes hands the rest to the next field.
        foreach (var (key, text, control, shift) in strokes)
        {
            if (Focused == null) break;
            if (text.Length > 0) Focused.Insert(text);
            else Focused.Handle(key, control, shift);
        }
        if (!IsSelected) return;
        if (shownComposition != InputState.Composition) ShowText();
        ShowCaret();
    }

    /// <summary>Puts a text where the caret is, character by character as if it was typed.</summary>
    public void Insert(string text)
    {
        var before = value;
        RemoveSelection();
        foreach (var c in text)
        {
            if (c is '\r' or '\0' || c == '\n' && onReturnKey == EnterKey.Submit || c == '\t') continue;
            if (!HasRoom(value.Length, c)) break;
            var taken = Check(value, caret, c);
            if (taken == '\0') continue;
            value = value.Insert(caret, taken.ToString());
            anchor = ++caret;
        }
        AfterEdit(before);
    }

    void Handle(int key, bool control, bool shift)
    {
        var before = value;
        switch (key)
        {
            case Keys.Backspace:
                if (caret == anchor && caret > 0) anchor = control ? WordStart(caret) : Step(caret, -1);
                RemoveSelection();
                break;
            case Keys.Delete:
                if (caret == anchor && caret < value.Length) anchor = Step(caret, 1);
                RemoveSelection();
                break;
            case Keys.Left: MoveTo(control ? WordStart(caret) : Step(caret, -1), shift); return;
            case Keys.Right: MoveTo(Step(caret, 1), shift); return;
            case Keys.Home: MoveTo(0, shift); return;
            case Keys.End: MoveTo(value.Length, shift); return;
            case Keys.Enter when onReturnKey == EnterKey.NewLine && !control:
                Insert("\n");
                return;
            case Keys.Enter:
                Submit();
                IsSelected = false;
                return;
            case Keys.Tab:
                if (selectOnTab != null) KitCamera.Selected = selectOnTab;
                return;
            case Keys.Escape:
                IsSelected = false;
                return;
            // On a French keyboard they have changed places.
            case 'a' or 'q' when control:
                (anchor, caret) = (0, value.Length);
                ShowText();
                return;
            case 'c' or 'x' when control && inputType != InputKind.Password:
                if (caret != anchor) GameWindow.Clipboard = SelectedText;
                if (key == 'x') RemoveSelection();
                break;
            case 'v' when control:
                Insert(GameWindow.Clipboard);
                return;
            default:
                return;
        }
        AfterEdit(before);
    }

    void AfterEdit(string before)
    {
        blinkFrom = Clock.UnscaledNow;
        ShowText();
        if (value != before) Changed();
    }

    void RemoveSelection()
    {
        if (caret == anchor) return;
        var from = Math.Min(caret, anchor);
        value = value.Remove(from, Math.Abs(caret - anchor));
        caret = anchor = from;
    }

    void MoveTo(int place, bool extend)
    {
        caret = Maths.Clamp(place, 0, value.Length);
        if (!extend) anchor = caret;
        blinkFrom = Clock.UnscaledNow;
        ShowText();
    }

    /// <summary>One character on, over both halves of a rare one.</summary>
    int Step(int from, int by)
    {
        var to = Maths.Clamp(from + by, 0, value.Length);
        return to > 0 && to < value.Length && char.IsLowSurrogate(value[to]) ? to + by : to;
    }

    int WordStart(int from)
    {
        while (from > 0 && value[from - 1] == ' ') from--;
        while (from > 0 && value[from - 1] != ' ') from--;
        return from;
    }
}
