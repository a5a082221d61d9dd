/*
 * Passes server messages about lines, obstacles and safe zones directly to their handlers and
 * checks the state these leave in SceneLineInfoData and SceneMng. The prison test goes the other
 * way: it picks an answer of a dialog and decodes the request that the client sends. A fixture for
 * each test provides the game around these shared instances.
 */
using ClientTests.Net;
using Connection;
using Engine;
using SPacket.SocketInstance;

/// <summary>Tests for messages about the scene itself.</summary>
public sealed class SceneMessageTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    static SceneMng Map => SceneMng.Instance;
    /// <summary>
    /// Executes the message with a new handler, which has to return the code for continuing.
    /// </summary>
    static void Handle<THandler>(PacketDistributed message) where THandler : Ipacket, new() =>
        Assert.Equal((uint)PACKET_EXE.PACKET_EXE_CONTINUE, new THandler().Execute(message));

    [Fact]
    public void A_new_list_of_lines_replaces_the_previous_one()
    {
        var list = new GC_SceneNotify { NotifyType = 0, IsTongDeno = 1 };
        for (var line = 1; line <= 3; line++)
        {
            list.AddLineIndex(line);
            list.AddLineUniqID(100 + line);
        }
        var lines = SceneLineInfoData.Instance;
        for (var i = 0; i < 2; i++) Handle<GC_SCENENOTIFYHandler>(list);
        Assert.Equal((3, 1, 102, 0), (lines.LineMax, lines.IsTongDeno, lines.UniqueIdOf(2), lines.UniqueIdOf(4)));
        // A message of type 2 leaves the list alone, whereas an empty one of type 0 clears it.
        Handle<GC_SCENENOTIFYHandler>(new GC_SceneNotify { NotifyType = 2 });
        Assert.Equal(3, lines.LineMax);
        Handle<GC_SCENENOTIFYHandler>(new GC_SceneNotify { NotifyType = 0 });
        Assert.Equal((0, 0, 0), (lines.LineMax, lines.IsTongDeno, lines.UniqueIdOf(2)));
    }

    [Fact]
    public void Obstacles_and_safe_zones_can_be_added_and_removed()
    {
        var walls = new GC_Add_DynamicBlock();
        // Positions of obstacles arrive in thousandths, so 12345 becomes 12.345 and -500 becomes
        // -0.5.
        walls.AddABlocks(new SBlockData { BIndex = 3, NStartPosX = 12345, NStartPosZ = 1000, NEndPosX = -500, NEndPosZ = 2000 });
        Handle<GC_ADD_DYNAMICBLOCKHandler>(walls);
        Assert.Equal((new Vector2(12.345f, 1f), new Vector2(-0.5f, 2f)), (Map.dynamicBlocks[3]!.startPosition, Map.dynamicBlocks[3]!.endPosition));
        var fallen = new GC_Delete_DynamicBlock();
        // Slots 30 and -1 hold no obstacle. They come first to show that they do not stop the
        // removal of slot 3.
        foreach (var slot in (int[])[30, -1, 3]) fallen.AddADeleteIndexes(slot);
        Handle<GC_DELETE_DYNAMICBLOCKHandler>(fallen);
        Assert.All(Map.dynamicBlocks, Assert.Null);

        var places = new GC_Add_SafePlace();
        // Safe zones use hundredths, for the angle as well: 1250 becomes 12.5 and 4500 becomes 45
        // degrees. The zone sent with index 2 ends up in slot 1, and the one with index 0 in slot
        // 0.
        places.AddASafePlaces(new SSafePlaceData { BIndex = 2, NCenterPosX = 1250, NCenterPosZ = 300, NSafePlaceType = 1, NAngle = 4500, NParam1 = 250, NParam2 = 700 });
        places.AddASafePlaces(new SSafePlaceData { BIndex = 0, NCenterPosX = 100, NCenterPosZ = 100, NSafePlaceType = 0, NAngle = 0 });
        Handle<GC_ADD_SAFEPLACEHandler>(places);
        var yard = Map.safePlaces[1]!;
        Assert.Equal((new Vector2(12.5f, 3f), SceneSafePlace.SafePlaceType.SAFE_PLACE_TYPE_RECT, 45f, 2.5f, 7f), (yard.center, yard.type, yard.angle, yard.param1, yard.param2));
        Assert.Equal(0f, Map.safePlaces[0]!.param1);
        var gone = new GC_Delete_SafePlace();
        // Unlike the index in the message that adds a zone, this one is the slot itself.
        gone.AddADeleteIndexes(1);
        Handle<GC_DELETE_SAFEPLACEHandler>(gone);
        Assert.Equal([true, false], [Map.safePlaces[0] != null, Map.safePlaces[1] != null]);
    }

    // Players with a high sin value cannot use the normal way out.
    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(99, 1, 0)]
    [InlineData(99, 2, 2)]
    public void The_prison_guard_offers_two_ways_out(int sin, int answer, int requested)
    {
        var sent = new RecordedLibrary();
        ConnectionLibrary.Current = sent;
        ClientNetMng.GetInstance().CreateMainClientCI().SetAtb((int)GlobalDefine.CharAtb.ChgAtb_Sin, sin, -1);
        var option = OptionDataManager.Instance.GetOptionData(OptionData.DialogEventType.EVENT_JIANYU)!;
        if (answer == 1) option.optionDel1!(option.param1);
        else option.optionDel2!(option.param2);
        // Each frame is hexadecimal text. Its first 8 characters are a header of 4 bytes, and the
        // rest is the message. With a sin value of 99 the first answer sends nothing.
        Assert.Equal(requested == 0 ? [] : [requested], sent.Frames.Select(static f => ((CG_OUT_PRISON)new CG_OUT_PRISON().ParseFrom(Convert.FromHexString(f[8..]))).OutPrisonType));
    }
}
