using Benchmarks;
using Connection;
using Engine;
using Server.Combat;
using Server.Tests;

/// <summary>Ada, with her whole game, follows Bea, who only says what she does.</summary>
public sealed class FollowerTests : IDisposable
{
    const int Mossback = 201, Blow = 1, FramesPerSecond = 30, LongestFight = 60;

    readonly Play play = new(draws: false, level: 8) { FrameLasts = 1 / 30f };
    readonly GameClient bea;

    public FollowerTests()
    {
        play.Enter("ada");
        play.Until("the village", static () => Play.Self.Lives(out var self) && self.GetIsModelShow());
        bea = play.Join("bea");
        long[] ids = [.. play.Server.Players.Select(static player => player.Character!.Id)];
        bea.Send(new CG_Group { NFlag = (int)CG_Group.TYPE.Invite, NCharID = ids[0] }, MessageID.PACKET_CG_GROUP);
        play.Step();
        ClientGroupManager.Request(CG_Group.TYPE.Accept, ids[1], 0);
        play.Until("a team", static () => ClientGroupManager.Instance.GetGroupNum() == 2);
        play.Until("her captain", () => ObjManager.Instance.GetObj((int)Of(1).Figure.Id).Lives(out _));
    }

    public void Dispose() => play.Dispose();

    Fighter Of(int player) => play.Server.Players[player].Figure!.Fighter!;

    void Stand(int player, float x, float z)
    {
        (Of(player).Figure.X, Of(player).Figure.Z) = (x, z);
        ObjManager.Instance.GetObj((int)Of(player).Figure.Id)!.SetPositionWLP(x, z);
    }

    /// <summary>Either both stand off and the captain strikes once, or only the follower is near enough to be struck.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void He_fights_whom_his_captain_fights_and_else_for_his_own_life(bool captainStrikes)
    {
        var foe = play.Server.FindScene(101)!.Battle!.Fighters.Where(static fighter => fighter.Figure.Role == Mossback).MinBy(static fighter => fighter.Figure.Z)!;
        Stand(1, foe.Place.X, foe.Place.Y - (captainStrikes ? 1.5f : 14f));
        Stand(0, foe.Place.X, foe.Place.Y - (captainStrikes ? 13f : 2f));
        ClientGroupManager.Request(CG_Group.TYPE.GroupFollow);
        if (captainStrikes)
        {
            var wish = new CG_Use_Skill();
            wish.SetNSkillIndex(Blow);
            wish.SetNSkillDirection(Rules.Heading.ToMessage(0f));
            bea.Send(wish, MessageID.PACKET_CG_USE_SKILL);
        }
        for (var frame = 0; frame < LongestFight * FramesPerSecond && !foe.IsDead; frame++) play.Step();
        Assert.Equal((true, false), (foe.IsDead, Of(0).IsDead));
    }
}
