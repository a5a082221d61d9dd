/*
 * Follows the model "player_male" from its generator through glTF and back into the engine, and
 * checks that shape, skeleton, levels of detail and packed data survive. Each test starts from the
 * same bytes in `glb`, written anew for its instance. The first test loads a complete template
 * through `ModelShelf` and needs the headless engine for its scene objects. The others read meshes
 * with `ModelFile`, pack and unpack them, or run the importer of the content builder on a
 * truncated file.
 */
using ContentBuilder;
using ContentBuilder.Models;
using Engine;
using ModelMaker;
using Clip = Engine.Clip;
using Vector3 = Engine.Vector3;

namespace EngineTests;

/// <summary>Exports models as glTF and imports them again.</summary>
public sealed class ModelImportTests : IDisposable
{
    readonly Headless run = Headless.Create();
    readonly byte[] glb = GlbFile.Write(Studio.Models["player_male"]());
    public void Dispose() => run.Dispose();

    [Fact]
    public void An_imported_model_keeps_its_shape_and_follows_its_bones()
    {
        var figure = SceneObject.Copy(ModelShelf.Load("hero", glb))!;
        var renderer = figure.GetInTree<SkinnedRenderer>()!;
        var hand = renderer.Bones.First(static b => b.Name == "Hand_R").Transform.Position;
        // The right hand must be on the positive side of x, so an import that mirrors the model
        // fails here.
        Assert.InRange(hand.x, 0.2f, 0.6f);
        var baked = new Mesh();
        // Baking applies the current pose of the bones to the vertices, so the height and volume
        // below also test the weights and bind poses.
        renderer.Bake(baked);
        Assert.InRange(baked.Bounds.Size.y, 1.6f, 2f);
        // If all triangles face outwards, the signed volume is positive.
        var volume = 0f;
        // Each term is six times the signed volume of the tetrahedron between a triangle and the
        // origin. Only the sign of the sum matters, so it is not divided.
        for (var i = 0; i < baked.Triangles.Length; i += 3)
            volume += Vector3.Dot(baked.Vertices[baked.Triangles[i]], Vector3.Cross(baked.Vertices[baked.Triangles[i + 1]], baked.Vertices[baked.Triangles[i + 2]]));
        Assert.True(volume > 0f);

        // The bounds follow the bones, even if they are moved to another parent.
        figure.Transform.Rotation = Quaternion.FromEuler(0f, 90f, 0f);
        figure.Transform.Position = new Vector3(10f, 0f, 0f);
        Assert.True(renderer.Bounds.Contains(new Vector3(10f, 1f, 0f)));
        // The loop takes child 0 each time because `SetParent` removes it from the figure, and it
        // ends when no child is left. The bones must outlive the figure, which is destroyed
        // afterwards.
        var other = new SceneObject("other");
        while (figure.Transform.ChildCount > 0) figure.Transform.Child(0).SetParent(other.Transform, true);
        EngineObject.DestroyNow(figure);
        Assert.True(renderer.Bounds.Contains(new Vector3(10f, 1f, 0f)));
    }

    [Fact]
    public void Lower_levels_of_detail_keep_the_shape()
    {
        var mesh = ModelFile.Read("hero", glb, ModelParts.Body).Meshes.Values.First();
        Assert.Equal(2, mesh.Levels.Count);
        var last = mesh.Triangles.Length;
        foreach (var level in mesh.Levels)
        {
            var triangles = level.SelectMany(static s => s).ToArray();
            // The lengths count indices, three for each triangle. Every level must have at most
            // 75% of the indices of the one before, but at least 300, which is 100 triangles.
            Assert.InRange(triangles.Length, 300, last * 0.75f);
            last = triangles.Length;
            // The level shares the vertices of the full mesh, so only those it uses are copied.
            // Otherwise the bounds would always equal those of the full mesh.
            var part = new Mesh { Vertices = [.. triangles.Select(i => mesh.Vertices[i])] };
            Assert.True((part.Bounds.Size - mesh.Bounds.Size).Length < 0.2f);
        }
    }

    [Fact]
    public void Packing_meshes_and_clips_preserves_them()
    {
        var mesh = ModelFile.Read("hero", glb, ModelParts.Body).Meshes.Values.First();
        var back = Mesh.Unpack(mesh.Pack());
        Assert.Equal((mesh.Vertices.Length, mesh.Triangles.Length, mesh.BindPoses.Length, mesh.Levels.Count),
            (back.Vertices.Length, back.Triangles.Length, back.BindPoses.Length, back.Levels.Count));
        Assert.Equal(mesh.BoneWeights, back.BoneWeights);
        var clip = new Clip { Wrap = WrapMode.Loop };
        // The three arrays have one, two and no entries, so a constant, a changing and an empty
        // part are all packed.
        clip.SetTrack("a/b", [Vector3.One], [Quaternion.Identity, Quaternion.FromEuler(0f, 90f, 0f)], []);
        clip.AddEvent(0.02f, "Step", 3);
        clip.AddEvent(0.03f, "Say", "x");
        var again = Clip.Unpack(clip.Pack());
        // Comparing the packed bytes covers the tracks, events and wrap mode at once, without
        // comparing clips member by member.
        Assert.Equal(clip.Pack(), again.Pack());
    }

    [Fact]
    public void A_damaged_model_causes_a_single_line_error()
    {
        // The first 5000 bytes keep the beginning of the file intact but cut off the data that it
        // announces.
        var source = new SourceAsset("Model/hero.glb", ".", "hero", glb[..5000]);
        var fault = Assert.Throws<ContentException>(() => new ModelImporter().Import(source));
        Assert.StartsWith("Model/hero.glb: ", fault.Message);
        Assert.DoesNotContain('\n', fault.Message);
    }
}
