using Engine;
using GCGame.Table;

// Stand-in: every play makes an object of its own. Pools, limits, delays and plainer variants are missing.
public class EffectManager : Component
{
    /// <summary>What plays until it is stopped; null while it loads.</summary>
    readonly Dictionary<uint, SceneObject?> endless = [];
    uint lastId = 1;

    /// <summary>On an object, or in the world. A negative duration plays until the effect is stopped.</summary>
    public bool PlayEffect(int effectID, SceneObject? parentObj, Vector3 offsetPosition, Quaternion offsetRotation, float durationTime, out uint globalID,
        int showLayer = 0, bool isMainPlayer = false, float scale = 1f, Action<object?>? callBack = null)
    {
        globalID = 0;
        if (durationTime == 0f || TableManager.GetEffectsByID(effectID, 0) is not { EffectPath.Length: > 0 } row) return false;
        var id = globalID = ++lastId;
        if (durationTime < 0f) endless[id] = null;
        var hangs = parentObj != null;
        BundleManager.LoadEffectInQueue(row.EffectPath, true, (_, asset, _, _, _) =>
        {
            var isWanted = (durationTime > 0f || endless.ContainsKey(id)) && hangs == (parentObj != null);
            var effect = isWanted ? SceneObject.Copy(asset, parentObj != null ? parentObj.Transform : null) : null;
            if (effect != null)
            {
                effect.Transform.SetLocal(offsetPosition, offsetRotation, Vector3.One * scale);
                effect.SetLayer(showLayer, true);
                if (durationTime > 0f) Destroy(effect, durationTime);
                else endless[id] = effect;
            }
            callBack?.Invoke(effect);
        });
        return true;
    }

    public void StopEffect(uint globalID)
    {
        if (endless.Remove(globalID, out var effect) && effect != null) Destroy(effect);
    }

    public void PauseEffect(uint globalID) { }
    public void ResumeEffect(uint globalID) { }
    public void OnChangeScene() { }
    public void RemoveAllEffectFromPool(bool notMainPlayer) { }
}
