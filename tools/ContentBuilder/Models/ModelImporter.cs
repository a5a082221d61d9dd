using System.Text;
using Engine;

namespace ContentBuilder.Models;

/// <summary>
/// Imports glTF models. Files in "Animation" only provide clips. Models in "Model" are imported without clips, because the game loads those from
/// "Animation".
/// </summary>
public sealed class ModelImporter : IAssetImporter
{
    public IReadOnlyList<string> Extensions => [".glb"];

    public void Import(SourceAsset source)
    {
        var parts = source.Path.StartsWith("Animation/", StringComparison.Ordinal) ? ModelParts.Clips
            : source.Path.StartsWith("Model/", StringComparison.Ordinal) ? ModelParts.Body : ModelParts.All;
        ModelFile file;
        try
        {
            file = ModelFile.Read(source.Name, source.Bytes, parts, parts == ModelParts.All ? source.Name + "/" : "");
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            // The library throws many types of exceptions for damaged files.
            throw source.Fault(e.Message);
        }
        foreach (var (name, clip) in file.Clips) source.Add(Clip.Kind, clip.Pack(), file.ClipFolder + name);
        foreach (var (name, picture) in file.Pictures) source.Add(Picture.Kind, picture.Pack(), name);
        foreach (var (name, material) in file.Materials) source.Add(Material.Kind, Encoding.UTF8.GetBytes(material.ToJsonString()), name);
        foreach (var (name, mesh) in file.Meshes) source.Add(Mesh.Kind, mesh.Pack(), name);
        if (file.Template is { } template) source.Add("template", Encoding.UTF8.GetBytes(template.ToJsonString()));
    }
}

[Flags]
public enum ModelParts { Body = 1, Clips = 2, All = 3 }
