using System.Text.Json;
using System.Text.Json.Nodes;

namespace ModelMaker;

/// <summary>A file that the game's content is packed from; the path is relative to the art folder.</summary>
public sealed record ArtFile(string Path, byte[] Bytes);

/// <summary>All art of the demo, each work with the recipe that makes it.</summary>
public static class Studio
{
    public static readonly IReadOnlyDictionary<string, Func<Model>> Models = new Dictionary<string, Func<Model>>
    {
        ["player_female"] = Heroine.Make,
        ["player_male"] = Hero.Make,
        ["lantern_keeper"] = Keeper.Make,
        ["mossback"] = Mossback.Make,
        ["sword"] = Weapons.Sword,
        ["staff"] = Weapons.Staff,
    };

    public static readonly IReadOnlyDictionary<string, Func<Place>> Places = new Dictionary<string, Func<Place>>
    {
        ["lantern_lake"] = Village.Make,
    };

    /// <summary>
    /// Makes everything that the folder lacks. The art depends on this program alone, so the program's own stamp tells whether it is fresh.
    /// </summary>
    /// <returns>Whether anything was made.</returns>
    public static bool Fill(string folder)
    {
        string stampFile = Path.Combine(folder, "stamp"), stamp = typeof(Studio).Module.ModuleVersionId.ToString();
        if (File.Exists(stampFile) && File.ReadAllText(stampFile) == stamp) return false;
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        foreach (ArtFile file in MakeAll())
        {
            string path = Path.Combine(folder, file.Path);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, file.Bytes);
        }
        File.WriteAllText(stampFile, stamp);
        return true;
    }

    public static IReadOnlyList<ArtFile> MakeAll() => [.. Models.AsParallel().AsOrdered().SelectMany(work => FilesOf(work.Value()))];

    private static IEnumerable<ArtFile> FilesOf(Model model)
    {
        yield return new ArtFile($"models/{model.Name}.glb", GlbFile.Write(model));
        if (model.Clips.Count > 0) yield return new ArtFile($"models/{model.Name}.json", ClipList(model));
    }

    /// <summary>What the design tables need to know of the clips: how long they are, and how fast the ground passes below them.</summary>
    private static byte[] ClipList(Model model)
    {
        var clips = new JsonObject();
        foreach (Clip clip in model.Clips)
            clips[clip.Name] = new JsonObject { ["length"] = MathF.Round(clip.Length, 3), ["loops"] = clip.Loops, ["groundSpeed"] = clip.GroundSpeed };
        return JsonSerializer.SerializeToUtf8Bytes(new JsonObject { ["clips"] = clips }, new JsonSerializerOptions { WriteIndented = true });
    }
}
