/*
 * Copies the current pose of a moving character into still meshes and fades them out. OnEnabled
 * collects the body's renderers and sizes a pool of meshes for them; OnFrameEnd ages the images
 * and calls Bake when enough time and distance have passed. Each BattleSoul owns its scene object
 * and materials, while the meshes stay in the maker's pool and are overwritten in turn.
 */
using Engine;

/// <summary>An afterimage that fades out.</summary>
public class BattleSoul
{
    static readonly int tint = Shader.PropertyId("_TintColor");

    public readonly SceneObject m_Go;
    public readonly float lifetime;
    public float timer;
    readonly Colour startColor;
    readonly List<Material> materials = [];

    public BattleSoul(SceneObject root, float life, Colour colour)
    {
        (m_Go, lifetime, startColor) = (root, life, colour);
        var renderers = new List<MeshRenderer>();
        root.GetAllInTree(inactive: true, renderers);
        // Release destroys these materials, so they must belong to this image alone.
        foreach (var renderer in renderers) materials.AddRange(renderer.OwnMaterials);
    }

    /// <summary>Fades the image by one frame. Returns false once it has disappeared.</summary>
    public bool Update(float delta)
    {
        timer += delta;
        // The end colour differs only in alpha, so the image keeps its hue. With a lifetime of
        // 0.5, a timer of 0.25 gives half the starting alpha.
        var end = startColor;
        end.a = 0f;
        foreach (var material in materials)
            if (material != null) material.Set(tint, Colour.Lerp(startColor, end, Maths.Clamp01(timer / lifetime)));
        return timer <= lifetime;
    }

    public void Release()
    {
        foreach (var material in materials)
            if (material != null) EngineObject.Destroy(material);
        if (m_Go != null) EngineObject.DestroyNow(m_Go);
    }
}

/// <summary>Leaves afterimages behind a moving character. Their meshes are reused.</summary>
public class BattleSoulMaker : Component
{
    public Material? m_soulMat;
    public float m_interval = 0.1f, m_distance = 0.5f, m_soulLife = 0.5f;
    public int m_maxSoulNum = 3;
    readonly List<SkinnedRenderer> skinmeshList = [];
    readonly List<Mesh> m_meshBuffer = [];
    readonly List<BattleSoul> m_soulList = [];
    int m_meshIndex;
    float m_timer;
    Vector3 m_lastPos;

    public int m_soulCount => m_soulList.Count;

    public override void OnEnabled()
    {
        skinmeshList.Clear();
        Object.GetAllInTree(inactive: false, skinmeshList);
        // The shadow's renderer must not leave an image of its own.
        skinmeshList.RemoveAll(static body => body.Name == MaterialInstanceHolder.ShadowName);
        m_lastPos = Transform.Position;
        // Three images of a body with two renderers need six meshes. The pool is only sized here,
        // so change m_maxSoulNum while the component is disabled.
        var wanted = Math.Max(0, m_maxSoulNum) * skinmeshList.Count;
        while (m_meshBuffer.Count < wanted) m_meshBuffer.Add(new Mesh { Name = "Made in China" });
        for (; m_meshBuffer.Count > wanted; m_meshBuffer.RemoveAt(m_meshBuffer.Count - 1)) DestroyNow(m_meshBuffer[^1]);
        m_meshIndex = 0;
    }

    public override void OnFrameEnd()
    {
        // Runs backwards because Remove shifts the later entries down.
        for (var i = m_soulList.Count - 1; i >= 0; i--)
            if (!m_soulList[i].Update(Clock.Delta)) Remove(i);
        m_timer += Clock.Delta;
        if (m_timer <= m_interval) return;
        // Restarts even if the character has moved too little, so the distance is checked once per
        // interval. m_lastPos stays put in that case, and slow movement can still add up to an
        // image.
        m_timer = 0f;
        if (Vector3.Distance(Transform.Position, m_lastPos) <= m_distance) return;
        m_lastPos = Transform.Position;
        Bake();
    }

    void Remove(int index)
    {
        m_soulList[index].Release();
        m_soulList.RemoveAt(index);
    }

    void Bake()
    {
        // An empty pool also covers a m_maxSoulNum of 0, for which the loop below would try to
        // remove from an empty list.
        if (m_soulMat == null || m_meshBuffer.Count == 0) return;
        // Remove the oldest images to free their meshes.
        while (m_soulList.Count >= m_maxSoulNum) Remove(0);
        var root = new SceneObject("soul");
        for (var i = 0; i < skinmeshList.Count; i++)
        {
            if (!skinmeshList[i].Lives(out var body)) continue;
            // The pool is used as a ring. With six meshes and two renderers, the fourth image
            // takes the meshes of the first, which has been removed by then.
            var mesh = m_meshBuffer[m_meshIndex];
            m_meshIndex = (m_meshIndex + 1) % m_meshBuffer.Count;
            body.Bake(mesh);
            var image = new SceneObject($"{i}") { Layer = body.Object.Layer };
            image.Transform.SetParent(root.Transform, false);
            (image.Transform.Position, image.Transform.Rotation, image.Transform.LocalScale) = (body.Transform.Position, body.Transform.Rotation, body.Transform.WorldScale);
            var renderer = image.Add<MeshRenderer>();
            renderer.Mesh = mesh;
            // A body with three materials gets the soul material three times, and one without any
            // still gets it once.
            renderer.SharedMaterials = [.. Enumerable.Repeat(m_soulMat, Math.Max(1, body.SharedMaterials.Length))];
        }
        // Must come after the loop, because the constructor collects the materials from the
        // finished renderers below the root.
        m_soulList.Add(new BattleSoul(root, m_soulLife, m_soulMat.GetColour("_TintColor")));
    }

    public override void OnDisabled()
    {
        for (var i = m_soulList.Count - 1; i >= 0; i--) Remove(i);
    }

    public override void OnDestroyed()
    {
        foreach (var mesh in m_meshBuffer) Destroy(mesh);
        m_meshBuffer.Clear();
    }
}
