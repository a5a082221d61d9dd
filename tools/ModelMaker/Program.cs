/*
 * Runs one job of the model maker, picked by the shape of the command line, and writes the
 * resulting bytes to disk or lists clips on the console. The cases are tried from top to bottom,
 * so a --preview name is looked up among the models before the places, and a name found in neither
 * ends at the usage text. A finished job returns 0, and arguments that match no case return 2.
 */
using System.Globalization;
using ModelMaker;

const string usage = """
    ModelMaker FOLDER                          writes all generated files. The content builder does not need them
    ModelMaker --clips                         lists all animation clips with their lengths and speeds
    ModelMaker --goods FOLDER                  draws the icons of all items
    ModelMaker --cards FOLDER HEADS [NAME,…]   draws the card images and their small versions
    ModelMaker --people FOLDER                 draws the portraits shown in dialogues
    ModelMaker --sounds FOLDER                 writes all music and sounds
    ModelMaker --preview NAME FILE.png [WHAT]  draws a model: "turn" (all sides), "face", or the name of a clip
    ModelMaker --ride RIDER MOUNT FILE.png     draws a rider in the saddle
    ModelMaker --preview PLACE FILE.png [x y z  x y z [DEGREES]]
                                               draws a scene, with the positions of the camera and its target
    """;

switch (args)
{
    case ["--preview", var name, var file, .. var what] when Studio.Models.TryGetValue(name, out var make):
        var model = make();
        Console.WriteLine($"{name}: {model.TriangleCount} triangles, {model.Skeleton?.Bones.Count ?? 0} bones, {model.Clips.Count} clips");
        File.WriteAllBytes(file, Sheets.Draw(model, what is [var first, ..] ? first : "turn"));
        return 0;
    case ["--preview", var name, var file, .. var points] when Studio.Places.TryGetValue(name, out var make):
        var place = make();
        // A Thing that is placed several times counts as one kind, but its triangles are summed
        // for each placement: ten copies of a tree with 200 triangles give 10 objects, 1 kind and
        // 2000 triangles.
        Console.WriteLine($"{name}: {place.All.Count} objects of {place.All.Select(a => a.Thing).Distinct().Count()} kinds, {place.All.Sum(a => a.Thing.Surfaces.Sum(s => s.Triangles.Count / 3))} triangles");
        // The invariant culture makes "1.5" parse alike under any system language. With fewer than
        // six numbers, Sheets.Draw replaces them with its own camera.
        File.WriteAllBytes(file, Sheets.Draw(place, [.. points.Select(p => float.Parse(p, CultureInfo.InvariantCulture))]));
        return 0;
    case ["--ride", var who, var what, var file]:
        File.WriteAllBytes(file, Sheets.Ride(Studio.Models[who](), Studio.Models[what](), Steed.MakeHorse().Clips));
        return 0;
    case ["--goods", var folder]:
        Directory.CreateDirectory(folder);
        ItemIcons.All.AsParallel().ForAll(picture => File.WriteAllBytes(Path.Combine(folder, picture.Key + ".png"), picture.Value()));
        return 0;
    case ["--cards", var faces, var heads, .. var names]:
        CardPictures.Write(faces, heads, names is [var some, ..] ? some : null);
        return 0;
    case ["--people", var folder]:
        Directory.CreateDirectory(folder);
        // The portraits are made in parallel but saved one by one. Folders inside the paths are
        // dropped, so the bare file name decides what counts as a duplicate.
        foreach (var file in Portraits.Works.AsParallel().SelectMany(static work => work.Make()).DistinctBy(static file => Path.GetFileName(file.Path)))
            File.WriteAllBytes(Path.Combine(folder, Path.GetFileName(file.Path)), file.Bytes);
        return 0;
    case ["--sounds", var folder]:
        Write(folder, SoundStudio.Make());
        return 0;
    case ["--clips"]:
        foreach ((var name, var make) in Studio.Models)
            foreach (var clip in make().Clips)
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name,-16} {clip.Name,-16} {clip.Length,5:0.00} s {(clip.Loops ? "loops" : "once "),-6}{(clip.GroundSpeed > 0 ? $"{clip.GroundSpeed:0.0} m/s" : "")}"));
        return 0;
    // The dash test sends an incomplete option, such as --goods without a folder, to the usage
    // text instead of creating a folder with that name.
    case [var folder] when !folder.StartsWith('-'):
        Write(folder, Studio.MakeAll());
        return 0;
    default:
        Console.Error.WriteLine(usage);
        Console.Error.WriteLine("Models and scenes: " + string.Join(", ", Studio.Models.Keys.Concat(Studio.Places.Keys)));
        return 2;
}

static void Write(string folder, IEnumerable<ArtFile> files)
{
    foreach (var file in files)
    {
        // The paths may contain subfolders, so the folder is created for each file before writing.
        var path = Path.Combine(folder, file.Path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, file.Bytes);
    }
}
