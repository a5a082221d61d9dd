using Engine;

namespace WidgetKit;

public enum PopupPosition { Auto, Above, Below }
public enum OpenOn { ClickOrTap, RightClick, DoubleClick, Manual }

/// <summary>
/// A control for choosing a value from a drop-down list. Only one drop-down can be open at a time. Derived classes can arrange the entries
/// differently.
/// </summary>
public partial class PopupList : Component
{
    /// <summary>The open drop-down and the control it belongs to.</summary>
    protected static SceneObject? child;
    protected static PopupList? owner;

    protected string? chosen;

    public List<string> items = [];
    public List<object?> itemData = [];

    public Atlas? atlas;
    public string backgroundSprite = "", highlightSprite = "";
    /// <summary>Textures to use instead of the atlas sprites.</summary>
    public Texture? background2DSprite, highlight2DSprite;
    public KitFont? font;
    public int fontSize = 20;
    public TextAlignment alignment = TextAlignment.Left;
    public Colour textColour = Colour.White, backgroundColour = Colour.White, highlightColour = Colour.White;
    public Vector2 padding = new(8f, 6f);
    public PopupPosition position;
    public OpenOn openOn;
    /// <summary>Whether the drop-down gets its own panel above all others.</summary>
    public bool separatePanel = true;
    public bool isAnimated = true;
    /// <summary>Whether the entries are keys for <see cref="Localise"/>.</summary>
    public bool isLocalized;
    /// <summary>Whether the value is kept after the change handlers have run.</summary>
    public bool keepValue = true;
    /// <summary>By how many units the drop-down overlaps the control.</summary>
    public int overlap;
    /// <summary>The label that shows the chosen value.</summary>
    public Label? textLabel;
    public List<EventBinding> onChange = [];

    /// <summary>The function that returns the localised text for a key.</summary>
    public static Func<string, string>? Localise;
    public static PopupList? Current { get; protected set; }
    /// <summary>Whether the player can see an open drop-down. A cutscene can hide it.</summary>
    public static bool IsOpen => child.Lives(out var open) && KitCamera.Shows(open);

    /// <summary>Gets or sets the chosen entry. Null until something is chosen.</summary>
    [NotCopied]
    public virtual string? Value
    {
        get => chosen;
        set => Set(value, true);
    }

    /// <summary>Gets the data that was added with the chosen entry.</summary>
    public virtual object? Data
    {
        get
        {
            var i = chosen is null ? -1 : items.IndexOf(chosen);
            return i >= 0 && i < itemData.Count ? itemData[i] : null;
        }
    }

    public virtual void Set(string? value, bool notify = true)
    {
        if (chosen == value) return;
        chosen = value;
        ShowValue();
        if (value is null) return;
        if (notify) TriggerCallbacks();
        if (!keepValue) chosen = null;
    }

    public virtual void Clear()
    {
        items.Clear();
        itemData.Clear();
    }

    public virtual void AddItem(string text) => AddItem(text, text);

    public virtual void AddItem(string text, object? data)
    {
        while (itemData.Count < items.Count) itemData.Add(items[itemData.Count]);
        items.Add(text);
        itemData.Add(data);
    }

    public override void OnStart() => ShowValue();

    protected void TriggerCallbacks()
    {
        if (Current != null) return;
        Current = this;
        Bindings.Run(onChange);
        Current = null;
    }

    protected void ShowValue()
    {
        if (textLabel != null) textLabel.Text = chosen is null ? "" : TextOf(chosen);
    }

    protected string TextOf(string entry) => isLocalized && Localise is { } find ? find(entry) : entry;
}
