using Engine;

/// <summary>What a player sees at a glance: how to get around houses and water to a place. One cell is a metre.</summary>
internal sealed class Route
{
    private const int Sight = 3;
    private readonly Vector3 goal;
    private readonly Dictionary<(int X, int Z), (int X, int Z)> next = [];

    public Route(Vector3 goal)
    {
        this.goal = goal;
        (int X, int Z) end = Cell(goal);
        next[end] = end;
        var open = new Queue<(int X, int Z)>([end]);
        while (open.TryDequeue(out (int X, int Z) at))
        {
            foreach ((int X, int Z) near in ((int, int)[])[(at.X - 1, at.Z), (at.X + 1, at.Z), (at.X, at.Z - 1), (at.X, at.Z + 1)])
                if (HasRoom(near) && next.TryAdd(near, at)) open.Enqueue(near);
        }
    }

    /// <summary>Where to head for from here.</summary>
    public Vector3 Ahead(Vector3 from)
    {
        (int X, int Z) at = Cell(from);
        if (!next.ContainsKey(at)) return goal;
        for (int i = 0; i < Sight; i++) at = next[at];
        return at == Cell(goal) ? goal : new Vector3(at.X + 0.5f, 0f, at.Z + 0.5f);
    }

    private static (int X, int Z) Cell(Vector3 place) => ((int)place.x, (int)place.z);

    /// <summary>Nobody brushes along walls.</summary>
    private static bool HasRoom((int X, int Z) cell)
    {
        for (int x = -1; x <= 1; x++)
            for (int z = -1; z <= 1; z++)
                if (!SceneMng.Instance.IsPass(cell.X + x, cell.Z + z)) return false;
        return true;
    }
}
