/*
 * Ties names to functions that build models and places, and turns what they build into files held
 * in memory. Works wraps each table entry, together with the work lists of other classes, as an
 * ArtWork whose Make function builds on demand. MakeAll runs these works in parallel and gathers
 * their files, and the two FilesOf overloads decide which files one model or place yields. Static
 * initialisers run in the order they are written, so Works has to stay below Models and Places,
 * which it reads.
 */
namespace ModelMaker;

/// <summary>A generated file, which is packed like a file in the content folder.</summary>
public sealed record ArtFile(string Path, byte[] Bytes);

/// <summary>A group of files that are generated together.</summary>
/// <param name="IsLarge">Whether generating the files takes several hundred megabytes of memory.</param>
public sealed record ArtWork(string Name, Func<IEnumerable<ArtFile>> Make, bool IsLarge = false);

/// <summary>All generated art of the demo world.</summary>
public static class Studio
{
    /// <summary>The player characters are also used in the character creation scenes, so they are only generated once.</summary>
    public static readonly Lazy<Model> Female = new(Heroine.Make), Male = new(Hero.Make),
        RangerFemale = new(() => Ranger.Make(female: true)), RangerMale = new(() => Ranger.Make(female: false));

    /// <summary>
    /// The entries of Clothes.All and Finds.All are copied first, and a duplicate key among them
    /// throws. The entries listed here are then set through the indexer, so they silently replace a
    /// copied one with the same key. A key only names the ArtWork, while file names come from the
    /// Name of the model.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<Model>> Models = new Dictionary<string, Func<Model>>(Clothes.All.Concat(Finds.All))
    {
        ["player_female"] = () => Female.Value,
        ["player_male"] = () => Male.Value,
        ["ranger_female"] = () => RangerFemale.Value,
        ["ranger_male"] = () => RangerMale.Value,
        ["lantern_keeper"] = Keeper.Make,
        ["ferryman"] = Clothes.Ferryman,
        ["herbalist"] = Clothes.Herbalist,
        ["watcher"] = Clothes.Watcher,
        ["apprentice"] = Clothes.Apprentice,
        ["mossback"] = Mossback.Make,
        ["mossback_spitter"] = Mossback.MakeSpitter,
        ["mossback_elder"] = Mossback.MakeElder,
        ["mount_mist"] = Steed.MakeHorse,
        ["mount_stag"] = Steed.MakeStag,
        ["mount_ember"] = Steed.MakeEmber,
        ["mossback_warden"] = Mossback.MakeWarden,
        ["sword"] = Weapons.Sword,
        ["sword_ferry"] = Weapons.FerryBlade,
        ["sword_lamp"] = Weapons.LampBlade,
        ["sword_moon"] = Weapons.MoonBlade,
        ["staff"] = Weapons.Staff,
        ["bow"] = Weapons.Bow,
        ["bow_ash"] = Weapons.AshBow,
        ["bow_maple"] = Weapons.MapleBow,
        ["bow_heron"] = Weapons.HeronBow,
    };

    /// <summary>
    /// Keys become ArtWork names, while output paths use the Name of the place.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<Place>> Places = new Dictionary<string, Func<Place>>
    {
        ["lantern_lake"] = Village.Make,
        ["maple_pass"] = Pass.Make,
        ["moonlit_hollow"] = Hollow.Make,
        ["first_night"] = FirstNight.Make,
    };

    /// <summary>All groups of files, slowest first to keep the total time short.</summary>
    public static IReadOnlyList<ArtWork> Works { get; } =
    [
        .. Places.Select(static place => new ArtWork(place.Key, () => FilesOf(place.Value()), IsLarge: true)), .. RoleStage.Works,
        new("backdrop", Backdrop.Make, IsLarge: true), new("skill stage", SkillStage.Make, IsLarge: true),
        .. Portraits.Works, .. Models.Select(static model => new ArtWork(model.Key, () => FilesOf(model.Value()))),
        new("effects", Effects.Make), new("coatings", Coatings.Make), new("yard", Yard.Make), .. SoundStudio.Works,
    ];

    /// <summary>
    /// SelectMany also enumerates the files on the worker threads, so the lazy FilesOf iterators do
    /// their encoding in parallel too. AsOrdered returns the files in the order of Works, whichever
    /// work finishes first. Builders can run at the same time, so they must not change shared state
    /// without locking.
    /// </summary>
    public static IReadOnlyList<ArtFile> MakeAll() => [.. Works.AsParallel().AsOrdered().SelectMany(static work => work.Make())];

    static IEnumerable<ArtFile> FilesOf(Model model)
    {
        yield return new ArtFile($"Model/{model.Name}.glb", GlbFile.Write(model));
        // A model without clips yields just its model file.
        if (model.Clips.Count == 0) yield break;
        yield return new ArtFile($"Animation/{model.Name}_clips.glb", GlbFile.WriteClips(model));
    }

    static IEnumerable<ArtFile> FilesOf(Place place)
    {
        // For a place named "x" the scene goes to Scene/x.bundle/x.json, while the walk grid and
        // the minimap go outside the bundle, to Map/x.scn.txt.bytes and Texture/minimap_x.png.
        var folder = $"Scene/{place.Name}.bundle";
        foreach (var file in place.Files(folder)) yield return file;
        yield return new ArtFile($"{folder}/{place.Name}.json", SceneFile.Write(place, SceneFile.Logic("SceneLogic", "Games.Scene.SceneLogic"), SceneFile.Logic("MainUI", "MainUILogic")));
        yield return new ArtFile($"Map/{place.Name}.scn.txt.bytes", new WalkGrid(place).Write());
        yield return new ArtFile($"Texture/minimap_{place.Name}.png", Sheets.FromAbove(place));
    }
}
