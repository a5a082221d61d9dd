/*
 * Switches the player's automatic activities on and off. Each Begin method first calls the Stop
 * methods of the others and only then StartAI, because those Stop methods clear the IsDoingAI
 * switch that StartAI sets. The activity flags are kept here, except for gathering, whose flag is
 * on the character. Half following pauses the AI without ending the following.
 */
using AIToolkit;
using Engine;

// Auto-combat, automatic gathering and following the team leader. Only one of them is active at a time. While the player is following the leader, the
// other two cannot be started.
public partial class ClientCI
{
    const int NotWhileFollowing = 9678, HoldingBuff = 115;

    public bool isAutoFighting, isAutoFollowing, isHalfFollowing;
    public bool isAutoMining => clientCha != null && clientCha.isAutoMining;
    public bool isAutoSearching => AutoSearchManager.instance is var search && search != null && search.isAutoSearching;
    /// <summary>
    /// Half following cancels only the last condition, because &amp;&amp; binds more tightly than
    /// ||.
    /// </summary>
    public bool isDoingAI => isAutoFighting || isAutoMining || isAutoFollowing && !isHalfFollowing;

    public void BeginAutoFight(ClientCha? target)
    {
        if (RefusedWhileFollowing() || IsHasBuff(HoldingBuff)) return;
        StopSearch();
        StopAutoMining();
        StopAutoFollow();
        // By now the other activities have been stopped, even if there is no living character to
        // start with.
        if (!clientCha.Lives(out var cha)) return;
        isAutoFighting = true;
        StartAI(cha, BehaviorType.AUTO_FIGHT, true);
    }

    public void StopAutoFight()
    {
        // Cleared before the check, so the flag does not survive a character that is dead or
        // missing.
        isAutoFighting = false;
        if (!clientCha.Lives(out var cha)) return;
        cha.StopRun();
        cha.IsDoingAI = false;
    }

    public void BeginAutoMining()
    {
        if (RefusedWhileFollowing()) return;
        StopSearch();
        StopAutoFight();
        StopAutoFollow();
        if (!clientCha.Lives(out var cha)) return;
        cha.isAutoMining = true;
        StartAI(cha, BehaviorType.AUTO_MINING, true);
    }

    public void StopAutoMining()
    {
        if (!clientCha.Lives(out var cha)) return;
        cha.StopRun();
        cha.IsDoingAI = cha.isAutoMining = false;
    }

    public void BeginAutoFollow()
    {
        StopSearch();
        StopAutoMining();
        StopAutoFight();
        (isAutoFollowing, isHalfFollowing) = (true, false);
        // The flags are set even without a living character. No starting position is stored, since
        // a follower keeps to the captain instead.
        if (clientCha.Lives(out var cha)) StartAI(cha, BehaviorType.AUTO_FOLLOW_AND_FIGHT, false);
    }

    public void StopAutoFollow()
    {
        // Returns early because the other Begin methods call this too, and a character that was
        // not following needs no reset.
        if (!isAutoFollowing && !isHalfFollowing) return;
        isAutoFollowing = isHalfFollowing = false;
        if (!clientCha.Lives(out var cha)) return;
        cha.StopRun();
        cha.IsDoingAI = false;
        if (cha.aiEntity != null) cha.aiEntity.Reset();
    }

    public void BeginHalfFollow()
    {
        StopSearch();
        StopAutoMining();
        StopAutoFight();
        // Leaves isAutoFollowing as it was, so fighting and gathering are still refused if it was
        // set.
        isHalfFollowing = true;
        if (clientCha != null) clientCha.IsDoingAI = false;
    }

    public void StopHalfFollow()
    {
        isHalfFollowing = false;
        // Neither resets the entity nor sets a behaviour, so the AI goes on with the one it
        // already had.
        if (clientCha != null) clientCha.IsDoingAI = true;
    }

    bool RefusedWhileFollowing()
    {
        if (isAutoFollowing) CentreNoticeLogic.AddNotice(NotWhileFollowing, []);
        return isAutoFollowing;
    }

    static void StartAI(ClientCha cha, BehaviorType behaviour, bool keepsPlace)
    {
        cha.IsDoingAI = true;
        if (!cha.aiEntity.Lives(out var entity)) return;
        entity.SetBehaviourType(behaviour);
        entity.Reset();
        // Written after Reset, so that nothing Reset does can discard it.
        if (keepsPlace) entity.SetBBValue("InitPosition", cha.transCached.Position);
    }

    static void StopSearch()
    {
        if (AutoSearchManager.instance.Lives(out var search)) search.StopSearch();
    }
}
