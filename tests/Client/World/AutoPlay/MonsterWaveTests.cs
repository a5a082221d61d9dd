/*
 * Checks how MonsterGenerator creates monsters from table rows and moves from one wave to the next
 * without a server. The constructor creates the player with ID 3, Begin starts a generator for one
 * scene, and Kill reports a death and steps the game so that the generator can react. Monsters get
 * ascending IDs after the player's, so the expected IDs depend on the order of creation.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Tests for monsters that only exist on the client.</summary>
public sealed class MonsterWaveTests : IDisposable
{
    const int Dungeon = 103;

    /// <summary>
    /// Rows with the same Id and Priority form one wave, and waves run in ascending priority. Scene
    /// 103 therefore has the waves -1, 5 (two monsters) and 9. AttrID 99 is unknown, and the row
    /// for 105 lies outside the map.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(null,
        ("ClientMonsterGenerator", """
            [{ "Id": 103, "AttrID": 201, "PosX": 40, "PosZ": 40, "Priority": 5 }, { "Id": 103, "AttrID": 201, "PosX": 42, "PosZ": 40, "Priority": 5 },
             { "Id": 103, "AttrID": 201, "PosX": 44, "PosZ": 40, "Priority": -1, "GenerateType": 1, "AutoExitCopyScene": 1 },
             { "Id": 103, "AttrID": 201, "PosX": 46, "PosZ": 40, "Priority": 9, "IsBoss": true }, { "Id": 104, "AttrID": 99, "Priority": 1, "GenerateType": 1 },
             { "Id": 105, "AttrID": 201, "PosX": -20, "PosZ": 40, "Priority": 1, "GenerateType": 1 },
             { "Id": 106, "AttrID": 201, "PosX": 40, "PosZ": 40, "Priority": 1, "GenerateType": 1 }, { "Id": 106, "AttrID": 99, "Priority": 1, "GenerateType": 1 },
             { "Id": 106, "AttrID": 99, "Priority": 2 }, { "Id": 106, "AttrID": 201, "PosX": 42, "PosZ": 40, "Priority": 3 }]
            """),
        ("Drugs", """[{ "Id": 1, "Blood": 300, "Magic": 50 }]""")).Open();

    public MonsterWaveTests()
    {
        VillageWorld.CreateSelf(3);
        // Must match the ID given to CreateSelf.
        ClientCha.PlayerScnID = 3;
        VillageWorld.Self.chaLevel = 1;
        GameManager.gameManager.ClientNetType = ClientNetConnectType.HalfOnLine;
    }

    public void Dispose() => world.Dispose();

    MonsterGenerator Begin(int scene)
    {
        var generator = new SceneObject("MonsterGenerator").Add<MonsterGenerator>();
        generator.Init(scene);
        world.Game.Step(2);
        return generator;
    }

    /// <summary>
    /// Leaves out dead monsters and entries whose object no longer carries the ID it is stored
    /// under.
    /// </summary>
    static int[] Alive(MonsterGenerator generator) => [.. generator.monsterDic.Where(static m => !m.Value.isDie && m.Value.objID == m.Key).Select(static m => m.Key)];

    /// <summary>
    /// The ID must belong to an existing object. The death is set by hand, without damage, and the
    /// step afterwards lets the generator update.
    /// </summary>
    void Kill(int id)
    {
        var monster = ObjManager.Instance.GetObj(id)!;
        monster.isDie = true;
        monster.OnDead();
        world.Game.Step();
    }

    [Fact]
    public void Waves_follow_each_other_until_the_boss_is_dead()
    {
        var generator = Begin(Dungeon);
        // The player has the ID 3, so the first monster gets 4.
        Assert.Equal([4], Alive(generator));
        Kill(4);
        Assert.Equal([5, 6], Alive(generator));
        Kill(5);
        Assert.Equal(1, generator.currentActiveHeap);
        Assert.Equal(6, generator.GetFirstMonster()!.objID);
        Kill(6);
        Kill(7);
        // The boss was the last of three waves, so the index ends at 3, one past the last wave. No
        // monster is left, and a wave that does not exist cannot be started.
        Assert.Equal((3, (ClientCha?)null, false), (generator.currentActiveHeap, generator.GetFirstMonster(), generator.GenHeap(7)));
    }

    [Fact]
    public void A_wave_does_not_end_before_its_summoned_monsters_are_dead()
    {
        var generator = Begin(Dungeon);
        // The summons are added after the monster was created, but before it dies.
        generator.heapDataCollection[0].monsters[0].summons = [new SummonInfo { attrID = 201, delayTime = 1f, bornOffsetPostion = new Vector3(2f, 0f, 0f) }];
        Kill(4);
        Assert.Equal((0, 0), (generator.currentActiveHeap, Alive(generator).Length));
        world.Game.Step(40);
        Assert.Equal([5], Alive(generator));
        // The monster stood at 44 and the offset is 2, so 46 shows that this is the summoned one.
        // The next wave would have stood at 40 and 42.
        Assert.Equal((0, 46f), (generator.currentActiveHeap, ObjManager.Instance.GetObj(5)!.Transform.Position.x));
        Kill(5);
        Assert.Equal(1, generator.currentActiveHeap);
    }

    [Fact]
    public void Monsters_can_be_summoned_without_an_active_wave()
    {
        var generator = Begin(Dungeon);
        generator.heapDataCollection[0].monsters[0].summons = [new SummonInfo { attrID = 201, delayTime = 0.1f }];
        // With -1 no wave is active, so a death must not use the index to look one up.
        generator.currentActiveHeap = -1;
        Kill(4);
        world.Game.Step(10);
        Assert.Equal([5], Alive(generator));
    }

    [Theory]
    [InlineData(500, 800)]
    [InlineData(900, 1000)]
    public void Potions_do_not_heal_above_the_maximum(int before, int after)
    {
        VillageWorld.Self.SetChaAtb((int)CharAtb.ChgAtb_MaxHP, 1000, false);
        VillageWorld.Self.SetChaAtb((int)CharAtb.ChgAtb_HP, before, false);
        Begin(Dungeon).TakeHPMedicine(300);
        // 500 and 300 make 800. 900 and 300 would make 1200, which is cut to the maximum of 1000.
        Assert.Equal(after, VillageWorld.Self.hitPoint);
    }

    [Fact]
    public void Monsters_placed_outside_the_map_appear_at_its_edge()
    {
        var place = Begin(105).GetFirstMonster()!.Transform.Position;
        // The row asks for x = -20. The cell where the monster really stands must be walkable.
        Assert.True(SceneMng.Instance.IsPass((int)place.x, (int)place.z), $"The monster is at {place}.");
    }

    [Fact]
    public void Unknown_monsters_and_scenes_are_skipped()
    {
        Assert.Empty(Begin(104).monsterDic);
        Assert.Contains(world.Game.TakeErrors(), static e => e.Contains("99"));
        // No row has the Id 7, so the scene gets an empty list of waves.
        Assert.Empty(Begin(7).heapDataCollection);
    }

    [Fact]
    public void Unknown_monsters_do_not_delay_the_next_wave()
    {
        var generator = Begin(106);
        Kill(Assert.Single(Alive(generator)));
        // The first wave has one known monster, and its death ends it. The second has only an
        // unknown one and is passed over, so index 2 is active at once.
        Assert.Equal((2, 1), (generator.currentActiveHeap, Alive(generator).Length));
        Assert.Equal(2, world.Game.TakeErrors().Count(static e => e.Contains("99")));
    }
}
