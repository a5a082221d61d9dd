/*
 * Tests the manager that loads effects, cutscenes and characters ahead of a scene, as listed in
 * ClientPreLoadBundleConfig. PreLoadBundle_ChangeSceneType starts the rows with the given scene ID
 * and returns whether there was anything to load. Game steps finish the loading, and
 * ReleaseBundle_ChangeSceneType later drops what belonged to the scene. Row 0 is global: it loads
 * once and lasts until the return to login. A static flag, set in the constructor, makes the other
 * tests skip it.
 */
using Engine;

/// <summary>Tests for assets that are preloaded before a scene opens.</summary>
public sealed class BundlePreLoadManagerTests : IDisposable
{
    /// <summary>
    /// These are row IDs in the ClientPreLoadBundleConfig table below and are passed as scene IDs.
    /// ID 102 has two rows, which are both loaded.
    /// </summary>
    const int Spark = 101, Cutscenes = 102, Bodiless = 103, Villager = 104, Seen = 105;

    readonly GameFixture game = new(new()
    {
        ["Effects"] = """[{ "EffectID": 5, "EffectPathLow": "spark" }, { "EffectID": 6, "EffectPathLow": "glow" }]""",
        ["ClientPreLoadBundleConfig"] = """
            [{ "Id": 0, "BundleConfigID": 6, "BundleType": 1, "PreLoadType": 2, "LifeTime": 3 }, { "Id": 17, "BundleConfigID": 2, "BundleType": 4 },
             { "Id": 101, "BundleConfigID": 5, "BundleType": 1, "PreLoadType": 1, "LifeTime": 1 },
             { "Id": 102, "BundleConfigID": 1, "BundleType": 4 }, { "Id": 102, "BundleConfigID": 2, "BundleType": 4 },
             { "Id": 103, "BundleConfigID": 1, "BundleType": 6, "LifeTime": 2 },
             { "Id": 104, "BundleConfigID": 1, "BundleType": 5, "PositionX": 7, "PositionY": 9, "Rotation": 90 }, { "Id": 105, "BundleConfigID": 2, "BundleType": 5 }]
            """,
        ["CutScenePath"] = """[{ "Id": 1, "Path": "told_", "CutSceneType": 1 }, { "Id": 2, "Path": "lost" }]""",
        ["RoleModel"] = """[{ "Id": 1, "ResPath": "nobody" }, { "Id": 2, "ResPath": "villager" }]""",
    }, content: PackedContent.Folder);

    static BundlePreLoadManager Preloads => BundlePreLoadManager.Instance;

    /// <summary>Skips the assets that are only preloaded when the game starts.</summary>
    public BundlePreLoadManagerTests() => BundlePreLoadManager.bHasCallPreLoadBundle_StartGameType = true;

    public void Dispose() => game.Dispose();

    static void Pack(string folder, string name) => InstalledBundle.Write(folder, name, InstalledBundle.Template(name));

    [Fact]
    public void A_preloaded_effect_stays_loaded_until_it_has_been_used()
    {
        Pack(BundleManager.PathEffectPrefab, "spark");
        EngineObject? effect = null;
        for (var visit = 0; visit < 2; visit++)
        {
            Assert.True(Preloads.PreLoadBundle_ChangeSceneType(Spark));
            game.Step(20);
            // On the second visit, release the effect that was loaded on the first.
            if (effect != null) BundleManager.DecreaseBundleAssetsRef("spark");
            // Clears the old result, so the check below proves that the callback ran during this
            // visit.
            effect = null;
            BundleManager.LoadEffectInQueue("spark", true, (name, asset, _, _, _) =>
            {
                BundleManager.IncreaseBundleAssetsRef(name);
                effect = asset;
            });
            // No frame has passed since the request, so a preloaded effect must be delivered at
            // once.
            Assert.True(effect != null);
            Preloads.ReleaseBundle_ChangeSceneType();
        }
        // Gives up the last reference. If a preload had left one behind, the effect would stay
        // loaded.
        BundleManager.DecreaseBundleAssetsRef("spark");
        Assert.True(effect == null);
    }

    [Fact]
    public void Preloaded_cutscenes_match_the_chosen_role_and_are_destroyed_if_unused()
    {
        // This has to be set before preloading, because the path told_ of cutscene 1 is completed
        // with a suffix for the role.
        GameManager.gameManager.PlayerDataPool.currentRoleData.ModelVisualID = 2;
        Pack(BundleManager.PathCutscenePrefab, "told_profession_jianke");
        Preloads.PreLoadBundle_ChangeSceneType(Cutscenes);
        game.Step(20);
        Assert.Contains("load single assetbundle none :lost", game.TakeErrors());
        Assert.Null(Preloads.GetCutSceneObj(2));
        // Cutscene 1 was created but never fetched, so the release must destroy it. One frame is
        // allowed for that.
        Assert.True(SceneObject.Find("thing(Clone)") != null);
        Preloads.ReleaseBundle_ChangeSceneType();
        game.Step();
        Assert.True(SceneObject.Find("thing(Clone)") == null);
    }

    [Fact]
    public void Global_rows_load_once_per_login_and_a_city_cutscene_only_on_the_first_visit()
    {
        const int firstCity = 17;
        BundlePreLoadManager.bHasCallPreLoadBundle_StartGameType = false;
        Pack(BundleManager.PathEffectPrefab, "glow");
        // The first call returns true and loads the global row. The second has nothing left to
        // load and returns false.
        Assert.True(Preloads.PreLoadBundle_ChangeSceneType(firstCity));
        game.Step(20);
        Assert.False(Preloads.PreLoadBundle_ChangeSceneType(firstCity));
        Preloads.ReleaseBundle_ChangeSceneType();
        BundleManager.ReleaseSingleBundle();
        // The global effect survives both releases. The return to login below unloads it.
        Assert.True(Bundle.Find("glow") != null);

        ClientNetMng.GetInstance().CreateMainClientCI();
        // With this flag set, the visit counts as the first one and the city cutscene is
        // requested. The request is then taken off the queue again.
        ClientCI.GetClientCI()!.SetFlag((int)GlobalDefine.WlpFlag.FirstZhuCheng, 1);
        Assert.True(Preloads.PreLoadBundle_ChangeSceneType(firstCity));
        BundleManager.CleanBundleLoadQueue();

        Preloads.ReleaseBundle_ReturnToLoginType();
        Assert.True(Bundle.Find("glow") == null);
        Assert.True(Preloads.PreLoadBundle_ChangeSceneType(firstCity));
    }

    [Fact]
    public void A_character_without_a_model_does_not_block_loading()
    {
        Assert.True(Preloads.PreLoadBundle_ChangeSceneType(Bodiless));
        // The entry exists as soon as loading starts. A model that fails must still count as
        // loaded, or waiting for HasLoadComplete would never end.
        Assert.NotEmpty(Preloads.ActorObjDic[1]);
        Assert.False(Preloads.HasLoadComplete());
        game.Step(20);
        Assert.True(Preloads.HasLoadComplete());
        Assert.Contains("Cannot create the model nobody.", game.TakeErrors());
    }

    [Fact]
    public void A_scene_character_exists_until_the_next_scene()
    {
        GameManager.gameManager.SceneNpcRoot = GameManager.gameManager.Object;
        Preloads.PreLoadBundle_ChangeSceneType(Villager);
        // The character is requested before this scene is loaded and must outlast the change.
        Scenes.Load("LoadingScene_1");
        game.Step(20);
        var figure = Assert.Single(SceneObject.FindAll<ActorObj>(inactive: false));
        // PositionY of the table becomes z, because y is the height in the scene. The angle is
        // rounded, as converting a rotation can leave a small error.
        Assert.Equal((7f, 9f, 90f), (figure.Transform.Position.x, figure.Transform.Position.z, MathF.Round(figure.Transform.Euler.y)));
        Assert.Equal((false, false, 9), (figure.IsPlayer(), figure.IsDie(), figure.GetGroup));
        Preloads.ReleaseBundle_ChangeSceneType();
        game.Step();
        Assert.True(figure == null);
        game.TakeErrors();
    }

    [Fact]
    public void A_scene_character_is_on_the_layer_of_its_scene()
    {
        Pack(BundleManager.PathModelPrefab, "villager");
        Preloads.PreLoadBundle_ChangeSceneType(Seen);
        // The model is installed in this test, so the layer is checked on a character that has
        // finished loading.
        Assert.True(game.StepUntil(static () => Preloads.HasLoadComplete()));
        Assert.Equal("CityCha", Layers.Name(Assert.Single(SceneObject.FindAll<ActorObj>(inactive: false)).Object.Layer));
        game.TakeErrors();
    }
}
