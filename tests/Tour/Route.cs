using Engine;

namespace Tour;

/// <summary>A path around houses and water to a goal, on a grid with cells of 1 m.</summary>
sealed class Route
{
    const int Sight = 3;
    readonly Vector3 goal;
    readonly Dictionary<(int X, int Z), (int X, int Z)> next = [];

    public Route(Vector3 goal)
    {
        this.goal = goal;
        var end = Cell(goal);
        next[end] = end;
        var open = new Queue<(int X, int Z)>([end]);
        while (open.TryDequeue(out var at))
        {
            foreach (var near in ((int, int)[])[(at.X - 1, at.Z), (at.X + 1, at.Z), (at.X, at.Z - 1), (at.X, at.Z + 1)])
                if (HasRoom(near) && next.TryAdd(near, at)) open.Enqueue(near);
        }
    }

    /// <summary>Returns the point to walk towards from the given position.</summary>
    public Vector3 Ahead(Vector3 from)
    {
        var at = Cell(from);
        if (!next.ContainsKey(at)) at = next.Keys.MinBy(cell => MathF.Abs(cell.X + 0.5f - from.x) + MathF.Abs(cell.Z + 0.5f - from.z));
        for (var i = 0; i < Sight; i++) at = next[at];
        return at == Cell(goal) ? goal : new Vector3(at.X + 0.5f, 0f, at.Z + 0.5f);
    }

    static (int X, int Z) Cell(Vector3 place) => ((int)place.x, (int)place.z);

    /// <summary>Whether the cell and its neighbours can be walked on. This keeps the path away from walls.</summary>
    static bool HasRoom((int X, int Z) cell)
    {
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
                if (!SceneMng.Instance.IsPass(cell.X + x, cell.Z + z)) return false;
        return true;
    }
}
