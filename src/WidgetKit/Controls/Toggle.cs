using Engine;

namespace WidgetKit;

/// <summary>An on/off switch. Only one toggle in a group can be on.</summary>
public class Toggle : Component
{
    static readonly List<Toggle> all = [];
    bool value, started;

    /// <summary>The number of the group, or 0 for none.</summary>
    public int group;
    public bool startsActive;
    /// <summary>The widget that is shown while the toggle is on.</summary>
    public Widget? activeSprite;
    public bool instantTween;
    /// <summary>Whether a click can switch off the active toggle of a group, leaving none on.</summary>
    public bool optionCanBeNone;
    public List<EventBinding> onChange = [];

    public static Toggle? Current { get; private set; }

    public bool Value
    {
        get => started ? value : startsActive;
        set
        {
            if (!started) startsActive = value;
            else if (group == 0 || value || optionCanBeNone || !this.value) Set(value);
        }
    }

    protected override void OnCopied(Component original) => startsActive = ((Toggle)original).Value;

    public override void OnEnabled() => all.Add(this);
    public override void OnDisabled() => all.Remove(this);

    public override void OnStart()
    {
        started = true;
        value = !startsActive;
        var instant = instantTween;
        instantTween = true;
        Set(startsActive, notify: false);
        instantTween = instant;
    }

    public virtual void OnClick()
    {
        if (Enabled) Value = !Value;
    }

    public void Set(bool state, bool notify = true)
    {
        if (!started)
        {
            startsActive = state;
            return;
        }
        if (value == state) return;
        if (group != 0 && state)
        {
            foreach (var other in all.ToArray())
                if (other != this && other.group == group) other.Set(false, notify);
        }
        value = state;
        if (activeSprite != null)
        {
            if (instantTween || !Object.ActiveInTree) activeSprite.Alpha = state ? 1f : 0f;
            else TweenAlpha.Begin(activeSprite.Object, 0.15f, state ? 1f : 0f);
        }
        if (!notify) return;
        var outer = Current;
        Current = this;
        Bindings.Run(onChange);
        Current = outer;
    }
}
