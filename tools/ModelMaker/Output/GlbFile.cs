/*
 * Turns a Model into the bytes of a GLB file, either with meshes, materials and chosen clips or
 * with just the skeleton and its clips. Write and WriteClips both start from an empty root, add
 * nodes and animations to it and finish by merging and serialising it. The list of nodes has the
 * same order as the bones, so a bone's index also finds its node, while the shorter list of joints
 * links the skin to the vertex weights. Positions, normals and rotations pass through Flip on
 * their way into the file, and Fill reverses the triangles to match.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace ModelMaker;

/// <summary>Writes binary glTF 2.0 files. glTF is right-handed, so the sign of all x coordinates is reversed.</summary>
public static class GlbFile
{
    /// <summary>Writes a model.</summary>
    /// <param name="clips">The names of the clips to include. By default there are none.</param>
    public static byte[] Write(Model model, params string[] clips)
    {
        (var root, var scene) = Begin();
        var materials = Materials(root, model);
        foreach (var thing in model.Things) AddMesh(root, scene, thing.Name, thing.Surfaces, materials, []);
        if (model.Skeleton is { } skeleton)
        {
            var nodes = AddSkeleton(scene, skeleton);
            // The skin and the vertices must use this same list, because the joint numbers stored
            // by Fill are positions in it and not bone indices.
            var joints = Joints(skeleton);
            var body = AddMesh(root, scene, "Body", model.Surfaces, materials, joints);
            body.Skin = root.CreateSkin(model.Name);
            body.Skin.BindJoints([.. joints.Select(i => (nodes[i], AtRest(skeleton.Bones[i])))]);
            // Single throws if the model has no clip of that name or more than one. Without a
            // skeleton the requested names are not looked at.
            foreach (var clip in clips) Animate(root, nodes, skeleton, model.Clips.Single(c => c.Name == clip));
        }
        else if (model.Surfaces.Count > 0) AddMesh(root, scene, model.Name, model.Surfaces, materials, []);
        foreach ((var name, var place) in model.Points) scene.CreateNode(name).LocalTransform = Matrix4x4.CreateTranslation(Flip(place));
        return Bytes(root);
    }

    /// <summary>Writes only the clips, because characters load them from a separate file.</summary>
    public static byte[] WriteClips(Model model)
    {
        (var root, var scene) = Begin();
        // Animation channels need nodes as targets, so the skeleton is written even though there
        // is no mesh. The model must therefore have one.
        var nodes = AddSkeleton(scene, model.Skeleton!);
        foreach (var clip in model.Clips) Animate(root, nodes, model.Skeleton!, clip);
        return Bytes(root);
    }

    static (ModelRoot, Scene) Begin()
    {
        var root = ModelRoot.CreateModel();
        root.Asset.Generator = "Lanternlake ModelMaker";
        return (root, root.UseScene("Scene"));
    }

    /// <summary>
    /// An empty joints list makes an unskinned mesh. Each surface that has triangles becomes one
    /// primitive, and its material name must be among the model's paints or the lookup throws.
    /// </summary>
    static Node AddMesh(ModelRoot root, Scene scene, string name, List<Surface> surfaces, Dictionary<string, Material> materials,
        List<int> joints)
    {
        var mesh = root.CreateMesh(name);
        foreach (var surface in surfaces.Where(s => s.Triangles.Count > 0)) Fill(mesh.CreatePrimitive(), surface,
            materials[surface.Material], joints);
        var node = scene.CreateNode(name);
        node.Mesh = mesh;
        return node;
    }

    static List<Node> AddSkeleton(Scene scene, Skeleton skeleton)
    {
        var nodes = new List<Node>();
        foreach (var bone in skeleton.Bones)
        {
            // A parent has to come before its children in the list of bones, since its node is
            // looked up here by index.
            var node = bone.Parent < 0 ? scene.CreateNode(bone.Name) : nodes[bone.Parent].CreateNode(bone.Name);
            var from = bone.Parent < 0 ? Vector3.Zero : skeleton.Bones[bone.Parent].At;
            node.LocalTransform = new SharpGLTF.Transforms.AffineTransform(Vector3.One, Flip(bone.Turn), Flip(bone.At - from));
            // A JSON node can have only one parent, so a copy is attached. This leaves the
            // skeleton usable for another file.
            if (skeleton.Components.TryGetValue(bone.Name, out var components)) node.Extras = new JsonObject { ["components"] = components.DeepClone() };
            nodes.Add(node);
        }
        return nodes;
    }

    /// <summary>
    /// This is the inverse of the bone's rest transform: it first moves the bone to the origin and
    /// then undoes its rotation. Turn is taken as the bone's whole rotation, which agrees with the
    /// nodes from AddSkeleton as long as the bones above it are not turned.
    /// </summary>
    static Matrix4x4 AtRest(Bone bone) => Matrix4x4.CreateTranslation(-Flip(bone.At)) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Flip(bone.Turn)));

    /// <summary>Returns the bones that can move vertices: the pelvis and everything below it in the hierarchy. The others are only attachment points.</summary>
    static List<int> Joints(Skeleton skeleton)
    {
        var below = new List<int>();
        // One pass is enough because parents precede children. With the parents -1, 0, 1, -1, 3
        // the result is 0, 1, 2: bone 3 is a second root, so it and its child 4 are left out.
        for (var b = 0; b < skeleton.Bones.Count; b++)
            if (b == 0 || below.Contains(skeleton.Bones[b].Parent)) below.Add(b);
        return below;
    }

    static byte[] Bytes(ModelRoot root)
    {
        // Every accessor was given its own byte array, but a GLB file embeds a single buffer, so
        // they have to be merged before writing.
        root.MergeBuffers();
        return root.WriteGLB().ToArray();
    }

    static Dictionary<string, Material> Materials(ModelRoot root, Model model)
    {
        var made = new Dictionary<string, Material>();
        foreach (var paint in model.Paints)
        {
            var material = root.CreateMaterial(paint.Name);
            if (paint.Glow) material.InitializeUnlit();
            else material.InitializePBRMetallicRoughness();
            material.DoubleSided = paint.BothSides;
            // CutOut takes precedence over Clear when both are set.
            material.Alpha = paint.CutOut ? AlphaMode.MASK : paint.Clear ? AlphaMode.BLEND : AlphaMode.OPAQUE;
            if (paint.Picture != null)
            {
                var image = root.UseImage(new MemoryImage(model.Pictures[paint.Picture]));
                image.Name = paint.Picture;
                material.FindChannel("BaseColor")!.Value.SetTexture(0, image);
            }
            if (!paint.Glow)
            {
                // Both factors default to 1 in glTF, which would make the surfaces fully metallic.
                material.FindChannel("MetallicRoughness")!.Value.SetFactor("MetallicFactor", 0);
                material.FindChannel("MetallicRoughness")!.Value.SetFactor("RoughnessFactor", 0.9f);
            }
            if (paint.DyeMask != null)
            {
                // glTF has no texture for dye masks, so this uses the occlusion texture, which is otherwise unused.
                var image = root.UseImage(new MemoryImage(model.Pictures[paint.DyeMask]));
                image.Name = paint.DyeMask;
                material.FindChannel("Occlusion")!.Value.SetTexture(0, image);
            }
            // The keys are sorted so that the output does not depend on the order in which they
            // were added.
            if (paint.Extras.Count > 0)
                material.Extras = new JsonObject(paint.Extras.OrderBy(x => x.Key).Select(x => KeyValuePair.Create(x.Key,
                    (JsonNode?)JsonValue.Create(x.Value))));
            made[paint.Name] = material;
        }
        return made;
    }

    static void Fill(MeshPrimitive part, Surface surface, Material material, List<int> joints)
    {
        var all = surface.Vertices;
        Attribute(part, "POSITION", DimensionType.VEC3, EncodingType.FLOAT, false, all.Select(v => Flip(v.Position)));
        Attribute(part, "NORMAL", DimensionType.VEC3, EncodingType.FLOAT, false, all.Select(v => Flip(v.Normal)));
        Attribute(part, "TEXCOORD_0", DimensionType.VEC2, EncodingType.FLOAT, false, all.Select(v => v.Uv));
        Attribute(part, "COLOR_0", DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, true, all.Select(v => Bytes(v.Colour * 255)));
        if (joints.Count > 0)
        {
            // Four joint numbers are packed into one integer, A in the lowest byte, so each must
            // be below 256. All four bones have to be in the list, even those with no share:
            // IndexOf returns -1 for a missing one, and its set bits can overwrite the other
            // bytes.
            Attribute(part, "JOINTS_0", DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, false,
                all.Select(v => (uint)(joints.IndexOf(v.Weights.A) | (joints.IndexOf(v.Weights.B) << 8) | (joints.IndexOf(v.Weights.C) << 16) | (joints.IndexOf(v.Weights.D) << 24))));
            Attribute(part, "WEIGHTS_0", DimensionType.VEC4, EncodingType.FLOAT, false, all.Select(v => v.Weights.Share));
        }

        var indices = new List<uint>();
        for (var i = 0; i < surface.Triangles.Count; i += 3)    // Mirroring the x axis reverses the winding order.
            indices.AddRange([(uint)surface.Triangles[i], (uint)surface.Triangles[i + 2], (uint)surface.Triangles[i + 1]]);
        var root = part.LogicalParent.LogicalParent;
        var index = root.CreateAccessor();
        index.SetIndexData(root.UseBufferView(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(indices)).ToArray(), 0, null, 0,
            BufferMode.ELEMENT_ARRAY_BUFFER), 0, indices.Count, IndexEncodingType.UNSIGNED_INT);
        part.SetIndexAccessor(index);
        part.DrawPrimitiveType = PrimitiveType.TRIANGLES;
        part.Material = material;
    }

    /// <summary>
    /// The memory layout of T must match size and kind, as the values are copied as raw bytes: a
    /// Vector3 for three floats, a uint for four bytes. The share flag marks integers as
    /// normalised, so a colour byte of 255 is read as 1; joint numbers must not be normalised.
    /// </summary>
    static void Attribute<T>(MeshPrimitive part, string name, DimensionType size, EncodingType kind, bool share,
        IEnumerable<T> values) where T : unmanaged
    {
        T[] all = [.. values];
        var root = part.LogicalParent.LogicalParent;
        var accessor = root.CreateAccessor();
        accessor.SetVertexData(root.UseBufferView(MemoryMarshal.AsBytes(all.AsSpan()).ToArray(), 0, null, 0, BufferMode.ARRAY_BUFFER), 0,
            all.Length, new AttributeFormat(size, kind, share));
        part.SetVertexAccessor(name, accessor);
    }

    static void Animate(ModelRoot root, List<Node> nodes, Skeleton skeleton, Clip clip)
    {
        var animation = root.CreateAnimation(clip.Name);
        var extras = new JsonObject { ["loop"] = clip.Loops };
        if (clip.Events.Count > 0)
            extras["events"] = new JsonArray([.. clip.Events.Select(e => new JsonObject { ["time"] = e.Time, ["method"] = e.Method,
                ["arg"] = e.Argument })]);
        animation.Extras = extras;
        var frames = clip.Turns.Length;
        for (var b = 0; b < nodes.Count; b++)
        {
            // Bones that are turned at rest, and roots other than bone 0, get no channel and keep
            // their rest rotation.
            if (skeleton.Bones[b].Turn != Quaternion.Identity || (skeleton.Bones[b].Parent < 0 && b != 0)) continue;
            var keys = Thin(frames, f => Flip(clip.Turns[f][b]), (x, y, t) => Quaternion.Slerp(x, y, t),
                (x, y) => 1 - MathF.Abs(Quaternion.Dot(x, y)) < 2e-6f);
            animation.CreateRotationChannel(nodes[b], keys.ToDictionary(f => f / Clip.Rate, f => Flip(clip.Turns[f][b])));
        }
        // Only bone 0 is moved; the others keep their offsets from the parent. A channel replaces
        // the node's translation, so Body holds positions and not offsets from the rest pose. The
        // limit is a distance of 0.001.
        var moves = Thin(frames, f => clip.Body[f], Vector3.Lerp, (x, y) => Vector3.DistanceSquared(x, y) < 1e-6f);
        animation.CreateTranslationChannel(nodes[0], moves.ToDictionary(f => f / Clip.Rate, f => Flip(clip.Body[f])));
    }

    /// <summary>Returns the frames that have to be stored. Frames that can be interpolated from their neighbours are left out.</summary>
    static List<int> Thin<T>(int frames, Func<int, T> at, Func<T, T, float, T> between, Func<T, T, bool> same)
    {
        var kept = new List<int> { 0 };
        for (var last = 0; last < frames - 1;)
        {
            var next = last + 1;
            // The next key moves on while every frame skipped so far still matches the
            // interpolation between the last key and the frame after the candidate. Keys are at
            // most 12 frames apart, and the first and last frames are always kept: 30 identical
            // frames give 0, 12, 24 and 29.
            while (next + 1 < frames && next - last < 12
                && Enumerable.Range(last + 1, next - last).All(f => same(at(f),
                    between(at(last), at(next + 1), (f - last) / (float)(next + 1 - last)))))
                next++;
            kept.Add(last = next);
        }
        return kept;
    }

    static uint Bytes(Vector4 v)
    {
        // Adding 0.5 before the cast rounds to the nearest integer. Clamping comes first, so 255
        // becomes 255.5 and is cut back to 255, which still fits its byte.
        static uint One(float x) => (uint)(Math.Clamp(x, 0, 255) + 0.5f);
        return One(v.X) | (One(v.Y) << 8) | (One(v.Z) << 16) | (One(v.W) << 24);
    }

    static Vector3 Flip(Vector3 v) => v with { X = -v.X };
    /// <summary>
    /// Mirroring x keeps rotations about the x axis and reverses those about y and z, so this must
    /// be used together with the flipped positions.
    /// </summary>
    static Quaternion Flip(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);
}
