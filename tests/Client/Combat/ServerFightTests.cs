/*
 * Plays fights in a village world that holds both the server and the client, and checks that the
 * client shows what the server decided. Tests set health, rage and places directly on the server's
 * fighters, send skills as the local player or through the second player's connection, and step
 * the game until the result appears. Meet prepares a duel between the local player and a monster,
 * while the long fight moves its players with Put. Seen links the two sides by finding the
 * client's character for a server fighter.
 */
using ContentBuilder.Tables;
using Engine;
using Rules;
using Server.Combat;
using Server.Net;
using Server.Tests;
using static GlobalDefine;
using Flat = System.Numerics.Vector2;

/// <summary>Tests for how the client shows fights resolved by the server.</summary>
public sealed class ServerFightTests : IDisposable
{
    static readonly string[] tables = ["MethodAnimation", "MethodGroup", "MethodMain", "MethodTrigger", "MethodUnit", "PlayerSkill", "PlayerLearnSkill", "PlayerSkillCost",
        "RoleMethodGroup", "Effects"];

    static readonly IReadOnlyDictionary<string, string> rows = TableSources.Read($"{Path.GetDirectoryName(ScriptFiles.Folder)}/tables");

    readonly VillageWorld world = Open();

    static VillageWorld Open()
    {
        // Pack the content first, because effects are only loaded from packed bundles.
        _ = PackedContent.Folder;
        return new VillageWorld(more: [.. tables.Select(static t => (t, rows[t]))]);
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_hit_on_a_monster_changes_its_health_on_both_sides()
    {
        var (_, monster) = Meet();
        Attack(monster);
        world.Game.Step();
        Assert.Equal(monster.Atbs[Atb.Health], (int)Seen(monster)!.hitPoint);
        monster.Atbs[Atb.Health] = 1;
        // The client's character is fetched before the death, because Seen finds nothing once the
        // monster is dead, although its body remains for a while.
        var body = Seen(monster)!;
        // The skill is requested again at each check, and the death counts only at a check where
        // the request was accepted. One hit is enough, as the health was set to 1.
        Assert.True(world.Game.StepUntil(() => VillageWorld.Self.SendSkill(1, DirectionTo(monster), (int)monster.Figure.Id, -1) && body.IsDie(), 300), "The monster does not die.");
        Assert.Null(Seen(monster));
        // The variable is never reassigned, so this can only become true through a comparison that
        // treats a removed object as null.
        Assert.True(world.Game.StepUntil(() => body == null, 300), "The body is not removed.");
    }

    /// <summary>Attacks must feel immediate. They start soon after the button is pressed, and the damage appears as the weapon hits.</summary>
    [Fact]
    public void An_attack_starts_at_once_and_the_damage_appears_with_the_hit()
    {
        var (_, monster) = Meet();
        var body = Seen(monster)!;
        var full = body.hitPoint;
        Assert.True(VillageWorld.Self.SendSkill(1, DirectionTo(monster), (int)monster.Figure.Id, -1));
        // A value of -1 means that the event has not been seen yet.
        float startedAt = -1f, hitAt = -1f, damagedAt = -1f;
        // Samples the client every hundredth of a second, for one second at most, and stops early
        // once both the hit and the damage have been seen. The first sample is taken before any
        // step, so a start at 0 is possible.
        for (var now = 0f; now < 1f && (damagedAt < 0f || hitAt < 0f); now += 0.01f)
        {
            if (startedAt < 0f && VillageWorld.Self.currMethod != null) startedAt = now;
            if (hitAt < 0f && body.attackCha == VillageWorld.Self) hitAt = now;
            if (damagedAt < 0f && body.hitPoint < full) damagedAt = now;
            world.Game.Step(1, 0.01f);
        }
        // An attack that never starts leaves -1 here, which is outside the range.
        Assert.InRange(startedAt, 0f, 0.1f);
        Assert.InRange(MathF.Abs(damagedAt - hitAt), 0f, 0.05f);
    }

    /// <summary>The server sends the end of the walk and the start of the skill in the same frame.</summary>
    [Fact]
    public void Players_who_attack_while_walking_are_shown_at_their_real_position()
    {
        world.Enter();
        var bea = world.Join("bea");
        var figure = world.Game.Server.Players[1].Figure!;
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("bea").Lives(out var cha) && cha.GetIsModelShow()));
        float x = figure.X, z = figure.Z;
        // Walks to 2.5, 5 and 7.5 beyond the start, with 15 steps after each message, so that the
        // client is showing a moving character when the walk ends.
        for (var step = 1; step <= 3; step++)
        {
            bea.Walk(x, z + step * 2.5f);
            world.Game.Step(15);
        }
        // No step lies between this message and the skill, so the client has no time to finish the
        // walk before the skill begins.
        bea.Walk(x, z + 10f, stands: true);
        bea.Send(new CG_Use_Skill { NSkillIndex = 1, NSkillDirection = Heading.ToMessage(0f) }, MessageID.PACKET_CG_USE_SKILL);
        world.Game.Step(2);
        var seen = VillageWorld.Find("bea")!;
        Assert.NotNull(seen.currMethod);
        // Only two steps have passed, so a character that was still catching up with its walk
        // would be further than 0.1 from the server's place.
        Assert.InRange(figure.DistanceTo(seen.Transform.Position.x, seen.Transform.Position.z), 0, 0.1);
    }

    [Fact]
    public void A_player_killed_during_an_attack_can_revive_and_attack_again()
    {
        var (self, monster) = Meet();
        self.Atbs[Atb.Health] = 1;
        Assert.True(world.Game.StepUntil(DiesWhileAttacking, 900), "The Mossback does not kill the player.");
        Assert.Equal((GlobalDefine.RoleState.STATE_DIE, true), (VillageWorld.Self.GetCurrStateType(), IsGrey));
        var request = CG_Char_Revive_Req.Take();
        request.NType = 1;
        request.SendPacket();
        Assert.True(world.Game.StepUntil(static () => !VillageWorld.Self.IsDie(), 60), "The player stays dead.");
        Assert.Equal((GlobalDefine.RoleState.STATE_IDLE, false), (VillageWorld.Self.GetCurrStateType(), IsGrey));
        Attack(monster);

        bool DiesWhileAttacking()
        {
            // The monster is healed at each check, or the player's own attacks could kill it
            // first. This also leaves it at full health around the time of the player's death,
            // which the later call of Attack relies on.
            monster.Atbs[Atb.Health] = monster.Atbs[Atb.MaxHealth];
            VillageWorld.Self.SendSkill(1, DirectionTo(monster), (int)monster.Figure.Id, -1);
            return VillageWorld.Self.IsDie();
        }
    }

    static bool IsGrey => Camera.Main!.Get<AmplifyColorGreyScene>()!.Enabled;

    /// <summary>Enters the village and moves the player in front of a monster.</summary>
    (Fighter Self, Fighter Monster) Meet()
    {
        world.Enter();
        // Skills arrive some time after entering, and a skill that is not learned yet would be
        // refused.
        Assert.True(world.Game.StepUntil(static () => ClientCI.GetClientCI()!.SkillManager.IsSkillLearn(1)), "The player has no skills.");
        var server = world.Game.Server;
        var self = server.Players[0].Figure!.Fighter!;
        var monster = server.FindScene(VillageWorld.Village)!.Battle!.Fighters.First(static f => f.Player == null);
        MoveTo(self, monster);
        // Attacks need both models on the client: the monster must be known there and the player's
        // own model must be visible.
        Assert.True(world.Game.StepUntil(() => Seen(monster) != null && VillageWorld.Self.GetIsModelShow()));
        return (self, monster);
    }

    /// <summary>
    /// Needs a monster at full health. The wait only compares health with its maximum, so an older
    /// wound would end it at once and prove nothing.
    /// </summary>
    void Attack(Fighter monster)
    {
        Assert.True(VillageWorld.Self.SendSkill(1, DirectionTo(monster), (int)monster.Figure.Id, -1));
        Assert.True(world.Game.StepUntil(() => monster.Atbs[Atb.Health] < monster.Atbs[Atb.MaxHealth], 60), "The Mossback takes no damage.");
    }

    /// <summary>Fights the Mossbacks for half a minute, with deaths and revivals.</summary>
    [Fact]
    public void After_a_long_fight_client_and_server_agree()
    {
        world.Enter();
        var bea = world.Join("bea");
        Assert.True(world.Game.StepUntil(static () => ClientCI.GetClientCI()!.SkillManager.IsSkillLearn(1) && VillageWorld.Find("bea") != null));
        var server = world.Game.Server;
        var battle = server.FindScene(VillageWorld.Village)!.Battle!;
        // Looks the fighter up again on each call instead of keeping it over the turns.
        Fighter Of(int player) => server.Players[player].Figure!.Fighter!;
        var deaths = 0;
        for (var turn = 0; turn < 60; turn++)
        {
            for (var player = 0; player < 2; player++)
            {
                var self = Of(player);
                // Both players are weakened twice so that the monsters can kill them, since the
                // test demands at least one death.
                if (turn is 5 or 30) self[Atb.Health] = 10;
                if (self.IsDead)
                {
                    // Counts turns in which a player is found dead, so a player who is still dead
                    // in the next turn is counted again.
                    deaths++;
                    var request = new CG_Char_Revive_Req { NType = 1 };
                    if (player == 1) bea.Send(request, MessageID.PACKET_CG_CHAR_REVIVE_REQ);
                    else Revive(request.NType);
                }
                else if (battle.Fighters.Where(static f => f.Player == null).MinBy(f => Flat.Distance(f.Place, self.Place)) is { } monster)
                {
                    // A player further than 2.5 from the nearest monster spends this turn on
                    // moving and attacks in a later one.
                    if (Flat.Distance(monster.Place, self.Place) > 2.5f) Leap(battle, self, monster);
                    else if (player == 0) VillageWorld.Self.SendSkill(1, DirectionTo(monster), (int)monster.Figure.Id, -1);
                    else bea.Send(new CG_Use_Skill { NSkillIndex = 1, NSkillDirection = Heading.ToMessage(Heading.Of(monster.Place - self.Place)) }, MessageID.PACKET_CG_USE_SKILL);
                }
            }
            world.Game.Step(15);
            Compare(battle, turn);
        }
        Assert.InRange(deaths, 1, 60);
        for (var player = 0; player < 2; player++) Retire(battle, Of(player));
        // Gives running skills and effects time to end after both players have left, before the
        // client is searched for leftovers.
        world.Game.Step(600);
        Assert.Equal((0, 0), (SceneMng.Instance.MethodUnits.Count, GameManager.gameManager.EffectManager!.GetEffectCount()));
        Assert.All(ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>(), static cha => Assert.Null(cha.currMethod));
        // Either sign of progress is enough, so a player who has just gained a level without spare
        // experience passes too.
        Assert.True(server.Players[0].Character!.Experience > 0 || server.Players[0].Character!.Level > 1);
    }

    static void Revive(int type)
    {
        var request = CG_Char_Revive_Req.Take();
        request.NType = type;
        request.SendPacket();
    }

    /// <summary>
    /// Lands 1.5 before the monster and so within the 2.5 from which players attack. A monster at
    /// (20, 30) puts the player at (20, 28.5).
    /// </summary>
    static void Leap(Battle battle, Fighter self, Fighter monster) => Put(battle, self, monster.Place - new Flat(0f, 1.5f));

    /// <summary>Moves the player far away from everyone so that all running skills end.</summary>
    static void Retire(Battle battle, Fighter self) => Put(battle, self, new Flat(10f, 10f));

    /// <summary>
    /// Writes the place on the server and then broadcasts it. Without the message the clients would
    /// keep the old place and Compare would fail.
    /// </summary>
    static void Put(Battle battle, Fighter self, Flat place)
    {
        (self.Figure.X, self.Figure.Z) = (place.X, place.Y);
        battle.Scene.Broadcast(self.Figure, Server.Net.Messages.Move(self.Figure, MoveType.PullBack, (self.Figure.X, self.Figure.Z)));
    }

    static void Compare(Battle battle, int turn)
    {
        foreach (var fighter in battle.Fighters)
        {
            // Fighters more than 40 away from the battle's first player are not compared. The
            // client need not know them.
            if (Flat.Distance(fighter.Place, battle.Fighters.First(static f => f.Player != null).Place) > 40f) continue;
            var seen = Seen(fighter);
            Assert.True(seen != null, $"{fighter.Figure.Name} is missing in turn {turn}.");
            var place = seen!.Transform.Position;
            var off = Flat.Distance(new(place.x, place.z), fighter.Place);
            Assert.True(off < 0.5f, $"{fighter.Figure.Name} is {off} off in turn {turn}: {place} instead of {fighter.Place}, {seen.stateManager?.GetCurrStateType()}");
            // Places may differ by less than 0.5, but death and health must match exactly. The
            // client's health is cut to a whole number first.
            Assert.Equal((fighter.IsDead, fighter.Atbs[Atb.Health]), (seen.IsDie(), (int)seen.hitPoint));
        }
    }

    /// <summary>The last hit of this skill comes from a unit that it launches.</summary>
    [Fact]
    public void The_finisher_ends_with_the_hit_of_its_star()
    {
        // The last hit must exceed this value, which tells the star's hit from the end of a skill
        // whose star is missing.
        const int skill = 6, star = 100;
        world.Enter();
        Assert.True(world.Game.StepUntil(static () => ClientCI.GetClientCI()!.SkillManager.IsSkillLearn(skill)));
        var self = world.Game.Server.Players[0].Figure!.Fighter!;
        var monster = world.Game.Server.FindScene(VillageWorld.Village)!.Battle!.Fighters.First(static f => f.Player == null);
        (self[Atb.Rage], monster[Atb.MaxHealth], monster[Atb.Health]) = (self.Atbs[Atb.MaxRage], 5000, 5000);
        // Rage and health are set before the wait below, because the client must have received the
        // rage before it can send this skill. The 5000 health let the monster outlast the hits.
        MoveTo(self, monster);
        Assert.True(world.Game.StepUntil(() => Seen(monster) != null && VillageWorld.Self.GetIsModelShow() && VillageWorld.Self.ragePoint >= 1000f));

        Assert.True(VillageWorld.Self.SendSkill(skill, DirectionTo(monster), (int)monster.Figure.Id, -1));
        var (hits, before) = (new List<int>(), monster.Atbs[Atb.Health]);
        // The previous health is renewed after each frame, so each entry is the loss within one
        // frame. A fall from 5000 to 4900 adds 100, and two hits in the same frame are added up.
        for (var frame = 0; frame < 90; frame++, before = monster.Atbs[Atb.Health])
        {
            world.Game.Step();
            if (monster.Atbs[Atb.Health] < before) hits.Add(before - monster.Atbs[Atb.Health]);
        }
        Assert.True(hits.Count >= 5 && hits[^1] > star, $"The hits were {string.Join(", ", hits)}.");
    }

    /// <summary>
    /// Sets the place on both sides by hand, as no message is sent. It therefore only suits the
    /// local player, whereas Put reaches other players as well.
    /// </summary>
    void MoveTo(Fighter self, Fighter monster)
    {
        (self.Figure.X, self.Figure.Z) = (monster.Figure.X, monster.Figure.Z - 1.5f);
        VillageWorld.Self.SetPositionWLP(self.Figure.X, self.Figure.Z);
    }

    /// <summary>
    /// Both sides use the figure's id. The result is null while the client does not show the
    /// fighter, and tests wait on that.
    /// </summary>
    static ClientCha? Seen(Fighter fighter) => ObjManager.Instance.GetObj((int)fighter.Figure.Id);

    /// <summary>
    /// Runs from the place shown by the client to the server's monster and is not normalized. After
    /// MoveTo it is about 1.5 long along z.
    /// </summary>
    static Vector3 DirectionTo(Fighter monster) => new Vector3(monster.Figure.X, 0f, monster.Figure.Z) - VillageWorld.Self.Transform.Position;
}
