using Engine;

// Draws the map grid, as an aid for level designers.
public partial class SceneMng
{
    /// <summary>The maximum distance from the camera at which cubes are drawn. Further away, they would only cover each other.</summary>
    const float DrawnAround = 18f;

    static readonly Vector3 drawOffset = new(0.5f, 0f, 0.5f);

    public bool ShowTerrainGrid;

    /// <summary>Draws a cube on each blocked cell around the camera.</summary>
    public void DrawAstarUnWalkable()
    {
        if (!ShowTerrainGrid || !Camera.Main.Lives(out var camera)) return;
        var eye = camera.Transform.Position;
        for (var i = 0; i < realEMUSize; i++)
            if (!emuPool[i].IsPassable && GlobalFunction.GetDistance2D(emuPool[i].pos, eye) <= DrawnAround) DrawCube(emuPool[i].pos + drawOffset, 0.98f, Colour.Red);
    }

    /// <summary>Draws the outline of the grid.</summary>
    public void DrawTerrainGrid(float y)
    {
        if (!ShowTerrainGrid) return;
        Vector3[] corners = [new(0f, y, 0f), new(MapWidth, y, 0f), new(MapWidth, y, MapDepth), new(0f, y, MapDepth)];
        for (var i = 0; i < corners.Length; i++) Draw.Line(corners[i], corners[(i + 1) % corners.Length], Colour.White);
    }

    public void SetAstarWalkable(int x, int z, bool walkable)
    {
        if (ShowTerrainGrid) DrawCube(GetNodePosition(x, z) + drawOffset, 0.3f, walkable ? Colour.Green : Colour.Red);
    }

    static void DrawCube(Vector3 centre, float size, Colour colour)
    {
        // The three bits of a corner's number are its sides on the three axes. Edges connect corners that differ in one bit.
        for (var corner = 0; corner < 8; corner++)
            for (var side = 1; side < 8; side <<= 1)
                if ((corner & side) == 0) Draw.Line(Corner(corner), Corner(corner | side), colour);

        Vector3 Corner(int bits) => centre + new Vector3((bits & 1) - 0.5f, (bits >> 1 & 1) - 0.5f, (bits >> 2) - 0.5f) * size;
    }
}
