/*
 * Runs characters through a small simulated world and checks where they go and which move messages
 * the client reports. A test gives an order to run, steps the game frame by frame until the path
 * finder is no longer on an automatic path, and then compares the position and the collected
 * messages with the goal. Positions in messages are in hundredths of a unit. Tolerances are needed
 * because a frame moves a character by a whole step of about 0.17 units.
 */
using Engine;
using static GlobalDefine;
using static PathFinder.MoveStatus;

/// <summary>Tests for running along planned paths and from point to point.</summary>
public sealed class PathFinderTests : IDisposable
{
    /// <summary>
    /// Not readonly, because one test replaces it with a world that has its own map. Finder looks
    /// up the player through this field on each use and therefore follows the replacement.
    /// </summary>
    MovementWorld world = new();
    PathFinder Finder => world.Player.PathFinderIns;

    public void Dispose() => world.Dispose();

    static float Distance(Vector3 a, Vector3 b) => GlobalFunction.GetDistance2D(a, b);

    [Fact]
    public void A_short_run_is_reported_once_and_ends_at_its_target()
    {
        var goal = new Vector3(60f, 0f, 62.5f);
        world.Player.RunTo(goal);
        // This goal is only 0.0005 away from the first one and must not cause a second message, or
        // Single() below would throw.
        world.Player.RunTo(goal + new Vector3(0.0005f, 0f, 0f));
        var moves = world.TakeMoves();
        Assert.Equal(((uint)AutoFindPath, 6000u, 6250u, false), (moves.Single().MoveType, moves[0].Posx, moves[0].Posz, moves[0].HasFrame));

        var last = world.At;
        var fastest = 0f;
        Assert.True(world.Game.StepUntil(() =>
        {
            fastest = Math.Max(fastest, Distance(last, world.At));
            last = world.At;
            return !Finder.IsAutoPath();
        }, 200));
        Assert.InRange(Distance(goal, world.At), 0f, 0.1f);
        // The longest distance covered in one step, times 30 steps per second, gives the top
        // speed.
        Assert.InRange(fastest * 30f, 4.9f, 5.25f);
        moves = world.TakeMoves();
        Assert.Equal(((uint)JoyStickMove, true, 0u), (moves[^1].MoveType, moves[^1].HasFrame, moves[^1].Frame));
    }

    [Fact]
    public void A_long_run_is_reported_in_sections_shortly_before_each_of_them()
    {
        var goal = new Vector3(90.5f, 0f, 90.5f);
        world.Player.RunTo(goal);
        Assert.Empty(world.TakeMoves());
        // The list begins with the starting position, so the four points expected below are the
        // start and the ends of three sections.
        var points = new List<Vector3> { world.At };
        var (last, steps) = (world.At, new List<float>());
        Assert.True(world.Game.StepUntil(() =>
        {
            steps.Add(Distance(last, world.At) * 30f);
            last = world.At;
            foreach (var move in world.TakeMoves())
            {
                if (move.MoveType != (uint)AutoFindPath) continue;
                var point = new Vector3(move.Posx / 100f, 0f, move.Posz / 100f);
                Assert.InRange(Distance(points[^1], point), 0.5f, 25.5f);
                // With sections of up to 25 units on a straight path, a limit of 30.5 means that a
                // section is reported no earlier than about 5.5 units before it begins.
                Assert.InRange(Distance(world.At, point), 0f, 30.5f);
                points.Add(point);
            }
            return !Finder.IsAutoPath();
        }, 500));
        // The steps at both ends are left out, since a run can start or end with less than a full
        // step.
        Assert.All(steps.Skip(2).SkipLast(2), static speed => Assert.Equal(MovementWorld.Speed, speed, 0.1f));
        Assert.Equal(4, points.Count);
        Assert.InRange(Distance(goal, points[^1]), 0f, 0.1f);
        Assert.InRange(Distance(goal, world.At), 0f, 0.1f);
    }

    /// <summary>
    /// Each row has the requested x and z, then the expected ones. Each coordinate is limited
    /// separately: 100.5 becomes 99 while its z of 60 stays, and -3 and 200 become 1 and 99.
    /// </summary>
    [Theory]
    [InlineData(0f, 0f, 1f, 1f)]
    [InlineData(100.5f, 60f, 99f, 60f)]
    [InlineData(-3f, 200f, 1f, 99f)]
    public void A_target_outside_the_map_is_moved_inside(float x, float z, float toX, float toZ)
    {
        Finder.SetDestination(new Vector3(x, 0f, z));
        Assert.True(world.Game.StepUntil(() => !Finder.IsAutoPath(), 800));
        Assert.InRange(Distance(new Vector3(toX, 0f, toZ), world.At), 0f, 0.75f);
    }

    [Fact]
    public void A_long_run_is_reported_even_if_the_library_plans_it_on_its_own_thread()
    {
        Navigation.SetUsePathFinderThread(true);
        GameManager.gameManager.bUsePathFinderThread = true;
        world.Player.RunTo(new Vector3(90.5f, 0f, 90.5f));
        var reported = false;
        Assert.True(world.Game.StepUntil(() =>
        {
            // Steps only advance the simulated clock. The planning thread needs real time, which
            // this pause gives it.
            Thread.Sleep(1);
            return reported |= world.TakeMoves().Exists(static move => move.MoveType == (uint)AutoFindPath);
        }, 3000));
        // The switch belongs to the library and not to this world, so it is turned off again for
        // the tests that follow.
        Navigation.SetUsePathFinderThread(false);
    }

    /// <summary>The library divides maps into tiles of four by four cells, but the size of a map need not be a multiple of four.</summary>
    [Fact]
    public void A_narrow_path_stays_straight_whatever_the_width_of_the_map()
    {
        world.Dispose();
        var rows = Enumerable.Repeat(new string('#', 102), 99).ToArray();
        // This row has 50 rows after it, which matches the goal's z of 50.5 when rows are counted
        // from the end. It is one cell wide, so a path that strays sideways hits the wall before x
        // reaches 60.5. Neither 102 nor 99 is a multiple of four.
        rows[^51] = new string('.', 102);
        world = new MovementWorld(rows);
        world.Player.RunTo(new Vector3(60.5f, 0f, 50.5f));
        Assert.True(world.Game.StepUntil(() => !Finder.IsAutoPath(), 200));
        Assert.Equal(60.5f, world.At.x, 0.1f);
    }

    [Fact]
    public void The_joystick_takes_over_from_a_run()
    {
        world.Player.RunTo(new Vector3(50.5f, 0f, 70f));
        world.Game.Step(10);
        InputFeed.KeyDown('s');
        world.Game.Step(5);
        Assert.False(Finder.IsAutoPath());
        var turned = world.At;
        world.Game.Step(10);
        InputFeed.KeyUp('s');
        // The key leads away from the goal at z = 70. Ten steps at about 5 units per second cover
        // some 1.7 units, so a drop of more than 1 shows steady walking.
        Assert.True(world.At.z < turned.z - 1f);
    }

    [Fact]
    public void A_run_starts_when_the_character_is_allowed_to_move()
    {
        world.Player.EnableFlag(RoleFlagType.MOVE, false);
        world.Player.SureRunToPosition(new Vector3(52f, 0f, 50.5f));
        world.Game.Step(5);
        // The order is kept but does not start while the flag is off. It need not be given again
        // after the flag returns.
        Assert.Equal(IdleStatus, Finder.GetMoveStatus());
        world.Player.EnableFlag(RoleFlagType.MOVE, true);
        world.Game.Step(60);
        Assert.Equal(52f, world.At.x, 0.1f);
    }

    [Fact]
    public void A_dynamic_obstacle_ends_a_run()
    {
        // The obstacle reaches from x = 0 to x = 99 and leaves no way around it, so the run has to
        // end just in front of z = 55.
        SceneMng.Instance.AddDynamicBlock(new Vector2(0f, 55f), new Vector2(99f, 55f), 0, -1);
        world.Player.RunTo(new Vector3(50.5f, 0f, 60f));
        Assert.True(world.Game.StepUntil(() => !Finder.IsAutoPath(), 100));
        Assert.InRange(world.At.z, 54f, 55f);
    }

    [Fact]
    public void Other_characters_follow_their_waypoints_and_are_teleported_when_far_behind()
    {
        var other = MovementWorld.Create(8, ClientChaType.ClientCha_NPC, 40f, 40f);
        other.SetChaWayPoints([new Vector3(42f, 0f, 40f), new Vector3(42f, 0f, 42f)], true);
        // Passing false adds the point behind the two that are already waiting, as the check for
        // all three points shows.
        other.SetChaWayPoints([new Vector3(40f, 0f, 42f)], false);
        var seen = new List<Vector3>();
        Assert.True(world.Game.StepUntil(() =>
        {
            seen.Add(other.Transform.Position);
            return !other.PathFinderIns.IsAutoPath();
        }, 120));
        // Distance ignores the height of 2. The tolerance of 0.01 demands that a frame ends on
        // each waypoint, so corners may not be cut.
        foreach (var point in (Vector3[])[new(42f, 2f, 40f), new(42f, 2f, 42f), new(40f, 2f, 42f)]) Assert.Contains(seen, at => Distance(at, point) < 0.01f);
        Assert.Equal(IdleStatus, other.PathFinderIns.GetMoveStatus());

        other.SetChaMoveEndPoint(new Vector3(60f, 0f, 42f));
        // The new end point is 20 units away. Two steps last a fifteenth of a second, too short to
        // walk there.
        world.Game.Step(2);
        Assert.Equal(60f, other.Transform.Position.x, 0.01f);
    }
}
