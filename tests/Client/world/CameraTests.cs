/*
 * Lets the main camera follow a hero who stands still unless a test moves him, and measures where
 * the camera ends up. The constructor puts it at rest 15 units from the point it looks at, so each
 * test starts from a settled view. The tests then move the hero, script a move or shake the
 * camera, step the game and compare Eye and Away with that rest.
 */
using Engine;

/// <summary>How the main camera follows, and who may take it over.</summary>
public sealed class CameraTests : IDisposable
{
    readonly GameFixture game = new();
    readonly MainCameraControl control;
    readonly Transform hero = new SceneObject("hero").Transform;

    public CameraTests()
    {
        var camera = new SceneObject("Main Camera") { Tag = "MainCamera" };
        camera.Add<Camera>();
        control = camera.Add<MainCameraControl>();
        // The new components get one step before they are given a target.
        game.Step();
        hero.Position = new Vector3(50f, 3f, 50f);
        control.SetFollowTarget(hero);
        // Without this the camera would still be gliding towards the hero when a test begins.
        control.ForceCameraToLookAtTarget();
    }

    public void Dispose()
    {
        game.TakeErrors();
        game.Dispose();
    }

    Vector3 Eye => control.Transform.Position;
    /// <summary>
    /// Measures from the point the camera looks at, which lies CenterOffset away from the hero's
    /// position.
    /// </summary>
    float Away => Vector3.Distance(Eye, hero.Position + control.CenterOffset);

    [Fact]
    public void It_looks_at_its_target_from_the_wanted_distance()
    {
        Assert.Equal(15f, Away, 3);
        Assert.True(Vector3.Angle(control.Transform.Forward, hero.Position + control.CenterOffset - Eye) < 0.1f);
    }

    /// <summary>
    /// After a way of 10 the camera must still lag behind one step later, but after 30 it must
    /// already be in place. The limit between gliding and jumping lies somewhere between the two.
    /// </summary>
    [Theory]
    [InlineData(10f, false)]
    [InlineData(30f, true)]
    public void It_glides_after_a_walker_and_jumps_after_a_traveller(float way, bool atOnce)
    {
        hero.Position += new Vector3(way, 0f, 0f);
        game.Step();
        Assert.Equal(atOnce, MathF.Abs(Away - 15f) < 0.01f);
        // The glide gets time to settle, and one decimal is enough for its slow end.
        game.Step(90);
        Assert.Equal(15f, Away, 1);
    }

    [Fact]
    public void A_scripted_move_gives_the_camera_back()
    {
        var ended = 0;
        control.OnMoveCameraEnded += () => ended++;
        // The positions are relative to the hero: the end is (50, 3, 50) + (0, 2, 8) = (50, 5,
        // 58). Afterwards the camera must return to its distance of 15 and report the end exactly
        // once.
        Assert.True(control.MoveCamera(new Vector3(0f, 2f, 5f), Quaternion.Identity, new Vector3(0f, 2f, 8f), Quaternion.Identity, 0.2f, 0.5f));
        game.Step(10);
        Assert.Equal(hero.Position + new Vector3(0f, 2f, 8f), Eye);
        game.Step(10);
        Assert.Equal((1, 15f), (ended, MathF.Round(Away, 2)));
    }

    [Fact]
    public void A_shake_dies_away_and_leaves_no_trace()
    {
        var before = Eye;
        control.ShakeCamera(new Vector3(0.2f, 0f, 0f), 0.5f);
        game.Step(4);
        Assert.True(control.IsCameraShaking() && MathF.Abs(Eye.x - before.x) <= 0.2f);
        game.Step(30);
        Assert.False(control.IsCameraShaking());
        // The equality is exact: a shake that was added to the position itself would leave a
        // remainder.
        Assert.Equal(before, Eye);
    }

    /// <summary>
    /// With limits of 20 and 50, -400 turns into -40 and is raised to 20, and 370 turns into 10 and
    /// is raised to 20 as well. Without the turn 370 would be cut to 50. The last angle is within
    /// the limits and stays.
    /// </summary>
    [Theory]
    [InlineData(-400f, 20f)]
    [InlineData(370f, 20f)]
    [InlineData(35f, 35f)]
    public void Angles_are_turned_back_before_they_are_limited(float angle, float expected) =>
        Assert.Equal(expected, MainCameraControl.ClampAngle(angle, 20f, 50f));
}
