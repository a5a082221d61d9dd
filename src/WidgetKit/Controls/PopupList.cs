using Engine;

namespace WidgetKit;

public enum PopupPosition { Auto, Above, Below }
public enum OpenOn { ClickOrTap, RightClick, DoubleClick, Manual }

/// <summary>
/// A value chosen from a drop-down of texts. At most one drop-down is open in the whole kit. Open to derived lists that lay
/// their entries out in another way.
/// </summary>
public partial class PopupList : Component
{
    /// <summary>The open drop-down and the list it belongs to.</summary>
    protected static SceneObject? child;
    protected static PopupList? owner;

    protected string? chosen;

    public List<string> items = [];
    public List<object?> itemData = [];

    public Atlas? atlas;
    public string backgroundSprite = "", highlightSprite = "";
    /// <summary>Single pictures instead of those of the atlas.</summary>
    public Texture? background2DSprite, highlight2DSprite;
    public KitFont? font;
    public int fontSize = 20;
    public TextAlignment alignment = TextAlignment.Left;
    public Colour textColour = Colour.White, backgroundColour = Colour.White, highlightColour = Colour.White;
    /// <summary>Space around the entries.</summary>
    public Vector2 padding = new(8f, 6f);
    public PopupPosition position;
    public OpenOn openOn;
    /// <summary>The drop-down gets a panel of its own above all others.</summary>
    public bool separatePanel = true;
    public bool isAnimated = true;
    /// <summary>Entries are keys of <see cref="Localise"/>.</summary>
    public bool isLocalized;
    /// <summary>The value stays after the change was told.</summary>
    public bool keepValue = true;
    /// <summary>Units by which the drop-down lies over its control.</summary>
    public int overlap;
    /// <summary>Shows the value.</summary>
    public Label? textLabel;
    public List<EventBinding> onChange = [];

    /// <summary>Finds the text of a key.</summary>
    public static Func<string, string>? Localise;
    public static PopupList? Current { get; protected set; }
    /// <summary>Whether the player sees a drop-down: a story may have the screen meanwhile.</summary>
    public static bool IsOpen => child.Lives(out var open) && KitCamera.Shows(open);

    /// <summary>None until something is chosen.</summary>
    [NotCopied]
    public virtual string? Value
    {
        get => chosen;
        set => Set(value, true);
    }

    /// <summary>What was added with the chosen entry.</summary>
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
