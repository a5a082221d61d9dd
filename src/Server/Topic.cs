using Server.Accounts;

namespace Server;

/// <summary>Something that fills a part of a player's time and keeps to itself. <see cref="Player.Topics"/> says whose turn it is when.</summary>
abstract class Topic(Player player)
{
    protected Player Player => player;
    protected GameServer Server => player.Server;

    /// <summary>Whom the player has chosen; there while he plays.</summary>
    protected Character Character => player.Character!;

    /// <summary>He enters the game, and his client knows nothing yet.</summary>
    public virtual void Enter() { }

    /// <summary>He stands in a scene.</summary>
    public virtual void Arrive() { }

    /// <summary>Also before he has entered.</summary>
    public virtual void Step(double seconds) { }

    /// <summary>False when the message is about something else.</summary>
    public virtual bool Answer(PacketDistributed message) => false;

    protected void Send(ReadOnlySpan<byte> record) => player.Send(record);
    protected void Tell(Notice notice) => player.Tell(notice);
    protected void MarkChanged() => Server.Accounts.MarkChanged(Character);
}
