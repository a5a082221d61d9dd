/*
 * Finds the character struck by a hit that the server reported and has it show the result; unknown
 * targets are ignored.
 */
using Engine;
using Rules;

namespace SPacket.SocketInstance;

public sealed partial class GC_ATTACKIMPACTHandler
{
    partial void Handle(GC_AttackImpact packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj((int)packet.NDesID).Lives(out var struck)) return;
        // Damage is capped before the cast so that it cannot wrap.
        struck.ShowAttackImpact((int)Math.Min(packet.NDamageNumber, int.MaxValue), (int)packet.NSrcID, (int)packet.NAttckType,
            (int)packet.NComboHitNumber, (int)packet.NMethodMainID, Heading.FromMessage(packet.NAttackDir));
    }
}
