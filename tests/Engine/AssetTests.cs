/*
 * Follows content from source files to loaded assets. Tests write files below content, have the
 * Packer turn them into bundles in packed, and read these through Bundle, BuiltIn or Scenes in a
 * headless run whose content folder is packed. The cache folder holds intermediate results for the
 * next Pack. All of it lies in a temporary folder that is made for each test and deleted
 * afterwards.
 */
using System.Text;
using ContentBuilder;
using Engine;

namespace EngineTests;

public sealed class AssetTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("assets-").FullName;
    readonly Headless run;

    public AssetTests()
    {
        // Offered before any template is read, so that the name Reader in the JSON finds the
        // component below.
        ComponentTypes.Offer(typeof(AssetTests).Assembly);
        run = Headless.Create(new HeadlessOptions { Content = root + "/packed" });
    }

    public void Dispose()
    {
        run.Dispose();
        Directory.Delete(root, recursive: true);
    }

    public sealed class Reader : Component
    {
        public TextAsset? text;
        public EngineObject? row;
    }

    void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName($"{root}/content/{path}")!);
        File.WriteAllText($"{root}/content/{path}", text);
    }

    (int Changed, int All) Pack() => new Packer(root + "/content", root + "/packed", root + "/cache") { Producers = [new Counter()] }.Pack();

    /// <summary>Produces a file that contains the number of files in its folder.</summary>
    sealed class Counter : IContentProducer
    {
        public IReadOnlyList<string> Folders => ["counted"];
        public IEnumerable<(string Path, byte[] Bytes)> Produce(string content) =>
            [("builtin/count.txt", Encoding.UTF8.GetBytes($"{(Directory.Exists(content + "/counted") ? Directory.GetFiles(content + "/counted").Length : 0)}"))];
    }
    Bundle? Open(string path) => Bundle.Open($"{root}/packed/{path}.assetbundle");

    void WriteSample()
    {
        // A file becomes a bundle of its own, whereas a folder ending in .bundle becomes a single
        // bundle with the files below it, subfolders included.
        Write("Texture/Sub/Words.txt", "hello");
        Write("ui/commondata/font.bundle/Big.txt", "big letters");
        // References are written bundle:asset. The bundle can be a full path or just its last
        // name, and an empty one means the bundle that the file itself is in.
        Write("ui/prefab/group.bundle/RowA.json", """{ "name": "RowA", "components": [ { "type": "Reader", "text": "ui/commondata/font:Big" } ] }""");
        Write("ui/prefab/group.bundle/deep/ListB.json", """{ "name": "ListB", "components": [ { "type": "Reader", "text": "font:Big", "row": ":RowA" } ] }""");
        Write("ui/prefab/Other.json", """{ "name": "Other", "components": [ { "type": "Reader", "row": "group:RowA" } ] }""");
        Write("builtin/Prefab/A thing.json", """{ "name": "thing" }""");
        Write("builtin/Scenes/Hall.json", """{ "settings": { "fog": true }, "objects": [ { "name": "one" }, { "name": "two" } ] }""");
        // A script's folders go into the name of its bundle: System/Inner gives lua_system_inner.
        Write("scripts/System/Inner/c.lua", "return 1");
        Write("plain/VersionData/ResVersion.txt", "1.0.0\n1.1\n");
        Write("ui/notes.md", "left out");
        Write("counted/a.txt", "");
        Write("counted/b.txt", "");
        Write("_work/x.txt", "left out");
    }

    [Fact]
    public void The_packer_writes_every_asset_to_the_expected_place()
    {
        WriteSample();
        var first = Pack();
        Assert.Equal(first.All, first.Changed);
        Assert.Equal((0, first.All), Pack());

        // Below the first folder, bundle paths become lower case, while asset names keep their
        // case.
        Assert.Equal("hello", Open("Texture/sub/words")!.Read<TextAsset>("Words")!.Text);
        Assert.Equal("return 1", Open("LuaBundle/lua_system_inner")!.Read<TextAsset>("c.lua")!.Text);
        Assert.Equal("lua_system_inner.assetbundle\n", File.ReadAllText(root + "/packed/LuaBundle/LuaAssetBundleList.txt"));
        Assert.Equal("1.0.0\n1.1\n", File.ReadAllText(root + "/packed/VersionData/ResVersion.txt"));
        Assert.Contains("\"path\":\"Texture/sub/words.assetbundle\"", File.ReadAllText(root + "/packed/VersionData/update.info"));
        Assert.Equal("thing", BuiltIn.Load<Template>("Prefab/A thing")!.Name);
        // The folder counted holds two files, and the producer's result is packed as if it lay in
        // builtin.
        Assert.Equal("2", BuiltIn.Load<TextAsset>("count")!.Text);

        var manifest = Assert.Single(Bundle.Open(root + "/packed/ui/ui")!.ReadAll<BundleManifest>());
        // Other refers only to group, but RowA in there refers to font, so both are listed, with
        // font before the group that needs it.
        Assert.Equal(["commondata/font.assetbundle", "prefab/group.assetbundle"], manifest.AllDependencies("prefab/other.assetbundle"));

        Write("Texture/Sub/Words.txt", "changed");
        File.Delete(root + "/content/ui/prefab/Other.json");
        Assert.Equal(3, Pack().Changed); // the text, the manifest, the list of files
        Assert.Equal("changed", Open("Texture/sub/words")!.Read<TextAsset>("Words")!.Text);
        Assert.Null(Open("ui/prefab/other"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.5)]
    [InlineData(0.99)]
    public void Truncated_cache_files_are_built_again(double share)
    {
        WriteSample();
        var first = Pack();
        // The shares leave empty, half and nearly whole files. Pack must notice this and make the
        // same results again, so that no packed file counts as changed.
        foreach (var kept in new DirectoryInfo(root + "/cache/import").GetFiles())
            using (var file = kept.OpenWrite()) file.SetLength((long)(file.Length * share));
        Assert.Equal((0, first.All), Pack());
        Assert.Equal("hello", Open("Texture/sub/words")!.Read<TextAsset>("Words")!.Text);
    }

    [Fact]
    public void Assets_are_shared_and_can_refer_to_other_bundles()
    {
        WriteSample();
        Pack();
        Bundle font = Open("ui/commondata/font")!, group = Open("ui/prefab/group")!;
        // Names are matched by case, and an asset of another type counts as missing.
        Assert.False(group.Contains("rowa"));
        Assert.True(group.Read<TextAsset>("RowA") == null);
        Assert.Equal(["RowA", "ListB"], group.ReadAll<Template>().Select(static t => t.Name));

        var list = SceneObject.Copy(group.Read<Template>("ListB"))!.Get<Reader>()!;
        Assert.Same(font.Read<TextAsset>("Big"), list.text);
        Assert.Same(group.Read<Template>("RowA"), list.row);

        // With false the assets that were read stay usable; with true, as for the font below, they
        // are destroyed.
        group.Close(false);
        Assert.Equal("RowA(Clone)", SceneObject.Copy(list.row)!.Name);
        font.Close(true);
        // The comparison reports a destroyed asset as null although the C# object still exists,
        // which is why its text can be read. Assert.Null would fail here.
        Assert.True(list.text == null);
        Assert.Equal("big letters", list.text!.Text);
    }

    [Fact]
    public void Bundles_that_an_asset_refers_to_are_opened_automatically()
    {
        WriteSample();
        Pack();
        var list = SceneObject.Copy(Open("ui/prefab/group")!.Read<Template>("ListB"))!.Get<Reader>()!;
        Assert.Equal("big letters", list.text!.Text);
        // The first call to Open returns the bundle that was opened automatically.
        var font = Open("ui/commondata/font")!;
        Assert.Same(list.text, font.Read<TextAsset>("Big"));
        // The automatic bundle is handed over only once: a later Open doesn't return the same
        // object again.
        Assert.NotSame(font, Open("ui/commondata/font"));
    }

    [Fact]
    public void Asynchronous_reads_never_complete_in_the_same_frame()
    {
        WriteSample();
        Pack();
        var opening = Bundle.OpenAsync(root + "/packed/ui/commondata/font.assetbundle");
        var missing = Bundle.OpenAsync(root + "/packed/nothing.assetbundle");
        Assert.False(opening.Done);
        run.Step(2);
        Assert.True(opening.Done && missing.Done && missing.Bundle == null);

        var order = new List<int>();
        // Finished is attached after ReadAsync has returned, so a read that completed at once
        // would be over before its handler was there.
        foreach (var priority in new[] { 1, 20, 5 })
            opening.Bundle!.ReadAsync("Big", typeof(TextAsset), priority).Finished += _ => order.Add(priority);
        Assert.Empty(order);
        run.Step(2);
        Assert.Equal(3, order.Count);
    }

    [Fact]
    public void Scenes_are_loaded_from_the_built_in_and_other_open_bundles()
    {
        WriteSample();
        Write("Scene/Yard.json", """{ "objects": [ { "name": "yard" } ] }""");
        Pack();
        Scenes.Load("Hall");
        run.Step(2);
        Assert.Equal(("Hall", 2, true), (Scenes.Active.Name, Scenes.Active.Roots.Count, RenderSettings.Fog));

        // Yard isn't in builtin, so its bundle has to be open before the scene can be loaded by
        // name.
        var bundle = Open("Scene/yard");
        var load = Scenes.LoadAsync("Yard");
        // Loading waits at 0.9 with Hall still active until activation is allowed. Then Yard
        // replaces Hall together with its objects.
        load.AllowActivation = false;
        run.Step(5);
        Assert.Equal((0.9f, "Hall"), (load.Progress, Scenes.Active.Name));
        load.AllowActivation = true;
        run.Step(2);
        Assert.True(load.Done && SceneObject.Find("yard") != null && SceneObject.Find("one") == null);
    }

    [Fact]
    public void Releasing_unused_assets_keeps_those_in_use()
    {
        WriteSample();
        Pack();
        var font = Open("ui/commondata/font")!;
        var held = font.Read<TextAsset>("Big");
        // Loaded in a method that isn't inlined, so that no reference stays behind in this one and
        // the asset counts as unused. The font's text survives because held is used again below.
        Touch("Prefab/A thing");
        var release = AssetStore.ReleaseUnused();
        run.Step(2);
        Assert.True(release.Done);
        Assert.Same(held, font.Read<TextAsset>("Big"));
        Assert.Equal([held!], AssetStore.All(typeof(EngineObject)).Select(static a => a.Asset));

        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static void Touch(string path) => Assert.True(BuiltIn.Load(path) != null);
    }

    [Fact]
    public void Damaged_bundles_are_logged_and_never_throw()
    {
        WriteSample();
        Pack();
        var path = root + "/packed/Texture/sub/words.assetbundle";
        var sound = File.ReadAllBytes(path);
        Assert.Null(Open("nowhere/at_all"));
        // An absent file is no error, unlike the three damaged ones below, which log one each.
        Assert.Empty(run.TakeErrors());

        Assert.Null(Bundle.Open("not a bundle at all"u8.ToArray()));
        Assert.Null(Bundle.Open(sound[..40]));
        Assert.Null(Bundle.Open(sound[..^4]));
        Assert.Equal(3, run.TakeErrors().Length);

        // This byte belongs to the data of the text, so the bundle still opens and only reading
        // fails. The same XOR a second time restores the byte.
        sound[^3] ^= 0x55;
        var damaged = Bundle.Open(sound)!;
        Assert.True(damaged.Read<TextAsset>("Words") == null);
        Assert.Contains("Cannot read the text Words", Assert.Single(run.TakeErrors()));

        // Whichever byte is damaged, opening returns null or a bundle, but never throws.
        sound[^3] ^= 0x55;
        for (var i = 0; i < sound.Length; i++)
        {
            sound[i] ^= 0xFF;
            if (Bundle.Open(sound) is var b && b != null)
            {
                Assert.True(b.Contains("Words"));
                b.ReadAll<TextAsset>();
            }
            sound[i] ^= 0xFF;
        }
        run.TakeErrors();
    }

    /// <param name="size">The uncompressed directory size given in the file.</param>
    [Theory]
    [InlineData(20, "FFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFFF")]
    [InlineData(1 << 30, "00")]
    [InlineData(-1, "00")]
    public void A_damaged_directory_logs_a_single_error(int size, string directory)
    {
        var packed = PackedAsset.Pack("", "", Convert.FromHexString(directory)).Packed;
        // Builds a bundle by hand with the packed directory's length, its claimed unpacked size
        // and the directory. The first case is wrong in its bytes, the others in the size: a
        // gigabyte or -1 for a single byte.
        Assert.Null(Bundle.Open([.. "BNDL"u8, 1, 0, 0, 0, .. BitConverter.GetBytes(packed.Length), .. BitConverter.GetBytes(size), .. packed]));
        Assert.Contains("Cannot open", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Faulty_files_are_reported_and_the_others_are_packed()
    {
        Write("Model/Bad.json", "{ \"name\":\n \"x\" \"y\" }");
        Write("Model/Good.json", """{ "name": "Good" }""");
        Write("Model/two.bundle/a/Same.txt", "1");
        Write("Model/two.bundle/b/Same.txt", "2");
        // One exception lists both faults, and it comes only after the other files are packed, as
        // Good shows. The two Same files clash because subfolders don't count in asset names
        // within a bundle.
        var fault = Assert.Throws<ContentException>(() => Pack());
        Assert.Contains("Model/Bad.json: line 2: ", fault.Message);
        Assert.Contains("Model/two.bundle/b/Same.txt: Model/two.bundle/a/Same.txt makes a text Same too", fault.Message);
        Assert.Equal("Good", Open("Model/good")!.Read<Template>("Good")!.Name);
    }
}
