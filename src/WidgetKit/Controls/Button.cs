using Engine;

namespace WidgetKit;

public enum ButtonState { Normal, Hover, Pressed, Disabled }

/// <summary>A button. It shows its state with colours and sprites, and runs its handlers when clicked. Touches pass through a disabled button.</summary>
public class Button : Component
{
    Widget? shown;
    Colour restColour = Colour.White;
    Vector3 restScale = Vector3.One;
    /// <summary>The normal sprite, and the sprite that this button set last.</summary>
    string restSprite = "", stateSprite = "";
    bool ready;

    /// <summary>The object whose widget changes with the state. If it is null, the first widget on this object or below it changes.</summary>
    public SceneObject? tweenTarget;
    public Colour hover = Colour.White, pressed = new(0.82f, 0.8f, 0.78f), disabledColour = new(0.55f, 0.55f, 0.55f, 0.9f);
    /// <summary>The sprites of the four states. An empty name keeps the normal sprite.</summary>
    public string normalSprite = "", hoverSprite = "", pressedSprite = "", disabledSprite = "";
    /// <summary>The duration of colour changes in seconds.</summary>
    public float duration = 0.12f;
    /// <summary>The scale while pressed, relative to the button's own. 1 means no change.</summary>
    public float pressedScale = 1f;
    /// <summary>
    /// Whether to ignore a second click right after the first. Set this for buttons that spend something, or that appear where another button has
    /// just been.
    /// </summary>
    public bool ignoresSecondClick;

    public List<EventBinding> onClick = [];

    /// <summary>Whether the button is highlighted when a drag that began elsewhere moves over it.</summary>
    public bool DragHighlight { get; set; }
    public ButtonState State { get; private set; }
    /// <summary>Gets the button whose handlers are running.</summary>
    public static Button? Current { get; private set; }

    [NotCopied]
    public Colour DefaultColour
    {
        get
        {
            Prepare();
            return restColour;
        }
        set
        {
            Prepare();
            restColour = value;
            SetState(State, true);
        }
    }

    [NotCopied]
    public string NormalSprite
    {
        get
        {
            Prepare();
            return restSprite;
        }
        set
        {
            Prepare();
            restSprite = normalSprite = value;
            if (shown is Sprite sprite) stateSprite = sprite.SpriteName;
            SetState(State, true);
        }
    }

    public override void OnWake()
    {
        Prepare();
        if (!Enabled) SetState(ButtonState.Disabled, true);
    }

    /// <summary>Copies the stored normal appearance instead of the current one, because the original may be pressed or disabled at the moment.</summary>
    protected override void OnCopied(Component original)
    {
        if (original is not Button { ready: true } from) return;
        Prepare();
        (restColour, restSprite, stateSprite, restScale) = (from.restColour, from.restSprite, from.stateSprite, from.restScale);
    }

    public override void OnEnabled() => SetState(KitCamera.Hovered == Object ? ButtonState.Hover : ButtonState.Normal, true);

    public override void OnDisabled()
    {
        if (!Enabled) SetState(ButtonState.Disabled, true);
        else SetState(ButtonState.Normal, true);
    }

    public virtual void OnHover(bool over)
    {
        if (Enabled) SetState(over ? ButtonState.Hover : ButtonState.Normal, false);
    }

    internal bool Ignores(KitTouch touch) => ignoresSecondClick && touch.IsSecondClick;

    public virtual void OnPress(bool down)
    {
        if (!Enabled || down && KitCamera.Current is { } touch && Ignores(touch)) return;
        // Show a press immediately. Only the change back is animated.
        SetState(down ? ButtonState.Pressed : KitCamera.Hovered == Object ? ButtonState.Hover : ButtonState.Normal, down);
    }

    public virtual void OnDragOver(SceneObject dragged)
    {
        if (Enabled && (DragHighlight || KitCamera.Current is { } t && t.Pressed == Object)) SetState(ButtonState.Pressed, false);
    }

    public virtual void OnDragOut(SceneObject dragged)
    {
        if (Enabled && (DragHighlight || KitCamera.Current is { } t && t.Pressed == Object)) SetState(ButtonState.Normal, false);
    }

    public virtual void OnClick()
    {
        if (!Enabled) return;
        KitCamera.AfterComponents(Object, () =>
        {
            var outer = Current;
            Current = this;
            Bindings.Run(onClick);
            Current = outer;
        });
    }

    public virtual void SetState(ButtonState state, bool instantly)
    {
        Prepare();
        State = state;
        if (shown == null) return;
        if (shown is Sprite sprite)
        {
            // If other code has set a different sprite, use that as the new normal sprite.
            if (sprite.SpriteName != stateSprite) restSprite = sprite.SpriteName;
            var name = state switch { ButtonState.Hover => hoverSprite, ButtonState.Pressed => pressedSprite, ButtonState.Disabled => disabledSprite, _ => restSprite };
            sprite.SpriteName = stateSprite = string.IsNullOrEmpty(name) ? restSprite : name;
        }
        var colour = restColour * (state switch { ButtonState.Hover => hover, ButtonState.Pressed => pressed, ButtonState.Disabled => disabledColour, _ => Colour.White });
        if (instantly || !Object.ActiveInTree)
        {
            Stop(shown.Get<TweenColour>());
            shown.Colour = colour;
        }
        else if (shown.Colour != colour)
        {
            TweenColour.Begin(shown.Object, duration, colour);
        }
        if (pressedScale != 1f)
        {
            var scale = restScale * (state == ButtonState.Pressed ? pressedScale : 1f);
            if (instantly || !Object.ActiveInTree)
            {
                Stop(Get<TweenScale>());
                Transform.LocalScale = scale;
            }
            else
            {
                TweenScale.Begin(Object, duration, scale);
            }
        }
    }

    static void Stop(Tween? running)
    {
        if (running != null && running.Group == 0) running.Enabled = false;
    }

    void Prepare()
    {
        if (ready) return;
        ready = true;
        restScale = Transform.LocalScale;
        shown = tweenTarget != null ? tweenTarget.Get<Widget>() : GetInTree<Widget>(inactive: true);
        if (shown == null) return;
        restColour = shown.Colour;
        stateSprite = shown is Sprite sprite ? sprite.SpriteName : "";
        restSprite = normalSprite.Length > 0 ? normalSprite : stateSprite;
    }
}
