/*
 * Combines meshes below an object once and then removes itself. OnStart notes the frame and enters
 * the component in a shared list; OnFrame waits for a later frame, leaves the list, merges and
 * destroys the component. Because the list is static, the last component to finish can tell that
 * no other is waiting, and only then releases unused assets.
 */
using Engine;

/// <summary>Merges similar objects below this one, one frame after the scene starts.</summary>
public class DynamicBatch : Component
{
    static readonly List<DynamicBatch> dynamicBatchList = [];
    int frame;

    static DynamicBatch() => GameStatics.EndWithGame(dynamicBatchList.Clear);

    public override void OnWake() => dynamicBatchList.Clear();

    public override void OnStart()
    {
        frame = Clock.Frame;
        dynamicBatchList.Add(this);
    }

    public override void OnFrame()
    {
        // Remove succeeds once per entry, so the merge cannot run twice if OnFrame comes again
        // before the destruction takes effect.
        if (Clock.Frame <= frame || !dynamicBatchList.Remove(this)) return;
        Merge(Object);
        Destroy(this);
        if (dynamicBatchList.Count == 0) AssetStore.ReleaseUnused();
    }

    /// <summary>Merges objects with the same material, layer and lightmap into one object, which cannot move.</summary>
    static void Merge(SceneObject root)
    {
        // Three renderers with an equal key become one mesh; a fourth with another lightmap index
        // is alone in its group and stays as it is.
        var alike = LodGroupManager.Below<MeshRenderer>(root, inactive: false)
            .Where(static thing => thing.Enabled && thing.Mesh != null && thing.SharedMaterials.Length == 1 && thing.SharedMaterial != null)
            .GroupBy(static thing => (thing.SharedMaterials[0], thing.Object.Layer, thing.LightmapIndex, thing.CastsShadow, thing.Mesh!.Uv2.Length > 0)).Where(static group => group.Count() > 1).ToList();
        foreach (var group in alike)
        {
            var whole = new SceneObject("merged") { Layer = group.Key.Layer };
            whole.Transform.SetParent(root.Transform, false);
            var toLocal = whole.Transform.World.Inverse;
            var renderer = whole.Add<MeshRenderer>();
            (renderer.SharedMaterial, renderer.LightmapIndex, renderer.CastsShadow) = (group.Key.Item1, group.Key.LightmapIndex, group.Key.CastsShadow);
            renderer.Mesh = new Mesh { Name = "merged" };
            renderer.Mesh.Merge([.. group.Select(thing => new MeshPart(thing.Mesh!, toLocal * thing.Transform.World, thing.LightmapPlace))]);
            // Only the renderers are switched off; their objects stay, with their other
            // components.
            foreach (var thing in group) thing.Enabled = false;
        }
    }
}
