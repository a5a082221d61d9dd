using System.Numerics;
using Pathfinding;

namespace Server.World;

/// <summary>Where figures can move in a scene. Positions are two-dimensional, with the scene's z coordinate as Y.</summary>
public sealed class Ground(ScenePlan plan, WalkGrid? grid)
{
    /// <summary>How many times <see cref="Reach"/> halves the distance to find the last free place. This is precise to a few centimetres.</summary>
    const int Halvings = 8;

    readonly RoutePlanner? planner = grid != null ? new RoutePlanner(grid) : null;
    readonly List<(double X, double Z)> points = [];
    readonly Queue<Vector2> trial = [];

    public bool Contains(float x, float z) => x >= 1 && z >= 1 && x <= plan.Width - 1 && z <= plan.Depth - 1;

    public bool IsClear(Vector2 from, Vector2 to) => Contains(to.X, to.Y) && grid?.IsClear(from.X, from.Y, to.X, to.Y) != false;

    /// <summary>Returns the last free place on the straight line between two places.</summary>
    public Vector2 Reach(Vector2 from, Vector2 to)
    {
        if (IsClear(from, to))
            return to;
        float free = 0, blocked = 1;
        for (var i = 0; i < Halvings; i++)
        {
            var half = (free + blocked) / 2;
            if (IsClear(from, Vector2.Lerp(from, to, half)))
                free = half;
            else
                blocked = half;
        }
        return Vector2.Lerp(from, to, free);
    }

    /// <summary>Returns the nearest place where a figure can stand.</summary>
    public Vector2 Nearest(Vector2 place)
    {
        double x = place.X, z = place.Y;
        return planner?.FindNearestPassable(ref x, ref z) == true ? new Vector2((float)x, (float)z) : place;
    }

    public bool IsReachable(Vector2 from, Vector2 to) => FindRoute(from, to, trial);

    /// <summary>Fills the queue with the corners of a route, ending with the destination. Returns false if there is no route.</summary>
    public bool FindRoute(Vector2 from, Vector2 to, Queue<Vector2> route)
    {
        route.Clear();
        if (planner == null)
        {
            route.Enqueue(Vector2.Clamp(to, Vector2.One, new Vector2(plan.Width - 1, plan.Depth - 1)));
            return true;
        }
        if (!planner.FindRoute(from.X, from.Y, to.X, to.Y, points))
            return false;
        foreach ((var x, var z) in points)
            route.Enqueue(new Vector2((float)x, (float)z));
        return true;
    }
}
