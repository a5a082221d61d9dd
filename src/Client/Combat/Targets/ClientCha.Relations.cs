using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;

// Enemies, teammates and partners of a character.
public partial class ClientCha
{
    const int EarlyDuelsFlag = 404, EarlyDuelsFrom = 30;

    /// <summary>The partner of this character, and the owner if this character is itself a partner.</summary>
    public ClientCha? myPartner, myOwner;
    public Vector3 myOwnerOldPostion;
    public uint partnerEffectGlobalID;

    /// <summary>Whether two characters are enemies. All other checks use this method.</summary>
    public static bool IsEnemy(ClientCha? source, ClientCha? target)
    {
        if (source == null || target == null || source.IsExcludedFromCombat || target.IsExcludedFromCombat) return false;
        if (source.bPlayer && target.bPlayer) return source.IsClientEnemy(target);
        return Hostility.AreEnemies(source.m_iGroup, target.m_iGroup);
    }

    bool IsExcludedFromCombat => IsEnbleFlag(RoleFlagType.ESCORT) || IsEnbleFlag(RoleFlagType.YOUJIE);

    public bool IsMyEnemy(ClientCha? target) => IsEnemy(this, target);

    /// <summary>Whether another player is an enemy. Depends on the scene's PvP rule, and in some scenes on this player's PvP mode.</summary>
    public bool IsClientEnemy(ClientCha other) => !ReferenceEquals(other, this)
        && Hostility.AreEnemies(SceneMng.Instance.iScnPKMode, Duellist, other.Duellist, clientCI?.IsInHatredList(other.charID));

    // Other players have no client data, so the flag that allows duels at low levels counts as not set for them.
    Duellist Duellist => new(m_PKMode, chaLevel, m_iGroup, m_GroupID, TongInfo.tongId, TongInfo.enemyTongId, (clientCI?.GetWorldFlag(EarlyDuelsFlag) ?? 0) > EarlyDuelsFrom);

    public virtual bool IsMyGroup(ClientCha? other) => other != null && m_GroupID != 0 && m_GroupID == other.m_GroupID;

    /// <summary>Updates <see cref="clientChaRelationType"/>, which is determined by scripts.</summary>
    public void SetChaRelationType()
    {
        if (IsOtherPlayer) Scripts.Call("GlobalFunction.GetRelationType", this);
    }

    public bool IsCaptain() => ClientGroupManager.Instance.IsCaptain();
    public int GetMyTeamNum() => ClientGroupManager.Instance.GetGroupNum();
    public string GetGroupNameByIndex(int index) => ClientGroupManager.Instance.GetAt(index)?.szName ?? "";

    /// <summary>Returns the average level of the team.</summary>
    public int GetTeamLevel()
    {
        int members = GetMyTeamNum(), levels = 0;
        for (var i = 1; i <= members; i++) levels += ClientGroupManager.Instance.GetAt(i)?.nLevel ?? 0;
        return members > 0 ? levels / members : 0;
    }

    public bool IsParter() => myOwner != null;

    public void RemoveMyPartner()
    {
        if (!myPartner.Lives(out var partner)) return;
        if (partner.myOwner != this) DebugLogger.LogError("partner info is not equal");
        partner.CleanUpPartnerRelation();
        myPartner = null;
        ObjManager.Instance.RemoveObj(partner.objID, 0f);
    }

    public void OnClientChaRename()
    {
        if (!myPartner.Lives(out var partner)) return;
        TitleMyPartner();
        partner.headInfoHodler?.RefreshClientChaNameBoard();
    }

    /// <summary>
    /// Shows the owner's name in the partner's title. Sets the field directly, because the property would treat asterisks in the name as separators.
    /// </summary>
    internal void TitleMyPartner()
    {
        if (myPartner.Lives(out var partner)) partner.Title_ = StrDictionary.GetClientDictionaryString("#{14515}", Name);
    }

    void CleanUpPartnerRelation()
    {
        if (myPartner is var partner && partner != null)
        {
            if (ReferenceEquals(partner.myOwner, this)) partner.myOwner = null;
            onShowStateChanged -= partner.OnOtherChaModelState;
        }
        if (myOwner is var owner && owner != null)
        {
            if (ReferenceEquals(owner.myPartner, this)) owner.myPartner = null;
            owner.onShowStateChanged -= OnOtherChaModelState;
        }
        myPartner = myOwner = null;
    }

    /// <summary>Makes the partner follow its owner.</summary>
    void UpdatePartnerPosition(float delta)
    {
        const float Near = 2f, Far = 3f, Lost = 15f;
        if (!myOwner.Lives(out var owner)) return;
        var place = owner.transCached.Position;
        var distance = GlobalFunction.GetDistance2D(transCached.Position, place);
        if (distance <= Near)
        {
            StopRun();
        }
        else if (distance >= Lost)
        {
            myOwnerOldPostion = place;
            StopRun();
            SetPositionWLP(place.x, place.z);
        }
        else if (distance >= Far && myOwnerOldPostion != place)
        {
            myOwnerOldPostion = place;
            TryRunTo(place);
        }
    }
}
