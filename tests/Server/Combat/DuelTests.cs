/*
 * Checks who may attack whom among players, and what a fight forbids until it ends. Meet puts two
 * players within reach of each other in a scene with the given mode, Choose sets a player's fight
 * mode, and Ask sends a request and lets the server handle it. The tests then strike with ada and
 * look at bea's health, the messages or AreEnemies. Since 25 frames are a second, waits are
 * written as 25 times the seconds.
 */
using Rules;
using Server.Combat;
using Operation = CG_TongCommonOperation.OperTypeEnum;

namespace Server.Tests.Combat;

/// <summary>Fights between two players who face each other.</summary>
public sealed class DuelTests
{
    /// <summary>
    /// Fight modes as sent in CG_ObjPKMode. The scene has a mode of its own, which can forbid
    /// attacks whatever the players choose.
    /// </summary>
    const int Peace = 0, Team = 1, Guild = 2, Everybody = 3;

    readonly Arena arena = new();
    GameClient ada = null!, bea = null!;

    /// <summary>
    /// Looked up on each use, so that it still fits after ada has left and entered again.
    /// </summary>
    Fighter Striker => arena.FighterOf("ada");
    Fighter Victim => arena.FighterOf("bea");

    void Meet(int sceneMode)
    {
        // The table is set before either player enters, as is WorldBoss in the travel test.
        arena["SceneInfo"] = $$"""[{"Id": 1, "ScenePkMode": {{sceneMode}}, "FileName": "arena"}]""";
        (ada, bea) = (arena.Enter("ada"), arena.Enter("bea"));
        Arena.Put(Striker, 50, 50);
        // The victim stands 1.5 units north of the striker and faces south, ready to strike back.
        Arena.Put(Victim, 50, 51.5f, yaw: 180);
    }

    void Choose(GameClient client, int mode)
    {
        var request = new CG_ObjPKMode();
        request.SetPkMode(mode);
        client.Send(request, MessageID.PACKET_CG_OBJPKMODE);
        arena.Pass(0);
    }

    /// <summary>
    /// A hit does 20 damage, so 580 means that it was allowed. It takes both a scene that permits
    /// fights and a fight mode other than Peace.
    /// </summary>
    [Theory]
    [InlineData(0, Everybody, 600)]
    [InlineData(3, Everybody, 580)]
    [InlineData(3, Peace, 600)]
    public void The_scene_and_the_fight_mode_decide_who_can_be_attacked(int sceneMode, int mode, int health)
    {
        Meet(sceneMode);
        Choose(ada, mode);
        Arena.Use(ada, 1);
        arena.Pass(11);
        Assert.Equal(health, Victim.Atbs[Atb.Health]);
    }

    [Theory]
    [InlineData(Team, "", true)]
    [InlineData(Team, "team", false)]
    [InlineData(Team, "guild", true)]
    [InlineData(Guild, "team", true)]
    [InlineData(Guild, "guild", false)]
    public void A_fight_mode_can_spare_the_team_or_the_guild(int mode, string together, bool strikes)
    {
        // Both players belong to a guild in each case, either the same one or two different ones.
        // The Guild mode is therefore tested against a member of another guild, not against a
        // player without one.
        Meet(3);
        Found(ada, "Reed");
        if (together == "team")
            JoinTeam();
        if (together == "guild")
        {
            Ask(ada, new CG_TongCommonOperation { OperType = (int)Operation.OperType_InviteSomeOneToJoinTong, Int64Param1 = IdOf(Victim) },
                MessageID.PACKET_CG_TONGCOMMONOPERATION);
            Ask(bea, new CG_TongCommonOperation { OperType = (int)Operation.OperType_SomeOneInviteMeToJoinTong, Int64Param1 = IdOf(Striker), Param1 = 1 },
                MessageID.PACKET_CG_TONGCOMMONOPERATION);
        }
        else
            Found(bea, "Moss");
        Choose(ada, mode);
        // The order matters: this asks whether ada may attack bea, and it is ada's mode that was
        // chosen.
        Assert.Equal(strikes, arena.Battle.AreEnemies(Striker, Victim));

        void Found(GameClient who, string name) => Ask(who, new CG_TongCommonOperation
        {
            OperType = (int)Operation.OperType_CreateTong, Param1 = 1, StringParam1 = Google.Protobuf.ByteString.CopyFromUtf8(name)
        }, MessageID.PACKET_CG_TONGCOMMONOPERATION);
    }

    /// <summary>
    /// Team and guild requests name players by character id, not by the figure id that fight
    /// messages use.
    /// </summary>
    static long IdOf(Fighter fighter) => fighter.Figure.CharacterId;

    void JoinTeam()
    {
        Ask(ada, new CG_Group { NFlag = (int)CG_Group.TYPE.Invite, NCharID = IdOf(Victim) }, MessageID.PACKET_CG_GROUP);
        Ask(bea, new CG_Group { NFlag = (int)CG_Group.TYPE.Accept, NCharID = IdOf(Striker), NData = 0 }, MessageID.PACKET_CG_GROUP);
    }

    void Ask(GameClient who, PacketDistributed request, MessageID id)
    {
        who.Send(request, id);
        arena.Pass(1);
    }

    [Fact]
    public void Players_cannot_travel_during_a_fight_and_are_told_why()
    {
        arena["WorldBoss"] = """[{"Id": 1, "ActivityId": 7, "SceneId": 1, "MonsterId": 201, "Xpos": 90, "Ypos": 90}]""";
        Meet(3);
        // Without a team, the request to join the captain could fail for another reason than the
        // fight. The mode Everybody lets ada strike a team member.
        JoinTeam();
        arena.Server.SpawnsWorldBoss = true;
        Choose(ada, Everybody);
        Arena.Use(ada, 1);
        arena.Pass(11);
        Ask(bea, new CG_JoinActive { ActiveIndex = 7 }, MessageID.PACKET_CG_JOINACTIVE);
        Ask(bea, new CG_Group { NFlag = (int)CG_Group.TYPE.TransToCaptain, NCharID = 0, NData = 0 }, MessageID.PACKET_CG_GROUP);
        Assert.Equal([Server.Notice.NotInFight, Server.Notice.NotInFight], bea.Take<GC_Notice>(MessageID.PACKET_GC_NOTICE).Select(static told => (Server.Notice)told.NNoticeID));
        // The boss is at x = 90, so 50 shows that neither request moved the player.
        Assert.Equal(50, Victim.Figure.X);
    }

    [Fact]
    public void Players_attacked_in_peaceful_mode_can_strike_back_until_the_fight_ends()
    {
        Meet(3);
        Choose(ada, Everybody);
        Arena.Use(ada, 1);
        arena.Pass(11);
        // The message names the attacker, whom bea may now strike although bea never left peaceful
        // mode. Players[0] is ada, who entered first.
        Assert.Equal(arena.Server.Players[0].Character!.Id, bea.Take<GC_ADD_HATRED>(MessageID.PACKET_GC_ADD_HATRED).Single().CharID);
        Arena.Use(bea, 1, 180);
        arena.Pass(11);
        Assert.Equal(580, Striker.Atbs[Atb.Health]);

        // After 6 seconds without a blow the fight is over, and the right to strike back goes with
        // it.
        arena.Pass(25 * 6);
        Assert.Single(bea.Take<GC_REMOVE_HATRED>(MessageID.PACKET_GC_REMOVE_HATRED));
        Assert.False(arena.Battle.AreEnemies(Victim, Striker));
    }

    [Fact]
    public void Players_cannot_switch_to_peaceful_mode_during_a_fight()
    {
        Meet(3);
        Choose(ada, Everybody);
        Arena.Use(ada, 1);
        arena.Pass(11);
        Assert.Equal([1], Status());
        ada.Take<GC_ObjPKMode>(MessageID.PACKET_GC_OBJPKMODE);
        Choose(ada, Peace);
        // The server refuses by sending the mode that still applies. The earlier answer was taken
        // out before, so this one stands alone.
        Assert.Equal([Everybody], ada.Take<GC_ObjPKMode>(MessageID.PACKET_GC_OBJPKMODE).Select(static told => told.PkMode));
        Assert.True(arena.Battle.AreEnemies(Striker, Victim));
        arena.Pass(25 * 6);
        Assert.Equal([0], Status());
        Choose(ada, Peace);
        Assert.False(arena.Battle.AreEnemies(Striker, Victim));

        // Taking messages removes them, so each call returns the changes since the last one.
        IEnumerable<int> Status() => ada.Take<GC_IN_OUT_BATTLE_STATUS>(MessageID.PACKET_GC_IN_OUT_BATTLE_STATUS).Select(static told => told.Status);
    }

    [Fact]
    public void A_fight_lasts_until_dead_players_have_revived()
    {
        Meet(3);
        Choose(ada, Everybody);
        Victim[Atb.Health] = 10;
        Arena.Use(ada, 1);
        // The 20 damage kills at 10 health. 8 seconds would be enough to end a fight, yet no end
        // is reported while the player is dead.
        arena.Pass(25 * 8);
        Assert.True(Victim.IsDead);
        Assert.Equal([1], Status());
        var request = new CG_Char_Revive_Req();
        request.SetNType(1);
        bea.Send(request, MessageID.PACKET_CG_CHAR_REVIVE_REQ);
        // The wait begins anew with the revival: nothing after 4 seconds, and the end by 6.
        arena.Pass(25 * 4);
        Assert.Empty(Status());
        arena.Pass(25 * 2);
        Assert.Equal([0], Status());

        IEnumerable<int> Status() => bea.Take<GC_IN_OUT_BATTLE_STATUS>(MessageID.PACKET_GC_IN_OUT_BATTLE_STATUS).Select(static told => told.Status);
    }

    /// <summary>Players who return to the game keep their values. Only dead players are revived, with full health and mana but no rage.</summary>
    [Theory]
    [InlineData(100, 100, 70, 900)]
    [InlineData(0, 600, 100, 0)]
    public void Health_mana_and_rage_are_kept_between_scenes(int health, int healthThen, int manaThen, int rageThen)
    {
        Meet(3);
        (Striker[Atb.Health], Striker[Atb.Mana], Striker[Atb.Rage]) = (health, 70, 900);
        ada.Library.LeaveGame();
        arena.Pass(0);
        ada.Enter(arena.Server, "ada");
        Assert.Equal((healthThen, manaThen, rageThen), (Striker.Atbs[Atb.Health], Striker.Atbs[Atb.Mana], Striker.Atbs[Atb.Rage]));
    }
}
