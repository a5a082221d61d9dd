/*
 * Carries out the server's messages about skills and casts on the character that each one names.
 * If that character is not found, the result is set to an error and nothing else happens.
 */
using Engine;
using Rules;

namespace SPacket.SocketInstance;

/// <summary>Starts a character's skill, or interrupts the current one.</summary>
public sealed partial class GC_USE_SKILLHandler
{
    partial void Handle(GC_Use_Skill packet, ref PACKET_EXE result)
    {
        if (!ObjManager.Instance.GetObj((int)packet.WID).Lives(out var cha))
        {
            result = PACKET_EXE.PACKET_EXE_ERROR;
            return;
        }
        var group = (int)packet.NMethodGroupID;
        if (group == 0)
        {
            cha.BreakCurMethod();
            return;
        }
        // An unknown group is only reported here, and the call below still receives it.
        if (GameManager.gameManager.MethodManager.GetModelMethodGroupByID(group) is null) GlobalFunction.ReportOnce($"The server sent skill group {group}, which is not in the tables.");
        // The message counts steps from 1 but the group's list starts at 0, so 1 becomes 0.
        cha.UseSkill(group, Quaternion.FromEuler(0f, Heading.FromMessage(packet.NSkillDirection), 0f),
            (int)packet.WSkillTargetID, (int)packet.NMethodMainIndex - 1);
    }
}

public sealed partial class GC_START_CASTHandler
{
    partial void Handle(GC_Start_Cast packet, ref PACKET_EXE result)
    {
        // Times arrive in milliseconds, so 1500 becomes 1.5 seconds.
        if (ObjManager.Instance.GetObj(packet.WID).Lives(out var cha) && cha.castManager is { } casts)
            casts.StartCast(packet.CastTypeID, packet.CastTotalTime / 1000f, packet.CastLoop != 0, packet.CastCurrTime / 1000f, packet.CastTargetID);
        else result = PACKET_EXE.PACKET_EXE_ERROR;
    }
}

public sealed partial class GC_END_CASTHandler
{
    partial void Handle(GC_End_Cast packet, ref PACKET_EXE result)
    {
        // A character without a cast manager also counts as an error.
        if (!ObjManager.Instance.GetObj(packet.WID).Lives(out var cha) || cha.castManager is not { } casts) result = PACKET_EXE.PACKET_EXE_ERROR;
        else if (packet.BIsBreak != 0) casts.BreakCast(false);
        else casts.EndCast();
    }
}
