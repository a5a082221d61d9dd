/*
 * Tests the queue that loads bundles: sharing, reference counts, cancelling, missing files and
 * patched files. Most tests write a bundle, queue a load with Take as its callback, and step the
 * game until the result is in `arrived`. Later calls change the reference count or release
 * bundles. An unloaded asset stays in `arrived` but compares equal to null, so the tests use ==
 * and != instead of checking the reference itself.
 */
using Engine;

public sealed class BundleManagerTests : IDisposable
{
    readonly GameFixture game = new(content: PackedContent.Folder);
    readonly List<EngineObject?> arrived = [];

    public void Dispose() => game.Dispose();

    /// <summary>
    /// A bundle name may contain a folder, as in Beasts/Wolf, so the template gets the asset name
    /// derived from it.
    /// </summary>
    static void Pack(string folder, string name) => InstalledBundle.Write(folder, name, InstalledBundle.Template(BundleManager.GetAssetName(name)));

    /// <summary>
    /// Records null as well, so a failed load still counts as an answer.
    /// </summary>
    void Take(string name, EngineObject? asset, object? a, object? b, object? c) => arrived.Add(asset);

    [Fact]
    public void Two_requests_share_one_bundle_until_both_release_it()
    {
        Pack(BundleManager.PathModelPrefab, "Beasts/Wolf");
        BundleManager.LoadModelInQueue("Beasts/Wolf", true, Take);
        BundleManager.LoadModelInQueue("Beasts/Wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 2));
        Assert.True(arrived[0] != null && arrived[0] == arrived[1]);

        // Counts one reference for each request. The first decrease must leave the asset alive for
        // the other user, and the second unloads it.
        BundleManager.IncreaseBundleAssetsRef("Beasts/Wolf");
        BundleManager.IncreaseBundleAssetsRef("Beasts/Wolf");
        BundleManager.DecreaseBundleAssetsRef("Beasts/Wolf");
        Assert.True(arrived[0] != null);
        BundleManager.DecreaseBundleAssetsRef("Beasts/Wolf");
        Assert.True(arrived[0] == null);
    }

    [Fact]
    public void A_scene_change_cancels_requests_and_unloads_unused_bundles()
    {
        Pack(BundleManager.PathEffectPrefab, "spark");
        Pack(BundleManager.PathEffectPrefab, "glow");
        BundleManager.LoadEffectInQueue("spark", true, Take);
        BundleManager.LoadEffectInQueue("glow", false, Take);
        BundleManager.CleanBundleLoadQueue();
        Assert.True(game.StepUntil(() => arrived.Count > 0));
        // These frames give the cancelled request time to turn up by mistake. The test does not
        // check which of the two was answered. No reference was counted, so the release below
        // unloads the asset.
        game.Step(20);
        Assert.Single(arrived);
        BundleManager.ReleaseSingleBundle();
        Assert.True(arrived[0] == null);
    }

    [Fact]
    public void The_first_load_includes_the_shaders_and_textures_for_character_effects()
    {
        // Nothing has been queued, so running the loader alone has to fill these static fields.
        GameManager.gameManager.StartTask(BundleManager.LoadOneBundleFromQueue(null));
        game.Step(10);
        EngineObject?[] needed =
        [
            MaterialEffectController.ShaderTransparent_2, MaterialEffectController.ShaderTransparent_s, MaterialEffectController.ShaderGoldSculpture,
            MaterialEffectController.dissolveMap, MaterialEffectController.iceMap, MaterialEffectController.ClothMaskDefaultMap,
            MaterialEffectController.CubeGoldReflection,
        ];
        Assert.All(needed, static asset => Assert.True(asset != null));
    }

    [Fact]
    public void A_destroyed_template_is_loaded_again()
    {
        Pack(BundleManager.PathModelPrefab, "wolf");
        BundleManager.LoadModelInQueue("wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 1));
        // If the destroyed template were handed out again, the second caller would get an object
        // that equals null.
        EngineObject.DestroyNow(arrived[0]!);
        BundleManager.LoadModelInQueue("wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 2));
        Assert.True(arrived[1] != null);
    }

    [Fact]
    public void A_low_detail_model_is_used_if_there_is_one()
    {
        InstalledBundle.Write(BundleManager.PathModelPrefab, "wolf",
            InstalledBundle.Template("wolf"), InstalledBundle.Template("wolf_Lod1", """{ "name": "small" }"""));
        // The request names wolf, but the bundle also holds wolf_Lod1. The object name "small"
        // shows which of them was delivered.
        BundleManager.LoadModelInQueue("wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 1));
        Assert.Equal("small", arrived[0]!.Name);
    }

    [Fact]
    public void A_cutscene_stays_loaded_until_it_is_released_by_name()
    {
        Pack(BundleManager.PathCutscenePrefab, "told");
        BundleManager.LoadCutsceneInQueue("told", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 1));
        // Neither a lower count nor the general release may unload a cutscene. ReleaseCachedBundle
        // does so by name.
        BundleManager.DecreaseBundleAssetsRef("told");
        BundleManager.ReleaseSingleBundle();
        Assert.True(arrived[0] != null);
        BundleManager.ReleaseCachedBundle("told");
        Assert.True(arrived[0] == null);
    }

    [Fact]
    public void Scripts_can_load_and_keep_textures()
    {
        InstalledBundle.Write(BundleManager.PathTextureData, "Card/Fox", PackedAsset.Pack("Fox", "picture", new Picture(4, 2).Pack()));
        var scripts = LuaManager.GetInstance();
        // The callback counts a reference, which keeps the picture through the release below. The
        // extra argument "rare" comes back as `card`. The script returns 0 because DoString has to
        // give a number here.
        scripts.DoString<double>("""
            TextureManager.LoadTexture("Card/Fox", true, function(path, picture, card) TextureManager.IncreaseBundleRef(path) fox = picture kind = card end, "rare")
            return 0
            """);
        game.Step(20);
        BundleManager.ReleaseSingleBundle();
        Assert.Equal("4 rare", scripts.DoString<string>("return fox.Width .. ' ' .. kind"));
    }

    [Fact]
    public void A_missing_bundle_returns_null()
    {
        BundleManager.LoadSoundInQueue("Sounds/None", true, Take);
        // The callback must run even without a file, or a caller that waits for it would never
        // continue.
        Assert.True(game.StepUntil(() => arrived.Count == 1));
        Assert.True(arrived[0] == null);
        Assert.Contains("load single assetbundle none :Sounds/None", game.TakeErrors());
    }

    [Fact]
    public void Patched_files_take_precedence_over_packaged_ones()
    {
        // The same call is made before and after the bundle is written, so only the presence of
        // the file can change the result.
        var packaged = BundleManager.GetLoadFromFileUrl(BundleManager.PathEffectPrefab, "spark", BundleManager.m_bundleExt);
        Pack(BundleManager.PathEffectPrefab, "spark");
        var patched = BundleManager.GetLoadFromFileUrl(BundleManager.PathEffectPrefab, "spark", BundleManager.m_bundleExt);
        Assert.StartsWith(Folders.StreamingAssets, packaged);
        Assert.StartsWith(BundleManager.LocalPathRoot, patched);
        // Blank lines, surrounding spaces and both kinds of line ending are removed.
        Assert.Equal(["a.bundle", "b.bundle"], BundleManager.SplitBundleList("a.bundle\n\r\n  b.bundle \r\n"));
    }
}
