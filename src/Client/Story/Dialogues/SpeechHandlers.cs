/*
 * Shows the speech line named in a packet above its speaker; a missing speaker or bubble manager
 * turns the result into an error.
 */
using Engine;

namespace SPacket.SocketInstance;

public sealed partial class GC_SPEECH_BUBBLEHandler
{
    partial void Handle(GC_Speech_Bubble packet, ref PACKET_EXE result)
    {
        if (ObjManager.Instance.GetObj((int)packet.ObjID).Lives(out var speaker) && speaker.speechBubbleManager is { } bubble) bubble.ShowSpeechBubble((int)packet.SpeechID);
        else result = PACKET_EXE.PACKET_EXE_ERROR;
    }
}
