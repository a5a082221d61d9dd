using Benchmarks;
using Connection;
using Engine;
using GCGame.Table;
using Server.Combat;
using Server.Net;
using Server.Tests;

/// <summary>Tests for following the team leader. Ada uses the complete client, while Bea, the leader, only sends messages.</summary>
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
        play.Until("the leader", () => ObjManager.Instance.GetObj((int)Of(1).Figure.Id).Lives(out _));
    }

    public void Dispose() => play.Dispose();

    Fighter Of(int player) => play.Server.Players[player].Figure!.Fighter!;

    void Stand(int player, float x, float z)
    {
        (Of(player).Figure.X, Of(player).Figure.Z) = (x, z);
        ObjManager.Instance.GetObj((int)Of(player).Figure.Id)!.SetPositionWLP(x, z);
    }

    /// <summary>
    /// In the first case, only the leader is within the monster's range, and attacks it once. In the second case, only the follower is within its
    /// range.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_follower_fights_the_leaders_target_or_in_self_defence(bool leaderAttacks)
    {
        var foe = play.Server.FindScene(101)!.Battle!.Fighters.Where(static fighter => fighter.Figure.Role == Mossback).MinBy(static fighter => fighter.Figure.Z)!;
        Stand(1, foe.Place.X, foe.Place.Y - (leaderAttacks ? 1.5f : 14f));
        Stand(0, foe.Place.X, foe.Place.Y - (leaderAttacks ? 13f : 2f));
        ClientGroupManager.Request(CG_Group.TYPE.GroupFollow);
        if (leaderAttacks)
        {
            var request = new CG_Use_Skill();
            request.SetNSkillIndex(Blow);
            request.SetNSkillDirection(Rules.Heading.ToMessage(0f));
            bea.Send(request, MessageID.PACKET_CG_USE_SKILL);
        }
        for (var frame = 0; frame < LongestFight * FramesPerSecond && !foe.IsDead; frame++) play.Step();
        Assert.Equal((true, false), (foe.IsDead, Of(0).IsDead));
    }

    /// <summary>
    /// A follower near the leader leaps with her in both directions. A follower who is too far away walks around the lake instead. The lookout in the
    /// mountain pass cannot be reached on foot, so the follower is moved there as in a scene change. Following the leader past a gate must not
    /// trigger the gate.
    /// </summary>
    [Theory]
    [InlineData(101, 1, 3, 115f, false)]
    [InlineData(102, 4, 5, 86f, true)]
    public void A_follower_leaps_with_the_leader_but_not_alone(int scene, int there, int back, float late, bool isCutOff)
    {
        ClientGroupManager.Request(CG_Group.TYPE.GroupFollow);
        if (scene != 101)
        {
            bea.Send(new CG_ChangeScene { NSceneID = scene }, MessageID.PACKET_CG_CHANGESCENE);
            bea.Library.SendCmd([11, 23, 0], 3);
            play.Until("the other scene", () => GameManager.gameManager.RunningScene == scene && Play.Self.Lives(out _));
        }
        var ada = Of(0).Figure;
        var gate = play.Server.FindScene(scene)!.Plan.Teleports[^1];
        Stand(1, gate.AtX - 2.5f, gate.AtZ - 5f);
        Stand(0, gate.AtX, gate.AtZ);
        UntilBeside(5f);
        Assert.DoesNotContain(play.Server.FindScene(scene)!.Figures, villager => villager.Fighter == null && villager.DistanceTo(ada.X, ada.Z) < 1);
        var ring = TableManager.GetQingGongPointByID(there, 0)!;
        Stand(1, ring.SrcPosX + 2f, ring.SrcPosZ);
        Stand(0, ring.SrcPosX + 6f, ring.SrcPosZ);
        Assert.True(Leap(there));
        Assert.True(Leap(back));
        Assert.Same(ada, Of(0).Figure);
        Stand(0, late, ring.SrcPosZ);
        Assert.False(Leap(there));
        Assert.Equal(isCutOff, Of(0).Figure != ada);
    }

    /// <summary>Makes the leader leap and waits until the follower is beside her. Returns whether the follower leapt too.</summary>
    bool Leap(int point)
    {
        var (x, z) = (Server.Net.Messages.ToWire(Of(1).Place.X), Server.Net.Messages.ToWire(Of(1).Place.Y));
        bea.Send(new CG_Client_Obj_Move { Posx = x, Posz = z, FDirRad = (uint)point, MoveType = (uint)MoveType.Leap }, MessageID.PACKET_CG_CLIENT_OBJ_MOVE);
        play.Step();
        Assert.NotNull(Of(1).Leap);
        return UntilBeside(7f);
    }

    bool UntilBeside(float near)
    {
        var flew = false;
        play.Until("the follower beside the leader", () =>
        {
            bea.Send(new CG_PING(), MessageID.PACKET_CG_PING); // If she sent no pings, the server would treat her as disconnected.
            if (play.Server.Players[0].Figure?.Fighter is not { } he) return false;
            flew |= he.Leap != null;
            return Of(1).Leap == null && he is { Leap: null, Figure.Target: null } && System.Numerics.Vector2.Distance(he.Place, Of(1).Place) is > 1.4f and var far && far < near;
        });
        return flew;
    }
}
