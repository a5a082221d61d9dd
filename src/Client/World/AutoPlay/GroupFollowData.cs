using Engine;

namespace AIToolkit;

/// <summary>Whom a team member follows, and how closely.</summary>
public class GroupFollowData
{
    const float Farthest = 20f, Near = 2f, TooNear = 1.5f;

    public uint iScnTableID, iScnUniqueID, iCapTainObjID, iTargetID, iLogicServerID;
    public Vector3 CaptainPos;
    public float MaxMemberDis, MinMemberDis, MinNeedStopDis;

    /// <summary>Members look for enemies of their own round the captain.</summary>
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

    /// <summary>Each member keeps a larger distance than the one before him.</summary>
    public void ResetFollowParam(int memfollowIndex)
    {
        var place = Math.Max(1, memfollowIndex);
        (MaxMemberDis, MinMemberDis, MinNeedStopDis) = (Farthest, Near * place, TooNear * place);
    }

    /// <summary>Where he stands now, if he is in sight; else where he was last heard of.</summary>
    public Vector3 CaptainPosition => ObjManager.Instance.GetObj((int)iCapTainObjID).Lives(out var captain) ? captain.Transform.Position : CaptainPos;
}
