/*
 * Checks how buffs stack, expire and change a wolf's attributes and flags, with small tables
 * written as JSON in the class. Add creates a buff on the client with the player as its source,
 * while Receive and Lose go through the handlers for server messages. The connection type decides
 * who ends buffs: the local client does it itself, and online they stay until a message removes
 * them. Each step of the world takes 1/30 second.
 */
using Engine;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for buffs and the attributes and flags that they change.</summary>
public sealed class BuffTests : IDisposable
{
    const int Wolf = 20, Bear = 21;
    /// <summary>
    /// Flag buffs use the types 100 to 106. Adds and Pulses share value row 201, but Pulses also
    /// has an effect row.
    /// </summary>
    const int FirstFlag = 100, Shares = 200, Adds = 201, Pulses = 202, Records = 203;

    // Any number of buffs 10, 16 and 17 can be active at once, but 16 removes and prevents 10, and 17 is harmful. If buff 11 is added twice, the
    // longer duration applies. 12 and 13 are in one group, so they replace each other. 14 is in no group. 15 can never be added. 18 protects against
    // harmful buffs.
    const string Rows = """
        [{ "Id": 10, "AddType": 1 }, { "Id": 11, "AddType": 2, "Time": 5 }, { "Id": 12, "AddType": 3, "GroupTag": 1 }, { "Id": 13, "AddType": 3, "GroupTag": 1 },
         { "Id": 14, "AddType": 3 }, { "Id": 15 }, { "Id": 16, "AddType": 1, "ExcludBuffIDs": [10] }, { "Id": 17, "AddType": 1, "BuffType": 2, "DeadOff": true },
         { "Id": 18, "AddType": 1, "BuffType": 1, "ValueTableID": [18] },
         { "Id": 200, "AddType": 1, "ValueTableID": [200] }, { "Id": 201, "AddType": 1, "ValueTableID": [201] },
         { "Id": 202, "AddType": 1, "EffectID": 1, "ValueTableID": [201] }, { "Id": 203, "AddType": 1, "ValueTableID": [203, 204] },
         { "Id": 100, "AddType": 1, "ValueTableID": [100] }, { "Id": 101, "AddType": 1, "ValueTableID": [101] }, { "Id": 102, "AddType": 1, "ValueTableID": [102] },
         { "Id": 103, "AddType": 1, "ValueTableID": [103] }, { "Id": 104, "AddType": 1, "ValueTableID": [104] }, { "Id": 105, "AddType": 1, "ValueTableID": [105] },
         { "Id": 106, "AddType": 1, "ValueTableID": [106] }]
        """;

    /// <summary>
    /// The buffs refer to these rows by ValueTableID. ValueType 30 is the attribute with that
    /// number, 4001 records a value, and the types from 1004 to 1009 set flags. For example, 1009
    /// with the value 1 turns SCALE to 1, and with 0 to -1.
    /// </summary>
    const string Values = """
        [{ "Id": 18, "ValueType": 1007, "Value": 1 },
         { "Id": 100, "ValueType": 1004, "Value": 0 }, { "Id": 101, "ValueType": 1004, "Value": 1 }, { "Id": 102, "ValueType": 1007, "Value": 1 },
         { "Id": 103, "ValueType": 1007, "Value": 0 }, { "Id": 104, "ValueType": 1009, "Value": 1 }, { "Id": 105, "ValueType": 1009, "Value": 0 },
         { "Id": 106, "ValueType": 1005, "Value": 0 },
         { "Id": 200, "ValueType": 30, "Value": -500, "IsCent": true }, { "Id": 201, "ValueType": 30, "Value": 7, "Time": 1 },
         { "Id": 203, "ValueType": 4001, "Value": 50, "IsCent": true }, { "Id": 204, "ValueType": 4001, "Value": 3 }]
        """;

    readonly FightWorld world = new(("BuffTable", Rows), ("BuffValue", Values), ("BuffEffect", """[{ "Id": 1, "Discolor1": [1, 2, 3], "Discolor2": [3, 2, 1] }]"""));
    readonly ClientCha wolf;

    public BuffTests() => wolf = FightWorld.Monster(Wolf, 0f, 3f);

    public void Dispose() => world.Dispose();

    BuffManager Buffs => wolf.buffManager!;
    string Types => string.Join(" ", Buffs.allCurrentBuffSortByTime.Select(static buff => buff.buffType));

    /// <summary>
    /// Without seconds, the duration comes from the table, such as 5 for type 11.
    /// </summary>
    void Add(int type, float? seconds = null) =>
        Buffs.AddBuff(seconds is { } time ? BuffFactory.CreateBuff(type, world.Player, time) : BuffFactory.CreateBuff(type, world.Player));

    // The buffs to add, some with a duration in seconds, and the expected buffs.
    [Theory]
    [InlineData("10 10", "10 10")]
    [InlineData("11 11:5", "11:5")]
    [InlineData("11 11:6", "11:6")]
    [InlineData("11 11:-1", "11:-1")]
    [InlineData("12 13 14 14", "13 14 14")]
    [InlineData("15", "")]
    [InlineData("10 16", "16")]
    [InlineData("16 10", "16")]
    [InlineData("18 17 18", "18 18")]
    [InlineData("17 18", "17 18")]
    public void Buffs_stack_with_others_or_replace_them(string added, string left)
    {
        foreach (var one in added.Split(' '))
            if (one.Split(':') is [var type, var seconds]) Add(int.Parse(type), int.Parse(seconds));
            else Add(int.Parse(one));
        // Durations are compared only if the expected text has a colon. -1 counts as longer than
        // the 5 seconds of the table. Buff 18 keeps out a later 17 but leaves an earlier one in
        // place.
        Assert.Equal(left, string.Join(" ", Buffs.allCurrentBuffSortByTime.Select(buff => left.Contains(':') ? $"{buff.buffType}:{buff.time}" : $"{buff.buffType}")));
    }

    [Fact]
    public void The_number_of_buffs_is_limited()
    {
        // Adds MAX_BUFF_NUM + 2 buffs, one more than the list takes. Client IDs count down from
        // 999999, and the first two are still there, so the oldest buffs are not pushed out.
        for (var i = 0; i <= MAX_BUFF_NUM + 1; i++) Add(10);
        Assert.Equal((MAX_BUFF_NUM + 1, 999999, 999998), (Buffs.allCurrentBuffSortByTime.Count, Buffs.allCurrentBuffSortByTime[0].guid, Buffs.allCurrentBuffSortByTime[1].guid));
        // With true, one matching buff is removed; with false, all of them. The buffs came from
        // the player, so the second call finds none from the wolf, and the count drops by just
        // one.
        Buffs.RemoveBuff(10, MovementWorld.PlayerId, true);
        Buffs.RemoveBuff(10, Wolf, false);
        Assert.Equal(MAX_BUFF_NUM, Buffs.allCurrentBuffSortByTime.Count);
    }

    [Theory]
    [InlineData(ClientNetConnectType.Client_Local, "10")]
    [InlineData(ClientNetConnectType.OnLine, "10 17 11")]
    public void The_client_only_ends_buffs_if_there_is_no_server(ClientNetConnectType net, string left)
    {
        Add(10);
        Add(17);
        Add(11, 0.5f);
        GameManager.gameManager.ClientNetType = net;
        // 20 steps are 0.67 seconds, so the time of buff 11 is up, and 17 has DeadOff and ends
        // with death. Online, both stay.
        world.Game.Step(20);
        Buffs.OnChaDied();
        Assert.Equal(left, Types);
    }

    [Fact]
    public void Buffs_of_hidden_characters_expire_too()
    {
        Add(11, 0.5f);
        Add(10, 3f);
        wolf.SetModelState(ModelObjWLP.ModelState.NotLoad);
        world.Game.Step(30);
        Assert.Equal("11 10", Types);
        wolf.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        // While the wolf is hidden, its list is not updated. This step makes up for the whole time
        // at once: 31 steps take 31/30 seconds off the 3 of buff 10 and end buff 11.
        world.Game.Step();
        Assert.Equal("10", Types);
        Assert.Equal(3f - 31f / 30f, Buffs.allCurrentBuffSortByTime[0].time, 0.01f);
    }

    /// <summary>Adds two buffs that change the same flag. In some cases, they set it to the value that it already has.</summary>
    [Theory]
    [InlineData(FirstFlag, RoleFlagType.MOVE, 0)]
    [InlineData(FirstFlag + 1, RoleFlagType.MOVE, 1)]
    [InlineData(FirstFlag + 2, RoleFlagType.INVINCIBLE, 1)]
    [InlineData(FirstFlag + 3, RoleFlagType.INVINCIBLE, 0)]
    [InlineData(FirstFlag + 4, RoleFlagType.SCALE, 1)]
    [InlineData(FirstFlag + 5, RoleFlagType.SCALE, -1)]
    [InlineData(FirstFlag + 6, RoleFlagType.DEFEND, 0)]
    public void A_flag_is_restored_when_the_last_buff_ends(int type, RoleFlagType flag, int during)
    {
        var before = wolf.GetFlagStateValue(flag);
        Add(type);
        Add(type);
        Assert.Equal(during, wolf.GetFlagStateValue(flag));
        // The false removes both buffs, so that no hold on the flag remains.
        Buffs.RemoveBuff(type, false);
        Assert.Equal(before, wolf.GetFlagStateValue(flag));
        // Check that no buff still holds the flag.
        wolf.EnableFlag(flag, before == 0);
        wolf.EnableFlag(flag, before != 0);
        Assert.Equal(before, wolf.GetFlagStateValue(flag));
    }

    /// <summary>
    /// Shares takes 500 off the 1000. The 45 steps are 1.5 seconds, enough for one more pulse of 7
    /// in Pulses, while Adds is applied just once.
    /// </summary>
    [Theory]
    [InlineData(Shares, 500, 500)]
    [InlineData(Adds, 1007, 1007)]
    [InlineData(Pulses, 1007, 1014)]
    public void Attributes_are_restored_when_a_buff_ends(int type, int first, int later)
    {
        const int number = 30;
        wolf.SetChaAtb(number, 1000, false);
        Add(type);
        Assert.Equal(first, wolf.GetChaAtb(number));
        world.Game.Step(45);
        Assert.Equal(later, wolf.GetChaAtb(number));
        // The value is overwritten while the buff is active, yet 1000 comes back: removal restores
        // the value from before the buff instead of reversing the change, which would give -2 for
        // Adds.
        wolf.SetChaAtb(number, 5, false);
        Buffs.RemoveBuff(type, false);
        Assert.Equal(1000, wolf.GetChaAtb(number));
    }

    [Fact]
    public void All_values_recorded_by_buffs_are_returned()
    {
        Add(Records);
        Add(Records);
        Assert.Equal([50, 3, 50, 3], Buffs.GetAllRecordLogicHandler().Select(static value => value.Value));
        Buffs.RemoveBuff(Records, true);
        Assert.Equal([50, 3], Buffs.GetAllRecordLogicHandler().Select(static value => value.Value));
    }

    static void Receive(int id, int type, int bearer = Wolf, int source = Bear, int seconds = 5) =>
        new GC_SERVER_OBJ_ADDBUFFHandler().Execute(new GC_Server_Obj_AddBuff { IBuffGUID = id, WID = bearer, WBuffID = type, FDuration = seconds, ISrcID = source, IValue = 3 });

    static void Lose(int id, int bearer = Wolf) =>
        new GC_SERVER_OBJ_REMOVEBUFFHandler().Execute(new GC_Server_Obj_RemoveBuff { IBuffGUID = id, WID = bearer });

    /// <summary>Invalid messages have no effect, and cause at most one log line.</summary>
    [Fact]
    public void Buffs_from_the_server_are_added_and_removed_by_ID()
    {
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        FightWorld.Monster(Bear, 2f, 2f);
        Receive(1, 17);
        Receive(2, 18);
        // A message is not subject to the protection of 18, and a negative duration is accepted
        // too.
        Receive(3, 17, seconds: -7);
        Assert.Equal("17 18 17", Types);
        Assert.Equal((3f, Bear, 5f), (Buffs.GetBuff(17)!.buff_runtime_value, Buffs.GetBuff(17)!.fromChaSceneID, Buffs.GetBuff(17)!.time));
        // An unknown bearer, an unknown source and an unknown type each leave the list as it is,
        // so ID 4 can still be used below. Only the type is logged.
        Receive(4, 10, bearer: 99);
        Receive(4, 10, source: 99);
        Receive(4, 999);
        Assert.Equal(["buff 999 is not in buff table"], world.Game.TakeErrors());
        new GC_SERVER_OBJ_ADDBUFFWITHVALUECHANGEHANDLERFORRUNTIMEHandler().Execute(new GC_Server_Obj_AddBuffWithValueChangeHandlerForRuntime
        {
            IBuffGUID = 4, WID = Wolf, WBuffID = 10, FDuration = 5, ISrcID = Bear, IValueType = 30, FInterval = 1, FValue = 9, BIsCent = 1,
        });
        // If the handler is missing, the default tuple makes the comparison fail without an
        // exception.
        Assert.Equal((30, 9, true, 1f), Buffs.GetBuff(10)!.valueChangeHandlerForRunTime is { } change
            ? (change.valueType, change.value, change.isCent, change.fInterval) : default);
        world.Game.Step(60);
        Assert.Equal(0, wolf.GetChaAtb(30));
        Lose(1);
        Lose(1);
        Lose(2, bearer: 99);
        Assert.Equal("18 17 10", Types);
    }

    [Fact]
    public void Thousands_of_buffs_can_be_added_and_removed()
    {
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        // The wolf is its own source because the bear does not exist in this test, and a buff from
        // an unknown source is dropped. MOVE is enabled again at the end only if no buff still
        // holds it.
        for (var i = 0; i < 5000; i++) Receive(i, FirstFlag, source: Wolf);
        world.Game.Step(10);
        for (var i = 0; i < 5000; i++) Lose(i);
        Assert.Equal(("", true), (Types, wolf.IsEnbleFlag(RoleFlagType.MOVE)));
    }
}
