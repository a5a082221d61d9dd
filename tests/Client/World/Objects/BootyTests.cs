/*
 * Drops an item near the player and follows it from the jump through landing to the flight to its
 * owner, or to its disappearance. The constructor supplies the item and model tables, Drop creates
 * the object, and PickedUp reads the requests sent to the server.
 */
using Engine;
using GCGame.Table;

/// <summary>Tests for items dropped by monsters.</summary>
public sealed class BootyTests : IDisposable
{
    const int Id = 70;

    readonly MovementWorld world = new();

    public BootyTests()
    {
        world.Game.Tables["ItemBase"] = """[{ "Id": 5, "Name": "Herb", "Quality": 3 }, { "Id": 6, "DropModelID": 9 }]""";
        world.Game.Tables["ItemDropModelAttr"] = """[{ "Id": 1, "ModelID": 2, "IsRotation": true }]""";
        world.Game.Tables["RoleModel"] = """[{ "Id": 2, "ResPath": "pouch", "Radius": 0.2, "Height": 0.4 }]""";
        // Makes the tables load again, so that the rows set above are used.
        TableManager.Reset();
        world.Control.bIsInUse = false;
        GameManager.gameManager.ClientNetType = GlobalDefine.ClientNetConnectType.OnLine;
    }

    public void Dispose() => world.Dispose();

    ClientItemObj Drop(int model = 5, int count = 3)
    {
        // The field for the role carries the ID of the item here, and the first parameter the
        // number of items.
        ObjManager.Instance.CreateItem(new Obj_Init_Data { m_ObjID = Id, m_RoleAttrID = model, m_Param1 = count, m_fX = 54f, m_fZ = 50f });
        return ObjManager.Instance.GetObj<ClientItemObj>(Id)!;
    }

    List<CG_PickUpItem> PickedUp() => world.Take<CG_PickUpItem>(MessageID.PACKET_CG_PICKUPITEM);

    /// <summary>
    /// The limits are the same for ten and for 144 frames per second, so the motion may not depend
    /// on the length of a frame.
    /// </summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(1f / 144f)]
    public void Loot_jumps_up_lands_and_flies_to_its_owner(float frame)
    {
        var booty = Drop();
        var highest = 0f;
        float? landed = null, left = null, arrived = null;
        for (var time = 0f; time < 8f && arrived is null; time += frame)
        {
            world.Game.Step(1, frame);
            // The variable is never reassigned. The comparison becomes true when the engine has
            // destroyed the object.
            if (booty == null) arrived = time;
            else
            {
                highest = MathF.Max(highest, booty.Transform.Position.y);
                // The operator keeps the first time, although the condition stays true in later
                // frames.
                if (booty.IsGrounded) landed ??= time;
                if (booty.IsBeginFly) left ??= time;
            }
        }
        Assert.InRange(highest, 3.5f, 7f);
        Assert.InRange((left - landed)!.Value, 1.2f, 1.5f);
        Assert.InRange((arrived - left)!.Value, 0.2f, 1.2f);
        Assert.Equal([(Id, 5, 3L)], PickedUp().Select(static p => (p.WID, p.ModelID, p.Num)));
        Assert.Empty(ObjManager.Instance.allItemObjIdInScene);
    }

    [Theory]
    [InlineData(1, "Herb*1")]
    [InlineData(3, "Herb*3")]
    public void The_name_plate_of_loot_shows_the_number_of_items(int count, string plate)
    {
        var booty = Drop(count: count);
        Assert.True(world.Game.StepUntil(() => booty.IsGrounded));
        Assert.Equal(plate, booty.Name);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Loot_without_an_owner_or_older_than_eight_seconds_disappears_without_a_message(bool hasOwner)
    {
        var booty = Drop();
        // Ten steps take a third of a second, which brings the age from 7.9 to about 8.2 seconds,
        // past the limit.
        if (hasOwner) booty.curTime = 7.9f;
        else booty.Owner = null;
        world.Game.Step(10);
        Assert.True(booty == null);
        Assert.Empty(PickedUp());
    }

    [Fact]
    public void Unknown_items_are_not_dropped()
    {
        // Item 6 refers to drop model 9, which has no row, and item 99 does not exist at all.
        Assert.Null(Drop(model: 6));
        Assert.Null(Drop(model: 99));
    }
}
