/*
 * Answers requests for effects without playing them: an ID of 0 or a result of false tells the
 * caller that there is nothing to stop later.
 */
using Engine;

// Stand-in: no effects are pooled.
public class EffectManager : Component
{
    public uint PlayEffect(int effectId, Vector3 position, Quaternion rotation) => 0;
    /// <summary>
    /// One expression does both jobs: it assigns 0 to globalId and returns 0 &gt; 0, which is
    /// false.
    /// </summary>
    public bool PlayEffect(int effectId, SceneObject? parent, Vector3 offset, Quaternion rotation, float seconds, out uint globalId, int layer,
        bool isMainPlayer, float scale) => (globalId = 0) > 0;
    /// <summary>
    /// Unlike the overload with out, this one leaves globalID at the caller's value. The callback
    /// isn't called.
    /// </summary>
    public bool PlayEffect(int effectID, SceneObject? parent, Vector3 offsetPosition, Quaternion offsetRotation, float durationTime, ref uint globalID, int showLayer,
        bool isMainPlayer, float scale, Action<object?>? callback, object? param) => false;
    public void StopEffect(uint effect) { }
    public void OnChangeScene() { }
    public void RemoveAllEffectFromPool(bool notMainPlayer) { }
}
