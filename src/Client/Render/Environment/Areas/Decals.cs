/*
 * Draws the visible decals as grids in a single mesh that is rebuilt every frame. A DecalBatch
 * enters itself in the list of the shared DecalCollection when it is enabled, and
 * DecalBatchManager walks that list in order. For each entry, _GenerateVerts fills the next free
 * slot of the fixed arrays, which then go to the mesh. OnWake sets the source of the heights and
 * OnStart the mesh, without which OnFrame does nothing.
 */
using Engine;

/// <summary>A decal on the ground, such as fallen petals. All decals are drawn in one mesh.</summary>
public class DecalBatch : Component
{
    /// <summary>
    /// m_bDirty stays true until the decal has been added the second time, which waits for the
    /// first frame in which it is visible.
    /// </summary>
    bool m_bDirty = true, m_bVisible = true;

    public void SetVisible(bool bVis) => m_bVisible = bVis;
    public bool IsVisible() => m_bVisible;
    public bool IsDirty() => m_bDirty;

    public override void OnEnabled() => DecalCollection.Instance.Add(this);
    public override void OnDisabled() => DecalCollection.Instance.Remove(this);
    /// <summary>
    /// List.Remove takes out one entry per call, so this call and the one in OnDisabled together
    /// remove both entries of a decal that was added twice.
    /// </summary>
    public override void OnDestroyed() => DecalCollection.Instance.Remove(this);

    public override void OnFrame()
    {
        if (!m_bDirty || !m_bVisible) return;
        // This adds the decal a second time on purpose. The textures are made for decals that are drawn twice.
        DecalCollection.Instance.Add(this);
        m_bDirty = false;
    }
}

public class DecalCollection
{
    static DecalCollection? m_Instance;

    public readonly List<DecalBatch> m_Decals = [];

    static DecalCollection() => GameStatics.EndWithGame(static () => m_Instance = null);

    public static DecalCollection Instance => m_Instance ??= new DecalCollection();
    public void Add(DecalBatch decal) => m_Decals.Add(decal);
    public void Remove(DecalBatch decal) => m_Decals.Remove(decal);
}

/// <summary>Draws all decals in one mesh of a fixed size. Each decal is a small grid that follows the ground.</summary>
public class DecalBatchManager : Component
{
    public delegate Vector3 DelegateGetHeight(int x, int y);

    public const int MAX_DECAL = 100;
    /// <summary>
    /// Leaves room for 100 decals of one cell, with 4 corners and 6 triangle indices each. Larger
    /// grids use it up sooner: with m_Size 2, a decal takes 9 corners and 24 indices, so the
    /// indices run out after 25 decals.
    /// </summary>
    const int MaxCorners = MAX_DECAL * 4, MaxTriangles = MAX_DECAL * 6;

    public int m_Size = 1;
    public float cellSize = 1.5f;
    public DelegateGetHeight? delegateGetHeight;
    readonly Vector3[] m_vertices = new Vector3[MaxCorners];
    readonly Vector2[] m_uv = new Vector2[MaxCorners];
    readonly int[] m_triangles = new int[MaxTriangles];
    Mesh? m_Mesh;

    int CornersEach => (m_Size + 1) * (m_Size + 1);
    int TrianglesEach => m_Size * m_Size * 6;

    public override void OnWake() => delegateGetHeight = SceneMng.Instance.GetNodePosition;

    public override void OnStart()
    {
        if (!Get<MeshRenderer>().Lives(out var renderer)) return;
        if (renderer.Mesh == null) renderer.Mesh = new Mesh();
        m_Mesh = renderer.Mesh;
        if (renderer.SharedMaterial != null && renderer.SharedMaterial.MainTexture.Lives(out var picture)) picture.Wrap = TextureWrap.Repeat;
        // The vertices are written in world coordinates, so an offset of this object would shift
        // every decal.
        Transform.Position = Vector3.Zero;
    }

    /// <summary>
    /// Takes the highest of the surrounding whole-numbered nodes, so that the corner does not sink
    /// into a slope. For (2.3, 5.7) these are x 2 and 3 with z 5 and 6. Without a height source,
    /// the decal's own height h is used.
    /// </summary>
    float getHeight(float x, float z, float h)
    {
        if (delegateGetHeight == null) return h;
        int left = (int)MathF.Floor(x), right = (int)MathF.Ceiling(x), low = (int)MathF.Floor(z), high = (int)MathF.Ceiling(z);
        return MathF.Max(MathF.Max(delegateGetHeight(right, high).y, delegateGetHeight(right, low).y), MathF.Max(delegateGetHeight(left, high).y, delegateGetHeight(left, low).y));
    }

    void _GenerateVerts(Vector3 pos, int index)
    {
        var half = cellSize * m_Size * 0.5f;
        for (var j = 0; j <= m_Size; j++)
        {
            for (var k = 0; k <= m_Size; k++)
            {
                float x = pos.x - half + cellSize * j, z = pos.z - half + cellSize * k;
                var corner = index + j * (m_Size + 1) + k;
                m_vertices[corner] = new Vector3(x, getHeight(x, z, pos.y), z);
                m_uv[corner] = new Vector2(j / (float)m_Size, k / (float)m_Size);
            }
        }
        // The index is a multiple of CornersEach, so the division gives the slot of the decal.
        // With m_Size 1, index 8 is slot 2, whose triangles start at 12.
        var at = index / CornersEach * TrianglesEach;
        for (var j = 0; j < m_Size; j++)
        {
            // Splits a cell into two triangles along the diagonal from (j, k) to (j + 1, k + 1).
            // Both list their corners in the same turning direction, so they face the same side.
            for (var k = 0; k < m_Size; k++)
                foreach (var corner in (ReadOnlySpan<int>)[V(j, k), V(j + 1, k + 1), V(j, k + 1), V(j, k), V(j + 1, k), V(j + 1, k + 1)]) m_triangles[at++] = corner;
        }

        int V(int j, int k) => index + j * (m_Size + 1) + k;
    }

    public override void OnFrame()
    {
        if (m_Mesh == null || m_Size < 1) return;
        Array.Clear(m_vertices);
        Array.Clear(m_uv);
        Array.Clear(m_triangles);
        var index = 0;
        foreach (var decal in DecalCollection.Instance.m_Decals)
        {
            if (decal == null || !decal.IsVisible()) continue;
            // Stops before either array would overflow. Decals further down the list are then not
            // drawn in this frame.
            if (index + CornersEach > MaxCorners || (index / CornersEach + 1) * TrianglesEach > MaxTriangles) break;
            _GenerateVerts(decal.Transform.Position, index);
            index += CornersEach;
        }
        // With index 0, the cleared arrays already hide everything, and index - 1 would be out of
        // range. With a full array there is nothing left to collapse.
        if (index is > 0 and < MaxCorners)
        {
            // Collapse the unused vertices and triangles into a single point to hide them.
            Array.Fill(m_vertices, m_vertices[index - 1], index, MaxCorners - index);
            Array.Fill(m_uv, m_uv[index - 1], index, MaxCorners - index);
            var used = index / CornersEach * TrianglesEach;
            Array.Fill(m_triangles, index - 1, used, MaxTriangles - used);
        }
        (m_Mesh.Vertices, m_Mesh.Uv, m_Mesh.Triangles) = (m_vertices, m_uv, m_triangles);
        m_Mesh.Touch();
    }
}
