using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>The level of the player's mount, and the requests to mount and dismount.</summary>
public class MountDataManager
{
    const int MountFunction = 8, NotHere = 5415, NotNow = 5416, NotInFights = 9529;

    /// <summary>The level from 1 to 12, or -1 until the server has sent it.</summary>
    public int curDevelop = -1;
    public int curStarLevel, curExp;

    /// <summary>Whether the player pays for upgrades with ingots.</summary>
    public bool bChooseCostYuanbao;

    public void UpdateMountData(int developMount, int starLevel, int exp)
    {
        var advanced = curDevelop != -1 && developMount > curDevelop;
        (curDevelop, curStarLevel, curExp) = (developMount, starLevel, exp);
        if (!MountMenuLogic.instance.Lives(out var window)) return;
        window.SetData(curDevelop, curStarLevel, curExp);
        if (advanced) window.MountAdvanceSuccess();
    }

    /// <param name="bNotice">Whether to show the player why mounting is not possible.</param>
    public static bool CanMount(bool bNotice)
    {
        if (!PlayerPreferenceData.IsFunctionOpen(MountFunction) || !ObjManager.Instance.PlayerCha.Lives(out var player)) return false;
        if (TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is not { } scene) return false;
        int? reason = scene.CanMount == 0 ? NotHere
            : ClientCI.GetClientCI() is { IsInBattleStatus: true } && !player.IsOnMount() ? NotInFights
            : !player.IsEnbleFlag(RoleFlagType.MOUNT) ? NotNow : null;
        if (reason is { } text && bNotice) CentreNoticeLogic.AddNotice(text);
        return reason is null;
    }

    /// <summary>Sends a request to mount or dismount.</summary>
    public bool MountUpDown(bool bNotice)
    {
        if (!CanMount(bNotice)) return false;
        Request(CG_Mount.OPERATE_TYPE.UPDOWN);
        return true;
    }

    internal static void Request(CG_Mount.OPERATE_TYPE operation)
    {
        var request = CG_Mount.Take();
        request.SetType((int)operation);
        request.SetAdvanceType(0);
        request.SendPacket();
    }
}
