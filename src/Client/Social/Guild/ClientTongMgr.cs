using GCGame.Table;

/// <summary>The little that the game itself has to know of the player's guild. All else belongs to the scripts.</summary>
public class ClientTongMgr
{
    int tongId;

    /// <summary>As the last answer to a ping told it, and counted on since.</summary>
    public DateTime Servertime = GlobalFunction.LinuxTimeToDataTime(0);

    /// <summary>Those who stand for a guild's buildings.</summary>
    public int[]? allTongBuildingAttrId;

    /// <summary>0 without a guild.</summary>
    public int GetTongID() => tongId;
    public void SetTongID(int tongId) => this.tongId = tongId;
    public void ClearUp() => (tongId, allTongBuildingAttrId) = (0, null);

    public void InitTongBuildingAttrId()
    {
        if (allTongBuildingAttrId != null) return;
        var levels = TableManager.GetBuildingLevelUpB();
        allTongBuildingAttrId = new int[levels.Count];
        var next = 0;
        foreach (var id in levels.Values.Select(static rows => rows[0].NPC1Id).Distinct()) allTongBuildingAttrId[next++] = id;
    }
}

/// <summary>The members of the player's guild.</summary>
public class TongChaInfoData
{
    static TongChaInfoData? m_Instance;

    public readonly List<GC_TongChaInfo> TongChaList = [];

    static TongChaInfoData() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static TongChaInfoData Instance() => m_Instance ??= new TongChaInfoData();

    public void InitTongChaList(GC_REFRESH_TongChaInfo? packet)
    {
        if (packet is not { nTongChaInfoCount: > 0 }) return;
        TongChaList.Clear();
        TongChaList.AddRange(packet.nTongChaInfoList);
        // They would go back to their pool with the message.
        packet.nTongChaInfoList.Clear();
    }
}
