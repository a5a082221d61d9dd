using ModelMaker;

const string usage = """
    ModelMaker FOLDER                        makes all art of the demo, if the folder isn't up to date
    ModelMaker --preview NAME FILE.png [WHAT]
                                             draws a work: "turn" (all sides), "face", or the name of a clip
    """;

switch (args)
{
    case ["--preview", var name, var file, .. var what] when Studio.Models.TryGetValue(name, out Func<Model>? make):
        Model model = make();
        Console.WriteLine($"{name}: {model.TriangleCount} triangles, {model.Skeleton?.Bones.Count ?? 0} joints, {model.Clips.Count} clips");
        File.WriteAllBytes(file, Sheets.Draw(model, what is [var first, ..] ? first : "turn"));
        return 0;
    case [var folder] when !folder.StartsWith('-'):
        Console.WriteLine(Studio.Fill(folder) ? $"The art was made anew in {folder}." : $"The art in {folder} is up to date.");
        return 0;
    default:
        Console.Error.WriteLine(usage);
        Console.Error.WriteLine("Works: " + string.Join(", ", Studio.Models.Keys));
        return 2;
}
