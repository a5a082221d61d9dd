/*
 * Checks a wheel of eight skill buttons, of which four are active at a time. The constructor sets
 * up the wheel and its buttons, and each test then steps the game so that the wheel can react. One
 * test drags the wheel and compares button positions before and after; the other resizes the
 * screen and checks the radius.
 */
using Engine;
using static GlobalDefine;

public sealed class TurntableTests : IDisposable
{
    readonly MovementWorld world = new();
    readonly Turntable wheel = new SceneObject("wheel").Add<Turntable>();

    public TurntableTests()
    {
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        (wheel.speed, wheel.radius, wheel.changeGears) = (600f, 142f, 4);
        for (var i = 0; i < 8; i++)
        {
            var button = new SceneObject($"Skill{i + 1}Button");
            button.Transform.SetParent(wheel.Transform, false);
            wheel.skillbarlist.Add(button);
        }
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Both parts of the drag must point the same way and be long enough: (11, 11) and (-11, -11)
    /// turn the wheel, but (10, 50) and (11, -11) do not. Level 29 or a missing skill also prevents
    /// it.
    /// </summary>
    [Theory]
    [InlineData(30, 11f, 11f, true, 4)]
    [InlineData(30, -11f, -11f, true, 4)]
    [InlineData(30, 10f, 50f, true, 0)]
    [InlineData(30, 11f, -11f, true, 0)]
    [InlineData(29, 11f, 11f, true, 0)]
    [InlineData(30, 11f, 11f, false, 0)]
    public void A_drag_turns_the_wheel_from_level_30(int level, float x, float y, bool hasSkill, int gear)
    {
        world.Data.SetAtb((int)CharAtb.ChgAtb_Level, level, -1);
        if (hasSkill) world.Data.SkillManager.OwnSkillInfo[6] = 5;
        world.Game.Step();
        // Read before the drag, this is the place that button 4 must reach after a turn.
        var place = wheel.skillbarlist[0].Transform.Position;

        Assert.Equal(gear != 0, wheel.Drag(new Vector2(x, y)));
        // The wheel must stop at the right position regardless of the frame rate.
        for (var time = 0f; time < 0.34f; time += 0.017f) world.Game.Step(1, 0.017f);
        Assert.Equal((gear, false), (wheel.Gears, wheel.Turning));
        var first = wheel.skillbarlist[gear].Transform;
        Assert.InRange(Vector3.Distance(place, first.Position), 0f, 0.01f);
        // The buttons stay upright although the wheel turns.
        Assert.InRange(Vector3.Distance(Vector3.Up, first.Up), 0f, 0.001f);
        Assert.Equal([.. Enumerable.Range(gear, 4)], Enumerable.Range(0, 8).Where(i => wheel.skillbarlist[i].Active));
    }

    [Theory]
    [InlineData(1024, 768, 114f)]
    [InlineData(1280, 720, 135.5f)]
    [InlineData(2560, 1080, 135.5f)]
    public void On_a_narrow_screen_the_buttons_are_closer_together(int width, int height, float radius)
    {
        world.Game.Run.Resize(width, height);
        wheel.isAutoRadius = true;
        world.Game.Step();
        Assert.Equal(radius, wheel.radius, 0.1f);
        // The buttons are children of the wheel, so the length of their local position is their
        // distance from its centre.
        Assert.All(wheel.skillbarlist, button => Assert.Equal(radius, button.Transform.LocalPosition.Length, 0.1f));
    }
}
