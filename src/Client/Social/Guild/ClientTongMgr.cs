using GCGame.Table;

/// <summary>The server's time, and the data about the player's guild that the game itself needs. Scripts manage everything else about guilds.</summary>
public class ClientTongMgr
{
    int tongId;

    /// <summary>The server's time. It is set by each answer to a ping and advanced in between.</summary>
    public DateTime Servertime = GlobalFunction.LinuxTimeToDataTime(0);

    /// <summary>The attribute IDs of the NPCs that represent guild buildings.</summary>
    public int[]? allTongBuildingAttrId;

    /// <summary>Returns the ID of the guild, or 0 if the player is not in one.</summary>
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
        // Otherwise, the members would return to their pool together with the message.
        packet.nTongChaInfoList.Clear();
    }
}
