using Engine;

/// <summary>A point on a model, usually a bone, where effects are attached. Each effect has a maximum number of instances per point.</summary>
public class HangingPoint : Component
{
    /// <summary>The attached instances, keyed by effect ID. The first list contains those of normal quality, the second those of low quality.</summary>
    public Dictionary<int, List<EffectControl>?[]> attachedEffects = [];
    public ModelObjWLP? ownerModelObj;

    /// <summary>Attaches an effect to an object. Returns null if either of them is missing.</summary>
    /// <param name="isWorldEffect">Whether the effect is independent of characters. The number of such effects is not limited.</param>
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
        // Do not compare the effect with null. Effects call this while they are being destroyed, when they compare equal to null.
        if (effect is not { effectsTab: { } row } || !attachedEffects.TryGetValue(row.EffectID, out var variants)) return;
        foreach (var present in variants) present?.Remove(effect);
    }

    /// <summary>Takes over all effects from a point on the previous model.</summary>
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

    /// <summary>Stops the oldest effects if there are too many for another one.</summary>
    static void MakeRoom(List<EffectControl> present, int most)
    {
        if (present.Count < most) return;
        var surplus = Math.Min(present.Count - most + 1, present.Count);
        foreach (var effect in present.Take(surplus).ToArray()) effect.Stop();
    }

    /// <summary>Returns the effects in a new array, because stopping an effect removes it from the lists.</summary>
    EffectControl[] All() => [.. attachedEffects.Values.SelectMany(static variants => variants).SelectMany(static present => present ?? []).Where(static effect => effect != null)];
}
