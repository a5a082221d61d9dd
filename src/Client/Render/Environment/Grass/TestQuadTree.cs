using Engine;
using QuadTree;
using VegetationCollision;

/// <summary>Does nothing. Older scenes still refer to it.</summary>
public class VegeCollisionTrigger : Component
{
    public float UpdateRate = 0.3f, CollidDistance = 1f;
}

/// <summary>Finds the child objects that overlap <see cref="Circle"/> on the ground, to test the quadtree.</summary>
public class TestQuadTree : Component
{
    const int SplitAt = 50;

    public SceneObject? Circle;
    public List<Node>? results = [];
    Node[] children = [];
    QuadTree.QuadTree? quadTree;

    static Quad Over(Renderer renderer) => new(renderer.Bounds.Min.x, renderer.Bounds.Min.z, renderer.Bounds.Max.x, renderer.Bounds.Max.z);

    public override void OnStart()
    {
        children = [.. Enumerable.Range(0, Transform.ChildCount).Select(i => new Node { m_trans = Transform.Child(i), m_render = Transform.Child(i).Object.Get<Renderer>() })];
        var region = Quad.Empty;
        foreach (var child in children) region.Include(child.m_trans.Position.x, child.m_trans.Position.z);
        quadTree = new QuadTree.QuadTree(SplitAt, region);
        foreach (var child in children)
            if (child.m_render != null) quadTree.Insert(child, Over(child.m_render));
        quadTree.BuildBreadthLink();
        quadTree.BuildDepthLink();
        quadTree.TraverseBreadthFirst();
        quadTree.TraverseDepthFirst();
    }

    public override void OnFrame()
    {
        if (Circle != null && Circle.Get<Renderer>().Lives(out var renderer)) quadTree?.SearchArea(Over(renderer), ref results);
    }
}
