using System.Text;
using Engine;

/// <summary>Bundles are opened once, counted, and closed when nobody holds them.</summary>
public sealed class BundleManagerTests : IDisposable
{
    readonly GameFixture game = new(new()
    {
        ["Effects"] = """[{ "EffectID": 5, "EffectPathLow": "spark" }]""",
        ["ClientPreLoadBundleConfig"] = """[{ "Id": 101, "BundleConfigID": 5, "BundleType": 1, "PreLoadType": 1, "LifeTime": 1 }]""",
    });
    readonly List<EngineObject?> arrived = [];

    public void Dispose() => game.Dispose();

    static void Pack(string folder, string name)
    {
        var file = $"{BundleManager.LocalPathRoot}{folder}/{name.ToLowerInvariant()}{BundleManager.m_bundleExt}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var to = File.Create(file);
        BundleFormat.Write(to, name, [], [PackedAsset.Pack(BundleManager.GetAssetName(name), "template", Encoding.UTF8.GetBytes("""{ "name": "thing" }"""))]);
    }

    void Take(string name, EngineObject? asset, object? a, object? b, object? c) => arrived.Add(asset);

    [Fact]
    public void Two_requests_share_one_bundle_until_its_last_holder_lets_go()
    {
        Pack(BundleManager.PathModelPrefab, "Beasts/Wolf");
        BundleManager.LoadModelInQueue("Beasts/Wolf", true, Take);
        BundleManager.LoadModelInQueue("Beasts/Wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 2));
        Assert.True(arrived[0] != null && arrived[0] == arrived[1]);

        BundleManager.IncreaseBundleAssetsRef("Beasts/Wolf");
        BundleManager.IncreaseBundleAssetsRef("Beasts/Wolf");
        BundleManager.DecreaseBundleAssetsRef("Beasts/Wolf");
        Assert.True(arrived[0] != null);
        BundleManager.DecreaseBundleAssetsRef("Beasts/Wolf");
        Assert.True(arrived[0] == null);
        game.TakeErrors();
    }

    [Fact]
    public void A_scene_change_drops_requests_and_closes_what_nobody_holds()
    {
        Pack(BundleManager.PathEffectPrefab, "spark");
        Pack(BundleManager.PathEffectPrefab, "glow");
        BundleManager.LoadEffectInQueue("spark", true, Take);
        BundleManager.LoadEffectInQueue("glow", false, Take);
        BundleManager.CleanBundleLoadQueue();
        Assert.True(game.StepUntil(() => arrived.Count > 0));
        game.Step(20);
        Assert.Single(arrived);
        BundleManager.ReleaseSingleBundle();
        Assert.True(arrived[0] == null);
        game.TakeErrors();
    }

    [Fact]
    public void A_preload_for_the_first_use_holds_until_its_user_was_called()
    {
        Pack(BundleManager.PathEffectPrefab, "spark");
        Assert.True(BundlePreLoadManager.Instance.PreLoadBundle_ChangeSceneType(101));
        game.Step(20);
        BundleManager.LoadEffectInQueue("spark", true, (name, asset, _, _, _) =>
        {
            BundleManager.IncreaseBundleAssetsRef(name);
            arrived.Add(asset);
        });
        Assert.True(arrived.Count == 1 && arrived[0] != null);
        game.TakeErrors();
    }

    [Fact]
    public void A_missing_bundle_answers_with_none()
    {
        BundleManager.LoadSoundInQueue("Sounds/None", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 1));
        Assert.True(arrived[0] == null);
        Assert.Contains("load single assetbundle none :Sounds/None", game.TakeErrors());
    }

    [Fact]
    public void Patched_files_win_over_packaged_ones()
    {
        var packaged = BundleManager.GetLoadFromFileUrl(BundleManager.PathEffectPrefab, "spark", BundleManager.m_bundleExt);
        Pack(BundleManager.PathEffectPrefab, "spark");
        var patched = BundleManager.GetLoadFromFileUrl(BundleManager.PathEffectPrefab, "spark", BundleManager.m_bundleExt);
        Assert.StartsWith(Folders.StreamingAssets, packaged);
        Assert.StartsWith(BundleManager.LocalPathRoot, patched);
        Assert.Equal(["a.bundle", "b.bundle"], BundleManager.SplitBundleList("a.bundle\n\r\n  b.bundle \r\n"));
    }
}
