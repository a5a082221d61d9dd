using Engine;
using QuadTree;

namespace VegetationCollision;

/// <summary>
/// Bends grass where characters walk through it. The shader animates the grass based on the times of the last two touches, which are stored in each
/// vertex.
/// </summary>
public class VegeCollisionTriggerBatched : Component
{
    const float Never = -100f;

    public VegeData? vegeData;
    public float UpdateRate = 0.3f, CollidDistance = 1f;
    public bool CollisionEnable = true, MainPlayerOnly;
    Vector2[] uv2 = [];
    MassiveGrassManager? m_grassManager;
    float m_fLastUpdateTime = Never;
    Mesh? m_SharedMesh;
    Material? grass;
    List<Node>? result = [];

    public override void OnStart()
    {
        Transform.Position = Vector3.Zero;
        if (vegeData == null || !Get<MeshRenderer>().Lives(out var renderer) || renderer.Mesh == null) return;
        m_SharedMesh = renderer.Mesh;
        uv2 = new Vector2[m_SharedMesh.Vertices.Length];
        Array.Fill(uv2, new Vector2(Never, Never));
        Write();
        m_grassManager = Get<MassiveGrassManager>().Lives(out var manager) ? manager : Object.Add<MassiveGrassManager>();
        m_grassManager.Init(vegeData.vegeNodes);
        grass = renderer.SharedMaterial;
        if (grass != null) grass.Set(EngineEffectsInterface.ShaderPropertyID_Interval, UpdateRate);
        EngineEffectsInterface.RegisterVegetationCollisionTriggerBatched(this);
    }

    void Write()
    {
        m_SharedMesh!.Uv2 = uv2;
        m_SharedMesh.Touch();
    }

    public override void OnFrame()
    {
        if (!CollisionEnable || m_SharedMesh == null) return;
        if (grass != null && EngineEffectsInterface.MainPlayerTrans.Lives(out var player)) grass.Set(EngineEffectsInterface.ShaderPropertyID_ColliInfo, (Vector4)player.Position);
        var now = Clock.SinceSceneLoad;
        if (now - m_fLastUpdateTime <= UpdateRate) return;
        var isTouched = false;
        var walkers = EngineEffectsInterface.CollisionObjTransPos;
        for (var i = 0; i < walkers.Count; i++)
            if (walkers[i].needCollide && (!MainPlayerOnly || walkers[i].isMainPlyaer)) isTouched |= Touch(walkers[i].position, now);
        if (isTouched) Write();
        m_fLastUpdateTime = now;
    }

    public void updateScanningVegList(Vector3 position)
    {
        var half = CollidDistance / 2f;
        m_grassManager!.SearchArea(new Quad(position.x - half, position.z - half, position.x + half, position.z + half), ref result);
    }

    bool Touch(Vector3 place, float now)
    {
        updateScanningVegList(place);
        var isTouched = false;
        foreach (var tuft in result!)
        {
            var away = tuft.m_trans.Position - place;
            if (away.x * away.x + away.z * away.z > CollidDistance * CollidDistance) continue;
            foreach (ref var times in uv2.AsSpan(tuft.vertexIndex, tuft.vertexCount)) times = new Vector2(now, times.x);
            isTouched = true;
        }
        return isTouched;
    }
}

public enum ManageType { QUAD_TREE = 0, TYPE_COUNT = 1 }

/// <summary>Finds the tufts of grass near a position.</summary>
public class MassiveGrassManager : Component
{
    public ManageType m_ManageType = ManageType.QUAD_TREE;
    MassiveManageMethod? m_manager;

    public virtual void Init(List<Node> nodes)
    {
        if (m_ManageType != ManageType.QUAD_TREE) return;
        m_manager = new QuadTreeMethod();
        m_manager.Init(nodes);
    }

    public virtual void SearchArea(Quad quad, ref List<Node>? values) => m_manager?.SearchArea(quad, ref values);
}

public class MassiveManageMethod
{
    protected Node[] children = [];
    protected Quad region = Quad.Empty;

    public Node[] Children => children;
    public virtual void Init(List<Node> nodes) { }
    public virtual void SearchArea(Quad quad, ref List<Node>? values) { }
}

public class QuadTreeMethod : MassiveManageMethod
{
    const int SplitAt = 50;

    QuadTree.QuadTree? m_quadTree;

    public override void Init(List<Node> nodes) => InitQuadTree(nodes);

    void InitQuadTree(List<Node> nodes)
    {
        children = [.. nodes];
        foreach (var node in children) region.Include(node.m_trans.Position.x, node.m_trans.Position.z);
        m_quadTree = new QuadTree.QuadTree(SplitAt, region);
        foreach (var node in children)
        {
            var box = node.m_render != null ? node.m_render.Bounds : new Bounds(node.m_trans.Position, default);
            m_quadTree.Insert(node, new Quad(box.Min.x, box.Min.z, box.Max.x, box.Max.z));
        }
    }

    public override void SearchArea(Quad quad, ref List<Node>? values) => m_quadTree?.SearchArea(quad, ref values);
}

/// <summary>Only stores the tufts of its group. <see cref="VegeCollisionTriggerBatched"/> bends them.</summary>
public class VegetationBatchedBend : Component
{
    public VegeData? vegeData;
    public float CollisionRadius = 1.5f, RecoverSpeed = 3f;
    public List<Node> ColliedVegeNodes = [];
    public bool CollisionEnable = true;
}

public static class DrawHelper
{
    public static void DrawCube(Bounds bounds, Colour color)
    {
        Vector3 low = bounds.Min, high = bounds.Max;
        Vector3[] corners = [low, new(high.x, low.y, high.z), high, new(low.x, high.y, high.z)];
        for (var i = 0; i < corners.Length; i++) Draw.Line(corners[i], corners[(i + 1) % corners.Length], color);
    }
}
