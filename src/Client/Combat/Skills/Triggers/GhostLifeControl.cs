using Engine;

/// <summary>Shows a mesh as a fading afterimage, and then returns itself to the pool.</summary>
public class GhostLifeControl : Component
{
    const int MaxSpareMeshes = 30;

    /// <summary>Meshes of previous afterimages, which are reused to avoid allocations.</summary>
    static readonly Stack<Mesh> spareMeshes = [];

    static GhostLifeControl() => GameStatics.EndWithGame(spareMeshes.Clear);

    public float life = 2f;
    MeshRenderer? mr;
    bool isNewMesh;

    internal static Mesh RentMesh()
    {
        while (spareMeshes.TryPop(out var spare))
            if (spare != null) return spare;
        return new Mesh { Name = "after-image" };
    }

    public override void OnWake() => mr = Get<MeshRenderer>();

    /// <param name="isNewMesh">Whether the mesh was created for this image and can be reused afterwards.</param>
    /// <param name="selfCtrl">Whether the image removes itself when its lifetime is over.</param>
    public void Init(float life, Mesh mesh, Material material, bool isNewMesh, bool selfCtrl)
    {
        (this.life, this.isNewMesh) = (life, isNewMesh);
        if (!mr.Lives(out var renderer)) return;
        (renderer.Mesh, renderer.SharedMaterial) = (mesh, material);
        var own = renderer.OwnMaterial!;
        own.Set(EngineEffectsInterface.ShaderPropertyID_GhostLife, life);
        own.Set(EngineEffectsInterface.ShaderPropertyID_StartTime, Clock.SinceSceneLoad);
        if (selfCtrl) CallLater(nameof(LifeOver), life);
    }

    public void LifeOver()
    {
        Object.Active = false;
        if (mr.Lives(out var renderer))
        {
            if (isNewMesh) End(renderer.Mesh);
            renderer.Mesh = null;
            Destroy(renderer.OwnMaterial);
            renderer.SharedMaterials = [];
        }
        isNewMesh = false;
        SkillTrigger.ghostPool?.ReleaseObject(Object);
    }

    static void End(Mesh? mesh)
    {
        if (mesh == null) return;
        if (spareMeshes.Count < MaxSpareMeshes) spareMeshes.Push(mesh);
        else Destroy(mesh);
    }
}
