/*
 * Checks fights between players and monsters: when blows land, how monsters chase, stand and give
 * up, and what happens on death. Each test builds its own arena, puts the fighters in place, uses
 * skills through Arena.Use and lets time pass at 25 frames per second. It then checks positions,
 * health or the messages that clients received. Taking messages removes them, so the tests also do
 * it to discard what came before the part they check. Places are vectors whose Y holds the z
 * coordinate.
 */
using Rules;
using Server.World;

namespace Server.Tests.Combat;

public class FightTests
{
    /// <summary>
    /// The monster belongs just north of where players enter. Tests that need a longer way move its
    /// home with Z.
    /// </summary>
    static readonly WandererPlan Near = new(201, 50, 51.5f, 0);

    [Fact]
    public void A_hit_lands_on_its_frame_and_is_sent_to_both_players()
    {
        var arena = new Arena(Near);
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        var (self, monster) = (arena.FighterOf("ada"), arena.Monster!);
        Arena.Put(self, 50, 50);
        Arena.Put(arena.FighterOf("bea"), 50, 40);
        Arena.Put(monster, 50, 51.5f);
        // A monster that is helpless forever cannot strike or walk away, so the single blow below
        // is the only one.
        monster.HelplessUntil = double.PositiveInfinity;
        monster.LiesFrom = double.PositiveInfinity;
        ada.Take<GC_Use_Skill>(MessageID.PACKET_GC_USE_SKILL);

        Arena.Use(ada, 1);
        // Nothing may happen in the first nine frames. The tenth does the 20 damage.
        arena.Pass(9);
        Assert.Equal(100, monster.Atbs[Atb.Health]);
        arena.Pass(1);
        Assert.Equal(80, monster.Atbs[Atb.Health]);
        foreach (var client in (GameClient[])[ada, bea])
        {
            var skill = client.Take<GC_Use_Skill>(MessageID.PACKET_GC_USE_SKILL).Single();
            Assert.Equal((self.Figure.Id, 1u, 1u, 10_000u), (skill.WID, skill.NMethodGroupID, skill.NMethodMainIndex, skill.NSkillDirection));
            var blow = client.Take<GC_AttackImpact>(MessageID.PACKET_GC_ATTACKIMPACT).Single();
            Assert.Equal((20u, self.Figure.Id, monster.Figure.Id, 1u, 1u), (blow.NDamageNumber, blow.NSrcID, blow.NDesID, blow.NComboHitNumber, blow.NMethodMainID));
            Assert.Equal(80, Arena.Told(client, monster, Atb.Health));
        }
    }

    [Fact]
    public void An_elite_monster_is_thrown_into_the_air_as_on_the_client()
    {
        // The tables define five blows that differ in HitType, from 0 to 4, and have MethodIds 1
        // to 5. With 10000 health the monster survives them, and with an empty RoleMethodGroup it
        // has no skills of its own.
        var arena = new Arena(Near)
        {
            ["RoleAttr"] = """[{"Id": 2, "ModelId": 1, "Profession": 1, "HP": 600}, {"Id": 201, "Group": 2, "ModelId": 3, "HP": 10000, "ShowFace": 2}]""",
            ["RoleMethodGroup"] = "[]",
            ["MethodGroup"] = """[{"GroupId": 1, "Methods": [1, 2, 3, 4, 5]}]""",
            ["MethodMain"] = $"[{string.Join(',', Enumerable.Range(0, 5).Select(static blow =>
                $$"""{"MethodId": {{blow + 1}}, "GroupId": 1, "MethodFrame": 5, "HitType": {{blow}}, "HitFrame": 25, "HitNumLimit": 1, "TriggerIDList": [1]}"""))}]",
            ["MethodTrigger"] = """[{"TriggerId": 1, "TriggerType": 1, "TriggerCondition": [1, 1], "ShortData": [2], "FloatData": [0, 0, 0, 5, 360]}]""",
        };
        arena.Enter("ada");
        var (self, captain, battle) = (arena.FighterOf("ada"), arena.Monster!, arena.Battle);
        // Play gets three functions: one that strikes a given blow, one that advances a frame of
        // 0.04 seconds, and one that names the state as l for lying, f for otherwise helpless and
        // . for free. The states together must equal the expected course.
        Assert.Equal(LaunchedMonster.Course, LaunchedMonster.Play(blow => battle.Begin(self, arena.Server.Content!.Groups[1], blow, 0, captain, null),
            () => arena.Server.Step(0.04), () => captain.Lies(battle.Now) ? 'l' : battle.Now < captain.HelplessUntil ? 'f' : '.'));
    }

    /// <summary>The monster has 100 health and gives enough experience for one level.</summary>
    [Fact]
    public void A_monster_fights_back_dies_and_respawns()
    {
        var arena = new Arena(Near);
        var ada = arena.Enter("ada");
        var (self, monster) = (arena.FighterOf("ada"), arena.Monster!);
        // 2.4 seconds are enough for one blow of 150, but not for a second.
        arena.Pass(60);
        Assert.Equal(450, self.Atbs[Atb.Health]);

        // Five hits of 20 are enough. The extra tries allow for misses, and aiming anew each time
        // follows the monster if it moves.
        for (var i = 0; i < 8 && arena.Monster != null; i++)
        {
            Arena.Use(ada, 1, Heading.Of(monster.Place - self.Place));
            arena.Pass(14);
        }
        var fall = ada.Take<GC_Destroy_Obj>(MessageID.PACKET_GC_DESTROY_OBJ).Single();
        Assert.Equal((monster.Figure.Id, 7u), (fall.WID, fall.NType));
        Assert.Equal((2, 660), (self.Atbs[Atb.Level], self.Atbs[Atb.MaxHealth]));
        var level = ada.Take<GC_CharAtbChange>(MessageID.PACKET_GC_CHARATBCHANGE).Single();
        Assert.Equal((2u, 2u), (level.NAtbValue, level.NAtbPercent));

        // The monster returns about 20 seconds after its death: not after 19, but by 21.
        arena.Pass(25 * 19);
        Assert.Null(arena.Monster);
        arena.Pass(25 * 2);
        Assert.NotNull(arena.Monster);
    }

    [Fact]
    public void Monsters_keep_their_distance_from_each_other()
    {
        var arena = new Arena(Near with { Z = 56 }, Near with { Z = 56 }, Near with { Z = 56 });
        arena.Enter("ada");
        var self = arena.FighterOf("ada");
        Arena.Put(self, 50, 50);
        // The player must survive three attackers for 6 seconds, so both the maximum and the
        // current health are raised.
        self.Atbs[Atb.MaxHealth] = self[Atb.Health] = 100_000;
        arena.Pass(25 * 6);
        var monsters = arena.Battle.Fighters.Where(static fighter => fighter.Player == null).ToList();
        Assert.Equal(3, monsters.Count);
        // The monsters share one home, so they have to spread out while they approach and still
        // end up within reach of the player.
        Assert.All(monsters, monster => Assert.InRange(System.Numerics.Vector2.Distance(monster.Place, self.Place), 1, 2.1f));
        Assert.All(monsters.SelectMany(one => monsters.Where(other => other != one).Select(other => System.Numerics.Vector2.Distance(one.Place, other.Place))),
            static apart => Assert.True(apart > 1.8f, $"They stand {apart} apart."));
    }

    /// <summary>The camera is to the south of the player.</summary>
    [Fact]
    public void A_monster_does_not_hide_the_player_it_fights()
    {
        var arena = new Arena(Near with { Z = 43 });
        arena.Enter("ada");
        var self = arena.FighterOf("ada");
        Arena.Put(self, 50, 50);
        self.Atbs[Atb.MaxHealth] = self[Atb.Health] = 100_000;
        arena.Pass(25 * 8);
        var way = arena.Monster!.Place - self.Place;
        Assert.InRange(way.Length(), 1, 2.1f);
        // The monster comes from the south and must not stop there in front of the player. It may
        // stand to the north, or so far to the side that the two circles do not overlap from the
        // camera's view.
        Assert.True(way.Y >= 0 || Math.Abs(way.X) >= self.Radius + arena.Monster.Radius, $"It stands at {way}.");
    }

    [Fact]
    public void Monsters_stop_moving_when_there_is_no_space()
    {
        // Nine monsters start at one point. Without skills they do nothing but look for a place to
        // stand.
        var arena = new Arena([.. Enumerable.Repeat(Near with { Z = 56 }, 9)]) { ["RoleMethodGroup"] = "[]" };
        var ada = arena.Enter("ada");
        Arena.Put(arena.FighterOf("ada"), 50, 50);
        arena.Pass(25 * 10);
        // They have 10 seconds to settle. From here on, any further step would show as a message.
        ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE);
        arena.Pass(25 * 5);
        Assert.Empty(ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE));
    }

    [Fact]
    public void A_fight_ends_when_the_monster_gives_up()
    {
        var arena = new Arena(Near with { Z = 40 });
        var ada = arena.Enter("ada");
        var (self, monster) = (arena.FighterOf("ada"), arena.Monster!);
        self.FoughtAt = arena.Battle.Now;
        for (var second = 0; second < 8; second++)
        {
            // The player jumps to the other side of the monster each second, always towards its
            // home at z = 40: a monster at 38 sees the player at 46. It keeps chasing without
            // straying too far and giving up.
            Arena.Put(self, 50, monster.Place.Y + (monster.Place.Y < 40 ? 8 : -8));
            arena.Pass(25);
        }
        // 8 seconds without an end message show that the chase alone keeps the fight going.
        Assert.Equal([1], Status());
        Arena.Put(self, 50, 90);
        arena.Pass(25 * 15);
        Assert.Equal([0], Status());

        IEnumerable<int> Status() => ada.Take<GC_IN_OUT_BATTLE_STATUS>(MessageID.PACKET_GC_IN_OUT_BATTLE_STATUS).Select(static told => told.Status);
    }

    /// <summary>Clients only report steps twice per second. A player who has walked out of reach in between must not be hit.</summary>
    [Theory]
    [InlineData(false, 600)]
    [InlineData(true, 580)]
    public void A_walking_player_is_hit_at_the_current_position(bool stands, int health)
    {
        var arena = new Arena();
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        Arena.Put(arena.FighterOf("ada"), 50, 50);
        arena.Pass(25);
        Arena.Use(ada, 1);
        // The report has the same place in both cases, but a walker continues north at speed 5.
        // When the blow lands after 0.4 seconds that is about z = 53.5, out of reach.
        bea.Walk(50, 51.5f, yaw: 0, stands);
        arena.Pass(11);
        Assert.Equal(health, arena.FighterOf("bea").Atbs[Atb.Health]);
        // The estimate serves the hit alone. The stored position stays the one that was reported.
        Assert.Equal(51.5f, arena.FighterOf("bea").Figure.Z);
    }

    [Fact]
    public void Dead_players_choose_where_to_revive()
    {
        var arena = new Arena(Near);
        GameClient ada = arena.Enter("ada"), bea = arena.Enter("bea");
        var self = arena.FighterOf("ada");
        Arena.Put(arena.FighterOf("bea"), 50, 30);
        // One blow of 150 kills at 100 health.
        self.Atbs[Atb.Health] = 100;
        arena.Pass(80);
        Assert.True(self.IsDead);
        Assert.Equal(1, bea.Take<GC_Char_Revive>(MessageID.PACKET_GC_CHAR_REVIVE).Single().NIsDing);
        // Players who arrive later see the body.
        var seen = arena.Enter("cai").Take<GC_Create_Obj>(MessageID.PACKET_GC_CREATE_OBJ).Single(figure => figure.NID == self.Figure.Id);
        Assert.Equal((1u, 11u), (seen.NIsDie, seen.NCurrState));
        Arena.Use(ada, 1);
        ada.Walk(51, 50);
        arena.Pass(1);
        // Requests of the dead are dropped without even a refusal.
        Assert.DoesNotContain(ada.Take<GC_Use_Skill>(MessageID.PACKET_GC_USE_SKILL), skill => skill.WID == self.Figure.Id);
        Assert.DoesNotContain(ada.Take<GC_Change_State>(MessageID.PACKET_GC_CHANGE_STATE), state => state.WID == self.Figure.Id);

        Arena.Put(self, 60, 60);
        var request = new CG_Char_Revive_Req();
        // Type 2 revives at the start of the scene, although the body was moved to (60, 60). Type
        // 1, used below, revives where the player died.
        request.SetNType(2);
        ada.Send(request, MessageID.PACKET_CG_CHAR_REVIVE_REQ);
        arena.Pass(0);
        Assert.False(self.IsDead);
        Assert.InRange(self.Figure.DistanceTo(50, 50), 0, 3);
        var rise = bea.Take<GC_Char_Revive>(MessageID.PACKET_GC_CHAR_REVIVE).Single();
        Assert.Equal((0, 1), (rise.NIsDing, rise.NType % 2));

        // Players who die in water or inside a wall revive next to it.
        arena.Battle.Kill(self);
        Arena.Put(self, 30, 60.4f);
        request.SetNType(1);
        ada.Send(request, MessageID.PACKET_CG_CHAR_REVIVE_REQ);
        arena.Pass(0);
        Assert.False(self.IsDead);
        // The wall's nearest edge, z = 60, is 0.4 away, so this distance is just outside it.
        Assert.InRange(self.Figure.DistanceTo(30, 60.4f), 0.5, 0.8);
    }

    /// <summary>The first refusal is sent to the client, which waits for it. Repeated requests get no answer.</summary>
    [Fact]
    public void A_skill_must_be_learned_affordable_and_off_cooldown()
    {
        var arena = new Arena();
        var ada = arena.Enter("ada", skills: 2);
        var self = arena.FighterOf("ada");

        Assert.Equal((1, 0), Ask(2));   // Starts.
        Assert.Equal((0, 0), Ask(2));   // The key is still held.
        arena.Pass(30);
        Assert.Equal((0, 1), Ask(2));   // On cooldown.
        Assert.Equal((0, 0), Ask(2));   // The same request again.
        arena.Pass(125);
        self.Atbs[Atb.Mana] = 59;
        Assert.Equal((0, 1), Ask(2));   // Not enough mana.
        arena.Pass(15);
        Assert.Equal((0, 1), Ask(3));   // A talent that was not chosen.
        Assert.Equal((1, 0), Ask(1));

        (int Uses, int Refusals) Ask(int group)
        {
            Arena.Use(ada, group);
            arena.Pass(1);
            return (ada.Take<GC_Use_Skill>(MessageID.PACKET_GC_USE_SKILL).Count, ada.Take<GC_Change_State>(MessageID.PACKET_GC_CHANGE_STATE).Count(state => state.NStateType == 0));
        }
    }

    [Fact]
    public void A_monster_turns_to_the_next_attacker_when_its_target_dies()
    {
        var arena = new Arena(Near);
        GameClient[] hunters = [arena.Enter("ada"), arena.Enter("bea")];
        var (ada, bea, monster) = (arena.FighterOf("ada"), arena.FighterOf("bea"), arena.Monster!);
        (monster.Atbs[Atb.MaxHealth], monster.Atbs[Atb.Health]) = (10_000, 9000);
        foreach (var (client, fighter) in hunters.Zip([ada, bea]))
        {
            Arena.Put(fighter, monster.Place.X, monster.Place.Y - 1.2f);
            Arena.Use(client, 1);
            arena.Pass(14);
        }
        Assert.Equal(8960, monster.Atbs[Atb.Health]);
        // The monster's target is the one it has hurt more. That player dies, so the other has to
        // be hurt next.
        var fallen = ada.Atbs[Atb.Health] < bea.Atbs[Atb.Health] ? ada : bea;
        var other = fallen == ada ? bea : ada;
        Arena.Put(other, 50, 35);
        var before = other.Atbs[Atb.Health];
        arena.Battle.Kill(fallen);
        for (var i = 0; i < 400 && other.Atbs[Atb.Health] == before; i++)
            arena.Pass(1);
        Assert.True(other.Atbs[Atb.Health] < before);
        // The two hits left 8960. More would mean that the monster had gone home and healed
        // instead of turning to the next player.
        Assert.InRange(monster.Atbs[Atb.Health], 8000, 8960);
    }

    [Fact]
    public void A_monster_walks_around_a_wall_and_gives_up_far_from_home()
    {
        var arena = new Arena(Near with { Z = 63 });
        arena.Enter("ada");
        var (self, monster) = (arena.FighterOf("ada"), arena.Monster!);
        Arena.Put(self, 55, 58);
        // Stops at the first blow, after 400 steps at most. The place is checked after each step,
        // because a crossing would not show at the end.
        for (var i = 0; i < 400 && self.Atbs[Atb.Health] == 600; i++)
        {
            arena.Pass(0.5);
            Assert.False(monster.Place.X < 65 && monster.Place.Y is >= 60 and < 61, $"It went through the wall at {monster.Place}.");
        }
        Assert.Equal(450, self.Atbs[Atb.Health]);

        // Health far below 100 makes visible that the monster recovers after giving up. The player
        // is moved too far away to be followed.
        monster.Atbs[Atb.Health] = 10;
        Arena.Put(self, 90, 10);
        arena.Pass(25 * 40);
        Assert.InRange(monster.Figure.DistanceTo(50, 63), 0, 1);
        Assert.Equal(100, monster.Atbs[Atb.Health]);
    }
}
