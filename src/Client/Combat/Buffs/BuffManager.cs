using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>
/// The buffs of one character, oldest first. Online, the server adds and removes them and the client only shows them. Without a server, the client
/// decides.
/// </summary>
public class BuffManager(ClientCha owner)
{
    const float RageOfTreasureSkill = 1000f, MinTime = 0.001f;

    /// <summary>The next ID for a buff created by the client. These IDs count down from a high number to avoid those of the server.</summary>
    int buffGUIDGenerator = 999999;
    public ClientCha ownerCha = owner;
    public readonly List<Buff> allCurrentBuffSortByTime = [];

    /// <summary>Values of the current buffs that affect hits, such as extra damage. Only filled when there is no server.</summary>
    readonly List<Tab_BuffValue> allRecordLogicData = [];
    bool isShownQiBao;

    public List<Tab_BuffValue> GetAllRecordLogicHandler() => allRecordLogicData;

    public void AddBuff(Buff buff)
    {
        var decidesItself = !buff.bCreatedFromServer && Buff.IsLocal;
        if (decidesItself)
        {
            if (!AddBuffPreCheck(buff)) return;
            buff.SetBuffGUID(buffGUIDGenerator--);
        }
        else if (buff.bCreatedFromServer && DebugLogger.isDebug)
        {
            DebugLogger.Log("Add buff: BuffType = {0}, BuffTableId = {1}, BuffAddType = {2}, BuffTime = {3}", buff.buffType, buff.buffTable?.Id, buff.buffAddType, buff.time);
        }
        if (MakeRoomFor(buff)) AddBuffInternal(buff);
        if (!decidesItself) return;
        foreach (var excluded in buff.excludeBuffList) RemoveBuff(excluded, false);
    }

    /// <summary>Whether the character can receive the buff at the moment.</summary>
    public bool AddBuffPreCheck(Buff buff)
    {
        if (allCurrentBuffSortByTime.Count > MAX_BUFF_NUM) return false;
        foreach (var current in allCurrentBuffSortByTime)
            if (Array.IndexOf(current.excludeBuffList, buff.buffType) >= 0) return false;
        return buff.buffTable is not { BuffType: (byte)BuffClass.BUFFCLASS_DEBUFF } || ownerCha.IsEnbleFlag(RoleFlagType.CANHAVEDEBUFF)
            && !ownerCha.IsEnbleFlag(RoleFlagType.INVINCIBLE) && !ownerCha.IsEnbleFlag(RoleFlagType.INVINCIBLE_DEFEND);
    }

    /// <summary>Removes the buffs that the new one replaces. Returns false if the new buff cannot be added.</summary>
    bool MakeRoomFor(Buff buff)
    {
        switch (buff.buffAddType)
        {
            case BuffAddType.Independent:
                return true;
            case BuffAddType.Replace:
                if (GetBuff(buff.buffType) is not { } former) return true;
                if (buff.time != -1f && buff.time <= former.time) return false;
                RemoveBuffInternal(former);
                return true;
            case BuffAddType.ReplaceForwardGroup:
                if (buff.buffGroupTag != 0) RemoveBuffByGroupTag(buff.buffGroupTag);
                return true;
            default:
                return false;
        }
    }

    void AddBuffInternal(Buff buff)
    {
        allCurrentBuffSortByTime.Add(buff);
        buff.OnEnter(this);
        NotifyOthers(buff);
        if (ownerCha.IsMainPlayer() && buff.buffTable is { ScreenShow: true }) UIBuffState.AddBuff(buff);
    }

    /// <summary>Removes a buff and returns it to the pool. All other methods use this one to remove buffs.</summary>
    void RemoveBuffInternal(Buff buff)
    {
        // Remove it from the list first, because ending its effects may search or change the list.
        if (!allCurrentBuffSortByTime.Remove(buff)) return;
        buff.OnExit(this);
        NotifyOthers(buff);
        if (ownerCha.IsMainPlayer()) UIBuffState.RemoveBuff(buff);
        buff.Store();
    }

    void NotifyOthers(Buff buff)
    {
        ownerCha.mountManager?.CheckEscortIcon();
        if (buff.buffType == YouJieBuffID && ownerCha.IsMainPlayer() && GameManager.gameManager.SceneLogic.Lives(out var scene)) scene.PlaySceneMusic();
    }

    public bool HasBuff(int buffType) => GetBuff(buffType) is not null;

    /// <summary>Returns the oldest buff of the type, or null.</summary>
    public Buff? GetBuff(int buffType)
    {
        // This is called for every hit, so it uses a loop instead of a lambda, which would allocate memory.
        foreach (var buff in allCurrentBuffSortByTime)
            if (buff.buffType == buffType) return buff;
        return null;
    }

    /// <param name="deleteOne">Whether to remove only the newest matching buff.</param>
    public void RemoveBuff(BuffType buffType, bool deleteOne) => RemoveBuff((int)buffType, deleteOne);

    public void RemoveBuff(int buffType, bool deleteOne) =>
        RemoveWhere(buffType, static (buff, type) => buff.buffType == type, deleteOne);

    public void RemoveBuff(int buffType, int fromChaSceneID, bool deleteOne) =>
        RemoveWhere((buffType, fromChaSceneID), static (buff, wanted) => (buff.buffType, buff.fromChaSceneID) == wanted, deleteOne);

    public void RemoveBuffByGroupTag(int groupTag) => RemoveWhere(groupTag, static (buff, tag) => buff.buffGroupTag == tag);

    public void RemoveBuffByBuffGUID(int guid, BuffRemoveType removeType) => RemoveWhere((guid, removeType), static (buff, wanted) =>
    {
        if (buff.guid != wanted.guid) return false;
        buff.removeType = wanted.removeType;
        return true;
    });

    /// <summary>Removes matching buffs, newest first.</summary>
    void RemoveWhere<T>(T wanted, Func<Buff, T, bool> matches, bool deleteOne = false)
    {
        for (var i = allCurrentBuffSortByTime.Count - 1; i >= 0; i--)
        {
            // Removing a buff may remove others, so the index may be out of range.
            if (i >= allCurrentBuffSortByTime.Count || !matches(allCurrentBuffSortByTime[i], wanted)) continue;
            RemoveBuffInternal(allCurrentBuffSortByTime[i]);
            if (deleteOne) return;
        }
    }

    /// <summary>Updates the running effects and times. Online, an expired buff stays until the server removes it.</summary>
    public void OnUpdate(float delta)
    {
        var endsHere = GameManager.gameManager.ClientNetType != ClientNetConnectType.OnLine;
        var offersTreasureSkill = false;
        for (var i = allCurrentBuffSortByTime.Count - 1; i >= 0; i--)
        {
            if (i >= allCurrentBuffSortByTime.Count) continue;
            var buff = allCurrentBuffSortByTime[i];
            if (buff.time > 0f && (buff.time -= delta) <= 0f)
            {
                if (endsHere) RemoveBuffInternal(buff);
                continue;
            }
            offersTreasureSkill |= buff.buffTable is { ShowQiBao: true };
            if (buff.enableTimeUpdate) buff.OnUpdate(this, delta);
        }
        OfferTreasureSkill(offersTreasureSkill);
    }

    /// <summary>
    /// Counts down the buffs while the character's model is hidden. Expired buffs end at the next update. Until then, their time stays just above 0,
    /// because 0 means no time limit.
    /// </summary>
    public void PassTime(float delta)
    {
        foreach (var buff in allCurrentBuffSortByTime)
            if (buff.time > 0f) buff.time = MathF.Max(buff.time - delta, MinTime);
    }

    void OfferTreasureSkill(bool offered)
    {
        if (offered == isShownQiBao || offered && (!ownerCha.IsMainPlayer() || ownerCha.ragePoint < RageOfTreasureSkill)) return;
        if (SkillBarLogic.Instance().Lives(out var bar)) bar.ShowQiBaoButton(offered);
        else if (offered) return;
        isShownQiBao = offered;
    }

    /// <summary>Removes the buffs that end with death. Online, the server does this.</summary>
    public void OnChaDied()
    {
        if (Buff.IsLocal) RemoveWhere(0, static (buff, _) => buff.buffTable is { DeadOff: true });
    }

    /// <summary>Starts the effects that were waiting for the model.</summary>
    public void OnModelLoadFinish()
    {
        for (var i = 0; i < allCurrentBuffSortByTime.Count; i++)
        {
            var handlers = allCurrentBuffSortByTime[i].allEffectLogicHandler;
            for (var j = 0; j < handlers.Count; j++) handlers[j].OnChaModelLoadedFinish(ownerCha, allCurrentBuffSortByTime[i]);
        }
    }

    public void Dispose() => RemoveWhere(0, static (_, _) => true);

    public List<Buff> GetBuffByDieRemove() => allCurrentBuffSortByTime.FindAll(static buff => buff.buffTable is { DeadOff: true });
    public List<Buff> GetBuffByOffLineRemove() => allCurrentBuffSortByTime.FindAll(static buff => buff.buffTable is { LineOff: true });
    public List<Buff> GetBuffByOffLineNotRemove() => allCurrentBuffSortByTime.FindAll(static buff => buff.buffTable is { LineOff: false });
}
