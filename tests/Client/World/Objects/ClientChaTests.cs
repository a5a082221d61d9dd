/*
 * Covers how characters see each other and how they move: hostility, targets, attributes,
 * conversations, pushes, walking to a reported position, and partners. Characters are created at
 * (50, 50) unless a test gives another position, and one is made the player's own with CreateSelf.
 * Rules are checked by direct calls, and movement by stepping the game at 30 frames per second and
 * comparing positions. Script calls and network frames are recorded from the moment a test asks
 * for it, so the preparation has to come first.
 */
using ClientTests.Net;
using Connection;
using Engine;
using static GlobalDefine;

/// <summary>Tests for the relations between characters, and for their movement.</summary>
public sealed class ClientChaTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose() => world.Dispose();

    static SceneMng Map => SceneMng.Instance;

    [Theory]
    [InlineData(10, 11, false)]
    [InlineData(3, 7, false)]
    [InlineData(3, 4, true)]
    [InlineData(4, 4, false)]
    [InlineData(7, 8, true)]
    [InlineData(3, 300, true)]
    public void Camps_decide_who_is_hostile_among_monsters_and_villagers(int a, int b, bool hostile)
    {
        ClientCha one = VillageWorld.Create(11, group: a), other = VillageWorld.Create(12, group: b);
        Assert.Equal(hostile, ClientCha.IsEnemy(one, other));
        one.EnableFlag(RoleFlagType.ESCORT, true);
        // Asked with the characters swapped, because the flag must protect its bearer when it is
        // the other side of the question too, even in the rows with hostile camps.
        Assert.False(ClientCha.IsEnemy(other, one));
    }

    // The scene's PvP mode, the levels of both players, the player's own mode, guild and the guild it is at war with, and the other player's guild.
    [Theory]
    [InlineData(g_iScenePKMode_Peace, 40, 40, g_iPKMode_Free, 1, 2, 2, false)]
    [InlineData(g_iScenePKMode_AllEnemy, 1, 1, g_iPKMode_Peace, 1, 0, 1, true)]
    [InlineData(g_iScenePKMode_Group, 1, 1, g_iPKMode_Peace, 1, 0, 1, true)]
    [InlineData(g_iScenePKMode_Tong, 1, 1, g_iPKMode_Peace, 1, 0, 1, false)]
    [InlineData(g_iScenePKMode_Free, 40, 40, g_iPKMode_Free, 1, 0, 1, true)]
    [InlineData(g_iScenePKMode_Free, 40, 40, g_iPKMode_Peace, 1, 0, 2, false)]
    [InlineData(g_iScenePKMode_Free, 40, 40, g_iPKMode_Peace, 1, 2, 2, true)]
    [InlineData(g_iScenePKMode_Free, 40, 20, g_iPKMode_Free, 1, 0, 2, false)]
    [InlineData(g_iScenePKMode_Free, 20, 20, g_iPKMode_Free, 1, 2, 2, true)]
    public void Scene_and_player_modes_decide_which_players_are_hostile(int scene, int level, int otherLevel, int mode, int guild, int enemyGuild, int otherGuild, bool hostile)
    {
        // The scene comes first: a peaceful one rules out even a guild war, and in two others all
        // are enemies although the player's mode is peaceful. In a free scene, the player's free
        // mode makes the other hostile at level 40 but not if the other is only level 20. A guild
        // war counts regardless of the player's mode and of these levels.
        ClientCha self = VillageWorld.CreateSelf(), other = VillageWorld.Create(12, 12, role: 1);
        Map.iScnPKMode = scene;
        (self.chaLevel, other.chaLevel, self.GetPKMode) = (level, otherLevel, mode);
        (self.TongInfo.tongId, self.TongInfo.enemyTongId, other.TongInfo.tongId) = (guild, enemyGuild, otherGuild);
        Assert.Equal(hostile, self.IsMyEnemy(other));
    }

    [Fact]
    public void In_free_scenes_attackers_become_enemies_once_early_duels_are_allowed()
    {
        ClientCha self = VillageWorld.CreateSelf(), other = VillageWorld.Create(12, 12, role: 1);
        Map.iScnPKMode = g_iScenePKMode_Free;
        self.clientCI!.AddHatred(12);
        // Being remembered as an attacker is not enough by itself. The same character becomes an
        // enemy once the world flag is set.
        Assert.False(self.IsMyEnemy(other));
        self.clientCI.SetWorldFlag((int)WlpWorldFlag.WorldFlag_ServerOpenTime2, 31);
        Assert.True(self.IsMyEnemy(other));
    }

    // The mount of the escort, and the level of the player. The activity requires level 30.
    [Theory]
    [InlineData(6, 30, "")]
    [InlineData(7, 29, "6719")]
    [InlineData(11, 30, "NPCDialogManager.ShowEscort(*)")]
    [InlineData(12, 30, "")]
    public void Only_some_carts_can_be_attacked(int mount, int level, string calls)
    {
        world.Game.Tables["ActiveValue"] = """[{ "Id": 20, "InvolveLevel": 30 }]""";
        GCGame.Table.TableManager.Reset();
        ClientCha self = VillageWorld.CreateSelf(), cart = VillageWorld.Create(12, 12, role: 1);
        self.SetChaAtb((int)CharAtb.ChgAtb_Level, level, false);
        cart.EnableFlag(RoleFlagType.ESCORT, true);
        cart.mountManager!.mountID = mount;
        // Recording starts after the preparation, so that the calls compared below come from
        // choosing the target.
        VillageWorld.ListenToScripts();
        // The mount decides whether anything happens, and the level of the player is compared with
        // the required 30. At 29 a notice is shown in the second row, and mount 11 leads to a
        // dialog instead.
        self.SetTargetChaID(12);
        Assert.Equal(calls, VillageWorld.ScriptCalls);
    }

    [Fact]
    public void Hostility_can_be_checked_for_players_without_local_data()
    {
        ClientCha one = VillageWorld.Create(11, 11, role: 1), other = VillageWorld.Create(12, 12, role: 1);
        Map.iScnPKMode = g_iScenePKMode_Free;
        Assert.False(one.IsClientEnemy(other));
        // At level 40 the free mode and guild rules come into play, so the check is repeated
        // there. Neither character is the player's own, and the missing data must lead to false
        // and not to an exception.
        one.chaLevel = other.chaLevel = 40;
        Assert.False(one.IsClientEnemy(other));
    }

    [Fact]
    public void Targets_must_be_near_and_are_cleared_when_they_are_far_away()
    {
        var self = VillageWorld.CreateSelf();
        VillageWorld.Create(11, x: 64f);
        VillageWorld.Create(12, x: 66f);
        // The player stands at x = 50, so this target is 14 units away and accepted, while the
        // next is 16 away and refused. The refusal leaves the first target in place.
        Assert.True(self.SetTargetChaID(11));
        Assert.False(self.SetTargetChaID(12));
        // Choosing the current target again changes nothing and returns false.
        Assert.False(self.SetTargetChaID(11));
        Assert.Equal((11, 11), (self.GetTargetChaID(), self.GetEnemyTargetChaID()));
        // At 20 units the target is too far away and is dropped by the regular updates, without
        // another call.
        ObjManager.Instance.GetObj(11)!.SetPositionWLP(70f, 50f);
        world.Game.Step(2);
        Assert.Equal(0, self.targetChaID);
    }

    [Fact]
    public void Every_new_target_is_reported_to_the_server()
    {
        var sent = new RecordedLibrary();
        ConnectionLibrary.Current = sent;
        var self = VillageWorld.CreateSelf();
        VillageWorld.Create(11);
        // The second call repeats the same target and must not send a second message.
        for (var i = 0; i < 2; i++) self.SendTargetChaID(11);
        ObjManager.Instance.RemoveObj(11, 0f);
        world.Game.Step(3);
        const string ChangeTarget = "0052";
        // Digits 4 to 8 of a frame hold the kind of message, and its content starts at digit 8.
        // The contents end in 0B, which is 11, and then in 00, because the target was removed.
        Assert.Equal(["080B", "0800"], sent.Frames.Where(static frame => frame[4..8] == ChangeTarget).Select(static frame => frame[8..]));
    }

    [Fact]
    public void Attributes_are_stored_and_take_effect()
    {
        var cha = VillageWorld.CreateSelf();
        Assert.False(cha.SetChaAtb(-1, 5, false));
        Assert.False(cha.SetChaAtb(160, 5, false));
        // The value is stored although the result is false, as the next check shows.
        Assert.False(cha.SetChaAtb((int)CharAtb.ChgAtb_Sex, 1, true));
        Assert.True(cha.SetChaAtb((int)CharAtb.ChgAtb_SP, 300, true));
        // The speed attribute is in hundredths, so 300 gives a speed of 3. Reading outside the
        // range gives 0.
        Assert.Equal((0, 1, 3f), (cha.GetChaAtb(160), cha.GetChaAtb(CharAtb.ChgAtb_Sex), cha.GetSpeed()));
        (cha.maxHitPoint, cha.hitPoint) = (100f, 1.2f);
        cha.ChangeHitPoint_Client(-0.5f);
        // 1.2 - 0.5 leaves 0.7, less than one whole point, which counts as no health at all.
        Assert.Equal((0f, 0), (cha.hitPoint, cha.GetChaAtb(CharAtb.ChgAtb_HP)));
        cha.ChangeHitPoint_Client(500f);
        // Healing stops at the maximum of 100.
        Assert.Equal(100f, cha.hitPoint);
    }

    // If there is no server, health and poise come from the tables.
    [Theory]
    [InlineData(ClientNetConnectType.OnLine, "", 1600f, 100f)]
    [InlineData(ClientNetConnectType.HalfOnLine, "Mossback", 450f, 60f)]
    public void Health_comes_from_the_server_or_from_the_tables(ClientNetConnectType net, string name, float health, float poise)
    {
        // Must be set before the character is created, since its health is chosen during creation.
        GameManager.gameManager.ClientNetType = net;
        var cha = VillageWorld.Create(11);
        Assert.Equal((name, health, health, poise), (cha.Name, cha.hitPoint, cha.maxHitPoint, cha.maxPZPoint));
    }

    [Theory]
    [InlineData(null, "")]
    [InlineData("Keeper", "Keeper")]
    [InlineData("a*b's friend", "a*b's friend")]
    [InlineData("1234*a*b", "a of b", "{0} of {1}")]
    [InlineData("#{1234}*a*b*c*d", "a of b, c", "{0} of {1}, {2}")]
    public void A_title_can_refer_to_a_string_with_placeholders(string? title, string shown, string text = "")
    {
        // With two dollar signs, single braces stay as they are, so placeholders such as {0} reach
        // the table unchanged.
        world.Game.Tables["StrDictionary"] = $$"""[{ "Id": 1234, "StrDictionary": "{{text}}" }]""";
        GCGame.Table.TableManager.Reset();
        var cha = VillageWorld.Create(11);
        // A title that begins with the number of a string is split at the asterisks, and the parts
        // after the number fill the placeholders. With "a*b's friend" there is no number, so the
        // asterisk is shown. The surplus d in the last row is ignored.
        cha.Title = title!;
        Assert.Equal(shown, cha.Title);
    }

    [Fact]
    public void A_flag_only_has_an_effect_when_it_changes()
    {
        var self = VillageWorld.CreateSelf();
        VillageWorld.ListenToScripts();
        foreach (var on in (bool[])[true, true, false, false, false]) self.EnableFlag(RoleFlagType.INSAFEPLACE, on);
        // Five calls contain only two changes, one to true and one to false, so each notice
        // appears once.
        Assert.Equal("7408 7409", VillageWorld.ScriptCalls);
    }

    [Fact]
    public void Villagers_turn_to_the_player_who_talks_to_them()
    {
        world.Game.Tables["RoleAttr"] = """[{ "Id": 101, "ModelId": 4, "DialogID": 5, "TargetSelection": 1 }, { "Id": 1, "ModelId": 1 }]""";
        world.Game.Tables["NPCDialogNew"] = """[{ "Id": 5 }]""";
        GCGame.Table.TableManager.Reset();
        ClientCha self = VillageWorld.CreateSelf(), keeper = VillageWorld.Create(13, x: 52f, role: 101, group: 10);
        VillageWorld.ListenToScripts();
        // Option 0 opens no dialog. The calls recorded below contain option 8 alone.
        self.InteractToNpc(13, GC_InteractNPC.Interact_Msg_Type.Option, 0);
        self.InteractToNpc(13, GC_InteractNPC.Interact_Msg_Type.Option, 8);
        Assert.Equal("OptionDialogLogic.ShowByNPCOptionDialogNewID(8,*)", VillageWorld.ScriptCalls);
        self.InteractToNpc(13, GC_InteractNPC.Interact_Msg_Type.Talk, 0);
        // The earlier option call is no longer in the list, so reading the calls also clears them.
        Assert.Equal("NPCDialogManager.Show(*)", VillageWorld.ScriptCalls);
        world.Game.Step();
        // The keeper stands at x = 52 and the player at x = 50. Looking towards smaller x is an
        // angle of 270 degrees.
        Assert.Equal((270f, 13), (keeper.Transform.Euler.y, self.GetTargetChaID()));
    }

    [Fact]
    public void A_hit_freezes_a_character_for_the_given_time()
    {
        var cha = VillageWorld.Create(11);
        world.Game.Step(2);
        // The push moves the character at 10 units per second and lasts far longer than the test,
        // so a standstill can only come from the freeze.
        cha.SetForceMove(new Vector2(10f, 0f), 10f, false, ForceMoveLevel.FORCEMOVELEVEL_SKILL, true, 0f);
        cha.SetLockFrameTime(0.1f);
        var x = cha.Transform.Position.x;
        List<float> distances = [];
        for (var i = 0; i < 5; i++)
        {
            world.Game.Step(1, 0.033f);
            distances.Add(MathF.Round(cha.Transform.Position.x - x, 2));
        }
        // After three frames, 0.099 seconds have passed and the freeze still holds. The fourth
        // ends at 0.132, and only the 0.032 seconds beyond the freeze count, which gives 0.32
        // units. The fifth adds a full 0.33.
        Assert.Equal([0f, 0f, 0f, 0.32f, 0.65f], distances);
    }

    [Fact]
    public void A_push_ends_at_walls_and_enemies_unless_the_server_decides_where_it_ends()
    {
        var cha = VillageWorld.Create(11, group: 2);
        VillageWorld.Create(12, x: 54f, group: 3);
        GameManager.gameManager.ClientNetType = ClientNetConnectType.HalfOnLine;
        var (speed, time, brake) = (new Vector2(10f, 0f), 0.5f, -40f);
        Assert.True(cha.FitForceMoveByCollider(ref speed, ref time, out var end, ref brake, true));
        // A brake of -40 would reverse the push before its time is over. It is limited to -10 /
        // 0.5 = -20, so that the speed reaches zero exactly at the end, after 10 * 0.5 - 20 * 0.25
        // / 2 = 2.5 units.
        Assert.Equal((-20f, 52.5f), (brake, MathF.Round(end.x, 3)));

        (speed, time, brake) = (new Vector2(10f, 0f), 1f, 0f);
        Assert.True(cha.FitForceMoveByCollider(ref speed, ref time, out end, ref brake, false));
        // Without obstacles the push would end at 60. It ends where the two characters touch, two
        // radii before the enemy.
        Assert.Equal(54f - 2f * cha.GetRadius(), end.x, 0.01f);

        ObjManager.Instance.GetObj(12)!.SetPositionWLP(51f, 50f);
        // With the enemy only one unit away there is no room to push towards it. The opposite
        // direction is still free.
        Assert.False(cha.FitForceMoveByCollider(ref speed, ref time, out _, ref brake, false));
        speed = new Vector2(-10f, 0f);
        Assert.True(cha.FitForceMoveByCollider(ref speed, ref time, out _, ref brake, false));
    }

    [Fact]
    public void A_weaker_push_does_not_replace_a_stronger_one()
    {
        var cha = VillageWorld.Create(11);
        Assert.True(Push(ForceMoveLevel.FORCEMOVELEVEL_BEATTACK));
        // The character cannot walk by itself while it is being pushed. The flag returns when the
        // push is over.
        Assert.False(cha.IsEnbleFlag(RoleFlagType.MOVE));
        Assert.False(Push(ForceMoveLevel.FORCEMOVELEVEL_PREDICTION));
        Assert.True(Push(ForceMoveLevel.FORCEMOVELEVEL_SKILL));
        world.Game.Step(20);
        Assert.Equal((false, true), (cha.IsForceMoving(), cha.IsEnbleFlag(RoleFlagType.MOVE)));
        // Both accepted pushes began in the same frame, so the distance is that of one push, 2 *
        // 0.5 = 1, and not of both.
        Assert.Equal(51f, cha.Transform.Position.x, 0.01f);

        bool Push(ForceMoveLevel level) => cha.SetForceMove(new Vector2(2f, 0f), 0.5f, false, level, true, 0f);
    }

    [Fact]
    public void A_push_against_a_wall_lasts_for_its_full_time()
    {
        var cha = VillageWorld.Create(11);
        Map.AddDynamicBlock(new Vector2(50.5f, 40f), new Vector2(50.5f, 60f), 0, -1);
        Assert.True(cha.SetForceMove(new Vector2(4f, 0f), 1f, false, ForceMoveLevel.FORCEMOVELEVEL_MAX, false, 0f));
        // 25 steps take 0.83 seconds of the full second. The wall stopped the character long
        // before, but the push still counts as active. Ten more steps pass the end.
        world.Game.Step(25);
        Assert.True(cha.IsForceMoving());
        Assert.InRange(cha.Transform.Position.x, 50.3f, 50.5f);
        world.Game.Step(10);
        Assert.False(cha.IsForceMoving());
    }

    [Theory]
    [InlineData(0f, 0.5f, 0f)]
    [InlineData(90f, 1f, 90f)]
    [InlineData(89.5f, 1f, 90f)]
    public void Characters_who_walk_sideways_are_slower(float facing, float share, float shown)
    {
        var cha = VillageWorld.Create(11, 11, role: 1);
        world.Game.Step();
        // The character walks towards x = 60, which is the direction of 90 degrees. Facing 0 is
        // therefore sideways and halves the speed, while 89.5 is close enough to be treated as
        // straight ahead.
        cha.Adjust(0f, 1f, 60f, 50f, 1f, 0f, facing);
        // Walking starts before the measurement, so that the beginning of the motion does not
        // affect the distance.
        world.Game.Step(12);
        var from = cha.Transform.Position.x;
        world.Game.Step(12);
        Assert.Equal(share * cha.GetSpeed() * 12f / 30f, cha.Transform.Position.x - from, 0.02f);
        Assert.Equal(shown, cha.Transform.Euler.y, 1f);
    }

    /// <summary>The last step rarely ends exactly at the target. Due to rounding, the directions before and after it are not exact opposites.</summary>
    [Fact]
    public void Characters_do_not_step_back_and_forth_at_their_target()
    {
        var cha = VillageWorld.Create(11, 11, role: 1);
        var random = new Random(3);
        for (var i = 0; i < 200; i++)
        {
            float x = 50f + random.NextSingle(), z = 50f + random.NextSingle();
            cha.Adjust(0f, 1f, x, z, 0f, 1f, 0f);
            world.Game.Step(20);
            var at = cha.Transform.Position;
            // There is no tolerance here: the character must be placed exactly on the target, as
            // swinging around it would leave a small difference.
            Assert.Equal((x, z), (at.x, at.z));
        }
    }

    [Fact]
    public void A_character_stuck_behind_a_wall_is_moved_to_its_real_position()
    {
        // Blocks the cell between the character and the position it should have.
        Map.GetEMU(51, 50)!.bAttrib = MU.EMU_MASK_OCCUPIED;
        var cha = VillageWorld.Create(11, 11, role: 1);
        cha.EnableFlag(RoleFlagType.MOVE, false);
        cha.shadow.pos = new Vector3(55f, 0f, 50f);
        // Resets the timer, so that the check is due at once and not after a waiting time.
        cha.timeCheckStuck = 0f;
        cha.CheckStuck();
        // A gap of 5 units is still tolerated. At 7 units the character is moved past the wall to
        // its real position.
        Assert.Equal(50f, cha.Transform.Position.x);
        cha.shadow.pos = new Vector3(57f, 0f, 50f);
        cha.timeCheckStuck = 0f;
        cha.CheckStuck();
        Assert.Equal(57f, cha.Transform.Position.x);
    }

    [Fact]
    public void A_conversation_hides_all_players_and_shows_them_again_afterwards()
    {
        VillageWorld.LookFromAbove();
        ClientCha self = VillageWorld.CreateSelf(), other = VillageWorld.Create(12, 12, role: 1), keeper = VillageWorld.Create(13, role: 101, group: 10);
        // Both models must be loaded and shown first, because the layer of the player's model is
        // recorded below.
        Assert.True(world.Game.StepUntil(() => self.GetIsModelShow() && other.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
        int[] before = [self.Object.Layer, self.modelObj!.Layer, other.Object.Layer];
        // The conversation partner has to be known before the camera zooms in, as the zoom is what
        // starts the hiding.
        self.targetNPC = keeper;
        self.SetTargetChaID(keeper.objID);
        MainCameraControl.Instance()!.SetCameraZoomin(true);
        world.Game.Step();
        Assert.All([self, other], static cha => Assert.Equal("HideLayer", Layers.Name(cha.Object.Layer)));
        MainCameraControl.Instance()!.SetCameraZoomin(false);
        world.Game.Step();
        int[] after = [self.Object.Layer, self.modelObj.Layer, other.Object.Layer];
        // The layers are compared with the recorded ones, so the model gets its own layer back and
        // not just that of its owner.
        Assert.Equal(before, after);
    }

    [Fact]
    public void A_partner_stays_close_to_its_owner()
    {
        // The link is kept on both sides, and the test has to set both.
        ClientCha owner = VillageWorld.Create(11, 11, role: 1), partner = VillageWorld.Create(12, x: 52.5f);
        (owner.myPartner, partner.myOwner) = (partner, owner);
        world.Game.Step(10);
        // A distance of 2.5 units is close enough, so the partner stays where it is.
        Assert.Equal(52.5f, partner.Transform.Position.x, 0.01f);
        owner.SetPositionWLP(80f, 50f);
        world.Game.Step(2);
        // The owner is now 27.5 units away. Two steps are too few to walk there, so the partner
        // must be moved at once.
        Assert.Equal(80f, partner.Transform.Position.x, 0.01f);
        owner.RemoveMyPartner();
        Assert.Null(owner.myPartner);
        // Removing the partner ends the link and also takes its object out of the scene without
        // waiting for a step.
        Assert.Null(ObjManager.Instance.GetObj(12));
    }
}
