/*
 * Stores grass nodes by their rectangles in branches that divide into quadrants when they fill up.
 * Insert moves a leaf down to the deepest existing or newly created quadrant that contains it
 * whole; a leaf that crosses a dividing line stays in the divided branch. Searches therefore check
 * the leaves of inner branches as well as the children. Cleared branches and leaves go back to
 * pools for reuse.
 */
using VegetationCollision;

namespace QuadTree;

public partial class QuadTree
{
    public class Leaf
    {
        public Branch? Branch;
        public Node? Value;
        public Quad Quad;
    }

    public class Branch
    {
        /// <summary>The maximum depth. Without it, leaves at the same position would be divided forever.</summary>
        const int MaxDepth = 24;

        public QuadTree? Tree;
        public Branch? Parent, Next_Breadth, Next_Depth;
        public readonly Quad[] Quads = new Quad[4];
        public Quad BranchRange;
        public readonly Branch?[] Branches = new Branch?[4];
        public readonly List<Leaf> Leaves = [];
        public bool Split;
        public int branchId;

        int Depth
        {
            get
            {
                var depth = 0;
                for (var above = Parent; above != null; above = above.Parent) depth++;
                return depth;
            }
        }

        public void Insert(Leaf leaf)
        {
            var branch = this;
            while (branch.Split)
            {
                // Takes the first quadrant that fits. Edges count as inside, so a leaf without
                // extent at the exact centre fits all four and goes to quadrant 0.
                var quadrant = Array.FindIndex(branch.Quads, quad => quad.Contains(leaf.Quad));
                if (quadrant < 0) break;
                branch = branch.Branches[quadrant] ??= CreateBranch(branch.Tree!, branch, branch.Quads[quadrant]);
            }
            branch.Leaves.Add(leaf);
            leaf.Branch = branch;
            // With a splitCount of 4, the fourth leaf causes the division. A branch that is
            // already split can hold more than that, because leaves that cross its lines stay
            // there.
            if (!branch.Split && branch.Leaves.Count >= branch.Tree!.splitCount && branch.Depth < MaxDepth) branch.Divide();
        }

        void Divide()
        {
            // Insert may divide a child during the loop below. That nested call takes another
            // list, because this one returns to the pool after the loop.
            if (!tempPool.TryPop(out var moved)) moved = [];
            moved.AddRange(Leaves);
            Leaves.Clear();
            // Must be set before the leaves are inserted again, or Insert would put them back into
            // this branch and divide it anew.
            Split = true;
            foreach (var leaf in moved) Insert(leaf);
            moved.Clear();
            tempPool.Push(moved);
        }

        internal void Collect(in Quad quad, List<Node> values, Leaf? except = null)
        {
            foreach (var leaf in Leaves)
                if (leaf != except && leaf.Quad.Intersects(quad)) values.Add(leaf.Value!);
        }

        public void SearchQuad(Quad quad, List<Node> values)
        {
            // Leaves lie within the range of their branch, so a miss here rules out the whole
            // subtree.
            if (!BranchRange.Intersects(quad)) return;
            Collect(quad, values);
            foreach (var child in Branches) child?.SearchQuad(quad, values);
        }

        public void SearchPoint(float x, float y, List<Node> values)
        {
            foreach (var leaf in Leaves)
                if (leaf.Quad.Contains(x, y)) values.Add(leaf.Value!);
            foreach (var child in Branches) child?.SearchPoint(x, y, values);
        }

        /// <summary>
        /// Empties this branch and returns its children and leaves to the pools, but not the branch
        /// itself, which is left to the caller.
        /// </summary>
        public void Clear()
        {
            (Split, Tree, Parent, Next_Breadth, Next_Depth) = (false, null, null, null, null);
            for (var i = 0; i < Branches.Length; i++)
            {
                if (Branches[i] is not { } child) continue;
                child.Clear();
                branchPool.Push(child);
                Branches[i] = null;
            }
            foreach (var leaf in Leaves)
            {
                (leaf.Branch, leaf.Value) = (null, null);
                // The references are cleared first, so that a pooled leaf does not keep its node
                // or branch alive.
                leafPool.Push(leaf);
            }
            Leaves.Clear();
        }
    }
}
