/*
 * Puts small widget scenes together in code. Root makes the root object with its camera, a panel
 * and a PanelTicker, and the other methods hang widgets below a parent through Child. Child hands
 * on the parent's layer, which must stay the one the camera draws. PanelTicker brings rectangles
 * and panels up to date at the end of a frame, so changes made by a test show without further
 * calls.
 */
using Engine;
using WidgetKit;

namespace WidgetKitTests;

/// <summary>Short ways to put widgets together in tests.</summary>
internal static class Build
{
    public const int Layer = 14;

    /// <summary>A root with its camera and a panel.</summary>
    public static SceneObject Root()
    {
        var root = new SceneObject("UI Root") { Layer = Layer };
        root.Add<KitRoot>();
        var eye = Child(root, "Camera-UI");
        // Its culling mask is 1 << 14, so it draws only objects on Layer; one that is moved to
        // another layer disappears.
        var camera = eye.Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.Near, camera.Far) = (true, 1f, -10f, 10f);
        (camera.Clear, camera.Background, camera.CullingMask) = (ClearMode.Colour, new Colour(0.13f, 0.2f, 0.21f), 1 << Layer);
        eye.Add<KitCamera>();
        root.Add<Panel>();
        root.Add<PanelTicker>();
        return root;
    }

    public static SceneObject Child(SceneObject parent, string name, float x = 0f, float y = 0f)
    {
        var o = new SceneObject(name) { Layer = parent.Layer };
        // With false the child does not keep its place in the world, so x and y count from the
        // parent.
        o.Transform.SetParent(parent.Transform, false);
        o.Transform.LocalPosition = new Vector3(x, y, 0f);
        return o;
    }

    public static Sprite Sprite(SceneObject parent, string picture, float x, float y, int width = 0, int height = 0, int depth = 1, Atlas? atlas = null)
    {
        var sprite = Child(parent, picture, x, y).Add<Sprite>();
        sprite.Atlas = atlas != null ? atlas : Skin.Common;
        sprite.SpriteName = picture;
        sprite.Depth = depth;
        // The border belongs to the chosen picture, so this has to follow the atlas and the name.
        // Slicing keeps the corners unstretched.
        if (sprite.Border != default) sprite.Type = SpriteType.Sliced;
        // Without a width, the height is ignored too and the picture's own size is used.
        if (width > 0) sprite.SetSize(width, height);
        else sprite.MakePixelPerfect();
        return sprite;
    }

    public static Label Label(SceneObject parent, string text, float x, float y, int size = 18, int depth = 5, Pivot pivot = Pivot.Centre, KitFont? font = null)
    {
        var label = Child(parent, "Label", x, y).Add<Label>();
        label.Font = font != null ? font : Skin.Main;
        label.FontSize = size;
        label.Pivot = pivot;
        label.Depth = depth;
        label.Overflow = Overflow.Free;
        label.Colour = new Colour(0.93f, 0.88f, 0.78f);
        label.Text = text;
        return label;
    }

    /// <summary>
    /// The names of the state pictures are derived from the normal one: "button" needs
    /// "button_hover", "button_pressed" and "button_disabled" in the atlas. An empty text gives a
    /// button without a label, and the label lies one depth above the picture.
    /// </summary>
    public static Button Button(SceneObject parent, string text, float x, float y, int width = 132, int height = 44, string picture = "button", int depth = 2)
    {
        var sprite = Sprite(parent, picture, x, y, width, height, depth);
        sprite.Object.Name = text;
        var button = sprite.Object.Add<Button>();
        (button.hoverSprite, button.pressedSprite, button.disabledSprite) = (picture + "_hover", picture + "_pressed", picture + "_disabled");
        Touchable(sprite);
        if (text.Length > 0) TitleStyle(Label(sprite.Object, text, 0f, 1f, 20, depth + 1, font: Skin.Title));
        return button;
    }

    /// <summary>Pale gold with a dark edge, as on all buttons and titles.</summary>
    public static Label TitleStyle(Label label)
    {
        label.Colour = Colour.White;
        label.Gradient = true;
        label.GradientTop = new Colour(1f, 0.97f, 0.85f);
        label.GradientBottom = new Colour(0.95f, 0.8f, 0.5f);
        label.Effect = TextEffect.Outline;
        label.EffectColour = new Colour(0.08f, 0.05f, 0.04f, 0.85f);
        return label;
    }

    public static void Touchable(Widget widget)
    {
        widget.Object.Add<BoxCollider>();
        // Switching the widget off and on runs its enabling again, now that the collider is there
        // to be found.
        widget.Enabled = false;
        widget.Enabled = true;
    }
}

/// <summary>Does what the game does at the end of every frame.</summary>
internal sealed class PanelTicker : Component
{
    public override void OnFrameEnd()
    {
        // Rectangles come first, so that the panels are updated with their new places and sizes.
        foreach (var rect in Object.GetAllInTree<KitRect>()) rect.OnCustomUpdate();
        Panel.UpdateAll();
    }
}
