/*
 * Measures the client's own work per frame on a scene that stays the same size. Run attaches the
 * renderer to a native function that does nothing, lets Build create the camera, cubes and skinned
 * figures, and steps 60 frames before it reports time, draw calls and allocations. Turner keeps
 * the figures moving, so their bones have new world positions to work out while the frames are
 * measured.
 */
using System.Runtime.InteropServices;
using Engine;

namespace Benchmarks;

/// <summary>The client's share of the drawing cost. All driver functions are replaced by ones that do nothing.</summary>
public sealed class RenderBenchmarks : IBenchmark
{
    /// <summary>
    /// Object i gets mesh i % 50 and material i % 20, so the pairs repeat after 100 objects and
    /// each pair is drawn 15 times.
    /// </summary>
    const int Things = 1500, Shapes = 50, Looks = 20, Figures = 60, Bones = 48;

    public string Group => "engine";

    public void Run(Results results)
    {
        using var run = Headless.Create();
        // A function that accepts any arguments and accesses no memory.
        var nothing = NativeLibrary.GetExport(NativeLibrary.Load(OperatingSystem.IsWindows() ? "ucrtbase" : "libc.so.6"), "abs");
        Rendering.Attach(_ => nothing);
        try
        {
            Build();
            run.Step(60);
            // Culled objects would make a frame look cheaper, so all 1,560 must be in view.
            if (Camera.Main!.Drawn.Count() != Things + Figures) throw new InvalidOperationException("Some objects are outside the camera's view.");
            results.Report("drawing 1,500 meshes and 60 characters", Results.Milliseconds(() => run.Step(), 400), "ms");
            results.Report("draw calls per frame", Rendering.Draws, "");
            results.Report("bytes allocated by drawing", Results.AllocatedBytes(() => run.Step()), "bytes");
        }
        finally
        {
            // Runs before the headless game is disposed, even if the check above throws.
            Rendering.Detach();
        }
    }

    static void Build()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(0f, 20f, -60f);
        camera.Transform.LookAt(new Vector3(0f, 0f, 20f));
        camera.FieldOfView = 100f;
        new SceneObject("Sun").Add<Light>();

        Mesh[] meshes = [.. Enumerable.Range(0, Shapes).Select(static _ => Mesh.Cube())];
        Material[] materials = [.. Enumerable.Range(0, Looks).Select(static i => new Material(Shader.Find("Engine/Lit")) { Colour = new Colour(i / 20f, 1f, 1f) })];
        for (var i = 0; i < Things; i++)
        {
            var thing = new SceneObject("thing").Add<MeshRenderer>();
            thing.Mesh = meshes[i % Shapes];
            thing.SharedMaterial = materials[i % Looks];
            // The division for z is in floating point, so rows slant slightly: object 75 is at x =
            // 0, z = 1.5.
            thing.Transform.Position = new Vector3(i % 50 - 25f, 0f, i / 50f);
        }
        var body = Body();
        var skin = new Material(Shader.Find("Custom/ShaderForPlayer"));
        for (var i = 0; i < Figures; i++)
        {
            var figure = new SceneObject("figure");
            // Here i / 10 is an integer division, so rows are straight: figure 37 is at x = 4, z =
            // 6.
            figure.Transform.Position = new Vector3(i % 10 * 2f - 10f, 0f, i / 10 * 2f);
            var renderer = figure.Add<SkinnedRenderer>();
            (renderer.Mesh, renderer.SharedMaterial) = (body, skin);
            renderer.Bones = [.. Enumerable.Range(0, Bones).Select(_ => Bone(figure))];
            // Turns the parent of the 48 bones, which moves them all.
            figure.Add<Turner>();
        }

        static Transform Bone(SceneObject figure)
        {
            var bone = new SceneObject("bone").Transform;
            bone.SetParent(figure.Transform, false);
            return bone;
        }
    }

    static Mesh Body()
    {
        var mesh = Mesh.Cube();
        mesh.BindPoses = [.. Enumerable.Repeat(Matrix4.Identity, Bones)];
        // The indices stay zero, so with a weight of 1 in the first component every vertex follows
        // bone 0.
        mesh.BoneIndices = new Vector4[mesh.Vertices.Length];
        mesh.BoneWeights = [.. Enumerable.Repeat(new Vector4(1f, 0f, 0f, 0f), mesh.Vertices.Length)];
        return mesh;
    }

    /// <summary>Rotates a bone every frame.</summary>
    sealed class Turner : Component
    {
        public override void OnFrame() => Transform.LocalRotation = Quaternion.FromEuler(0f, Clock.Now * 90f, 0f);
    }
}
