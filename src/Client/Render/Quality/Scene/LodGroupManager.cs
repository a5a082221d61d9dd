/*
 * Limits what is drawn in two ways: a cull distance for one layer of the main camera, and LOD
 * groups with a single level. OnStart only switches both on. The content comes from separate
 * calls: SetCullLayer moves small objects to the layer, and GenerateLoDGroup then gives a group to
 * each renderer outside it, so it has to run second. ResumeCullLayer and DestroyAllLodGroup take
 * these steps back.
 */
using Engine;

/// <summary>Hides small objects beyond a certain distance, and larger ones when they look small on the screen.</summary>
public class LodGroupManager : Component
{
    const string SmallThings = "SmallObject", Default = "Default", WithoutShadow = "NoShadow";

    public float cullObjectMaxExtends = 5f, cullLODPercentage = 0.15f, cullDistance = 30f, lodBasis = 1f;
    Camera? mainCam;

    public override void OnStart()
    {
        EnableLOD();
        SetCullDistance(cullDistance);
    }

    public void EnableLOD()
    {
        // The -1 replaces the level 0 that DisableLOD forces on the groups.
        SetForceLOD(-1);
        SetLODBasis();
    }

    public void DisableLOD() => SetForceLOD(0);
    public void SetLODBasis() => RenderSettings.LodBias = lodBasis;
    public void EnableMaskCull() => SetCullDistance(cullDistance);
    public void DisableMaskCull() => SetCullDistance(0f);

    public void SetForceLOD(int lodLevel)
    {
        foreach (var group in Below<LodGroup>(Object, inactive: false)) group.Forced = lodLevel;
    }

    public void SetCullDistance(float distance)
    {
        // The camera is looked up by name and then kept; as long as none is found, each call
        // searches again.
        if (mainCam == null && SceneObject.Find("Main Camera").Lives(out var eye)) mainCam = eye.Get<Camera>();
        if (mainCam == null) DebugLogger.LogError("No Main Camera Found!");
        else mainCam.LayerDistances[Layers.Number(SmallThings)] = distance;
    }

    /// <summary>
    /// Fills a new list on each call, so callers can change layers or add and destroy groups while
    /// they go through it.
    /// </summary>
    internal static List<T> Below<T>(SceneObject root, bool inactive) where T : Component
    {
        var found = new List<T>();
        root.GetAllInTree(inactive, found);
        return found;
    }

    public void SetCullLayer()
    {
        foreach (var renderer in Below<Renderer>(Object, inactive: true))
            if (CanChangeSmallObject(renderer)) renderer.Object.Layer = Layers.Number(SmallThings);
    }

    /// <summary>
    /// Also changes the object: one on the NoShadow layer moves to Default even if the answer is
    /// false. With the default limit of 5, extents of (3, 4, 0) have length 5 and are not small
    /// enough; particles pass at any size.
    /// </summary>
    public bool CanChangeSmallObject(Renderer r)
    {
        if (r.Object.Layer == Layers.Number(WithoutShadow)) r.Object.Layer = Layers.Number(Default);
        return r.Object.Layer == Layers.Number(Default) && (r.Get<Particles>() != null || r.Bounds.Extents.Length < cullObjectMaxExtends);
    }

    public void ResumeCullLayer()
    {
        foreach (var renderer in Below<Renderer>(Object, inactive: true))
            if (renderer.Object.Layer == Layers.Number(SmallThings)) renderer.Object.Layer = Layers.Number(Default);
    }

    public void GenerateLoDGroup()
    {
        foreach (var renderer in Below<Renderer>(Object, inactive: true))
            if (renderer.Object.Layer != Layers.Number(SmallThings)) AddLodGroup(renderer);
    }

    public void AddLodGroup(Renderer render)
    {
        // An existing group is reused and its levels are replaced, so repeated calls do not pile
        // up groups.
        var group = render.Get<LodGroup>().Lives(out var present) ? present : render.Object.Add<LodGroup>();
        // The level takes in the renderers of child objects too, so they disappear together with
        // this one.
        group.Levels = [new LodLevel { Height = cullLODPercentage, Renderers = [.. Below<Renderer>(render.Object, inactive: true)] }];
    }

    public void DestroyAllLodGroup() => LodGroupRoot.RemoveAllLodGroupInChildren(Object);
}

/// <summary>Removes all LOD groups below its object when it is destroyed.</summary>
public class LodGroupRoot : Component
{
    public float cullPercentage = 0.06f;
    public bool isShowBoundingSphere, selectedParticles, canGenLodGroups;
    public Renderer[] rendersCache = [];

    public override void OnDestroyed() => RemoveAllLodGroupInChildren(Object);

    internal static void RemoveAllLodGroupInChildren(SceneObject root)
    {
        // An object with several renderers is visited several times; the group is destroyed at
        // once, so later visits find none.
        foreach (var renderer in LodGroupManager.Below<Renderer>(root, inactive: false))
            if (renderer.Get<LodGroup>().Lives(out var group)) DestroyNow(group);
    }
}
