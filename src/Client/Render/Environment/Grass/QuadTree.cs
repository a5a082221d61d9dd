using VegetationCollision;

namespace QuadTree;

/// <summary>A quadtree for finding tufts of grass near a position. Branches and leaves are pooled and shared by all trees.</summary>
public partial class QuadTree
{
    const int MaxSteps = 200;

    static Stack<Branch> branchPool = [];
    static Stack<Leaf> leafPool = [];
    static Stack<List<Leaf>> tempPool = [];
    static int branchID;

    static QuadTree() => GameStatics.EndWithGame(static () =>
    {
        ClearPools();
        branchID = 0;
    });

    readonly Branch root;
    readonly int splitCount;
    readonly Dictionary<Node, Leaf> leafLookup = [];
    int count;

    /// <param name="splitCount">The number of leaves at which a branch is divided.</param>
    /// <param name="region">The area covered by the tree.</param>
    public QuadTree(int splitCount, Quad region)
    {
        this.splitCount = splitCount;
        root = CreateBranch(this, null, region);
    }

    public QuadTree(int splitCount, float x, float y, float width, float height) : this(splitCount, new Quad(x, y, x + width, y + height)) { }

    public void Insert(Node value, Quad quad)
    {
        if (leafLookup.ContainsKey(value)) return;
        var leaf = CreateLeaf(value, quad);
        leafLookup.Add(value, leaf);
        root.Insert(leaf);
    }

    public void Insert(Node value, float x, float y, float width, float height) => Insert(value, new Quad(x, y, x + width, y + height));

    static List<Node> Begin(ref List<Node>? values, int capacity = 0)
    {
        if (values == null) values = new List<Node>(capacity);
        else values.Clear();
        return values;
    }

    public bool SearchArea(Quad quad, ref List<Node>? values)
    {
        root.SearchQuad(quad, Begin(ref values));
        return values!.Count > 0;
    }

    public bool SearchArea(float x, float y, float width, float height, ref List<Node>? values) => SearchArea(new Quad(x, y, x + width, y + height), ref values);

    /// <summary>Like <c>SearchArea</c>, but follows the links between branches, which have to be built first. Visits at most 200 branches.</summary>
    public bool SearchArea2(Quad quad, ref List<Node>? values)
    {
        var found = Begin(ref values);
        count = 0;
        for (var branch = root; branch != null && ++count <= MaxSteps;)
        {
            var isNear = branch.BranchRange.Intersects(quad);
            if (isNear) branch.Collect(quad, found);
            branch = isNear ? branch.Next_Depth : branch.Next_Breadth;
        }
        return found.Count > 0;
    }

    public bool SearchArea2(float x, float y, float width, float height, ref List<Node>? values) => SearchArea2(new Quad(x, y, x + width, y + height), ref values);

    public bool SearchPoint(float x, float y, ref List<Node>? values)
    {
        root.SearchPoint(x, y, Begin(ref values));
        return values!.Count > 0;
    }

    public bool FindCollisions(Node value, ref List<Node>? values)
    {
        var found = Begin(ref values, leafLookup.Count);
        if (!leafLookup.TryGetValue(value, out var leaf)) return false;
        var branch = leaf.Branch!;
        branch.Collect(leaf.Quad, found, except: leaf);
        foreach (var child in branch.Branches) child?.SearchQuad(leaf.Quad, found);
        for (branch = branch.Parent; branch != null; branch = branch.Parent) branch.Collect(leaf.Quad, found);
        return found.Count > 0;
    }

    public void Clear()
    {
        root.Clear();
        root.Tree = this;
        leafLookup.Clear();
    }

    public static void ClearPools() => (branchPool, leafPool, tempPool) = ([], [], []);

    IEnumerable<Branch> BreadthFirst()
    {
        var queue = new Queue<Branch>([root]);
        while (queue.TryDequeue(out var branch))
        {
            yield return branch;
            foreach (var child in branch.Branches)
                if (child != null) queue.Enqueue(child);
        }
    }

    public int CountBranches() => BreadthFirst().Count();

    public int CountDepth()
    {
        var depth = 0;
        Visit(root, false);
        return depth;

        void Visit(Branch branch, bool isCounted)
        {
            if (!branch.Split) return;
            if (!isCounted) depth++;
            var isLater = false;
            foreach (var child in branch.Branches)
            {
                if (child == null) continue;
                Visit(child, isLater);
                isLater = true;
            }
        }
    }

    /// <summary>Links the branches in breadth-first order. The links are valid until the tree changes.</summary>
    public void BuildBreadthLink()
    {
        Branch? before = null;
        foreach (var branch in BreadthFirst())
        {
            if (before != null) before.Next_Breadth = branch;
            before = branch;
        }
    }

    public void BuildDepthLink()
    {
        Branch? before = null;
        var stack = new Stack<Branch>([root]);
        while (stack.TryPop(out var branch))
        {
            if (before != null) before.Next_Depth = branch;
            before = branch;
            foreach (var child in branch.Branches)
                if (child != null) stack.Push(child);
        }
    }

    public void TraverseBreadthFirst() => Follow(static branch => branch.Next_Breadth);
    public void TraverseDepthFirst() => Follow(static branch => branch.Next_Depth);

    void Follow(Func<Branch, Branch?> next)
    {
        for (var branch = next(root); branch != null; branch = next(branch)) { }
    }

    public static Branch CreateBranch(QuadTree tree, Branch? parent, Quad quad)
    {
        if (!branchPool.TryPop(out var branch)) branch = new Branch();
        (branch.Tree, branch.Parent, branch.Split, branch.BranchRange, branch.branchId) = (tree, parent, false, quad, branchID++);
        for (var i = 0; i < branch.Quads.Length; i++) branch.Quads[i] = quad.Quadrant(i);
        return branch;
    }

    public static Leaf CreateLeaf(Node value, Quad quad)
    {
        if (!leafPool.TryPop(out var leaf)) leaf = new Leaf();
        (leaf.Value, leaf.Quad) = (value, quad);
        return leaf;
    }
}
