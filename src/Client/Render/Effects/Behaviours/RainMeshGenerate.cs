/*
 * Builds the rain surface once at the start, from the terrain's mesh, and shows it with this
 * object's own renderer. If both objects have an animator, Follow links them first. OpenPartsOf
 * drops sheltered triangles and then renumbers the remaining vertices, so that the new mesh holds
 * no unused ones.
 */
using Engine;

/// <summary>
/// Creates a second mesh for rain effects from the parts of the terrain that are not under a roof. Sheltered vertices have a high red value in their
/// vertex colours.
/// </summary>
public class RainMeshGenerate : Component
{
    const float Sheltered = 0.8f;

    public MeshRenderer? terrain;

    public override void OnStart()
    {
        // Without a terrain mesh there is nothing to build, so the component removes itself.
        if (terrain == null || terrain.Mesh == null)
        {
            Destroy(this);
            return;
        }
        if (terrain.Get<Animator>().Lives(out var leader) && Get<Animator>().Lives(out var animator)) Follow(leader, animator);
        if (Get<MeshRenderer>().Lives(out var own)) own.Mesh = OpenPartsOf(terrain.Mesh);
    }

    /// <summary>Makes both surfaces get wet and dry at the same time.</summary>
    static void Follow(Animator leader, Animator animator)
    {
        animator.Fade = leader.Fade;
        if (leader.GetInTree<ClipPlayer>(true).Lives(out var clips) && animator.GetInTree<ClipPlayer>(true).Lives(out var player)) player.Clips = clips.Clips;
        if (leader.Get<TerrainEffectControl>().Lives(out var ground)) ground.SetExTraAnimator(animator);
    }

    internal static Mesh OpenPartsOf(Mesh ground)
    {
        var colours = ground.Colours;
        var triangles = new List<int>();
        var kept = new int[ground.Vertices.Length];
        for (var i = 0; i + 2 < ground.Triangles.Length; i += 3)
        {
            var corners = ground.Triangles.AsSpan(i, 3);
            // A triangle is dropped only if all three corners are sheltered, so those at the edge
            // of a roof stay. A mesh without colours keeps everything.
            if (colours.Length > 0 && colours[corners[0]].r >= Sheltered && colours[corners[1]].r >= Sheltered && colours[corners[2]].r >= Sheltered) continue;
            foreach (var corner in corners)
            {
                kept[corner] = 1;
                triangles.Add(corner);
            }
        }
        var places = new List<int>();
        for (var i = 0; i < kept.Length; i++)
        {
            if (kept[i] == 0) continue;
            // The flag is replaced by the vertex's new index. Flags 1, 0, 1, 1 become 0, 0, 1, 2
            // with places 0, 2, 3, so triangle 0, 2, 3 turns into 0, 1, 2. The unused vertex also
            // holds 0, but no kept triangle refers to it.
            kept[i] = places.Count;
            places.Add(i);
        }
        return new Mesh
        {
            Name = "DynamicRainyTerrain", Vertices = Pick(ground.Vertices), Normals = Pick(ground.Normals), Tangents = Pick(ground.Tangents), Uv = Pick(ground.Uv),
            Uv2 = Pick(ground.Uv2), Colours = Pick(colours), Triangles = [.. triangles.Select(corner => kept[corner])],
        };

        // Data that the terrain lacks stays empty; otherwise an array needs an entry for every
        // kept vertex.
        T[] Pick<T>(T[] all) => all.Length == 0 ? [] : [.. places.Select(place => all[place])];
    }
}
