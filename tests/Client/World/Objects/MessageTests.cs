/*
 * Feeds server messages straight into their handlers and checks what happens to characters, items,
 * gates and the player's data. Most tests first create a character with Figure, then pass further
 * messages to Handle and look the object up again by its scene ID. The character with ID 1000 is
 * the player itself, which also fills the shared ClientCI data; other IDs give other players, and
 * 0 gives a non-player character. Some effects appear only after the game has stepped a frame, so
 * the order of messages and steps matters. The last test sends extreme values and floods the scene
 * to see that the game keeps running.
 */
using Engine;
using Google.Protobuf;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for the effects of server messages on the objects in the scene.</summary>
public sealed class MessageTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    /// <summary>
    /// This must be set before a character is created, because the handler compares the ID in the
    /// message with it to recognise the player.
    /// </summary>
    public MessageTests() => ClientCha.MainPlayerCharID = 1000;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Runs a handler without a network connection. The cast turns its numeric result into the
    /// named codes that the tests compare.
    /// </summary>
    static PACKET_EXE Handle<THandler>(PacketDistributed message) where THandler : Ipacket, new() => (PACKET_EXE)new THandler().Execute(message);

    /// <summary>
    /// Builds a creation message in the server's units. Positions are in hundredths, so 5000 is 50
    /// units; the direction 314 is 3.14 radians; the state time 15,000 becomes 1.5. The name is
    /// sent as GBK bytes. Attributes count up from 100, so each one can be recognised by its value.
    /// </summary>
    static GC_Create_Obj Figure(uint id, ulong charId = 0, int visuals = 0, int attributes = 12, uint x = 5000)
    {
        var message = new GC_Create_Obj
        {
            NID = id, CharID = charId, NRoleAttrID = charId == 0 ? 201u : 1u, NGroup = 2, FPosX = x, FPosY = 5000, FDirRad = 314, ITongID = 7,
            NCurrStateTime = 15_000, BytesStrName = ByteString.CopyFrom(ConverUtil.utf8ToGbkString("林夕")), NProfession = charId == 0 ? 0u : 1u,
        };
        for (uint i = 1; i <= visuals; i++) message.AddNEquipModelID(i);
        for (uint i = 0; i < attributes; i++) message.AddNCharAtb(100 + i);
        return message;
    }

    static ClientCha? Find(int id) => ObjManager.Instance.GetObj(id);

    [Theory]
    [InlineData(20, new[] { 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13 })]
    [InlineData(3, new[] { 1, 2, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0 })]
    public void A_new_character_looks_as_described_in_the_message(int visuals, int[] expected)
    {
        // A character has exactly 13 visual slots. Twenty values are cut after the thirteenth, and
        // three values leave the other ten slots at 0.
        Assert.Equal(PACKET_EXE.PACKET_EXE_CONTINUE, Handle<GC_CREATE_OBJHandler>(Figure(7, visuals: visuals)));
        var cha = Find(7)!;
        Assert.Equal(expected, cha.chaEquipVisual);
        // The first two attributes, 100 and 101, arrive as the current and the maximum hit points.
        Assert.Equal(("林夕", false, 101, 100, 1.5f), (cha.Name, cha.IsPlayer(), (int)cha.maxHitPoint, (int)cha.hitPoint, cha.stateTimeBeforeInit));
        Assert.Equal(3.14f * Maths.RadToDeg, cha.Transform.Euler.y, 0.01f);
        // The speed 1.08 is the ninth attribute, 108, read in hundredths.
        Assert.Equal(1.08f, cha.GetSpeed());
    }

    [Fact]
    public void A_known_character_is_updated_but_the_player_cannot_appear_twice()
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7, 1000));
        var self = VillageWorld.Self;
        Assert.Equal((self, 7, true), (Find(7), ClientCI.GetClientCI()!.iPlayerScnID, self.GetClientCI() != null));
        // Clearing the name shows that the second message updates the existing object: the same ID
        // must bring the name back without an error.
        self.Name = "";
        Assert.Equal(PACKET_EXE.PACKET_EXE_CONTINUE, Handle<GC_CREATE_OBJHandler>(Figure(7, 1000)));
        Assert.Equal("林夕", self.Name);
        // The same character under another scene ID is refused, leaves no object behind and
        // reports one error.
        Assert.Equal(PACKET_EXE.PACKET_EXE_ERROR, Handle<GC_CREATE_OBJHandler>(Figure(8, 1000)));
        Assert.Null(Find(8));
        Assert.Single(world.Game.TakeErrors());
    }

    // The expected result: 0 unchanged, 1 dead and still in the scene, 2 dead and being removed, 3 gone.
    [Theory]
    [InlineData(true, 1u, 3)]
    [InlineData(true, 3u, 1)]
    [InlineData(true, 2u, 0)]
    [InlineData(true, 9u, 0)]
    [InlineData(false, 1u, 3)]
    [InlineData(false, 2u, 2)]
    [InlineData(false, 3u, 3)]
    [InlineData(false, 4u, 1)]
    [InlineData(false, 7u, 2)]
    [InlineData(false, 9u, 3)]
    public void Each_removal_type_treats_the_body_differently(bool isPlayer, uint type, int result)
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7, isPlayer ? 5u : 0u));
        var cha = Find(7)!;
        world.Game.Step();
        Handle<GC_DESTROY_OBJHandler>(new GC_Destroy_Obj { WID = 7, NType = type });
        // Results 2 and 3 leave the manager as soon as the message is handled, even if the body
        // stays visible for a while. Results 0 and 1 can still be found.
        Assert.Equal(result < 2, Find(7) != null);
        world.Game.Step();
        // The variable still holds the reference from before the removal, so comparing it with
        // null tells whether the object was destroyed. A dead body that exists but can no longer
        // be found gives 2, as for a non-player character with type 2.
        Assert.Equal(result, cha == null ? 3 : cha.IsDie() ? Find(7) != null ? 1 : 2 : 0);
    }

    // The type of move, and how far another player has come after the next frame and after two seconds, as a fraction of the distance.
    [Theory]
    [InlineData(PathFinder.MoveStatus.JoyStickMove, 0.05f, 1f)]
    [InlineData(PathFinder.MoveStatus.AutoFindPath, 0.05f, 1f)]
    [InlineData(PathFinder.MoveStatus.NpcMoveStatus, 0.05f, 1f)]
    [InlineData(PathFinder.MoveStatus.TransStatus, 1f, 1f)]
    [InlineData(PathFinder.MoveStatus.MoveEndStatus, 1f, 1f)]
    [InlineData(PathFinder.MoveStatus.PullBack, 1f, 1f)]
    [InlineData(PathFinder.MoveStatus.CurPosition, 1f, 1f)]
    [InlineData(PathFinder.MoveStatus.ClashStatus, 0f, 0f)]
    public void Each_type_of_move_walks_or_jumps_to_its_target(PathFinder.MoveStatus kind, float nextFrame, float later)
    {
        var cha = VillageWorld.Create(7, 5, role: 1);
        world.Game.Step();
        // The target 5300 is x = 53, three units from the start at 50. Dividing the progress by 3
        // gives the fraction.
        Handle<GC_SERVER_OBJ_MOVEHandler>(new GC_Server_Obj_Move { WID = 7, MoveType = (uint)kind, Posx = 5300, Posz = 5000, FDirRad = 9000 });
        world.Game.Step();
        // The tolerance of 0.06 allows for the small first step of a walk, yet clearly separates
        // it from a jump, which has covered the whole distance by now.
        Assert.Equal(nextFrame, (cha.Transform.Position.x - 50f) / 3f, 0.06f);
        world.Game.Step(60);
        Assert.Equal(later, (cha.Transform.Position.x - 50f) / 3f, 0.01f);
    }

    [Theory]
    [InlineData(null, false)]
    [InlineData(10_000u, false)]
    [InlineData(9_999u, true)]
    public void A_move_message_can_be_the_last_of_a_walk(uint? frame, bool stops)
    {
        var cha = VillageWorld.Create(7, 5, role: 1);
        var move = new GC_Server_Obj_Move { WID = 7, MoveType = 16, Posx = 5300, Posz = 5000, FDirRad = 9000 };
        // With null the field is not assigned at all, so the handler sees a message without a
        // frame. Of the given frames, 9,999 ends the walk and 10,000 does not.
        if (frame is { } value) move.Frame = value;
        Handle<GC_SERVER_OBJ_MOVEHandler>(move);
        Assert.Equal(stops, cha.bStoped);
    }

    [Fact]
    public void A_partner_leaves_with_its_player()
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7, 5));
        Handle<GC_CREATE_OBJHandler>(Figure(8));
        (Find(7)!.myPartner, Find(8)!.myOwner) = (Find(8), Find(7));
        // Only the player's removal is sent. The partner, linked in both directions above, must go
        // with it.
        Handle<GC_DESTROY_OBJHandler>(new GC_Destroy_Obj { WID = 7, NType = 1 });
        Assert.True(Find(7) == null && Find(8) == null);
    }

    [Fact]
    public void A_companion_can_be_summoned_renamed_replaced_and_dismissed()
    {
        world.Game.Tables["HuoBanZong"] = """[{ "Id": 3, "RoleAttrId": 201 }, { "Id": 4, "RoleAttrId": 202 }]""";
        world.Game.Tables["HuoBanEffect"] = "[]";
        // The owner's name "12*b" begins with the ID of the second text. The title must contain
        // the name as it is, not "another text".
        world.Game.Tables["StrDictionary"] = """[{ "Id": 14515, "StrDictionary": "{0}'s companion" }, { "Id": 12, "StrDictionary": "another text" }]""";
        // The tables were replaced after the world was opened, so the table manager has to forget
        // what it has loaded.
        GCGame.Table.TableManager.Reset();
        Handle<GC_CREATE_OBJHandler>(Figure(7, 5));
        var owner = Find(7)!;
        owner.Name = "12*b";
        Summon(3, "Moth");
        var moth = owner.myPartner!;
        Assert.Equal(("Moth", "12*b's companion", 201, owner.maxHitPoint), (moth.Name, moth.Title, moth.objAttrID, moth.maxHitPoint));
        // Summoning the same kind keeps the object and only changes its name. Another kind, as
        // below, gives a partner with a different role.
        Summon(3, "Fly");
        Assert.Equal((moth, "Fly"), (owner.myPartner, moth.Name));
        Summon(4, "Owl");
        Assert.Equal((202, "Owl"), (owner.myPartner!.objAttrID, owner.myPartner.Name));
        // This message leaves out NData2, which Summon sets to 1, and that makes it a dismissal.
        Handle<GC_PARTNERHandler>(new GC_Partner { ReqType = 3, NPartnerID = 4, NData1 = 7 });
        Assert.Null(owner.myPartner);

        static void Summon(uint kind, string name)
        {
            // NData1 is the scene ID of the owner. The companion's name is sent as UTF-8, unlike
            // the GBK names of characters.
            var message = new GC_Partner { ReqType = 3, NPartnerID = kind, NData1 = 7, NData2 = 1 };
            message.AddPatners(new PartnerData { NPartnerID = kind, CName = ByteString.CopyFromUtf8(name) });
            Handle<GC_PARTNERHandler>(message);
        }
    }

    [Fact]
    public void Items_are_placed_on_whole_units_and_plants_exactly()
    {
        world.Game.Tables["ItemBase"] = """[{ "Id": 9 }]""";
        world.Game.Tables["CollectAttr"] = """[{ "Id": 9, "ModelId": 1 }]""";
        world.Game.Tables["ItemDropModelAttr"] = """[{ "Id": 1, "ModelID": 1 }]""";
        GCGame.Table.TableManager.Reset();
        // These positions are in ten-thousandths. The item's 12.3456 and 9.9999 are cut to 12 and
        // 9, not rounded to 10.
        Handle<GC_CREATE_ITEMHandler>(new GC_Create_Item { NID = 5, NModelID = 9, FPosX = 123_456, FPosY = 99_999, NNum = 3 });
        // The plant keeps its fractions. Its direction 15,708 is 1.5708 radians, which is 90
        // degrees.
        Handle<GC_CREATE_COLLECTOBJHandler>(new GC_Create_CollectObj { NID = 6, NAttrID = 9, FPosX = 123_456, FPosY = 99_999, FDir = 15_708 });
        ObjWLP item = ObjManager.Instance.GetObj<ObjWLP>(5)!, plant = ObjManager.Instance.GetObj<ObjWLP>(6)!;
        Assert.Equal((new Vector3(12f, 2f, 9f), 3), (item.Transform.Position, ((ClientItemObj)item).ItemNum));
        Assert.Equal((new Vector3(12.3456f, 2f, 9.9999f), 90), (plant.Transform.Position, (int)MathF.Round(plant.Transform.Euler.y)));
        for (uint id = 5; id <= 6; id++) Handle<GC_DESTROY_OBJHandler>(new GC_Destroy_Obj { WID = id, NType = 4 });
        world.Game.Step();
        // Both variables were filled before the removal, so they equal null only if the objects
        // themselves were destroyed.
        Assert.True(item == null && plant == null);
    }

    [Fact]
    public void In_a_private_dungeon_the_player_arrives_at_the_gate()
    {
        var map = SceneMng.Instance;
        map.LoadSceneInfo([.. SceneMngTests.Map(160, 160, portals: 1), 0, 0, 0, 0, 20, 0, 0, 0, 30, 0, 0, 0, 0, 0, 0, 0]);
        // The flag has to be set before the characters are created, since it changes where the
        // player is placed.
        map.bLocalCopyScn = true;
        Handle<GC_CREATE_OBJHandler>(Figure(7, 1000));
        Handle<GC_CREATE_OBJHandler>(Figure(8));
        // Both messages say (50, 50). Only the player is moved to the gate at (20, 30); the other
        // character stays where the server put it.
        Assert.Equal((new Vector3(20f, 2f, 30f), new Vector3(50f, 2f, 50f)), (Find(7)!.Transform.Position, Find(8)!.Transform.Position));
    }

    [Fact]
    public void The_server_can_hide_and_show_the_gates()
    {
        var gates = KRTelePortPoint.telePortRoot = new SceneObject("gates");
        foreach (var shown in (bool[])[false, true])
        {
            Handle<GC_HIDECLIENTOBJHandler>(new GC_HideClientObj { EHide_Type = 1, IPara1 = shown ? 1 : 0 });
            // The second message has another type and the opposite value. The gates must still end
            // up as the type 1 message said.
            Handle<GC_HIDECLIENTOBJHandler>(new GC_HideClientObj { EHide_Type = 2, IPara1 = shown ? 0 : 1 });
            Assert.Equal(shown, gates.Active);
        }
    }

    [Fact]
    public void A_character_marked_as_a_fake_player_stays_marked()
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7));
        // The first message does not mark the character, the second marks it with ID 5, and the
        // third can neither remove the mark nor change the ID to 6.
        foreach (var (mark, id) in ((int, long)[])[(0, 4), (1, 5), (0, 6)]) Handle<GC_FAKEPLAYERHandler>(new GC_FakePlayer { ObjID = 7, IsFakePlayer = mark, LlCharID = id });
        Assert.Equal((true, 5), (Find(7)!.isFakePlayer, Find(7)!.GetcharID()));
    }

    [Fact]
    public void A_push_reaches_its_target_in_the_given_time()
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7));
        world.Game.Step();
        // The first push goes from 50 to 53, and the second starts there and goes back. The end
        // point must be the same whatever the acceleration.
        foreach (var (x, acceleration) in ((uint, uint)[])[(5300, 1_000_000), (5000, 1_000_800)])
        {
            Handle<GC_FORCE_MOVEHandler>(new GC_Force_Move { ObjID = 7, DesX = x, DesY = 5000, TotalTime = 1000, MoveAcc = acceleration });
            // Forty frames are about 1.3 seconds at 30 frames per second, enough for a push of
            // 1000 milliseconds.
            world.Game.Step(40);
            Assert.Equal(x / 100f, Find(7)!.Transform.Position.x, 0.1f);
        }
        // A push that takes no time is rejected with an error code.
        Assert.Equal(PACKET_EXE.PACKET_EXE_ERROR, Handle<GC_FORCE_MOVEHandler>(new GC_Force_Move { ObjID = 7, TotalTime = 0 }));
    }

    [Fact]
    public void The_server_changes_the_players_attributes()
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7, 1000));
        var data = ClientCI.GetClientCI()!;
        var batch = new GC_CharAtbChange_Big { IIsSourceChar = 1 };
        // The numbers are pairs of type and value: 16 becomes 500 and 21 becomes 800. The final 28
        // has no value, so the handler must cope with an incomplete pair.
        foreach (var number in (uint[])[16, 500, 21, 800, 28]) batch.AddNAtbArray(number);
        Handle<GC_CHARATBCHANGE_BIGHandler>(batch);
        Assert.Equal((500, 800f), (data.GetAtb(CharAtb.ChgAtb_HP), VillageWorld.Self.maxHitPoint));
        Handle<GC_CHARATBCHANGEHandler>(new GC_CharAtbChange { IIsSourceChar = 1, NAtbType = 1, NAtbValue = 30 });
        Assert.Equal((30, 30), (data.GetAtb(CharAtb.ChgAtb_Level), VillageWorld.Self.chaLevel));
        Handle<GC_CHAR_FLAG_CHANGEDHandler>(new GC_Char_Flag_Changed { NType = 5, NValue = 300 });
        // A flag holds one byte, so 300 is stored as 300 - 256 = 44.
        Assert.Equal(44, data.GetFlag(5));
        Handle<GC_SYNC_SERVERVALUEHandler>(new GC_Sync_ServerValue { NType = 2, NValue1 = 9, NValue2 = 3 });
        // Only type 1 writes a world flag. The type 2 message before it must leave flag 9 at 0.
        Handle<GC_SYNC_SERVERVALUEHandler>(new GC_Sync_ServerValue { NType = 1, NValue1 = 8, NValue2 = 3 });
        Assert.Equal((0, 3), (data.GetWorldFlag(9), data.GetWorldFlag(8)));
    }

    [Theory]
    [InlineData(28, 29, true, "PlayerFrameLogic.ChangeLev() FunctionRootLogic.IsShowRevivalButton() FunctionRootLogic.ShowDynamicButtonForLua(3,true)")]
    [InlineData(29, 30, false, "PlayerFrameLogic.ChangeLev() FunctionRootLogic.IsShowRevivalButton() FunctionRootLogic.ShowDynamicButtonForLua(3,true) "
        + "PlayerFrameLogic.CloseFreeRenameRedPoint() UIRoleManager.CloseFreeRenameRedPoint()")]
    [InlineData(99, 100, true, "reborn")]
    [InlineData(40, 35, true, "")]
    public void Reaching_a_new_level_updates_the_windows(int old, uint level, bool mayRename, string calls)
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7, 1000));
        var data = ClientCI.GetClientCI()!;
        // The old level is stored directly, so the message below is the only change that the
        // handler can compare it with.
        data.SetAtb((int)CharAtb.ChgAtb_Level, old, -1);
        PlayerPreferenceData.Rename = true;
        // Listening starts after the player has been created, which keeps calls made during
        // creation out of the result.
        VillageWorld.ListenToScripts();
        Handle<GC_CHARATBCHANGEHandler>(new GC_CharAtbChange { IIsSourceChar = 1, NAtbType = 1, NAtbValue = level });
        // Each case ends with the general attribute call. When a falling level makes no other
        // call, TrimStart removes the space that would be left in front.
        Assert.Equal((calls + $" AtbChangedManager.OnAtbChangedHandeler(1,{level})").TrimStart(), VillageWorld.ScriptCalls);
        // Going from 29 to 30 ends the free rename, so the preference set to true above becomes
        // false. The other cases leave it alone.
        Assert.Equal((mayRename, (int)level), (PlayerPreferenceData.Rename, data.GetAtb(CharAtb.ChgAtb_Level)));
    }

    // A plus marks calls made while the player is dead.
    [Theory]
    [InlineData(true, 2, "ReviveManager.ShowUI(2,9,false)+", "ReviveManager.CloseUI(true)", false)]
    [InlineData(false, 2, "", "", true)]
    [InlineData(false, 3, "", "", false)]
    public void Dead_players_are_revived_when_the_server_says_so(bool isSelf, int type, string death, string revival, bool staysDead)
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7, isSelf ? 1000u : 5u));
        VillageWorld.ListenToScripts();
        // With NIsDing set to 1 the message reports a death. For the player it also opens the
        // revival window with the type and the waiting time.
        Handle<GC_CHAR_REVIVEHandler>(new GC_Char_Revive { NID = 7, NType = type, NReviveTime = 9, NIsDing = 1 });
        Assert.Equal((true, death), (Find(7)!.IsDie(), VillageWorld.ScriptCalls));
        Handle<GC_CHAR_REVIVEHandler>(new GC_Char_Revive { NID = 7, NType = type });
        // Without NIsDing the same message is about revival. The player revives with type 2, but
        // another player stays dead until type 3 arrives. The calls made at death no longer
        // appear, because reading ScriptCalls also clears it.
        Assert.Equal((staysDead, revival), (Find(7)!.IsDie(), VillageWorld.ScriptCalls));
    }

    [Fact]
    public void The_end_of_a_fight_is_announced_once()
    {
        VillageWorld.ListenToScripts();
        // The second 1 and the second 0 repeat a known status and must not announce the end of the
        // fight again.
        foreach (var status in (int[])[2, 1, 1, 0, 0]) Handle<GC_IN_OUT_BATTLE_STATUSHandler>(new GC_IN_OUT_BATTLE_STATUS { Status = status });
        Assert.Equal(("5321", 180f), (VillageWorld.ScriptCalls, ClientCI.GetClientCI()!.LeftBattleStatusTimes));
    }

    [Theory]
    [InlineData(2, 102)]
    [InlineData(3, 0)]
    [InlineData(4, 0)]
    public void Lines_without_an_ID_return_zero(int line, int id)
    {
        var list = new GC_SceneNotify { NotifyType = 0 };
        for (var i = 1; i <= 3; i++) list.AddLineIndex(i);
        for (var i = 101; i <= 102; i++) list.AddLineUniqID(i);
        Handle<GC_SCENENOTIFYHandler>(list);
        Assert.Equal(id, SceneLineInfoData.Instance.UniqueIdOf(line));
    }

    [Fact]
    public void A_new_outfit_is_also_stored_for_the_character_selection()
    {
        Handle<GC_CREATE_OBJHandler>(Figure(7, 1000, visuals: 13));
        var (data, role) = (ClientCI.GetClientCI()!, GameManager.gameManager.PlayerDataPool.currentRoleData);
        // Fifteen visuals are sent, but only the first thirteen, 20 to 32, are kept. The colour
        // goes to the character and to the stored role.
        Handle<GC_CHANGE_EQUIPHandler>(Look(20, 15, hairColour: 0xFF80_4001));
        Assert.Equal(Enumerable.Range(20, 13), data.chaEquipVisual);
        Assert.Equal((0xFF80_4001, 0xFF80_4001), (VillageWorld.Self.GetFashionHairColorHSB(), role.nFashionHairColor));
        Handle<GC_CHANGE_EQUIPHandler>(Look(40, 5));
        // A short list replaces only the slots it covers. The other eight keep 25 to 32, whereas a
        // new character would get zeros there.
        Assert.Equal([40, 41, 42, 43, 44, 25, 26, 27, 28, 29, 30, 31, 32], role.chaEquipVisual);
        Handle<GC_CHANGE_EQUIPHandler>(Look(0, 0, hairColour: 0xFF80_4001));
        // The message has a colour but no visuals, and both places must then hold 0.
        Assert.Equal((0u, 0u), (VillageWorld.Self.GetFashionHairColorHSB(), role.nFashionHairColor));
    }

    static GC_Change_Equip Look(int first, int visuals, uint hairColour = 0)
    {
        var message = new GC_Change_Equip { NID = 7 };
        for (var i = 0; i < visuals; i++) message.AddNVisualID(first + i);
        // A colour of 0 means that the field is left out of the message, not sent as 0.
        if (hairColour != 0) message.NHairColor = hairColour;
        return message;
    }

    [Fact]
    public void Invalid_messages_do_not_break_the_game()
    {
        Handle<GC_CREATE_OBJHandler>(Figure(1, 1000));
        // These are a repeated ID, two that become negative as a signed number (the largest
        // becomes -1) and one above 5000.
        foreach (var id in (uint[])[2, 2, 0x8000_0001, 6000, uint.MaxValue]) Handle<GC_CREATE_OBJHandler>(Figure(id, id));
        // ID 1 already belongs to the player, so a different character under it must be refused.
        Assert.Equal(PACKET_EXE.PACKET_EXE_ERROR, Handle<GC_CREATE_OBJHandler>(Figure(1)));
        Handle<GC_SERVER_OBJ_MOVEHandler>(new GC_Server_Obj_Move { WID = 1, MoveType = (uint)PathFinder.MoveStatus.PullBack, Posx = uint.MaxValue, Posz = 7 });
        Handle<GC_CREATE_OBJHandler>(Figure(3, x: 900_000));
        // As an unsigned number, -500 becomes a huge value. It tests a position on the negative
        // side of the map.
        Handle<GC_CREATE_OBJHandler>(Figure(4, x: unchecked((uint)-500)));
        Handle<GC_SERVER_OBJ_MOVEHandler>(new GC_Server_Obj_Move { WID = 99, MoveType = 16 });
        // Runs through the type numbers 0 to 39, whether or not MoveStatus names them, each with a
        // target far outside the map.
        foreach (var type in Enumerable.Range(0, 40)) Handle<GC_SERVER_OBJ_MOVEHandler>(new GC_Server_Obj_Move { WID = 3, MoveType = (uint)type, Posx = uint.MaxValue, Posz = 7 });
        world.Game.Step();
        Handle<GC_CREATE_ITEMHandler>(new GC_Create_Item { NID = 5, NModelID = 12345 });
        Handle<GC_CREATE_COLLECTOBJHandler>(new GC_Create_CollectObj { NID = 5, NAttrID = 12345 });
        for (uint id = 10; id < 10_010; id++) Handle<GC_CREATE_OBJHandler>(Figure(id));
        world.Game.Step(3);
        var faults = world.Game.TakeErrors();
        // At least 5,000 of the 10,000 characters below ID 10,010 are refused, yet at most 100
        // errors may be reported. Repeated faults must therefore not fill the log.
        Assert.InRange(faults.Length, 4, 100);
        foreach (var part in (string[])["outside the map", "of type 12345", "and another character", "is 5000"]) Assert.Contains(faults, fault => fault.Contains(part));
        Assert.InRange(ObjManager.Instance.allClientChaIdInScene.Count, 1000, 5000);

        var from = VillageWorld.Self.Transform.Position;
        VillageWorld.Self.SetChaAtb((int)CharAtb.ChgAtb_SP, 500, false);
        // The player was pulled towards an impossible place earlier. Being able to take a step
        // shows that its position is still usable.
        Assert.True(VillageWorld.Self.MoveDirection(Vector3.Right, out _, false));
        Assert.NotEqual(from, VillageWorld.Self.Transform.Position);
        // Many of these IDs were never accepted, so the removal must also tolerate unknown
        // objects. The player and a few characters from the start of the test may remain.
        for (uint id = 10; id < 10_010; id++) Handle<GC_DESTROY_OBJHandler>(new GC_Destroy_Obj { WID = id, NType = 1 });
        world.Game.Step();
        Assert.InRange(ObjManager.Instance.allClientChaIdInScene.Count, 1, 10);
    }
}
