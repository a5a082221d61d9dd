using Benchmarks;
using Rules;
using Server.Tests;
using Figure = Server.World.Figure;

/// <summary>A friend of the player, represented by a simple test client.</summary>
sealed class Friend
{
    const string Name = "bea";
    const int Everyone = 3;

    readonly Play play;
    readonly GameClient client;
    int attacks;

    public Friend(Play play)
    {
        (this.play, client) = (play, play.Join(Name));
        client.Library.SetClientToBack(1, 600_000); // She may send nothing for several minutes, and would otherwise be logged out.
    }

    Server.Player Player => play.Server.Players.First(static player => player.Character?.Name == Name);
    public long Id => Player.Character!.Id;

    public void Ask(CG_Group.TYPE type, long target, int answer = 0) =>
        client.Send(new CG_Group { NFlag = (int)type, NCharID = target, NData = answer }, MessageID.PACKET_CG_GROUP);

    /// <summary>Attacks a character from behind, each time with the next skill.</summary>
    public void Strike(Figure target)
    {
        if (Player is not { Figure: { Fighter: { } fighter } figure }) return;
        client.Send(new CG_ObjPKMode { PkMode = Everyone }, MessageID.PACKET_CG_OBJPKMODE);
        (figure.X, figure.Z) = (target.X, target.Z - 2f);
        var attack = new CG_Use_Skill { NSkillIndex = (uint)fighter.Groups[attacks++ % fighter.Groups.Length], WSkillTargetID = target.Id };
        attack.SetNSkillDirection(Heading.ToMessage(0f));
        client.Send(attack, MessageID.PACKET_CG_USE_SKILL);
    }

    public void GoTo(int scene)
    {
        client.Send(new CG_ChangeScene { NSceneID = scene }, MessageID.PACKET_CG_CHANGESCENE);
        client.Library.SendCmd([11, 23, 0], 3);
    }
}
