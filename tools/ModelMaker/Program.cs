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
    case ["--preview", var name, var file, .. var points] when Studio.Places.TryGetValue(name, out Func<Place>? make):
        var clock = System.Diagnostics.Stopwatch.StartNew();
        Place place = make();
        Console.WriteLine(clock.Elapsed);
        place.Kit();
        Console.WriteLine(clock.Elapsed);
        Console.WriteLine($"{name}: {place.All.Count} things of {place.All.Select(a => a.Thing).Distinct().Count()} kinds, {place.All.Sum(a => a.Thing.Surfaces.Sum(s => s.Triangles.Count / 3))} triangles");
        File.WriteAllBytes(file, Sheets.Draw(place, [.. points.Select(p => float.Parse(p, System.Globalization.CultureInfo.InvariantCulture))]));
        return 0;
    case [var folder] when !folder.StartsWith('-'):
        Console.WriteLine(Studio.Fill(folder) ? $"The art was made anew in {folder}." : $"The art in {folder} is up to date.");
        return 0;
    default:
        Console.Error.WriteLine(usage);
        Console.Error.WriteLine("Works: " + string.Join(", ", Studio.Models.Keys));
        return 2;
}
