using Engine;
using GCGame.Table;
using static SingleEffectQualityConf;

public enum EffectPlayType { PlayerSkillEffect = 0, BeAttackEffect = 1, Other = 2 }

/// <summary>
/// Plays effects from the effects table. It loads them, attaches them to objects, and pools finished ones for reuse. The effects of other characters
/// are limited in number so that crowded fights stay smooth.
/// </summary>
public partial class EffectManager : Component
{
    /// <summary>The parent of all effects that are not attached to an object. It is destroyed with its scene.</summary>
    public static SceneObject? worldEffectRoot;

    /// <summary>The number of skill effects in the scene that belong to other characters.</summary>
    public int skillEffectInSceneCount;

    readonly Dictionary<uint, EffectControl> effectInScene = [];
    /// <summary>The number of effects in the scene, keyed by effect ID, not counting the main player's.</summary>
    readonly Dictionary<int, int> effectNumInScene = [];
    readonly HashSet<uint> loadingEffects = [];
    readonly BundleManager.LoadSingleFinish loadFinish;
    uint globalIDGenerator = 1;

    public EffectManager() => loadFinish = OnEffectLoadFinish;

    /// <summary>Plays an effect on an object, or in the world if <paramref name="parentObj"/> is null.</summary>
    /// <param name="durationTime">The duration in seconds, or a negative number to play until stopped. With 0, the effect is rejected.</param>
    /// <param name="globalID">The ID for stopping, pausing and resuming the effect, or 0 if it was rejected.</param>
    /// <param name="callBack">Called once if the effect was accepted, possibly before this method returns.</param>
    public bool PlayEffect(int effectID, SceneObject? parentObj, Vector3 offsetPosition, Quaternion offsetRotation, float durationTime, out uint globalID,
        int showLayer = 0, bool isMainPlayer = false, float scale = 1f, LoadEffectCallBack? callBack = null, object? param = null)
    {
        globalID = 0;
        if (durationTime == 0f || TableManager.GetEffectsByID(effectID, 0) is not { } row) return false;
        if (!isMainPlayer && IsSkill(row) && skillEffectInSceneCount >= EngineEffectsInterface.GetSingleEffectQualityConf(SkillEffectMaxCount)) return false;
        var isLow = !isMainPlayer || EngineEffectsInterface.GetSingleEffectQualityConf(SkillEffectEnable) <= 1;
        var request = LoadEffectParameter.New();
        request.ResetParameter(parentObj, isMainPlayer, offsetPosition, offsetRotation, row, durationTime, showLayer, isLow, scale < 0.0001f ? 1f : scale, callBack, param);
        if (LoadEffect(request, row, out globalID)) return true;
        request.Store();
        return false;
    }

    /// <summary>
    /// Preloads an effect that is likely to be played soon. Otherwise it would start a few frames late, because its bundle has to load first.
    /// </summary>
    public static void Prepare(int effectID)
    {
        if (TableManager.GetEffectsByID(effectID, 0) is not { } row) return;
        BundlePreLoadManager.Instance.PreLoadEffect(row.EffectPath);
        BundlePreLoadManager.Instance.PreLoadEffect(row.EffectPathLow);
    }

    public void StopEffect(uint globalID)
    {
        if (!loadingEffects.Remove(globalID) && effectInScene.TryGetValue(globalID, out var effect)) effect.Stop();
    }

    /// <summary>Pauses the particles of an effect. Its duration keeps running.</summary>
    public void PauseEffect(uint globalID)
    {
        if (effectInScene.TryGetValue(globalID, out var effect)) effect.Pause();
    }

    public void ResumeEffect(uint globalID)
    {
        if (effectInScene.TryGetValue(globalID, out var effect)) effect.Resume();
    }

    public int GetEffectCount() => effectInScene.Count;

    /// <summary>Returns the number of effects with this ID in the scene, not counting the main player's.</summary>
    public int GetEffectCountByID(int effectID) => effectNumInScene.GetValueOrDefault(effectID);

    static bool IsSkill(Tab_Effects row) => row.EffectType == (int)EffectPlayType.PlayerSkillEffect;

    bool IsFull(Tab_Effects row) => row.MaxNumInScene >= 0 && GetEffectCountByID(row.EffectID) >= row.MaxNumInScene;

    bool LoadEffect(LoadEffectParameter request, Tab_Effects row, out uint globalID)
    {
        globalID = 0;
        if (IsFull(row) || row.MaxNumInHangingPoint == 0) return false;
        // If an effect has no separate low-detail version, treat it as the full version so that all its instances share one pool.
        if (request.isLowEffect && row.EffectPathLow == row.EffectPath) request.isLowEffect = false;
        var path = request.isLowEffect ? row.EffectPathLow : row.EffectPath;
        if (string.IsNullOrEmpty(path)) return false;

        globalIDGenerator = globalIDGenerator == uint.MaxValue ? 1 : globalIDGenerator + 1;
        request.effectGlobalID = globalID = globalIDGenerator;
        if (GetEffectFromPool(row.EffectID, request.isMainPlayerEffect, request.isLowEffect).Lives(out var idle))
        {
            OnEffectInstanceFinish(idle, request, row);
            return true;
        }
        loadingEffects.Add(globalID);
        BundleManager.LoadEffectInQueue(path, true, loadFinish, request);
        return true;
    }

    void OnEffectLoadFinish(string path, EngineObject? asset, object? param1, object? param2, object? param3)
    {
        if (param1 is not LoadEffectParameter { effectTab: { } row } request) return;
        var isWanted = loadingEffects.Remove(request.effectGlobalID) && (request.isMainPlayerEffect || !IsFull(row))
            && request.hasHangingObject == (request.parentObj != null);
        if (isWanted && asset != null && MakeInstance(path, asset, request).Lives(out var effect)) OnEffectInstanceFinish(effect, request, row);
        else Finish(request, null);
    }

    static EffectControl? MakeInstance(string path, EngineObject asset, LoadEffectParameter request)
    {
        var root = new SceneObject((path.Length == 0 ? "UnNameEffect" : path[(path.LastIndexOf('/') + 1)..]) + "_Control");
        var effect = root.Add<EffectControl>();
        // Keep the object inactive until it has been positioned. Otherwise, particles would be emitted at the origin.
        root.SetActive(false);
        if (!SceneObject.Copy(asset, root.Transform).Lives(out var copy))
        {
            Destroy(root);
            return null;
        }
        BundleManager.IncreaseBundleAssetsRef(effect.heldBundle = path);
        effect.SetEffectObject(copy);
        effect.effectsTab = request.effectTab;
        effect.isMainPlayerEffect = request.isMainPlayerEffect;
        GlobalFunction.SetMeAndChildTag(root.Transform, "Effect");
        return effect;
    }

    /// <summary>Attaches a new or pooled instance to the requested object and plays it.</summary>
    void OnEffectInstanceFinish(EffectControl effect, LoadEffectParameter request, Tab_Effects row)
    {
        GlobalFunction.SetMeAndChildLayer(effect.Transform, request.showLayer);
        var isWorldEffect = request.parentObj == null;
        if (isWorldEffect && worldEffectRoot == null) worldEffectRoot = new SceneObject("WorldEffectRoot");
        Vector3 offset = new(row.OffsetX, row.OffsetY, row.OffsetZ);
        var position = request.addPosition + (isWorldEffect ? request.addRotation * offset : offset);
        var rotation = request.addRotation * Quaternion.FromEuler(row.RotationX, row.RotationY, row.RotationZ);
        var point = HangingPoint.AddEffect(isWorldEffect ? worldEffectRoot : request.parentObj, effect, position, rotation, request.isLowEffect, isWorldEffect);
        if (point == null)
        {
            Destroy(effect.Object);
            Finish(request, null);
            return;
        }
        effect.InitEffect(request.effectGlobalID, point, this, request.durationTime, request.isLowEffect, request.scale);
        AddEffectToScene(effect, row);
        effect.Object.SetActive(true);
        effect.Play();
        Finish(request, effect.Object);
    }

    static void Finish(LoadEffectParameter request, SceneObject? effect)
    {
        var (callBack, param) = (request.callBack, request.callBackParam);
        request.Store();
        callBack?.Invoke(effect, param);
    }

    void AddEffectToScene(EffectControl effect, Tab_Effects row)
    {
        effectInScene[effect.effectGlobalID] = effect;
        if (effect.isMainPlayerEffect) return;
        effectNumInScene[row.EffectID] = GetEffectCountByID(row.EffectID) + 1;
        if (IsSkill(row)) skillEffectInSceneCount++;
    }

    /// <summary>Removes an effect from the scene and from the counters. Does nothing if it is not in the scene.</summary>
    internal void RemoveEffectFromScene(EffectControl effect)
    {
        if (!effectInScene.Remove(effect.effectGlobalID) || effect.isMainPlayerEffect || effect.effectsTab is not { } row) return;
        effectNumInScene[row.EffectID] = GetEffectCountByID(row.EffectID) - 1;
        if (IsSkill(row)) skillEffectInSceneCount = Math.Max(0, skillEffectInSceneCount - 1);
    }
}
