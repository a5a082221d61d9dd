/*
 * Builds the messages that tell clients about buffs, casts and restored health or mana. Each
 * method takes a message, fills it from the current state of its arguments and returns the result
 * of Record, so sending is left to the caller. A buff's beginning and end carry the same number,
 * bearer and kind, which ties the two together.
 */
using Server.Combat;
using Server.World;

namespace Server.Net;

public static partial class Messages
{
    /// <param name="source">A figure that the recipient can see. Clients ignore buffs from unknown figures.</param>
    public static ReadOnlySpan<byte> BuffBegins(Figure bearer, Buff buff, Figure source)
    {
        var message = GC_Server_Obj_AddBuff.Take();
        message.SetIBuffGUID(buff.Number);
        message.SetWID((int)bearer.Id);
        message.SetWBuffID(buff.Kind.Id);
        message.SetFDuration(WholeSeconds(buff));
        message.SetISrcID((int)source.Id);
        // Read when the message is built, so a shield that has changed since its creation is sent
        // with its current value.
        message.SetIValue(buff.Shield);
        return Record(message);
    }

    public static ReadOnlySpan<byte> BuffEnds(Figure bearer, Buff buff, BuffEnd why)
    {
        var message = GC_Server_Obj_RemoveBuff.Take();
        message.SetIBuffGUID(buff.Number);
        message.SetWID((int)bearer.Id);
        message.SetWBuffID(buff.Kind.Id);
        message.SetFDuration(WholeSeconds(buff));
        // Names the bearer, not the buff's source, so the message refers to no other figure.
        message.SetISrcID((int)bearer.Id);
        message.SetIRemoveBuffReason((uint)why);
        return Record(message);
    }

    /// <summary>
    /// Rounds up, so 0.2 seconds left is sent as 1 and a timed buff gives 0 only once it has run
    /// out.
    /// </summary>
    static int WholeSeconds(Buff buff) => (int)MathF.Ceiling(buff.Left);

    internal static ReadOnlySpan<byte> StartCast(Figure caster, Cast cast)
    {
        var message = GC_Start_Cast.Take();
        message.SetWID((int)caster.Id);
        message.SetCastTypeID(cast.Kind.CastTypeID);
        // Milliseconds, so 1.5 seconds become 1500.
        message.SetCastTotalTime((int)(cast.Seconds * 1000));
        message.SetCastCurrTime((int)(cast.Now * 1000));
        message.SetCastTargetID((int)cast.Target);
        message.SetCastLoop(cast.Loops ? 1 : 0);
        return Record(message);
    }

    public static ReadOnlySpan<byte> EndCast(Figure caster, bool isBroken)
    {
        var message = GC_End_Cast.Take();
        message.SetWID((int)caster.Id);
        message.SetBIsBreak(isBroken ? 1 : 0);
        return Record(message);
    }

    /// <summary>Shows restored health or mana as a number next to the player's own figure.</summary>
    public static ReadOnlySpan<byte> Gain(bool isMana, int amount)
    {
        const int health = 1, mana = 2, gained = 1;
        var message = GC_ShowAtbChangeEffect.Take();
        message.SetEAtb_Type(isMana ? mana : health);
        message.SetEAtbChange_Type(gained);
        message.SetIAtbChangeNum(amount);
        return Record(message);
    }
}
