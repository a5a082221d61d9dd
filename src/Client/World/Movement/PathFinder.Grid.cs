using Engine;

// Questions about the running scene's ground that need no character.
public partial class PathFinder
{
    const float Margin = 0.1f;
    const int Blocked = -1;

    static SceneMng Map => SceneMng.Instance;

    public static Vector3 ToMapPos(Vector3 point) => new(ToMapPos(point.x), point.y, ToMapPos(point.z));
    public static float ToMapPos(float value) => value * SceneMng.subDivideNum;
    public static bool IsInSameGrid(Vector3 a, Vector3 b) => (int)a.x == (int)b.x && (int)a.z == (int)b.z;

    /// <summary>The height of the plane through the three nodes around a point; 0 where the map has none.</summary>
    public static float GetHeight(float x, float z)
    {
        int a = (int)x, b = (int)z;
        var far = x - Math.Floor(x) + (z - Math.Floor(z)) > 1.0 ? 1 : 0;
        Vector3 corner = Map.GetNodePosition(a + far, b + far), up = Map.GetNodePosition(a, b + 1), right = Map.GetNodePosition(a + 1, b);
        if (corner == Vector3.Zero || up == Vector3.Zero || right == Vector3.Zero) return 0f;
        var n = Vector3.Cross(up - corner, right - corner).Normalised;
        return n.y == 0f ? corner.y : (n.x * x + n.z * z - Vector3.Dot(n, corner)) / -n.y;
    }

    /// <summary>How far a straight step may go. False when it can't begin at all.</summary>
    public static bool GetWalkablePos(Vector3 start, Vector3 end, out Vector3 desPos) => GetWalkablePos(start, end, out desPos, out _, out _);

    /// <param name="start">From here.</param>
    /// <param name="end">To there.</param>
    /// <param name="desPos">The reachable point, on the ground.</param>
    /// <param name="parallelDir">The way along a wall that stopped the step; zero when there is none.</param>
    /// <param name="blockByDynamic">One of the scene's movable walls stood in the way.</param>
    public static bool GetWalkablePos(Vector3 start, Vector3 end, out Vector3 desPos, out Vector3 parallelDir, out bool blockByDynamic)
    {
        Vector3 from = ToMapPos(start), to = ToMapPos(end), reached = to;
        desPos = from;
        parallelDir = Vector3.Zero;
        blockByDynamic = false;
        if (!IsInSameGrid(from, to))
        {
            var cell = GridLineCast((int)from.x, (int)from.z, (int)to.x, (int)to.z, 1, Map.MapWidth);
            if (cell == Blocked) return false;
            reached = Map.GetNodePosition(cell % Map.MapWidth, cell / Map.MapWidth);
        }
        if (reached == Vector3.Zero) return false;
        if (IsInSameGrid(reached, to)) reached = to;
        var free = GetWalkPathDynamicBlock(from, reached, out desPos, out parallelDir, out blockByDynamic);
        desPos.y = GetHeight(desPos.x, desPos.z);
        return free;
    }

    /// <summary>
    /// The last passable cell on the line between two cells, as x + z × width; -1 when the first step is blocked. The start is
    /// never tested, no step squeezes between two blocked cells, and the map's edge blocks.
    /// </summary>
    public static int GridLineCast(int x0, int y0, int x1, int y1, int stepx, int stepy)
    {
        int width = Map.MapWidth, longer = Math.Abs(x1 - x0), shorter = Math.Abs(y1 - y0), stepX = Math.Sign(x1 - x0), stepZ = Math.Sign(y1 - y0);
        var alongZ = longer <= shorter;
        if (alongZ) (longer, shorter) = (shorter, longer);
        if (width < 1) return Blocked;
        int x = x0, z = y0, error = 2 * shorter - longer, reached = Blocked;
        for (var i = 0; i < longer; i++)
        {
            int lastX = x, lastZ = z;
            var both = error >= 0;
            error += both ? 2 * shorter - 2 * longer : 2 * shorter;
            if (!alongZ || both) x += stepX;
            if (alongZ || both) z += stepZ;
            if (!Map.IsPass(x, z)) break;
            if (x != lastX && z != lastZ && !Map.IsPass(lastX, z) && !Map.IsPass(x, lastZ)) break;
            reached = x * stepx + z * stepy;
        }
        return reached;
    }

    /// <summary>Stops a step a little short of the scene's movable walls.</summary>
    public static bool GetWalkPathDynamicBlock(Vector3 start, Vector3 end, out Vector3 desPos, out Vector3 parallelDir, out bool blockByDynamic)
    {
        desPos = end;
        parallelDir = Vector3.Zero;
        blockByDynamic = false;
        if (start == end) return true;
        Vector2 s = new(start.x, start.z), e = new(end.x, end.z), along = default, hit = default;
        var nearest = float.MaxValue;
        foreach (var block in Map.dynamicBlocks)
        {
            if (block == null || !GlobalFunction.LineInterLine(block.startPosition, block.endPosition, s, e, out var at) || at == s) continue;
            Vector2 wall = (block.endPosition - block.startPosition).Normalised, way = at - s;
            hit = at;
            blockByDynamic = true;
            float slant = Math.Abs(GlobalFunction.Vector2Cross(wall, way.Normalised)), distance = way.Length;
            if (slant * distance > Margin)
            {
                e = s + way.Normalised * (distance - Margin / slant);
                continue;
            }
            if (distance < nearest) (nearest, along) = (distance, wall);
            e = s;
        }
        if (!blockByDynamic) return true;
        if (e == s)
        {
            var side = Vector2.Dot(along, hit - s);
            if (side is not (0f or 1f or -1f)) parallelDir = new Vector3(along.x, 0f, along.y) * (side > 0f ? 1f : -1f);
        }
        desPos = new Vector3(e.x, 0f, e.y);
        return e != s;
    }

    /// <summary>The height one unit ahead on the way to a point.</summary>
    public static float GetInterpolationHeight(Vector3 start, Vector3 desPos, float detactiveLength)
    {
        var way = desPos - start;
        way.y = 0f;
        var ahead = start + way.Normalised;
        var width = Map.MapWidth;
        if (width < 1) return desPos.y;
        var cell = IsInSameGrid(start, desPos)
            ? (int)ahead.x + width * (int)ahead.z
            : GridLineCast((int)start.x, (int)start.z, (int)ahead.x, (int)ahead.z, 1, width);
        if (cell < 0) return desPos.y;
        var node = ToMapPos(Map.GetNodePosition(cell % width, cell / width));
        return start.y + (node.y - start.y) * way.Length / Math.Max(Vector3.Distance(node, start), 0.00001f);
    }
}
