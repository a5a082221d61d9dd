/*
 * Starts and ends casts of the player through the handlers for server messages, and checks the
 * cast state and the MOUNT flag, which is off while a known kind of cast runs. Begin sends the
 * start; the cast then ends when its time is up, by an end message, or when CANCAST is switched
 * off. The table has one kind, 1, so 9 can be cast but does not hold the flag.
 */
using Engine;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for casting, which takes time and can be interrupted.</summary>
public sealed class CastTests : IDisposable
{
    const int Meditation = 1, NoSuchKind = 9;

    readonly FightWorld world = new(("CastType", """[{ "CastTypeID": 1, "AnimationType": 4, "SelfEffectPos": "HitPos" }]"""));

    public void Dispose() => world.Dispose();

    CastManager Casts => world.Player.castManager!;

    static uint Begin(int kind, int milliseconds, int passed = 0, bool loops = false) => new GC_START_CASTHandler().Execute(new GC_Start_Cast
    {
        WID = MovementWorld.PlayerId, CastTypeID = kind, CastTotalTime = milliseconds, CastCurrTime = passed, CastLoop = loops ? 1 : 0,
    });

    // The type, total time and elapsed time of the cast, whether it starts, and whether it prevents mounting.
    [Theory]
    [InlineData(Meditation, 3000, 1000, true, true)]
    [InlineData(Meditation, 3000, 3000, false, false)]
    [InlineData(Meditation, 0, -5, false, false)]
    [InlineData(0, 3000, 0, false, false)]
    [InlineData(NoSuchKind, 3000, 1000, true, false)]
    public void A_cast_ends_when_its_time_is_up(int kind, int whole, int passed, bool runs, bool holds)
    {
        Begin(kind, whole, passed);
        Assert.Equal((runs, !holds), (Casts.IsCasting(), world.Player.IsEnbleFlag(RoleFlagType.MOUNT)));
        if (!runs) return;
        // A second cast of 500 ms does not replace the running one, which has 2000 ms left. At 30
        // steps per second, that one still runs after 57 steps (1.9 s) and is over after 63 (2.1
        // s).
        Begin(Meditation, 500);
        world.Game.Step(57);
        Assert.Equal((true, RoleState.STATE_CAST), (Casts.IsCasting(), world.Player.GetCurrStateType()));
        world.Game.Step(6);
        Assert.Equal((false, RoleState.STATE_IDLE, true), (Casts.IsCasting(), world.Player.GetCurrStateType(), world.Player.IsEnbleFlag(RoleFlagType.MOUNT)));
    }

    [Theory]
    [InlineData("end")]
    [InlineData("break")]
    [InlineData("flag")]
    public void A_looping_cast_continues_until_it_is_ended(string end)
    {
        Begin(Meditation, 2000, loops: true);
        world.Game.Step(25, 0.1f);
        Assert.True(Casts.IsCasting());
        // 25 steps of 0.1 s are 2.5 s, so the loop of 2 s has begun again and is 0.5 s in.
        Assert.Equal(0.5f, Casts.currTime, 0.01f);
        if (end == "flag") world.Player.EnableFlag(RoleFlagType.CANCAST, false);
        else new GC_END_CASTHandler().Execute(new GC_End_Cast { WID = MovementWorld.PlayerId, BIsBreak = end == "break" ? 1 : 0 });
        Assert.Equal((false, RoleState.STATE_IDLE, true), (Casts.IsCasting(), world.Player.GetCurrStateType(), world.Player.IsEnbleFlag(RoleFlagType.MOUNT)));
        // EndCast returns false if nothing is being cast.
        Assert.False(Casts.EndCast());
    }

    [Theory]
    [InlineData(RoleFlagType.CANCAST, false)]
    [InlineData(RoleFlagType.ESCORT, true)]
    [InlineData(RoleFlagType.YOUJIE, true)]
    public void Characters_that_cannot_cast_do_not_start_casting(RoleFlagType flag, bool value)
    {
        // Casting needs CANCAST on and the other two flags off.
        world.Player.EnableFlag(flag, value);
        Begin(Meditation, 2000);
        Assert.False(Casts.IsCasting());
    }
}
