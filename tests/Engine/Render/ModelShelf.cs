/*
 * Builds a template straight from the bytes of a glTF file. `Load` reads the file and passes its
 * template as JSON to `TemplateLoader`, together with a shelf whose `Find` resolves the references
 * to meshes, clips, textures and materials.
 */
using System.Text;
using ContentBuilder.Models;
using Engine;

namespace EngineTests;

/// <summary>Loads models directly from glTF files, without a bundle.</summary>
sealed class ModelShelf : IAssetLinks
{
    readonly Dictionary<string, Material> materials = [];
    readonly ModelFile file;

    ModelShelf(ModelFile file) => this.file = file;

    public static Template Load(string name, byte[] glb)
    {
        var file = ModelFile.Read(name, glb);
        return TemplateLoader.Load(file.Template!.ToJsonString(), name, new ModelShelf(file))!;
    }

    public EngineObject? Find(string reference, Type type)
    {
        // The first character of a reference is not part of the name, so a reference must not be
        // empty.
        var name = reference[1..];
        if (type == typeof(Mesh)) return file.Meshes.GetValueOrDefault(name);
        if (type == typeof(Clip)) return file.Clips.GetValueOrDefault(name);
        if (type == typeof(Texture)) return file.Pictures.GetValueOrDefault(name);
        // A material is read at its first use and then kept, so that all references to it share
        // one object. For an unknown name `known` is null.
        if (materials.TryGetValue(name, out var known) || !file.Materials.TryGetValue(name, out var json)) return known;
        return materials[name] = Material.Read(Encoding.UTF8.GetBytes(json.ToJsonString()), name, r => Find(r, typeof(Texture)) as Texture);
    }
}
