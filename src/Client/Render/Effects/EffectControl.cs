using Engine;
using GCGame.Table;

/// <summary>
/// One instance of an effect. The component is on the root object above the visible parts. The effect starts after a delay, and ends after its
/// duration.
/// </summary>
public class EffectControl : Component
{
    public bool isMainPlayerEffect, isLowEffect;
    public Tab_Effects? effectsTab;
    /// <summary>The ID for stopping, pausing and resuming the effect. It is 0 while the effect is in a pool.</summary>
    public uint effectGlobalID;
    public HangingPoint? onwerHangingPoint;
    public EffectManager? ownerManager;
    /// <summary>The elapsed time, duration and start delay in seconds. An effect with a negative duration plays until it is stopped.</summary>
    public float currTime, totalTime, delayTime;
    public bool started;
    public SceneObject? effectObject;
    public Particles[] particleSyetems = [];
    /// <summary>Whether the effect must be destroyed instead of pooled, because its trails would stretch from the old position to the new one.</summary>
    public bool needForceDestroy;
    /// <summary>The original sorting orders of renderers that were reordered for a window.</summary>
    public Dictionary<Renderer, int>? UIEffectRendererDic;

    /// <summary>The path of the bundle that this effect keeps loaded.</summary>
    internal string heldBundle = "";

    MaterialEffectController? OwnerMaterials =>
        effectsTab is { EffectType: (int)EffectPlayType.Other } && onwerHangingPoint != null && onwerHangingPoint.ownerModelObj.Lives(out var model)
            ? model.materialeffectController : null;

    public void SetEffectObject(SceneObject effectObj)
    {
        if (effectObject != null) Destroy(effectObject);
        effectObject = effectObj;
        effectObj.Transform.SetParent(Transform, false);
        effectObj.Transform.SetLocal(default, Quaternion.Identity, effectObj.Transform.LocalScale);
        particleSyetems = effectObj.GetAllInTree<Particles>(true);
        needForceDestroy = effectObj.GetInTree<TrailRenderer>(true) != null;
    }

    public void InitEffect(uint globalID, HangingPoint hangingPoint, EffectManager manager, float lastTime, bool lowEffect, float scale)
    {
        (effectGlobalID, onwerHangingPoint, ownerManager, isLowEffect) = (globalID, hangingPoint, manager, lowEffect);
        (currTime, totalTime, delayTime) = (0f, lastTime, effectsTab?.DelayTime ?? 0f);
        if (effectObject != null) effectObject.SetActive(delayTime <= 0f);
        Transform.LocalScale = Vector3.One * scale;
    }

    public void Play()
    {
        started = true;
        OwnerMaterials?.NotifyGameObjectAttached(Object);
    }

    public void Stop(bool forceDestroy = false)
    {
        if (!started) return;
        started = false;
        LeaveHangingPoint();
        if (ownerManager.Lives(out var manager)) manager.RemoveEffect(this, forceDestroy || needForceDestroy);
        else Destroy(Object);
    }

    public void Pause()
    {
        foreach (var system in particleSyetems)
            if (system != null) system.Pause(false);
    }

    public void Resume()
    {
        foreach (var system in particleSyetems)
            if (system != null) system.Play(false);
    }

    public override void OnFrame()
    {
        if (!started) return;
        if (delayTime > 0f)
        {
            delayTime -= Clock.Delta;
            return;
        }
        if (effectObject != null) effectObject.SetActive(true);
        if (totalTime < 0f) return;
        if (totalTime > currTime) currTime += Clock.Delta;
        else Stop();
    }

    public override void OnDestroyed()
    {
        started = false;
        LeaveHangingPoint();
        if (ownerManager.Lives(out var manager))
        {
            manager.RemoveEffectFromScene(this);
            manager.RemoveEffectFromPool(this);
        }
        BundleManager.DecreaseBundleAssetsRef(heldBundle);
    }

    /// <summary>Deactivates the effect and moves it below the given parent until it is reused.</summary>
    internal void Park(Transform below)
    {
        LeaveHangingPoint();
        (effectGlobalID, started) = (0, false);
        Object.SetActive(false);
        Transform.SetParent(below, false);
        Transform.SetLocal(default, Quaternion.Identity, Vector3.One);
    }

    internal void RestoreSorting()
    {
        if (UIEffectRendererDic is null) return;
        foreach (var (renderer, order) in UIEffectRendererDic)
            if (renderer != null) renderer.SortingOrder = order;
    }

    void LeaveHangingPoint()
    {
        OwnerMaterials?.NotifyGameObjectDetached(Object);
        if (onwerHangingPoint != null) onwerHangingPoint.RemoveEffect(this);
        onwerHangingPoint = null;
    }
}
