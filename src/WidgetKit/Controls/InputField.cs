using Engine;

namespace WidgetKit;

public enum InputKind { Standard, Password }
public enum Validation { None, Integer, Float, Alphanumeric, Username, Name }
public enum EnterKey { Submit, NewLine }

/// <summary>A text field with one or more lines.</summary>
public partial class InputField : Component
{
    string value = "";
    bool started;

    public Label? label;
    /// <summary>The text shown while the field is empty.</summary>
    public string defaultText = "";
    public Colour activeTextColour = Colour.White, caretColour = new(1f, 1f, 1f, 0.9f), selectionColour = new(0.55f, 0.75f, 1f, 0.4f);
    public Colour defaultColour = new(0.6f, 0.58f, 0.54f);
    public InputKind inputType;
    public Validation validation;
    public EnterKey onReturnKey;
    /// <summary>The maximum number of characters, or 0 for no limit.</summary>
    public int characterLimit;
    /// <summary>The sprite shown while the field is selected, or empty to keep the normal one.</summary>
    public string focusSprite = "";
    /// <summary>The key under which the value is saved for the next start, or empty to not save it. Passwords are never saved.</summary>
    public string savedAs = "";
    /// <summary>The field that the Tab key selects next.</summary>
    public SceneObject? selectOnTab;
    public List<EventBinding> onSubmit = [], onChange = [], onSelect = [], onDeselect = [];

    /// <summary>
    /// The function that checks each typed character. It receives the current text, the index and the character, and returns the character to insert,
    /// or 0 for none.
    /// </summary>
    public Func<string, int, char, char>? onValidate;

    public static InputField? Current { get; private set; }
    /// <summary>Gets the field that is being edited. It receives the keys while it is visible.</summary>
    public static InputField? Focused { get; private set; }

    [NotCopied]
    public bool IsSelected
    {
        get => Focused == this && Focused != null;
        set
        {
            if (value) KitCamera.Selected = Object;
            else if (IsSelected) KitCamera.Selected = null;
        }
    }

    public string Value
    {
        get
        {
            Begin();
            return value;
        }
        set => Set(value);
    }

    public void Set(string text, bool notify = true)
    {
        Begin();
        text = Cleaned(text ?? "");
        if (text == value) return;
        value = text;
        (caret, anchor) = (value.Length, value.Length);
        ShowText();
        if (notify && ActiveAndEnabled) Changed();
    }

    void Changed()
    {
        Save();
        Run(onChange);
    }

    public override void OnStart()
    {
        Begin();
        ShowText();
    }

    public void Submit()
    {
        if (!ActiveAndEnabled) return;
        Save();
        Run(onSubmit);
    }

    /// <summary>Returns the text as if it had been typed into an empty field.</summary>
    string Cleaned(string text)
    {
        var taken = new System.Text.StringBuilder(text.Length);
        foreach (var c in text)
        {
            if (!HasRoom(taken.Length, c)) break;
            if (c == '\n' && onReturnKey == EnterKey.Submit || c is '\r' or '\0') continue;
            var checkedChar = Check(taken.ToString(), taken.Length, c);
            if (checkedChar != '\0') taken.Append(checkedChar);
        }
        return taken.ToString();
    }

    /// <summary>Returns whether another character fits. A surrogate pair needs room for both halves.</summary>
    bool HasRoom(int length, char next) => characterLimit <= 0 || length + (char.IsHighSurrogate(next) ? 2 : 1) <= characterLimit;

    char Check(string text, int at, char c)
    {
        if (onValidate is { } own) return own(text, at, c);
        return validation switch
        {
            Validation.Integer => char.IsAsciiDigit(c) || c == '-' && at == 0 && !text.Contains('-') ? c : '\0',
            Validation.Float => char.IsAsciiDigit(c) || c == '-' && at == 0 && !text.Contains('-') || c == '.' && !text.Contains('.') ? c : '\0',
            Validation.Alphanumeric => char.IsAsciiLetterOrDigit(c) ? c : '\0',
            Validation.Username => char.IsAsciiLetterOrDigit(c) ? char.ToLowerInvariant(c) : '\0',
            Validation.Name => char.IsLetter(c) || c is ' ' or '\'' ? c : '\0',
            _ => c,
        };
    }

    void Begin()
    {
        if (started) return;
        started = true;
        if (label == null) label = GetInTree<Label>(inactive: true);
        if (savedAs.Length > 0 && Preferences.Has(savedAs)) value = Preferences.GetText(savedAs);
        (caret, anchor) = (value.Length, value.Length);
    }

    void Save()
    {
        if (savedAs.Length > 0 && inputType != InputKind.Password) Preferences.Set(savedAs, value);
    }

    void Run(List<EventBinding> list)
    {
        var outer = Current;
        Current = this;
        Bindings.Run(list);
        Current = outer;
    }
}
