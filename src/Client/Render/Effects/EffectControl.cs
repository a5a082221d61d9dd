using Engine;
using GCGame.Table;

/// <summary>One instance of an effect, on the root above its picture: waits, runs for its time, and ends.</summary>
public class EffectControl : Component
{
    public bool isMainPlayerEffect, isLowEffect;
    public Tab_Effects? effectsTab;
    /// <summary>0 while it waits for its next play.</summary>
    public uint effectGlobalID;
    public HangingPoint? onwerHangingPoint;
    public EffectManager? ownerManager;
    /// <summary>Seconds. A negative total never ends by itself.</summary>
    public float currTime, totalTime, delayTime;
    public bool started;
    public SceneObject? effectObject;
    public Particles[] particleSyetems = [];
    /// <summary>Trails would stretch from the last place to the next, so these are never used again.</summary>
    public bool needForceDestroy;
    /// <summary>The sorting order that renderers had before a window put them in order.</summary>
    public Dictionary<Renderer, int>? UIEffectRendererDic;

    /// <summary>The bundle that stays open while this exists.</summary>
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

    /// <summary>Rests below the manager until the next play.</summary>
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
