/*
 * Checks how characters are found around the player: by a reusable TargetScan, by the filters that
 * decide who counts, and by the static search methods. A scan combines a filter, an area and the
 * searching character, and keeps its results in its own array until it runs again. The last test
 * is separate and steers a TargetObjCtrl with simulated keys.
 */
using Engine;
using static GlobalDefine;

/// <summary>Tests for finding characters in an area.</summary>
public sealed class TargetScanTests : IDisposable
{
    readonly FightWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>Only the first 50 characters found are returned, sorted by distance.</summary>
    [Fact]
    public void A_scan_finds_up_to_fifty_characters()
    {
        // Later monsters stand closer: number 100 is 7 units away and number 159 only 1.1. The
        // first 50 found are 100 to 149, so the nearest result is 149 at 2.1 units, although ten
        // closer monsters exist.
        for (var i = 0; i < 60; i++) FightWorld.Monster(100 + i, 0f, 1f + (60 - i) * 0.1f);
        var scan = new TargetScan(Enemy_Filter.Instance, new Circle_Scaner(world.Player.transCached.Position, 20f, 0f), world.Player);
        // The second round shows that a repeated scan replaces the earlier results and does not
        // add to them.
        for (var round = 0; round < 2; round++)
        {
            Assert.True(scan.ScanTarget());
            Assert.Equal((50, 149), (scan.scanedTargetLength, scan.closestTarget!.targetCha.objID));
            Assert.Equal(100, scan.scanedTarget[49]!.targetCha.objID);
        }
        // Scans run often during fights, so once warmed up they must not allocate memory.
        Assert.Equal(0, Allocations.Of(() => scan.ScanTarget()));
    }

    /// <summary>
    /// Tests which characters pass each filter. E is an enemy, F a friend, P another player, M the main player, D a dead enemy, and U an enemy that
    /// cannot be selected.
    /// </summary>
    [Fact]
    public void Each_filter_accepts_the_right_characters()
    {
        var others = new Dictionary<char, ClientCha>
        {
            ['E'] = FightWorld.Monster(20, 0f, 1f), ['F'] = FightWorld.Monster(21, 0f, 2f), ['D'] = FightWorld.Monster(22, 0f, 3f), ['U'] = FightWorld.Monster(23, 0f, 4f),
            ['P'] = MovementWorld.Create(24, ClientChaType.ClientCha_OtherPlayer, 50f, 55f), ['M'] = world.Player,
        };
        // Sharing the player's group is what turns these two into friends.
        others['F'].GetGroup = others['P'].GetGroup = world.Player.GetGroup;
        others['D'].isDie = true;
        others['U'].bIsCanSelect = false;
        (IFilter Filter, string Found)[] cases =
        [
            (Enemy_Filter.Instance, "E"), (Ally_Filter.Instance, "FPM"), (Player_Filter.Instance, "PM"), (OtherPlayer_Filter.Instance, "P"), (NPC_Filter.Instance, "EFU"),
        ];
        // Matches are joined in the order of "EFDUPM", so the expected strings must keep that
        // order. D appears in none of them, and U passes just the NPC filter.
        foreach (var (filter, found) in cases)
            Assert.Equal(found, string.Concat("EFDUPM".Where(key => filter.Filt(others[key], world.Player))));
        // In a safe place the player has no enemies, so E no longer passes.
        world.Player.EnableFlag(RoleFlagType.INSAFEPLACE, true);
        Assert.False(Enemy_Filter.Instance.Filt(others['E'], world.Player));
        Assert.False(Player_Filter.Instance.Filt(null, world.Player));
    }

    [Fact]
    public void A_search_returns_the_nearest_character()
    {
        // One monster stands 2 units to the side, the other 4 units ahead.
        ClientCha near = FightWorld.Monster(20, 2f, 0f), far = FightWorld.Monster(21, 0f, 4f);
        var range = new Vector2(10f, 10f);
        Assert.Equal(near, TargetScan.FindEnemy(world.Player, range, null, TargetScanType.SCANTYPE_CIRCLE, false));
        // The third argument leaves out a character, so the search moves on to the next one.
        Assert.Equal(far, TargetScan.FindEnemy(world.Player, range, near, TargetScanType.SCANTYPE_RECT, false));
        Assert.Null(TargetScan.FindEnemy(world.Player, range, null, TargetScanType.SCANTYPE_SECTOR, false));
        Assert.Equal(near, TargetScan.FindNearestEnemy(world.Player, 5f));
        Assert.Null(TargetScan.FindNearestEnemy(world.Player, 1.9f));
        Assert.Null(TargetScan.FindNearPlayers(world.Player, range, world.Player, TargetScanType.SCANTYPE_CIRCLE, false));
        // From the shifted centre the player is 0.1 away, the monsters about 2 and 3.9. The player
        // therefore comes first and is skipped.
        Assert.Equal([near, far], TargetScan.FindObj<ClientCha>(world.Player.transCached.Position + Vector3.Forward * 0.1f, 5f, ObjType.OBJTYPE_CHA).Skip(1));
    }

    /// <summary>Developers use the test character in test scenes. It moves relative to the camera and walks over obstacles.</summary>
    [Fact]
    public void The_test_character_is_moved_with_the_keys()
    {
        var rock = new SceneObject("rock");
        rock.Transform.Position = new Vector3(0f, 30f, 0f);
        rock.Add<BoxCollider>().Size = new Vector3(9f, 2f, 9f);
        var figure = new SceneObject("figure").Add<TargetObjCtrl>();
        InputFeed.KeyDown('d');
        world.Game.Step(3, 0.1f);
        InputFeed.KeyUp('d');
        Assert.InRange(figure.Transform.Position.x, 0.9f, 1.6f);
        // The rock is centred at height 30 and is 2 high, so its top is at 31. At most 1.6 units
        // of movement keep the figure on it, and 90 degrees is the direction of the movement.
        Assert.Equal((31f, 90f), (figure.Transform.Position.y, figure.mDir));
    }
}
