using Engine;

namespace WidgetKit;

public partial class InputField
{
    /// <summary>The hook order of the field. It runs before all other input handlers, because they need to know whether the field receives the keys.</summary>
    const int BeforeReaders = -1;

    /// <summary>Whether the selected field receives keyboard input.</summary>
    static bool hasKeys;

    /// <summary>The camera that draws the selected field.</summary>
    static KitCamera? eye;

    /// <summary>Keystrokes that are applied once the player can see the field.</summary>
    static readonly List<Stroke> unread = [];

    /// <summary>Indexes in the value: the caret, and the other end of the selection.</summary>
    int caret, anchor;

    /// <summary>
    /// The index that was pressed to select the field, or -1. This press selects the whole text. If it becomes a drag, the selection starts at this
    /// index instead.
    /// </summary>
    int firstPress = -1;

    int selectedIn;

    public int Caret => caret;
    public string SelectedText => value[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    public void OnSelect(bool on)
    {
        if (!on) OnDeselected();
        if (!on || !Enabled) return;
        Begin();
        Focused = this;
        // This also discards earlier keystrokes, which were not meant for this field.
        ClaimKeys();
        FrameLoop.Hook(FramePhase.Input, FollowSight, BeforeReaders);
        selectedIn = Clock.Frame;
        // Select everything so that typing replaces the current text.
        (anchor, caret) = (0, value.Length);
        blinkFrom = Clock.UnscaledNow;
        ShowFocus(true);
        ShowText();
        Run(onSelect);
    }

    void OnDeselected()
    {
        if (Focused != this) return;
        Focused = null;
        FrameLoop.Unhook(FramePhase.Input, FollowSight);
        ReleaseKeys();
        unread.Clear();
        eye = null;
        ShowFocus(false);
        ShowText();
        Run(onDeselect);
    }

    void ClaimKeys()
    {
        InputState.TakeStrokes();
        (hasKeys, InputState.Typing, InputState.Secret) = (true, true, inputType == InputKind.Password);
        if (KitCamera.ForLayer(Object.Layer).Lives(out var camera)) eye = camera;
    }

    static void ReleaseKeys() => hasKeys = InputState.Typing = InputState.Secret = false;

    /// <summary>
    /// Stops receiving keys while something covers the field, and resumes when the field is visible again. If the field's camera is off, for example
    /// during loading or while the game is in the background, the field keeps receiving keys because nothing else needs them.
    /// </summary>
    void FollowSight()
    {
        var isMine = KitCamera.Shows(Object) || eye.Lives(out var camera) && !camera.Camera.ActiveAndEnabled;
        if (isMine == hasKeys) return;
        if (isMine) ClaimKeys();
        else ReleaseKeys();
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
        // Keep the keystrokes until the player can see the field.
        unread.AddRange(InputState.TakeStrokes());
        if (!KitCamera.Shows(Object)) return;
        Stroke[] strokes = [.. unread];
        unread.Clear();
        // After a tab, the remaining keystrokes go to the next field.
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

    /// <summary>Inserts text at the caret, as if it had been typed.</summary>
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
            // Ctrl+A selects everything. A and Q are swapped on French keyboards, so accept both.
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

    /// <summary>Returns the next index in a direction. Skips the middle of a surrogate pair.</summary>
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
