using Engine;
using GCGame.Table;
using static SingleEffectQualityConf;

// Pools of finished effects, which stay inactive until they are reused.
public partial class EffectManager
{
    /// <summary>Pooled effects, keyed by effect ID. Index 0 contains the full versions, index 1 the low-detail ones.</summary>
    readonly Dictionary<int, List<EffectControl>?[]> mainPlayerEffectPool = [], effectPool = [];
    /// <summary>All effects in <see cref="effectPool"/>, oldest first.</summary>
    readonly List<EffectControl> effectQueue = [];
    readonly List<EffectControl> needDeleteEffects = [];

    /// <summary>Removes an effect from the scene and returns it to its pool, or destroys it if it cannot be pooled.</summary>
    public void RemoveEffect(EffectControl? effect, bool forceDestroy = false)
    {
        if (effect == null || effect.effectsTab is not { } row) return;
        RemoveEffectFromScene(effect);
        if (forceDestroy || row.MaxNumInPool < 1 || !SetEffectToPool(effect, row)) Destroy(effect.Object);
    }

    /// <summary>Removes an effect from its pool. Called when the effect is destroyed.</summary>
    public void RemoveEffectFromPool(EffectControl? effect)
    {
        if (effect is not { effectsTab: { } row }) return;
        if (PoolOf(effect.isMainPlayerEffect).TryGetValue(row.EffectID, out var variants)) variants[effect.isLowEffect ? 1 : 0]?.Remove(effect);
        if (!effect.isMainPlayerEffect) effectQueue.Remove(effect);
    }

    public void RemoveAllEffectFromPool(bool notMainPlayer = false)
    {
        needDeleteEffects.AddRange(effectQueue);
        effectQueue.Clear();
        effectPool.Clear();
        if (!notMainPlayer)
        {
            foreach (var variants in mainPlayerEffectPool.Values)
                foreach (var idle in variants)
                    if (idle is not null) needDeleteEffects.AddRange(idle);
            mainPlayerEffectPool.Clear();
        }
        foreach (var effect in needDeleteEffects)
            if (effect != null) Destroy(effect.Object);
        needDeleteEffects.Clear();
    }

    public void OnChangeScene()
    {
        RemoveAllEffectFromPool();
        skillEffectInSceneCount = 0;
        loadingEffects.Clear();
    }

    Dictionary<int, List<EffectControl>?[]> PoolOf(bool isMainPlayer) => isMainPlayer ? mainPlayerEffectPool : effectPool;

    EffectControl? GetEffectFromPool(int effectID, bool isMainPlayer, bool isLow)
    {
        if (!PoolOf(isMainPlayer).TryGetValue(effectID, out var variants) || variants[isLow ? 1 : 0] is not { Count: > 0 } idle) return null;
        var effect = idle[0];
        idle.RemoveAt(0);
        effect.Enabled = true;
        if (isMainPlayer) effect.RestoreSorting();
        else effectQueue.Remove(effect);
        return effect;
    }

    bool SetEffectToPool(EffectControl effect, Tab_Effects row)
    {
        // The effect is already in the pool.
        if (effect.effectGlobalID == 0) return true;
        var pool = PoolOf(effect.isMainPlayerEffect);
        if (!pool.TryGetValue(row.EffectID, out var variants)) pool[row.EffectID] = variants = new List<EffectControl>?[2];
        var idle = variants[effect.isLowEffect ? 1 : 0] ??= [];
        if (!effect.isMainPlayerEffect)
        {
            if (idle.Count >= row.MaxNumInPool) return false;
            if (effectQueue.Count >= EngineEffectsInterface.GetSingleEffectQualityConf(EffectPoolMaxCount)) DropOldest();
            effectQueue.Add(effect);
        }
        idle.Add(effect);
        effect.Park(Transform);
        return true;
    }

    void DropOldest()
    {
        var oldest = effectQueue[0];
        RemoveEffectFromPool(oldest);
        Destroy(oldest.Object);
    }
}
