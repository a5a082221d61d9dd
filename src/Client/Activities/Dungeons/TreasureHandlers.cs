using Engine;

namespace SPacket.SocketInstance;

/// <summary>Plays an effect around the player when a treasure map has been read.</summary>
public sealed partial class GC_ASKFORTREASUREMAPPOS_RSTHandler
{
    const int Glitter = 75;
    const float Seconds = 10f;

    partial void Handle(GC_AskForTreasureMapPos_Rst packet, ref PACKET_EXE result)
    {
        if (!(ClientCI.GetClientCI()?.GetClientCha()).Lives(out var player) || !player.modelObj.Lives(out var body)
            || !GameManager.gameManager.EffectManager.Lives(out var effects))
            return;
        effects.PlayEffect(Glitter, null, body.Transform.Position, body.Transform.Rotation, Seconds, out _, 0, false);
    }
}
