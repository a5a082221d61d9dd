/*
 * Merges the tufts of grass below rootObj into one mesh when the object wakes. RecursiveCount
 * first counts the tufts and picks up the grass settings, then RecursiveCombine records the vertex
 * range and the mesh part of each tuft. The resulting VegeData is handed to the bending and
 * collision components on the same object, which share it. From then on, the merged mesh and the
 * separate tufts take turns: enabling this component hides the tufts, and disabling it can show
 * them again.
 */
using Engine;

namespace VegetationCollision;

/// <summary>A tuft of grass and its vertices in the merged mesh.</summary>
public class Node
{
    /// <summary>
    /// The tuft owns the vertices from vertexIndex up to, but not including, vertexIndex +
    /// vertexCount.
    /// </summary>
    public int vertexIndex, vertexCount;
    public Transform m_trans = null!;
    public Renderer? m_render;
}

public class VegeData
{
    public readonly List<Node> vegeNodes = [];
}

/// <summary>Merges the grass below an object into one mesh, and stores which vertices belong to which tuft.</summary>
public class CombineVegeGroupRT : Component
{
    public SceneObject? rootObj;
    public float m_fIntensity = 1f;
    public Colour m_cMulColor = Colour.White;
    VegeData? m_Vegetations;
    readonly List<MeshPart> m_CombineInstances = [];
    Mesh? m_CombinedMesh;
    int m_VertexIndex, m_CombinedMeshCount;
    bool m_bRecordIntensity;

    public override void OnWake()
    {
        (m_VertexIndex, m_CombinedMeshCount, m_bRecordIntensity) = (0, 0, true);
        m_Vegetations = new VegeData();
        // Counting comes first so that an object without grass is switched off before any mesh is
        // created.
        if (rootObj != null) RecursiveCount(rootObj.Transform);
        if (m_CombinedMeshCount == 0 || !Get<MeshRenderer>().Lives(out var renderer))
        {
            Object.Active = false;
            return;
        }
        RecursiveCombine(rootObj!.Transform);
        m_CombinedMesh = new Mesh { Name = "VegeCombinedMeshes" };
        m_CombinedMesh.Merge(m_CombineInstances);
        m_CombineInstances.Clear();
        if (renderer.SharedMaterial.Lives(out var grass))
        {
            // Writes to the shared material, so other renderers that use it change as well.
            grass.Set("_Intensity", m_fIntensity);
            grass.Set("_MulColor", m_cMulColor);
        }
        renderer.Mesh = m_CombinedMesh;
        if (Get<VegetationBatchedBend>().Lives(out var bend)) bend.vegeData = m_Vegetations;
        if (Get<VegeCollisionTriggerBatched>().Lives(out var trigger)) trigger.vegeData = m_Vegetations;
        rootObj.Active = false;
    }

    static bool IsGrass(Transform thing, out MeshRenderer? renderer)
    {
        renderer = thing.Object.Get<MeshRenderer>();
        return renderer != null && renderer.Mesh != null;
    }

    /// <summary>
    /// Visits the children of a transform but not the transform itself, so a mesh directly on
    /// rootObj is neither counted nor merged.
    /// </summary>
    public void RecursiveCount(Transform trans)
    {
        for (var i = 0; i < trans.ChildCount; i++)
        {
            var child = trans.Child(i);
            RecursiveCount(child);
            if (!IsGrass(child, out var renderer)) continue;
            m_CombinedMeshCount++;
            if (!m_bRecordIntensity || !renderer!.SharedMaterial.Lives(out var material)) continue;
            // The first tuft with a living material decides. If that material lacks a property,
            // the field keeps its present value, and later tufts are not asked.
            m_bRecordIntensity = false;
            if (material.Has("_Intensity")) m_fIntensity = material.GetFloat("_Intensity");
            if (material.Has("_MulColor")) m_cMulColor = material.GetColour("_MulColor");
        }
    }

    public void RecursiveCombine(Transform trans)
    {
        for (var i = 0; i < trans.ChildCount; i++)
        {
            var child = trans.Child(i);
            RecursiveCombine(child);
            if (!IsGrass(child, out var renderer)) continue;
            var mesh = renderer!.Mesh!;
            // The start is the sum of all earlier vertex counts: tufts of 12 and 8 vertices get 0
            // to 11 and 12 to 19. The node and its mesh part have to be added in the same order,
            // because the ranges rely on the merge following the list.
            m_Vegetations!.vegeNodes.Add(new Node { vertexIndex = m_VertexIndex, vertexCount = mesh.Vertices.Length, m_trans = child, m_render = renderer });
            m_VertexIndex += mesh.Vertices.Length;
            m_CombineInstances.Add(new MeshPart(mesh, child.World));
        }
    }

    /// <summary>Shows the individual tufts while the merged mesh is disabled, unless the quality level has no grass.</summary>
    public override void OnDisabled()
    {
        if (rootObj != null) rootObj.SetActive(EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.VegetationCollision) > 0);
    }

    public override void OnEnabled()
    {
        // Before the merge has succeeded there is nothing to replace the tufts, so they stay as
        // they are.
        if (rootObj != null && m_CombinedMesh != null) rootObj.SetActive(false);
    }

    public override void OnDestroyed() => OnDestory();

    public void OnDestory()
    {
        // Destroys the merged mesh, which was created here, and leaves the meshes of the tufts
        // alone. Clearing the fields makes a second call harmless.
        if (m_CombinedMesh != null) Destroy(m_CombinedMesh);
        (m_CombinedMesh, m_Vegetations) = (null, null);
    }
}
