using Engine;

namespace AIToolkit;

/// <summary>How a team member follows the leader.</summary>
public class GroupFollowData
{
    const float Farthest = 20f, Near = 2f, TooNear = 1.5f;

    public uint iScnTableID, iScnUniqueID, iCapTainObjID, iTargetID, iLogicServerID;
    public Vector3 CaptainPos;
    public float MaxMemberDis, MinMemberDis, MinNeedStopDis;

    /// <summary>Whether members look for their own targets around the leader.</summary>
    public bool bAutoFollowFight;
    public float fAutoFollowFightDis;

    static GroupFollowData() => GameStatics.EndWithGame(Singleton<GroupFollowData>.DestroyInstance);

    public GroupFollowData() => InitGroupFollowData();

    public void InitGroupFollowData()
    {
        iScnTableID = iScnUniqueID = iCapTainObjID = iTargetID = iLogicServerID = 0;
        CaptainPos = Vector3.Zero;
        (bAutoFollowFight, fAutoFollowFightDis) = (false, 0f);
        ResetFollowParam(1);
    }

    /// <summary>Sets the distances so that each member follows further behind than the one before.</summary>
    public void ResetFollowParam(int memfollowIndex)
    {
        var place = Math.Max(1, memfollowIndex);
        (MaxMemberDis, MinMemberDis, MinNeedStopDis) = (Farthest, Near * place, TooNear * place);
    }

    /// <summary>Gets the leader's current position, or the last one that the server sent if the leader is out of view.</summary>
    public Vector3 CaptainPosition => ObjManager.Instance.GetObj((int)iCapTainObjID).Lives(out var captain) ? captain.Transform.Position : CaptainPos;
}
