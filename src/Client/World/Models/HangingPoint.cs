using Engine;

/// <summary>A place on a model, mostly a bone, that effects hang on. It bears only so many of each.</summary>
public class HangingPoint : Component
{
    /// <summary>By effect id: the usual instances, then those of low quality.</summary>
    public Dictionary<int, List<EffectControl>?[]> attachedEffects = [];
    public ModelObjWLP? ownerModelObj;

    /// <summary>Hangs an effect on an object; none when something is missing.</summary>
    /// <param name="isWorldEffect">Hangs on nobody, so the number has no limit.</param>
    public static HangingPoint? AddEffect(
        SceneObject? parentObj, EffectControl? effectControl, Vector3 localPos, Quaternion localRot, bool isLowEffect, bool isWorldEffect)
    {
        if (parentObj == null || effectControl == null || effectControl.effectsTab is not { } row) return null;
        var place = effectControl.Transform;
        place.SetParent(parentObj.Transform, false);
        place.LocalPosition = localPos;
        place.LocalRotation = localRot;

        var point = On(parentObj);
        if (!point.attachedEffects.TryGetValue(row.EffectID, out var variants)) point.attachedEffects[row.EffectID] = variants = new List<EffectControl>?[2];
        var present = variants[isLowEffect ? 1 : 0] ??= [];
        if (!isWorldEffect) MakeRoom(present, row.MaxNumInHangingPoint);
        present.Add(effectControl);
        return point;
    }

    public void RemoveEffect(EffectControl? effect)
    {
        // An effect leaves its point while it is destroyed, when it already equals null.
        if (effect is not { effectsTab: { } row } || !attachedEffects.TryGetValue(row.EffectID, out var variants)) return;
        foreach (var present in variants) present?.Remove(effect);
    }

    /// <summary>The model has a new body: what hung on the old bone hangs on this one, in the same way.</summary>
    internal void TakeOver(HangingPoint former)
    {
        ownerModelObj = former.ownerModelObj;
        (attachedEffects, former.attachedEffects) = (former.attachedEffects, []);
        foreach (var effect in All())
        {
            effect.Transform.SetParent(Transform, false);
            effect.onwerHangingPoint = this;
        }
    }

    public override void OnDestroyed()
    {
        foreach (var effect in All()) effect.Stop();
    }

    static HangingPoint On(SceneObject parent)
    {
        if (parent.Get<HangingPoint>().Lives(out var present)) return present;
        var added = parent.Add<HangingPoint>();
        added.ownerModelObj = parent.GetInParents<ModelObjWLP>();
        return added;
    }

    /// <summary>The oldest go first.</summary>
    static void MakeRoom(List<EffectControl> present, int most)
    {
        if (present.Count < most) return;
        var surplus = Math.Min(present.Count - most + 1, present.Count);
        foreach (var effect in present.Take(surplus).ToArray()) effect.Stop();
    }

    /// <summary>A copy: effects that stop leave the lists.</summary>
    EffectControl[] All() => [.. attachedEffects.Values.SelectMany(static variants => variants).SelectMany(static present => present ?? []).Where(static effect => effect != null)];
}
