using Engine;
using static GlobalDefine;

// Script functions for skills, buffs and the tutorial's monsters.
public static partial class UtilsForLua
{
    const int UnhittableBuff = 1;

    public static float GetMethodCurrTime(ClientCha? targetCha) => targetCha != null && targetCha.currMethod is { } method ? method.GetMethodCurrTime() : 0f;

    public static int GetMethodID(ClientCha targetCha) => targetCha != null && targetCha.currMethod is { } method ? method.GetMethodID() : 0;

    public static float GetCurrentMethodTime(int chaId) => GetMethodCurrTime(ObjManager.Instance.GetObj(chaId));

    /// <summary>Makes the character use a skill towards its target, or straight ahead if it has none.</summary>
    public static void ForceChaUseSkill(ClientCha cha, int skillId)
    {
        if (cha == null) return;
        var target = cha.GetTargetCha();
        var direction = target != null ? target.Transform.Position - cha.Transform.Position : cha.Transform.Forward;
        cha.SendSkill(skillId, direction, 0, -1);
    }

    public static bool CheckChaIsBeHit(ClientCha cha) =>
        cha != null && cha.buffManager?.HasBuff(UnhittableBuff) != true &&
        cha.GetCurrStateType() is RoleState.STATE_TRUE_BEHIT or RoleState.STATE_HITBACK or RoleState.STATE_HITDOWN or RoleState.STATE_FLOAT;

    /// <summary>Returns one value for each buff on the main player's buff bar, always in the same order.</summary>
    /// <param name="type">The value to return: 0 for the buff type, 1 for the remaining time, 2 for the ID, 3 for the runtime value.</param>
    public static float[] GetAllNeedShowBuff(int type)
    {
        var player = Player;
        if (type is < 0 or > 3 || player == null || player.buffManager is not { } buffs) return [];
        return [.. from buff in buffs.allCurrentBuffSortByTime
            where buff is { buffTable.ScreenShow: true }
            select type switch { 0 => buff.buffType, 1 => buff.time, 2 => buff.guid, _ => buff.buff_runtime_value }];
    }

    public static List<ClientCha>? GetNearPlayer(ClientCha mySelf)
    {
        const float radius = 20f;
        return mySelf == null ? null : TargetScan.FindNearPlayers(mySelf, new Vector2(radius, radius), mySelf, TargetScanType.SCANTYPE_CIRCLE, false);
    }

    public static int GetClientGeneratedMonsterAliveCount(int groupId) =>
        MonsterGenerator.Instance.Lives(out var generator) && groupId < generator.heapDataCollection.Length
            ? generator.heapDataCollection[groupId].monsters.Count
            : 0;

    public static ClientCha? GetCurrentGenetateMonsterClientCha() =>
        MonsterGenerator.Instance.Lives(out var generator) ? generator.GetFirstMonster() : null;

    public static ClientCha? GetGenetateMonsterClientCha(int nGroupID, int nIdx) =>
        MonsterGenerator.Instance.Lives(out var generator) ? generator.GetGroupMonsterByIdx(nGroupID, nIdx) : null;
}
