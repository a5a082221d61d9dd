/*
 * Checks two on-screen joysticks with simulated touches: JoyStickLogic, which moves the player,
 * and UIJoyStick, which scripts read. The constructor builds a small tree of corner, ring and
 * stick around a known screen point, and Touch feeds one finger event relative to that point and
 * then steps one frame. Dispose must clear the static reference to the player, which would
 * otherwise outlive the test.
 */
using Engine;
using WidgetKit;

public sealed class JoyStickTests : IDisposable
{
    /// <summary>
    /// The centre of the joystick in screen pixels. Distances in the tests are measured from here.
    /// </summary>
    static readonly Vector2 rest = new(300f, 200f);

    readonly WindowWorld world = new();
    readonly Camera camera;
    readonly JoyStickLogic stick;
    readonly SceneObject player;

    public JoyStickTests()
    {
        camera = world.Manager.UICamera!.Camera;
        camera.OrthographicSize = 1f;
        var corner = Child(world.Manager.Object, "Corner");
        // The tree is placed by converting from screen to world, so that touches in pixels hit it.
        corner.Transform.Position = camera.ScreenToWorld(new Vector3(rest.x, rest.y, 1f));
        var ring = Child(corner, "Ring");
        var image = Child(ring, "Stick");
        // The collider reaches 50 to each side of the centre, so a touch at 300 misses it and one
        // at 20 hits it.
        image.Add<BoxCollider>().Size = new Vector3(100f, 100f, 1f);
        var widget = image.Add<Sprite>();
        stick = image.Add<JoyStickLogic>();
        (stick.m_JoyStickSprite, stick.m_BackGround1, stick.m_BackGround2) = (widget, ring.Add<Sprite>(), Child(ring, "Halo").Add<Sprite>());
        player = new SceneObject("player") { Active = false };
        ObjManager.Instance.PlayerCha = player.Add<ClientCha>();
        world.Step(2);
    }

    public void Dispose()
    {
        ObjManager.Instance.PlayerCha = null!;
        world.Dispose();
    }

    static SceneObject Child(SceneObject parent, string name)
    {
        var child = new SceneObject(name) { Layer = Layers.Number("UIBase") };
        child.Transform.SetParent(parent.Transform, false);
        return child;
    }

    /// <summary>
    /// The finger always has the number 1, which the tests expect in FingerID.
    /// </summary>
    void Touch(float x, float y, Action<int, Vector2> what)
    {
        what(1, rest + new Vector2(x, y));
        world.Step(1);
    }

    [Fact]
    public void The_joystick_follows_the_finger_within_its_ring()
    {
        Touch(5f, 0f, InputFeed.TouchBegan);
        Assert.Equal((1, true), (stick.FingerID, JoyStickLogic.OnPressing));
        Touch(30f, 10f, InputFeed.TouchMoved);
        // The position counts from the centre of the ring, not from where the finger landed: (30,
        // 10), not (25, 10).
        Assert.Equal((30f, 10f), (MathF.Round(stick.getPosition().x), MathF.Round(stick.getPosition().y)));

        // If the finger leaves the ring, the ring moves after it.
        Touch(0f, 130f, InputFeed.TouchMoved);
        Assert.Equal(50f, stick.getPosition().Length, 1f);
        var ring = camera.WorldToScreen(stick.Transform.Parent!.Position);
        // Bringing the finger back to within 50 of the centre would take a move of 130 - 50 = 80.
        // The upper limit of 75 shows that the ring has not gone all the way after one frame.
        Assert.InRange(ring.y - rest.y, 5f, 75f);

        Touch(0f, 130f, InputFeed.TouchEnded);
        Assert.Equal((-1, false, default), (stick.FingerID, JoyStickLogic.OnPressing, stick.getPosition()));
        Assert.Equal(rest.y, camera.WorldToScreen(stick.Transform.Parent!.Position).y, 1f);
    }

    // The distance that the finger moves to the right, and the value passed to scripts.
    [Theory]
    [InlineData(1f, 0f)]
    [InlineData(26f, 0.5f)]
    [InlineData(50f, 1f)]
    [InlineData(90f, 1f)]
    public void The_joystick_for_scripts_returns_direction_and_strength(float x, float strength)
    {
        // The second joystick stands 300 pixels to the right of the first, so that a touch at 300
        // lands on its centre and not on the other stick.
        var ring = Child(stick.Transform.Parent!.Parent!.Object, "Scripted");
        ring.Transform.Position = camera.ScreenToWorld(new Vector3(rest.x + 300f, rest.y, 1f));
        ring.Add<BoxCollider>().Size = new Vector3(100f, 100f, 1f);
        ring.Add<Sprite>();
        var scripted = ring.Add<UIJoyStick>();
        (scripted.targetSprites, scripted.targetStick) = (ring, Child(ring, "Thumb").Transform);
        world.Step(2);

        Touch(300f, 0f, InputFeed.TouchBegan);
        Assert.True(scripted.isPress());
        Touch(300f + x, 0f, InputFeed.TouchMoved);
        // A movement of 26 gives 0.5, not 26 / 50 = 0.52. That fits a scale that starts at 2: (26
        // - 2) / (50 - 2) = 0.5. Beyond 50 the strength stays at 1.
        Assert.Equal((strength, 0f), (MathF.Round(scripted.getPosition().x, 2), MathF.Round(scripted.getPosition().y, 2)));
        Touch(300f + x, 0f, InputFeed.TouchEnded);
        // Clicks on the ground stay blocked just after the release, so that lifting the finger
        // does not also send the player walking.
        Assert.Equal((false, default, false), (scripted.isPress(), scripted.getPosition(), scripted.IsCanClickPath()));
        world.Step(5);
        Assert.True(scripted.IsCanClickPath());
    }

    [Fact]
    public void A_finger_that_slides_onto_the_joystick_grabs_it()
    {
        Touch(300f, 0f, InputFeed.TouchBegan);
        Assert.Equal(-1, stick.FingerID);
        Touch(20f, 0f, InputFeed.TouchMoved);
        Assert.Equal(1, stick.FingerID);
    }

    [Fact]
    public void The_joystick_is_released_without_fingers_or_a_living_player()
    {
        ObjManager.Instance.PlayerCha.isDie = true;
        Touch(0f, 0f, InputFeed.TouchBegan);
        Assert.Equal(-1, stick.FingerID);
        ObjManager.Instance.PlayerCha.isDie = false;
        // The finger has stayed down since the player was dead, so a movement is enough to grab
        // the stick.
        Touch(20f, 0f, InputFeed.TouchMoved);
        Assert.Equal(1, stick.FingerID);
        InputFeed.ReleaseAll();
        world.Step(2);
        Assert.Equal((-1, false), (stick.FingerID, JoyStickLogic.OnPressing));
    }
}
