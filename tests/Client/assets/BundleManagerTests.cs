/*
 * Runs the bundle loader and the preloader against small bundles that Pack writes to disk, while
 * the tests step the game by hand. Take adds each delivered asset to a list, so the length of the
 * list tells how many requests were answered. Comparing an entry with null tells whether its asset
 * is missing or was destroyed since. The preload tests pass the Id of a group of rows in
 * ClientPreLoadBundleConfig, and these rows lead to an effect, to cutscenes or to a body.
 */
using Engine;

/// <summary>Bundles are opened once, counted, and closed when nobody holds them.</summary>
public sealed class BundleManagerTests : IDisposable
{
    /// <summary>
    /// BundleConfigID is a key into another table, which BundleType selects: in these rows 1 leads
    /// to Effects, 4 to CutScenePath and 6 to RoleModel. So 101 preloads the effect spark, 102 both
    /// cutscenes and 103 the body nobody.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["Effects"] = """[{ "EffectID": 5, "EffectPathLow": "spark" }]""",
        ["ClientPreLoadBundleConfig"] = """
            [{ "Id": 101, "BundleConfigID": 5, "BundleType": 1, "PreLoadType": 1, "LifeTime": 1 },
             { "Id": 102, "BundleConfigID": 1, "BundleType": 4 }, { "Id": 102, "BundleConfigID": 2, "BundleType": 4 },
             { "Id": 103, "BundleConfigID": 1, "BundleType": 6, "LifeTime": 2 }]
            """,
        ["CutScenePath"] = """[{ "Id": 1, "Path": "told" }, { "Id": 2, "Path": "lost" }]""",
        ["RoleModel"] = """[{ "Id": 1, "ResPath": "nobody" }]""",
    }, content: PackedContent.Folder);
    /// <summary>
    /// Entries may be null, because a bundle that doesn't exist is answered too.
    /// </summary>
    readonly List<EngineObject?> arrived = [];

    public void Dispose() => game.Dispose();

    /// <summary>
    /// GetAssetName derives the name inside the bundle from a path such as Beasts/Wolf. The object
    /// itself is called thing whatever the bundle's name, which is why a copy is found as
    /// thing(Clone).
    /// </summary>
    static void Pack(string folder, string name) =>
        InstalledBundle.Write(folder, name, InstalledBundle.Template(BundleManager.GetAssetName(name), """{ "name": "thing" }"""));

    void Take(string name, EngineObject? asset, object? a, object? b, object? c) => arrived.Add(asset);

    [Fact]
    public void Two_requests_share_one_bundle_until_its_last_holder_lets_go()
    {
        Pack(BundleManager.PathModelPrefab, "Beasts/Wolf");
        // Both requests are made before the game takes a step, so the second can't simply find the
        // finished result of the first.
        BundleManager.LoadModelInQueue("Beasts/Wolf", true, Take);
        BundleManager.LoadModelInQueue("Beasts/Wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 2));
        Assert.True(arrived[0] != null && arrived[0] == arrived[1]);

        // The count goes up to two, and the first decrease leaves one holder, so the asset must
        // live. The second brings it to zero and the asset must be gone at once, without a step.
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
        // The requests differ in their flag, and the queue is cleaned before a step is taken. Just
        // one of them may still be answered.
        BundleManager.LoadEffectInQueue("spark", true, Take);
        BundleManager.LoadEffectInQueue("glow", false, Take);
        BundleManager.CleanBundleLoadQueue();
        Assert.True(game.StepUntil(() => arrived.Count > 0));
        // A request that wasn't dropped would arrive during these steps; without them the count of
        // one would prove little.
        game.Step(20);
        Assert.Single(arrived);
        // Take never raises the count, so nobody holds the delivered asset and the release must
        // destroy it.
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
        // No step follows this request: the preloaded bundle has to be handed over within the call
        // itself.
        BundleManager.LoadEffectInQueue("spark", true, (name, asset, _, _, _) =>
        {
            // The preload lets go once its user was called. Raising the count here, inside the
            // callback, keeps the asset alive past that moment; otherwise the check below would
            // find it destroyed.
            BundleManager.IncreaseBundleAssetsRef(name);
            arrived.Add(asset);
        });
        Assert.True(arrived.Count == 1 && arrived[0] != null);
        game.TakeErrors();
    }

    [Fact]
    public void A_template_that_others_destroyed_is_read_again()
    {
        Pack(BundleManager.PathModelPrefab, "wolf");
        BundleManager.LoadModelInQueue("wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 1));
        // This destroys the asset behind the manager's back, so a remembered reference is now dead
        // and the second request has to load it again.
        EngineObject.DestroyNow(arrived[0]!);
        BundleManager.LoadModelInQueue("wolf", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 2));
        Assert.True(arrived[1] != null);
        game.TakeErrors();
    }

    [Fact]
    public void Cutscenes_made_ahead_go_when_nobody_wants_them_and_lost_ones_never_come()
    {
        // Only the first cutscene gets a bundle. The second has a row in the table but no file.
        Pack(BundleManager.PathCutscenePrefab, "told");
        BundlePreLoadManager.Instance.PreLoadBundle_ChangeSceneType(102);
        game.Step(20);
        // The name with (Clone) shows that the cutscene was already instantiated, not just loaded.
        Assert.True(SceneObject.Find("thing(Clone)") != null);
        Assert.Null(BundlePreLoadManager.Instance.GetCutSceneObj(2));
        BundlePreLoadManager.Instance.ReleaseBundle_ChangeSceneType();
        game.Step();
        Assert.True(SceneObject.Find("thing(Clone)") == null);
        game.TakeErrors();
    }

    [Fact]
    public void A_figure_without_a_body_holds_nobody_up()
    {
        Assert.True(BundlePreLoadManager.Instance.PreLoadBundle_ChangeSceneType(103));
        Assert.NotEmpty(BundlePreLoadManager.Instance.ActorObjDic[1]);
        // The entry for the actor exists at once, but the preload stays incomplete until the
        // attempt to build the body has ended.
        Assert.False(BundlePreLoadManager.Instance.HasLoadComplete());
        game.Step(20);
        // A failed body must count as finished, or whoever waits for the preload would wait
        // forever.
        Assert.True(BundlePreLoadManager.Instance.HasLoadComplete());
        Assert.Contains("The body nobody can't be built.", game.TakeErrors());
    }

    /// <summary>
    /// The test registers a key for cipher 2 only. The 12 bytes with cipher 3 therefore try an
    /// unknown cipher, and the other cases try a known one with data that is empty, short or not
    /// validly encrypted.
    /// </summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(11, 2)]
    [InlineData(12, 3)]
    [InlineData(20, 2)]
    public void Damaged_or_unknown_ciphers_open_nothing(int length, byte cipher)
    {
        TrvnDecrypt.Keys[2] = (new byte[16], new byte[16]);
        var data = new byte[length];
        // An empty array has no first byte to set.
        if (length > 0) data[0] = cipher;
        Assert.Null(TrvnDecrypt.Decrypt(data));
        // The keys are static and would otherwise still be there for the tests that follow.
        TrvnDecrypt.Keys.Clear();
    }

    [Fact]
    public void A_missing_bundle_answers_with_none()
    {
        // The callback must come even for a missing bundle, with null as the asset, so that its
        // caller doesn't wait in vain.
        BundleManager.LoadSoundInQueue("Sounds/None", true, Take);
        Assert.True(game.StepUntil(() => arrived.Count == 1));
        Assert.True(arrived[0] == null);
        Assert.Contains("load single assetbundle none :Sounds/None", game.TakeErrors());
    }

    [Fact]
    public void Patched_files_win_over_packaged_ones()
    {
        // The same question is asked before and after the file is written, so only the file's
        // presence can change the answer.
        var packaged = BundleManager.GetLoadFromFileUrl(BundleManager.PathEffectPrefab, "spark", BundleManager.m_bundleExt);
        Pack(BundleManager.PathEffectPrefab, "spark");
        var patched = BundleManager.GetLoadFromFileUrl(BundleManager.PathEffectPrefab, "spark", BundleManager.m_bundleExt);
        Assert.StartsWith(Folders.StreamingAssets, packaged);
        Assert.StartsWith(BundleManager.LocalPathRoot, patched);
        // Both kinds of line ends separate names; the blank line and the spaces around b.bundle
        // must disappear.
        Assert.Equal(["a.bundle", "b.bundle"], BundleManager.SplitBundleList("a.bundle\n\r\n  b.bundle \r\n"));
    }
}
