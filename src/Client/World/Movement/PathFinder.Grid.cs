using Engine;

// Information about the ground in the current scene.
public partial class PathFinder
{
    const float Margin = 0.1f;
    const int Blocked = -1;

    static SceneMng Map => SceneMng.Instance;

    public static Vector3 ToMapPos(Vector3 point) => new(ToMapPos(point.x), point.y, ToMapPos(point.z));
    public static float ToMapPos(float value) => value * SceneMng.subDivideNum;
    public static bool IsInSameGrid(Vector3 a, Vector3 b) => (int)a.x == (int)b.x && (int)a.z == (int)b.z;

    /// <summary>Returns the height of the ground, interpolated between the three nearest nodes. Returns 0 outside the map.</summary>
    public static float GetHeight(float x, float z)
    {
        int a = (int)x, b = (int)z;
        var far = x - Math.Floor(x) + (z - Math.Floor(z)) > 1.0 ? 1 : 0;
        Vector3 corner = Map.GetNodePosition(a + far, b + far), up = Map.GetNodePosition(a, b + 1), right = Map.GetNodePosition(a + 1, b);
        if (corner == Vector3.Zero || up == Vector3.Zero || right == Vector3.Zero) return 0f;
        var n = Vector3.Cross(up - corner, right - corner).Normalised;
        return n.y == 0f ? corner.y : (n.x * x + n.z * z - Vector3.Dot(n, corner)) / -n.y;
    }

    /// <summary>Finds out how far a character can move in a straight line. Returns false if it cannot move at all.</summary>
    public static bool GetWalkablePos(Vector3 start, Vector3 end, out Vector3 desPos) => GetWalkablePos(start, end, out desPos, out _, out _);

    /// <summary>Like the overload above, but also returns information about barriers.</summary>
    /// <param name="desPos">The furthest position that can be reached, at ground level.</param>
    /// <param name="parallelDir">The direction along the barrier that stopped the movement, or zero if there was none.</param>
    /// <param name="blockByDynamic">Whether one of the scene's dynamic barriers was in the way.</param>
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
    /// Returns the last passable cell on a line as x + z × width, or -1 if the first step is blocked. The start cell is not checked. Diagonal steps
    /// between two blocked cells are not possible, and the edge of the map is blocked.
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

    /// <summary>Shortens a movement so that it ends just before a dynamic barrier of the scene.</summary>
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

    /// <summary>
    /// Estimates the height at a position from the slope at the start of the path to it. If the first step is blocked, returns the height in <paramref
    /// name="desPos"/>.
    /// </summary>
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
