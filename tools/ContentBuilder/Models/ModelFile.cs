/*
 * Converts a binary glTF file in one pass, started by Read, and leaves the results in dictionaries
 * that ModelImporter packs as assets. Clips and materials come first, because AddTemplate lists
 * the clips and refers to materials by name. Meshes are converted only when the template reaches a
 * node that uses them, through Renderer and MeshOf. Node paths from PathOf connect clips and bones
 * to the objects of the template, so both must use the names from NameOf.
 */
using System.Text.Json.Nodes;
using Engine;
using SharpGLTF.Schema2;
using Material = SharpGLTF.Schema2.Material;
using Mesh = Engine.Mesh;

namespace ContentBuilder.Models;

/// <summary>
/// A glTF model converted to engine assets: meshes, materials, textures, clips, and a template that combines them. glTF is right-handed, so the sign
/// of all x coordinates is reversed.
/// </summary>
public sealed class ModelFile
{
    readonly string name;
    readonly ModelRoot root;
    /// <summary>
    /// Asset names keyed by the index in the glTF file. An entry in meshNames also means that the
    /// mesh has been converted.
    /// </summary>
    readonly Dictionary<int, string> materialNames = [], meshNames = [];

    /// <summary>Meshes, keyed by asset name, for example "pine/Trunk".</summary>
    public Dictionary<string, Mesh> Meshes { get; } = [];
    /// <summary>Materials in the text format that <see cref="Engine.Material.Read"/> reads.</summary>
    public Dictionary<string, JsonObject> Materials { get; } = [];
    /// <summary>
    /// Textures, keyed by model name and image name without extension. Images with equal names
    /// share the first one.
    /// </summary>
    public Dictionary<string, Picture> Pictures { get; } = [];
    /// <summary>Animation clips, keyed by the name under which the game plays them.</summary>
    public Dictionary<string, Clip> Clips { get; } = [];
    /// <summary>The object hierarchy. Null for files that only contain animations.</summary>
    public JsonObject? Template { get; private set; }

    /// <summary>A prefix for clip names, used where several models share a bundle.</summary>
    public string ClipFolder { get; private init; } = "";

    ModelFile(string name, ModelRoot root) => (this.name, this.root) = (name, root);

    /// <summary>Reads a glTF file. If the file is damaged, throws an exception that says what is wrong.</summary>
    public static ModelFile Read(string name, byte[] glb, ModelParts parts = ModelParts.All, string clipFolder = "")
    {
        var file = new ModelFile(name, ModelRoot.ParseGLB(glb)) { ClipFolder = clipFolder };
        // Clips must be read before the template, which gets a ClipPlayer only if there are any.
        if ((parts & ModelParts.Clips) != 0)
            foreach (var animation in file.root.LogicalAnimations) file.AddClip(animation);
        // Without meshes the template stays null, even if the file has nodes.
        if ((parts & ModelParts.Body) == 0 || file.root.LogicalMeshes.Count == 0) return file;
        // MeshOf looks up the names that are set here, and would use the plain material for any
        // that are missing.
        foreach (var material in file.root.LogicalMaterials) file.AddMaterial(material);
        file.AddTemplate();
        return file;
    }

    void AddMaterial(Material source)
    {
        var own = materialNames[source.LogicalIndex] = $"{name}/{source.Name ?? $"material{source.LogicalIndex}"}";
        var extras = source.Extras as JsonObject;
        // A shader named in the extras wins over the unlit flag, which wins over the alpha mode.
        var shaderName = extras?["shader"]?.ToString()
            ?? (source.Unlit ? "Engine/Unlit" : source.Alpha switch { AlphaMode.MASK => "Engine/Cutout", AlphaMode.BLEND => "Engine/Clear", _ => "Engine/Lit" });
        var values = new JsonObject();
        var keywords = new JsonArray();
        if (source.FindChannel("BaseColor") is { } colour)
        {
            // White is left out, so the material only states a colour that differs from it.
            if (colour.Color != System.Numerics.Vector4.One) values["_Color"] = new JsonArray(colour.Color.X, colour.Color.Y, colour.Color.Z, colour.Color.W);
            if (colour.Texture?.PrimaryImage is { } image) values["_MainTex"] = ":" + AddPicture(image, colour.Texture.Sampler);
        }
        // ModelMaker stores the mask of dyeable areas in the occlusion texture.
        if (source.FindChannel("Occlusion")?.Texture is { PrimaryImage: { } mask } dye) values["_MaskTex2"] = ":" + AddPicture(mask, dye.Sampler);
        if (source.DoubleSided) keywords.Add("BOTH_SIDES");
        foreach (var (word, value) in extras ?? [])
            if (word != "shader") AddExtra(shaderName, word, value?.ToString() ?? "", values, keywords);
        Materials[own] = new JsonObject { ["shader"] = shaderName, ["keywords"] = keywords, ["values"] = values };
    }

    /// <summary>
    /// Applies an entry of the material's "extras". For example, "sway": "0.3" enables the keyword SWAY and sets _Sway if the shader has them.
    /// </summary>
    static void AddExtra(string shaderName, string word, string value, JsonObject values, JsonArray keywords)
    {
        // Extras are ignored if the shader is unknown, since its keywords and properties cannot be
        // checked.
        if (Shader.Find(shaderName) is not { IsNone: false } shader) return;
        if (shader.HasKeyword(word.ToUpperInvariant())) keywords.Add(word.ToUpperInvariant());
        // The name is tried as written and then in the form "_Sway". The first property that
        // exists is set.
        foreach (var property in (string[])[word, "_" + char.ToUpperInvariant(word[0]) + word[1..]])
        {
            if (!shader.HasProperty(property)) continue;
            // One number is stored as a plain value and several as an array. A piece that is not a
            // number counts as 0, including the empty piece between a comma and a space: "1, 2"
            // gives 1, 0, 2.
            float[] numbers = [.. value.Split(' ', ',').Select(static v => float.TryParse(v, System.Globalization.CultureInfo.InvariantCulture, out var n) ? n : 0f)];
            values[property] = numbers.Length == 1 ? numbers[0] : new JsonArray([.. numbers.Select(static n => (JsonNode)n)]);
            return;
        }
    }

    string AddPicture(Image image, TextureSampler? sampler)
    {
        // An image without a name is called "picture" plus its index, for example "pine/picture0".
        var own = $"{name}/{Path.GetFileNameWithoutExtension(image.Name) ?? $"picture{image.LogicalIndex}"}";
        if (Pictures.ContainsKey(own)) return own;
        var picture = new Picture(1, 1, PictureFormat.Rgba, mipmaps: true) { Name = own };
        if (!picture.Load(image.Content.Content.ToArray())) throw new InvalidDataException($"the image {own} is neither PNG nor JPEG");
        // Only the horizontal wrap mode is read, and it comes from the first sampler that uses the
        // image.
        if (sampler?.WrapS == TextureWrapMode.CLAMP_TO_EDGE) picture.Wrap = TextureWrap.Clamp;
        Pictures[own] = picture;
        return own;
    }

    void AddTemplate()
    {
        // A file without a default scene uses all nodes that have no parent.
        var nodes = root.DefaultScene?.VisualChildren ?? root.LogicalNodes.Where(static n => n.VisualParent is null);
        var tops = nodes.ToArray();
        Template = new JsonObject { ["name"] = name };
        // If there is only one mesh and no bones, the model becomes a single object.
        if (tops is [{ Skin: null, Mesh: not null } only] && !only.VisualChildren.Any())
        {
            Template["components"] = new JsonArray(Renderer(only));
            Place(Template, only);
        }
        else
        {
            Template["children"] = new JsonArray([.. tops.Select(Object)]);
        }
        if (Clips.Count == 0) return;
        // Clip names need the same ClipFolder prefix that ModelImporter adds when it stores them.
        // With the folder "pine/", the clip "Sway" is referred to as ":pine/Sway". The first clip
        // becomes the default.
        var player = new JsonObject { ["type"] = "ClipPlayer", ["clips"] = new JsonArray([.. Clips.Keys.Select(c => (JsonNode)(":" + ClipFolder + c))]), ["default"] = ":" + ClipFolder + Clips.Keys.First() };
        (Template["components"] as JsonArray ?? (JsonArray)(Template["components"] = new JsonArray())).Add(player);
    }

    JsonNode Object(Node node)
    {
        var o = new JsonObject { ["name"] = NameOf(node) };
        // Skinned vertices are positioned by their bones alone. A transform on the object would only misplace its bounding box.
        if (node.Skin is null) Place(o, node);
        // The renderer comes first, followed by the components listed in the node's extras. Those
        // are cloned because a JsonNode can have only one parent.
        JsonNode[] components = [.. node.Mesh is not null ? (JsonNode[])[Renderer(node)] : [], .. (node.Extras?["components"] as JsonArray ?? []).Select(static c => c!.DeepClone())];
        if (components.Length > 0) o["components"] = new JsonArray(components);
        var children = node.VisualChildren.ToArray();
        if (children.Length > 0) o["children"] = new JsonArray([.. children.Select(Object)]);
        return o;
    }

    static string NameOf(Node node) => node.Name ?? $"node{node.LogicalIndex}";

    /// <summary>
    /// Builds a path from the topmost node down, for example "Root/Arm/Hand".
    /// </summary>
    static string PathOf(Node node) => node.VisualParent is { } parent ? $"{PathOf(parent)}/{NameOf(node)}" : NameOf(node);

    static void Place(JsonObject o, Node node)
    {
        // Decomposing also handles nodes that store a matrix instead of separate values. Values
        // that equal the defaults are left out below.
        var local = node.LocalTransform.GetDecomposed();
        Vector3 position = Flip(local.Translation), scale = new(local.Scale.X, local.Scale.Y, local.Scale.Z);
        var turn = Flip(local.Rotation);
        if (position != default) o["position"] = new JsonArray(position.x, position.y, position.z);
        // w is the cosine of half the angle, and q and -q are the same rotation, hence the
        // absolute value. Turns below about 0.05 degrees are left out.
        if (MathF.Abs(turn.w) < 0.9999999f) o["rotation"] = new JsonArray(turn.x, turn.y, turn.z, turn.w);
        if (scale != Vector3.One) o["scale"] = new JsonArray(scale.x, scale.y, scale.z);
    }

    JsonObject Renderer(Node node)
    {
        var (mesh, materials) = MeshOf(node);
        var renderer = new JsonObject
        {
            ["type"] = node.Skin is null ? "MeshRenderer" : "SkinnedRenderer",
            ["mesh"] = ":" + mesh,
            ["sharedMaterials"] = new JsonArray([.. materials.Select(static m => (JsonNode)(":" + m))]),
        };
        // Bones are listed in joint order, the same order as the bind poses in MeshBuild.Finish.
        if (node.Skin is { } skin)
            renderer["bones"] = new JsonArray([.. Enumerable.Range(0, skin.JointsCount).Select(i => (JsonNode)("@/" + PathOf(skin.GetJoint(i).Joint)))]);
        return renderer;
    }

    /// <summary>Returns the mesh of a node, with one surface for each material.</summary>
    (string Mesh, string[] Materials) MeshOf(Node node)
    {
        // Groups keep the order in which their materials first appear, and surfaces follow it.
        // Primitives with the materials 2, 0, 2 give two surfaces, with material 2 and then 0.
        var parts = node.Mesh.Primitives.GroupBy(static p => p.Material?.LogicalIndex ?? -1).ToArray();
        string[] materials = [.. parts.Select(p => materialNames.GetValueOrDefault(p.Key, DefaultMaterial()))];
        // Nodes that share a mesh share one asset, whose bind poses come from the skin of the
        // first node.
        if (meshNames.TryGetValue(node.Mesh.LogicalIndex, out var known)) return (known, materials);
        var own = meshNames[node.Mesh.LogicalIndex] = $"{name}/{node.Mesh.Name ?? NameOf(node)}";
        var build = new MeshBuild();
        foreach (var part in parts) build.Add(part);
        Meshes[own] = build.Finish(own, node.Skin);
        return (own, materials);
    }

    string DefaultMaterial()
    {
        var own = $"{name}/plain";
        // MeshOf calls this for every group, even those with a material, so the plain material is
        // added only if some primitive needs it.
        if (root.LogicalMeshes.Any(static m => m.Primitives.Any(static p => p.Material is null)))
            Materials.TryAdd(own, new JsonObject { ["shader"] = "Engine/Lit", ["keywords"] = new JsonArray(), ["values"] = new JsonObject() });
        return own;
    }

    void AddClip(Animation source)
    {
        var clip = new Clip { Name = source.Name ?? $"clip{source.LogicalIndex}" };
        // The library reads every key of the animation to calculate this value, so do it only once.
        var duration = source.Duration;
        // At a rate of 30, a clip of 0.5 seconds has 15 steps. The minimum of 1 also covers a clip
        // of length 0.
        var steps = Math.Max(1, (int)MathF.Round(duration * Clip.Rate));
        foreach (var node in root.LogicalNodes)
        {
            // An array that stays empty means that the clip does not animate this property of the
            // node.
            Vector3[] positions = [], scales = [];
            Quaternion[] rotations = [];
            foreach (var channel in source.FindChannels(node))
            {
                if (channel.GetTranslationSampler()?.CreateCurveSampler() is { } move) positions = Steps(t => Flip(move.GetPoint(t)));
                if (channel.GetRotationSampler()?.CreateCurveSampler() is { } turn) rotations = Steps(t => Flip(turn.GetPoint(t)));
                // Scale has no sign to reverse, because mirroring an axis leaves sizes along it
                // unchanged.
                if (channel.GetScaleSampler()?.CreateCurveSampler() is { } size) scales = Steps(t => size.GetPoint(t) is var s ? new Vector3(s.X, s.Y, s.Z) : default);
            }
            if (positions.Length + rotations.Length + scales.Length > 0) clip.SetTrack(PathOf(node), positions, rotations, scales);
        }
        // The exact duration is set separately, because the number of steps is rounded.
        clip.SetLength(duration);
        if (source.Extras?["loop"]?.ToString() is "true" or "True" or "1") clip.Wrap = WrapMode.Loop;
        // The argument is tried as an int first, then as a float, and is otherwise kept as text: 3
        // stays an int and 0.5 becomes a float. An argument that is missing, an array or an object
        // gives null.
        foreach (var e in source.Extras?["events"] as JsonArray ?? [])
            clip.AddEvent((float)e!["time"]!, (string)e["method"]!, e["arg"] is JsonValue v ? v.TryGetValue<int>(out var i) ? i : v.TryGetValue<float>(out var f) ? f : v.ToString() : null);
        Clips[clip.Name] = clip;

        T[] Steps<T>(Func<float, T> at) where T : struct
        {
            // One value more than there are steps, so that both the start and the end are sampled.
            var values = new T[steps + 1];
            // Rounding can put the last step after the end of the clip, so the time is limited to
            // the duration.
            for (var i = 0; i <= steps; i++) values[i] = at(Math.Min(i / Clip.Rate, duration));
            // A property that does not change is stored as a single value.
            return values.All(v => v.Equals(values[0])) ? [values[0]] : values;
        }
    }

    internal static Vector3 Flip(System.Numerics.Vector3 v) => new(-v.X, v.Y, v.Z);
    /// <summary>
    /// Mirroring x reverses turns around y and z but not around x. A quarter turn around y, (0,
    /// 0.707, 0, 0.707), becomes (0, -0.707, 0, 0.707).
    /// </summary>
    internal static Quaternion Flip(System.Numerics.Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);
}
