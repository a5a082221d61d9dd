/*
 * Finds the colliders that a ray or a box may touch by walking a binary tree of padded boxes, kept
 * in one array and linked by index. Add and Remove keep a collider's Leaf equal to its slot, while
 * MarkMoved only queues it. Along and Around first call Update, which reinserts queued colliders
 * that have left their padded box. Insert and Detach change the links in one place, then Rebalance
 * walks from there to the root to restore heights and boxes. The results are only candidates, so
 * callers must still test the real shape.
 */
namespace Engine;

/// <summary>
/// A bounding volume hierarchy of all enabled colliders. Colliders that have moved are only updated before the next query so that results are always
/// current and colliders that do not move cost nothing.
/// </summary>
static class ColliderTree
{
    /// <summary>
    /// An index of -1 means no node. A leaf has a collider, no children and height 0; an inner node
    /// has exactly two children. In a released slot, Parent holds the next free slot instead.
    /// </summary>
    struct Node
    {
        public Vector3 Min, Max;
        public int Parent, Left, Right, Height;
        public Collider? Collider;
        public readonly bool IsLeaf => Left < 0;
    }

    static Node[] nodes = new Node[64];
    /// <summary>
    /// Slots from used upwards have not been handed out since the last Clear. Released slots below
    /// it form a list that starts at free.
    /// </summary>
    static int used, free = -1, root = -1;
    static readonly List<Collider> moved = [];

    public static int Count { get; private set; }

    public static void Add(Collider c)
    {
        // A second Add would leave the first leaf in the tree with nothing pointing to it.
        if (c.Leaf >= 0) return;
        c.Leaf = Take();
        nodes[c.Leaf].Collider = c;
        // The box must be set before Insert, which chooses the position by it.
        Fit(c);
        Insert(c.Leaf);
        Count++;
    }

    /// <summary>
    /// A queued collider may stay in the moved list, because Update skips it while its Leaf is -1.
    /// </summary>
    public static void Remove(Collider c)
    {
        if (c.Leaf < 0) return;
        Detach(c.Leaf);
        Release(c.Leaf);
        c.Leaf = -1;
        Count--;
    }

    /// <summary>Marks a collider that was moved or resized.</summary>
    public static void MarkMoved(Collider c)
    {
        if (c.Leaf < 0 || c.Moved) return;
        c.Moved = true;
        moved.Add(c);
    }

    public static void Clear()
    {
        // A flag left set would make MarkMoved ignore that collider from then on, as the list no
        // longer contains it.
        foreach (var c in moved) c.Moved = false;
        moved.Clear();
        // Released slots have no collider, so this loop only touches colliders still in the tree.
        for (var i = 0; i < used; i++)
            if (nodes[i].Collider is { } c) c.Leaf = -1;
        Array.Clear(nodes);
        used = Count = 0;
        free = root = -1;
    }

    /// <summary>
    /// Visits every collider whose bounding box the ray enters within the given length. The visitor returns the remaining length so that a search
    /// for the first hit can shorten the ray.
    /// </summary>
    public static void Along<T>(in Ray ray, float length, ref T visitor) where T : struct, IRayVisitor
    {
        Update();
        if (root < 0) return;
        // The stack holds indexes of nodes, so a visitor must not add or remove colliders during
        // the walk. One node is popped for two pushed, so the depth needed grows with the height
        // of the tree, which Balance keeps low.
        Span<int> stack = stackalloc int[128];
        var depth = 0;
        stack[depth++] = root;
        var inverse = new Vector3(Inverse(ray.Direction.x), Inverse(ray.Direction.y), Inverse(ray.Direction.z));
        while (depth > 0)
        {
            ref readonly var node = ref nodes[stack[--depth]];
            if (!Enters(node, ray.Origin, inverse, length)) continue;
            if (node.IsLeaf)
            {
                // Leaves are not visited in order of distance. A shorter length returned here
                // rejects later boxes that begin beyond it.
                length = visitor.Visit(node.Collider!, length);
            }
            else
            {
                stack[depth++] = node.Left;
                stack[depth++] = node.Right;
            }
        }
    }

    /// <summary>Returns 1 / d, or a huge finite number for 0, which avoids NaN in the calculations.</summary>
    static float Inverse(float d) => 1f / (MathF.Abs(d) < 1e-30f ? 1e-30f : d);

    /// <summary>
    /// Appends to the list without clearing it. Boxes that merely touch count as overlapping.
    /// </summary>
    public static void Around(in Bounds box, List<Collider> into)
    {
        Update();
        if (root < 0) return;
        Vector3 min = box.Min, max = box.Max;
        Span<int> stack = stackalloc int[128];
        var depth = 0;
        stack[depth++] = root;
        while (depth > 0)
        {
            ref readonly var node = ref nodes[stack[--depth]];
            if (node.Min.x > max.x || node.Max.x < min.x || node.Min.y > max.y || node.Max.y < min.y || node.Min.z > max.z || node.Max.z < min.z) continue;
            if (node.IsLeaf)
            {
                into.Add(node.Collider!);
            }
            else
            {
                stack[depth++] = node.Left;
                stack[depth++] = node.Right;
            }
        }
    }

    /// <summary>
    /// Intersects the stretches of the ray between each pair of box planes, limited to 0 and
    /// length. For a box from x = 2 to 4, a ray from the origin along x gives near 2 and far 4;
    /// with length 1.5, far becomes 1.5 and the box is rejected. An origin inside the box gives
    /// near 0.
    /// </summary>
    static bool Enters(in Node n, Vector3 o, Vector3 inverse, float length)
    {
        float x0 = (n.Min.x - o.x) * inverse.x, x1 = (n.Max.x - o.x) * inverse.x, y0 = (n.Min.y - o.y) * inverse.y, y1 = (n.Max.y - o.y) * inverse.y,
              z0 = (n.Min.z - o.z) * inverse.z, z1 = (n.Max.z - o.z) * inverse.z;
        var near = MathF.Max(MathF.Max(MathF.Min(x0, x1), MathF.Min(y0, y1)), MathF.Max(MathF.Min(z0, z1), 0f));
        var far = MathF.Min(MathF.Min(MathF.Max(x0, x1), MathF.Max(y0, y1)), MathF.Min(MathF.Max(z0, z1), length));
        return near <= far;
    }

    static void Update()
    {
        for (var i = 0; i < moved.Count; i++)
        {
            var c = moved[i];
            c.Moved = false;
            if (c.Leaf < 0) continue;
            var now = c.Bounds;
            ref var leaf = ref nodes[c.Leaf];
            // The padding still covers the collider, so the tree remains valid without any change.
            if (Inside(now, leaf)) continue;
            // Detach frees the old parent's slot and Insert takes one again, while the collider
            // keeps its own slot and Leaf.
            Detach(c.Leaf);
            Fit(c);
            Insert(c.Leaf);
        }
        moved.Clear();
    }

    static bool Inside(in Bounds b, in Node n)
    {
        Vector3 min = b.Min, max = b.Max;
        return min.x >= n.Min.x && min.y >= n.Min.y && min.z >= n.Min.z && max.x <= n.Max.x && max.y <= n.Max.y && max.z <= n.Max.z;
    }

    /// <summary>Sets a collider's box in the tree. It is larger than necessary so that small movements do not require an update.</summary>
    static void Fit(Collider c)
    {
        var b = c.Bounds;
        // A cube with sides of 1 has extents of length 0.87 and gets about 0.17 of room on each
        // side. The small constant leaves some room around a shape of size zero.
        var room = Vector3.One * (b.Extents.Length * 0.2f + 1e-4f);
        ref var leaf = ref nodes[c.Leaf];
        (leaf.Min, leaf.Max) = (b.Min - room, b.Max + room);
    }

    static int Take()
    {
        int i;
        if (free >= 0)
        {
            i = free;
            free = nodes[i].Parent;
        }
        else
        {
            // Resizing replaces the array, so a ref to a node must not be used after a call to
            // Take.
            if (used == nodes.Length) Array.Resize(ref nodes, used * 2);
            i = used++;
        }
        nodes[i] = new Node { Parent = -1, Left = -1, Right = -1 };
        return i;
    }

    /// <summary>
    /// The slot must already be unlinked from the tree. Overwriting it also drops the reference to
    /// the collider.
    /// </summary>
    static void Release(int i)
    {
        nodes[i] = new Node { Parent = free, Left = -1, Right = -1 };
        free = i;
    }

    /// <summary>
    /// This is half the surface of the box, which suffices because areas are only compared with
    /// each other.
    /// </summary>
    static float Area(Vector3 min, Vector3 max)
    {
        var d = max - min;
        return d.x * d.y + d.y * d.z + d.z * d.x;
    }

    static float AreaWith(int i, int leaf) => Area(Vector3.Min(nodes[i].Min, nodes[leaf].Min), Vector3.Max(nodes[i].Max, nodes[leaf].Max));

    static void Insert(int leaf)
    {
        if (root < 0)
        {
            root = leaf;
            nodes[leaf].Parent = -1;
            return;
        }
        // Descend to the position where the boxes grow by the smallest amount.
        var at = root;
        while (!nodes[at].IsLeaf)
        {
            // Joining here costs twice the common area; going deeper costs twice this node's
            // growth plus the cost at the child. With here 10 and together 12, stopping costs 24
            // and passing costs 4, so a leaf child with a common area of 8 costs 12 and the
            // descent continues.
            float here = Area(nodes[at].Min, nodes[at].Max), together = AreaWith(at, leaf), cost = 2f * together, passed = 2f * (together - here);
            float left = Cost(nodes[at].Left, leaf) + passed, right = Cost(nodes[at].Right, leaf) + passed;
            if (cost < left && cost < right) break;
            at = left < right ? nodes[at].Left : nodes[at].Right;
        }
        // A new inner node takes the place of the chosen node and holds it together with the leaf.
        int above = nodes[at].Parent, joined = Take();
        nodes[joined].Parent = above;
        nodes[joined].Left = at;
        nodes[joined].Right = leaf;
        nodes[at].Parent = nodes[leaf].Parent = joined;
        Replace(above, at, joined);
        Rebalance(joined);

        static float Cost(int child, int leaf)
        {
            var with = AreaWith(child, leaf);
            return nodes[child].IsLeaf ? with : with - Area(nodes[child].Min, nodes[child].Max);
        }
    }

    /// <summary>
    /// The sibling moves up into the parent's place, and the parent is released. The leaf's own
    /// slot is kept, with an outdated Parent, for the caller to release or insert again.
    /// </summary>
    static void Detach(int leaf)
    {
        if (leaf == root)
        {
            root = -1;
            return;
        }
        int parent = nodes[leaf].Parent, above = nodes[parent].Parent, other = nodes[parent].Left == leaf ? nodes[parent].Right : nodes[parent].Left;
        nodes[other].Parent = above;
        Replace(above, parent, other);
        Release(parent);
        Rebalance(above);
    }

    /// <summary>
    /// Changes only the link from above, or the root if there is none. The caller must set the
    /// Parent of the new child.
    /// </summary>
    static void Replace(int above, int old, int by)
    {
        if (above < 0) root = by;
        else if (nodes[above].Left == old) nodes[above].Left = by;
        else nodes[above].Right = by;
    }

    /// <summary>
    /// Works upwards because Balance and Enclose rely on the children's heights and boxes being
    /// current. Balance may put another node in this place, and the walk continues from that one.
    /// </summary>
    static void Rebalance(int i)
    {
        while (i >= 0)
        {
            i = Balance(i);
            Enclose(i);
            i = nodes[i].Parent;
        }
    }

    static void Enclose(int i)
    {
        int l = nodes[i].Left, r = nodes[i].Right;
        nodes[i].Height = 1 + Math.Max(nodes[l].Height, nodes[r].Height);
        nodes[i].Min = Vector3.Min(nodes[l].Min, nodes[r].Min);
        nodes[i].Max = Vector3.Max(nodes[l].Max, nodes[r].Max);
    }

    /// <summary>Rotates the tree at a node if the heights of its children differ by more than one.</summary>
    static int Balance(int a)
    {
        if (nodes[a].IsLeaf) return a;
        int left = nodes[a].Left, right = nodes[a].Right, lean = nodes[right].Height - nodes[left].Height;
        if (lean is >= -1 and <= 1) return a;
        // The taller child takes the place of a. It has a height of at least 2, so it has children
        // of its own.
        var up = lean > 1 ? right : left;
        int f = nodes[up].Left, g = nodes[up].Right;
        Replace(nodes[a].Parent, a, up);
        nodes[up].Parent = nodes[a].Parent;
        nodes[a].Parent = up;
        // The taller grandchild stays near the top and the other moves down to a. With heights 0
        // and 2, and grandchildren 1 and 0, a gets height 1 and the whole subtree shrinks from 3
        // to 2.
        var (stays, goes) = nodes[f].Height > nodes[g].Height ? (f, g) : (g, f);
        nodes[up].Left = a;
        nodes[up].Right = stays;
        if (lean > 1) nodes[a].Right = goes;
        else nodes[a].Left = goes;
        nodes[goes].Parent = a;
        // Node a is now the lower one, so its box and height must be set before Rebalance encloses
        // the node returned.
        Enclose(a);
        return up;
    }
}

/// <summary>
/// The returned length limits the rest of the search: the same value continues unchanged, and a
/// negative one rejects all remaining boxes.
/// </summary>
interface IRayVisitor
{
    float Visit(Collider collider, float length);
}
