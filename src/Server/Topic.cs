using Server.Accounts;

namespace Server;

/// <summary>
/// A self-contained feature of a player's game, such as missions or mail. <see cref="Player.Topics"/> defines the order in which topics are called.
/// </summary>
abstract class Topic(Player player)
{
    protected Player Player => player;
    protected GameServer Server => player.Server;

    /// <summary>The selected character. Only available while the player is in the game.</summary>
    protected Character Character => player.Character!;

    /// <summary>Called when the player enters the game, to send the client its initial data.</summary>
    public virtual void Enter() { }

    /// <summary>Called when the player has arrived in a scene.</summary>
    public virtual void Arrive() { }

    /// <summary>Called in every step, even before the player has entered the game.</summary>
    public virtual void Step(double seconds) { }

    /// <summary>Handles a message, or returns false if it belongs to another topic.</summary>
    public virtual bool Answer(PacketDistributed message) => false;

    protected void Send(ReadOnlySpan<byte> record) => player.Send(record);
    protected void Notify(Notice notice) => player.Notify(notice);
    protected void MarkChanged() => Server.Accounts.MarkChanged(Character);
}
