/*
 * Puts a rider on mounts by executing the server's mount message, then checks where the body sits
 * and what happens to the weapon and the escort flag. The constructor supplies the tables and
 * bundles and waits until the rider's model is shown. Ride sends the message and runs some frames,
 * because a mount loads over time, and Seat names the object that carries the body. The last tests
 * check the labels and the progress bar of the mount window without a rider.
 */
using Engine;
using SPacket.SocketInstance;
using WidgetKit;
using static GlobalDefine;

/// <summary>Tests for mounts, their riders, and the carts of escorts.</summary>
public sealed class MountTests : IDisposable
{
    /// <summary>
    /// These are ids of MountModel rows. Saddleless and Cart use model 803, whose bundle has no
    /// bone_guadian. Horse, GoodCart and Carriage share the horse model, which has one.
    /// </summary>
    const int Horse = 1, Deer = 2, Saddleless = 3, Cart = 9, GoodCart = 10, Carriage = 30;

    readonly VillageWorld world;
    readonly ClientCha rider;

    public MountTests()
    {
        world = new VillageWorld(null,
            ("MountModel", """
                [{ "Id": 1, "ModelID": 801, "MountScale": [2, 2, 2, 2, 2, 2, 2, 2] }, { "Id": 2, "ModelID": 802 }, { "Id": 3, "ModelID": 803 }, { "Id": 4, "ModelID": 999 },
                 { "Id": 9, "ModelID": 803 }, { "Id": 10, "ModelID": 801 }, { "Id": 30, "ModelID": 801 }]
                """),
            ("RoleModel", """
                [{ "Id": 1, "ResPath": "test_hero", "Scale": 1, "Radius": 0.4, "Height": 1.8 }, { "Id": 801, "ResPath": "test_horse", "Scale": 1, "Radius": 1, "Height": 2.4, "RotationSpeed": 90 },
                 { "Id": 802, "ResPath": "test_deer", "Scale": 1 }, { "Id": 803, "ResPath": "test_hero", "Scale": 1 }]
                """),
            ("MountDevelop", """[{ "Id": 1, "EXP": [20] }, { "Id": 2, "EXP": [0] }]"""),
            ("HangingVisual", """[{ "Id": 5, "HangingModelIDDefault": [7] }]"""),
            ("HangingModel", """[{ "Id": 7, "ResPath": "test_sword", "Scale": 1, "HangingPoint": "hand" }]"""),
            ("RoleAttr", """[{ "Id": 1, "ModelId": 1 }]""")).Open();
        world.Game.ExpectedErrors = ["GetMountModelByID null"];
        Pack("test_hero", "hand");
        Pack("test_sword", "grip");
        Pack("test_horse", "bone_guadian");
        Pack("test_deer", "bone_guadian");
        rider = VillageWorld.CreateSelf();
        rider.chaProfession = 1;
        // The rider counts as shown only when this callback sets the state, and the wait below
        // depends on it.
        rider.SetEquipVisual([5, 0, 0, 0, 0, 0], (_, _, _, _) => rider.SetModelState(ModelObjWLP.ModelState.LoadedAndShowed), null, null, null);
        Assert.True(world.Game.StepUntil(() => rider.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
    }

    public void Dispose() => world.Dispose();

    static void Pack(string name, string bone) => InstalledBundle.Write(BundleManager.PathModelPrefab, name,
        InstalledBundle.Template(name, $$"""{ "name": "{{name}}", "children": [ { "name": "{{name}} bones", "children": [ { "name": "{{bone}}" } ] } ] }"""));

    /// <summary>
    /// Mount 0 means dismounting. With 0 frames, the next message arrives while this mount is still
    /// loading.
    /// </summary>
    void Ride(int mount, int frames = 20)
    {
        new GC_MOUNTHandler().Execute(new GC_Mount { WID = 1, MountID = mount });
        if (frames > 0) world.Game.Step(frames);
    }

    /// <summary>
    /// This is the saddle bone while riding, and the rider's own object on foot.
    /// </summary>
    string Seat => rider.modelObj!.Transform.Parent!.Name;

    [Fact]
    public void A_rider_can_change_mounts_and_dismount()
    {
        Ride(Horse);
        // The scale of 2 comes from MountScale. The radius is the horse's 1, neither the hero's
        // 0.4 nor a value doubled by the scale.
        Assert.Equal(("bone_guadian", 2f, 1f), (Seat, rider.mountManager!.visualManager!.Transform.LocalScale.x, rider.GetRadius()));
        var body = rider.modelObj;
        // The old mount is destroyed at once, and the rider must not be destroyed with it.
        Ride(Deer);
        Assert.Equal((Deer, "bone_guadian"), (rider.mountManager.mountID, Seat));
        Assert.True(body != null && body == rider.modelObj);
        Ride(0);
        // The body's scale must be 1 again, so nothing of the horse's scale of 2 may stay on it.
        Assert.Equal((false, rider.Object.Name, 1f), (rider.IsOnMount(), Seat, rider.modelObj!.Transform.LocalScale.x));
        Assert.True(rider.Transform.Find("MountModelObj") == null);
    }

    [Theory]
    [InlineData(Saddleless)]
    [InlineData(4)]
    [InlineData(77)]
    public void A_rider_stays_on_foot_if_the_mount_has_no_saddle(int mount)
    {
        // The rider starts on a horse, so the failed change must also take them off the old mount.
        // Mount 3 lacks the saddle bone, mount 4 names a model without a row, and mount 77 has no
        // row itself.
        Ride(Horse);
        Ride(mount);
        Assert.Equal((false, rider.Object.Name), (rider.IsOnMount(), Seat));
    }

    [Fact]
    public void A_hidden_rider_gets_the_mount_when_shown()
    {
        rider.SetModelState(ModelObjWLP.ModelState.LoadingAndToHide);
        Ride(Horse);
        // The id is stored at once, but no model is created while the rider is hidden.
        // ValidMountVisibleState makes up for this after the rider is shown.
        Assert.Equal((Horse, true), (rider.mountManager!.mountID, rider.mountManager.mountModelObj == null));
        rider.SetModelState(ModelObjWLP.ModelState.LoadedAndShowed);
        rider.mountManager.ValidMountVisibleState();
        world.Game.Step(20);
        Assert.Equal("bone_guadian", Seat);
    }

    /// <summary>Players who lead a cart have no weapon in their hand. The weapon returns when the escort ends.</summary>
    [Theory]
    [InlineData(false, Carriage)]
    [InlineData(true, Carriage, 0)]
    [InlineData(true, Carriage, Horse)]
    [InlineData(true, Carriage, Cart)]
    [InlineData(true, Cart)]
    public void The_weapon_returns_after_an_escort(bool isShown, params int[] mounts)
    {
        // Gives the sword time to load, since the constructor waits only for the rider's state.
        world.Game.Step(20);
        var sword = rider.Object.GetAllInTree<Transform>().First(static t => t.Name == "test_sword").Object;
        // The carriage hides the sword, and dismounting or changing to the horse brings it back.
        // Cart has no saddle, so the rider ends up on foot with the weapon in hand.
        foreach (var mount in mounts) Ride(mount);
        Assert.Equal(isShown, sword.ActiveInTree);
    }

    /// <summary>Players cannot fight while they lead a cart. This restriction must end with the escort, however it ends.</summary>
    [Theory]
    [InlineData(true, 20, GoodCart)]
    [InlineData(false, 20, GoodCart, 0)]
    [InlineData(false, 20, GoodCart, Horse)]
    [InlineData(false, 0, GoodCart, 0)]
    [InlineData(false, 20, Cart)]
    public void Only_players_who_lead_a_cart_are_escorts(bool isEscort, int frames, params int[] mounts)
    {
        // With 0 frames, the rider dismounts before the cart has loaded, and the flag must not be
        // set by the late cart. Cart never carries the rider, so it makes no escort.
        foreach (var mount in mounts) Ride(mount, frames);
        Assert.Equal(isEscort, rider.IsEnbleFlag(RoleFlagType.ESCORT));
    }

    [Fact]
    public void A_destroyed_mount_does_not_wait_for_its_materials()
    {
        var bare = MovementWorld.Create(8, ClientChaType.ClientCha_OtherPlayer, 50f, 50f);
        Assert.Null(bare.materialeffectController);
        var mount = new MountMng(bare) { mountModelObj = new SceneObject("mount") };
        // The character has no material controller yet, so the reset has to wait for one. The
        // mount is destroyed before the controller appears, and the wait must end without an
        // error.
        mount.ResetMaterialeffect();
        EngineObject.DestroyNow(mount.mountModelObj);
        bare.InitMaterialEffectController(false);
        // Discards earlier messages, so that the check below sees only errors from the following
        // 70 frames.
        world.Game.TakeErrors();
        world.Game.Step(70);
        // The character has no equipment models either, which causes errors in the log.
        Assert.DoesNotContain(world.Game.TakeErrors(), static error => !error.StartsWith("LoadChaModel", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(1, 0.25f)]
    [InlineData(2, 1f)]
    public void A_level_that_needs_no_experience_is_shown_as_complete(int level, float share)
    {
        var window = new SceneObject("mounts").Add<MountMenuLogic>();
        window.exp = new SceneObject("bar").Add<ProgressBar>();
        // Level 1 needs 20 points, so 5 fill a quarter of the bar. Level 2 needs 0, and the bar
        // must be full instead of showing the result of a division by zero.
        window.SetData(level, 0, 5);
        Assert.Equal(share, window.exp.Value);
    }

    /// <summary>
    /// The colour depends on whether the player has enough items. A count of 150 is shortened to
    /// 99+, but the comparison still uses the real number.
    /// </summary>
    [Theory]
    [InlineData(2, 3, "[fe2800]2/3")]
    [InlineData(150, 3, "[ffefca]99+/3")]
    public void Costs_show_how_many_items_the_player_has(int owned, int needed, string text) => Assert.Equal(text, MountMenuLogic.CostText(owned, needed));
}
