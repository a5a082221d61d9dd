/*
 * Checks casts, which are actions that take time: what interrupts them, what they do when they
 * complete, and when they are refused. Each test starts with ada in an arena without monsters,
 * requests casts through Begin, lets frames pass at 25 per second, and reads the start and end
 * messages of ada or of a second player who watches. Arrive completes a scene change, which the
 * server does not finish until the client reports back.
 */
using Rules;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Server.Tests.Combat;

public class CastTests
{
    /// <summary>
    /// The first two are rows of CastType, while Daze is a row of BuffTable, so the two 1s do not
    /// clash.
    /// </summary>
    const int Meditation = 1, WayHome = 2, Daze = 1;

    /// <summary>
    /// Movement, hits and skills break the first cast but not the second, whose row names no
    /// breaks. This lets one test compare both.
    /// </summary>
    readonly Arena arena = new()
    {
        ["CastType"] = """[{"CastTypeID": 1, "MoveBreak": 1, "HitBreak": 1, "SkillBreak": 1}, {"CastTypeID": 2}]""",
        ["BuffTable"] = """[{"Id": 1, "BuffType": 2, "AddType": 1, "Time": 2, "ValueTableID": [1]}]""",
        ["BuffValue"] = """[{"Id": 1, "ValueType": 1025}]""",
    };

    readonly GameClient ada;

    public CastTests() => ada = arena.Enter("ada");

    Fighter Self => arena.FighterOf("ada");

    [Theory]
    [InlineData("walk", true, false)]
    [InlineData("hit", true, false)]
    [InlineData("skill", true, false)]
    [InlineData("daze", true, true)]
    [InlineData("death", true, true)]
    [InlineData("again", true, true)]
    [InlineData("stand", false, false)]
    public void The_cast_table_defines_what_interrupts_a_cast(string what, bool breaksFirst, bool breaksSecond)
    {
        var bea = arena.Enter("bea");
        // Meditation ends by itself at full health, so its round has to begin with a wounded
        // player.
        Self.Atbs[Atb.Health] = 300;
        foreach (var (cast, breaks) in ((int, bool)[])[(Meditation, breaksFirst), (WayHome, breaksSecond)])
        {
            Begin(cast);
            Assert.Equal(cast, bea.Take<GC_Start_Cast>(MessageID.PACKET_GC_START_CAST).Single().CastTypeID);
            switch (what)
            {
                case "walk":
                    ada.Walk(Self.Figure.X + 1, Self.Figure.Z);
                    break;
                case "stand":
                    ada.Walk(Self.Figure.X, Self.Figure.Z, stands: true);
                    break;
                case "hit":
                    Arena.Put(arena.FighterOf("bea"), Self.Figure.X, Self.Figure.Z - 1);
                    Arena.Use(bea, 1);
                    // A blow lands on the tenth frame, so 11 frames are enough.
                    arena.Pass(11);
                    break;
                case "skill":
                    Arena.Use(ada, 1);
                    break;
                case "daze":
                    arena.Battle.Give(Self, Daze, Self);
                    break;
                case "death":
                    arena.Battle.Kill(Self);
                    break;
                case "again":
                    Begin(cast);
                    break;
            }
            arena.Pass(1);
            Assert.Equal(breaks ? [1] : [], bea.Take<GC_End_Cast>(MessageID.PACKET_GC_END_CAST).Select(static end => end.BIsBreak));
            // Clears up for the second cast: ends one that is still running, revives the dead and
            // waits 2.4 seconds, longer than Daze lasts. The messages this causes are then thrown
            // away, so that the next round counts its own.
            arena.Battle.BreakCast(Self);
            Self.Recover();
            arena.Pass(60);
            bea.Take<GC_End_Cast>(MessageID.PACKET_GC_END_CAST);
        }
    }

    [Fact]
    public void Meditation_heals_to_full_health_and_newcomers_see_it()
    {
        Self.Atbs[Atb.Health] = 10;
        // A fight time in the future keeps ada in a fight throughout. The exact sums below leave
        // no room for healing from another source.
        Self.FoughtAt = arena.Battle.Now + 100;
        Begin(Meditation);
        arena.Pass(25);
        var start = arena.Enter("bea").Take<GC_Start_Cast>(MessageID.PACKET_GC_START_CAST).Single();
        Assert.Equal((2000, 1), (start.CastTotalTime, start.CastLoop));
        // One second of the 2000 milliseconds has passed when bea enters, and the range allows for
        // the time that entering takes.
        Assert.InRange(start.CastCurrTime, 1000, 1300);
        arena.Pass(25);
        Assert.Equal(130, Self.Atbs[Atb.Health]);
        arena.Pass(210);
        Assert.Equal((600, null), (Self.Atbs[Atb.Health], Self.Cast));
        // Each loop heals 120, a fifth of 600: 10, 130, 250, 370, 490, and then just the missing
        // 110. The cast ends there by itself, so it does not count as broken.
        Assert.Equal([120, 120, 120, 120, 110], ada.Take<GC_ShowAtbChangeEffect>(MessageID.PACKET_GC_SHOWATBCHANGEEFFECT).Select(static gain => gain.IAtbChangeNum));
        Assert.Equal(0, ada.Take<GC_End_Cast>(MessageID.PACKET_GC_END_CAST).Single().BIsBreak);
    }

    [Fact]
    public void Returning_home_takes_three_seconds()
    {
        Arena.Put(Self, 80, 20);
        Begin(WayHome);
        // 70 frames are 2.8 seconds, just too early. With 6 more it is 3.04 seconds.
        arena.Pass(70);
        Assert.Equal(80, Self.Figure.X);
        arena.Pass(6);
        Assert.InRange(Self.Figure.DistanceTo(50, 50), 0, 3);
        Assert.Equal(20u, ada.Take<GC_Server_Obj_Move>(MessageID.PACKET_GC_SERVER_OBJ_MOVE).Last().MoveType);

        var change = new CG_ChangeScene();
        change.SetNSceneID(2);
        ada.Send(change, MessageID.PACKET_CG_CHANGESCENE);
        Arrive();
        Assert.Equal(2, arena.Server.Players[0].Scene!.Plan.Id);
        Begin(WayHome);
        arena.Pass(76);
        // Home is in another scene now, so the player is in no scene until the client reports its
        // arrival.
        Assert.Null(arena.Server.Players[0].Scene);
        Arrive();
        Assert.Equal(1, arena.Server.Players[0].Scene!.Plan.Id);
        Assert.InRange(Self.Figure.DistanceTo(50, 50), 0, 3);
    }

    [Theory]
    [InlineData(Meditation)]
    [InlineData(WayHome)]
    public void Players_have_to_stop_running_before_they_rest_or_return_home(int cast)
    {
        var (x, z) = (Self.Figure.X, Self.Figure.Z);
        ada.Walk(x + 30, z, type: MoveType.RunTo);
        Begin(cast);
        Assert.Null(Self.Cast);
        ada.Walk(x, z, stands: true);
        Begin(cast);
        Assert.NotNull(Self.Cast);

        // A client has also stopped moving if the server rejects the position where it stopped.
        ada.Walk(x + 30, z, type: MoveType.RunTo);
        ada.Walk(x + 45, z, stands: true);
        arena.Pass(0);
        // Running does not break the way home, so that cast would still be there and the last
        // check would pass without a new one.
        arena.Battle.BreakCast(Self);
        Begin(cast);
        Assert.NotNull(Self.Cast);
    }

    void Arrive()
    {
        arena.Pass(1);
        ada.Library.SendCmd([11, 23, 0], 3);
        arena.Pass(1);
    }

    void Begin(int cast)
    {
        var request = new CG_NormalAction();
        request.SetActionType(1);
        request.SetActionValue(cast);
        ada.Send(request, MessageID.PACKET_CG_NORMALACTION, fromScript: true);
        arena.Pass(0);
    }
}
