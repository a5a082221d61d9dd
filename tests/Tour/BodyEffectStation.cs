/*
 * Captures the looks of a frozen character, a dodge and two deaths in one sequence of pictures.
 * Characters and buffs are created on the client through the base class, and Kill runs the
 * client's handler for the destroy message directly, so no fight has to be won. The method asserts
 * nothing itself; its result is the screenshots.
 */
using Engine;
using SPacket.SocketInstance;

namespace Tour;

/// <summary>The visual effects of hits, buffs and fast movement on characters.</summary>
public sealed class BodyEffectStation : CharacterStation
{
    const int Mossback = 201, Elder = 203, Frozen = 7, ThrownByTheBlow = 7, Lunge = 103;

    [Fact]
    public void Ice_breaks_dodging_leaves_afterimages_and_the_dead_dissolve()
    {
        var frozen = Create(Mossback, -3f, 6f);
        Give(frozen, Frozen);
        Desk.Wait(1);
        Desk.Shoot("frozen");
        frozen.buffManager!.GetBuff(Frozen)!.removeType = BuffRemoveType.TimeUp;
        frozen.buffManager.RemoveBuff(Frozen, false);
        Desk.Wait(0.3);
        Desk.Shoot("free");

        Desk.Press(' ');
        Desk.Wait(0.2);
        Desk.Shoot("after-images");

        var old = Create(Elder, 6f, 11f);
        Kill(frozen);
        Kill(old);
        foreach (var moment in (string[])["struck", "lying", "dissolving", "nearly-gone"])
        {
            // The waits add up, so the pictures show about 0.4, 2.0, 2.8 and 3.6 s after the
            // deaths.
            Desk.Wait(moment == "struck" ? 0.4 : moment == "lying" ? 1.6 : 0.8);
            Desk.Shoot(moment);
        }
    }

    /// <summary>Kills the character with a skill, from the direction of the player.</summary>
    static void Kill(ClientCha cha) =>
        new GC_DESTROY_OBJHandler().Execute(new GC_Destroy_Obj { WID = (uint)cha.objID, NType = ThrownByTheBlow, NMethodID = Lunge, NAttackDirection = 0 });
}
