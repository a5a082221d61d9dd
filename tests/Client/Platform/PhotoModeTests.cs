using Engine;

public sealed class PhotoModeTests : IDisposable
{
    readonly VillageWorld world = new();

    public PhotoModeTests() => world.Enter();

    public void Dispose() => world.Dispose();

    static Photographer Photographer => GameManager.Photographer;

    /// <param name="end">The event that ends photo mode.</param>
    [Theory]
    [InlineData("finish")]
    [InlineData("death")]
    [InlineData("camera")]
    public void Characters_hidden_for_a_photo_are_shown_again(string end)
    {
        var other = world.Join("Bo");
        Assert.True(world.Game.StepUntil(static () => VillageWorld.Find("Bo").Lives(out var found) && found.GetIsModelShow()));
        var npc = VillageWorld.Create(900);
        Assert.True(world.Game.StepUntil(() => npc.GetIsModelShow()));
        var bo = VillageWorld.Find("Bo")!;
        Photographer.StartScreenPhoto();
        Photographer.StartScreenPhoto();
        world.Game.Step();
        List<ImageFilterEffect> filters = [];
        Camera.Main!.Object.GetAll(filters);
        Assert.Single(filters);
        Assert.Equal((false, false, true), (bo.GetIsModelShow(), npc.GetIsModelShow(), VillageWorld.Self.GetIsModelShow()));
        PlayerPreferenceData.CameraOther = 1;
        world.Game.Step(30);
        Photographer.RefreshObjShowOrHide();
        Assert.False(npc.GetIsModelShow());
        if (end == "finish") Photographer.FinishScreenPhoto();
        else if (end == "death") VillageWorld.Self.OnClientChaDead();
        else Component.Destroy(Photographer.ife!);
        world.Game.Step(2);
        Assert.False(Photographer.inPose);
        Assert.True(world.Game.StepUntil(() => npc.GetIsModelShow() && bo.GetIsModelShow()));
        GC.KeepAlive(other);
    }

    [Fact]
    public void A_weapon_hidden_for_a_photo_is_visible_in_the_next_scene()
    {
        const GlobalDefine.EquipVisual weapon = GlobalDefine.EquipVisual.EQUIPVISUAL_WEAPON;
        PlayerPreferenceData.CameraLook = 1;
        var body = VillageWorld.Self.visualManager!;
        Photographer.StartScreenPhoto();
        Assert.False(body.Shows(weapon));
        ObjManager.Instance.CacheMainPlayer();
        world.Game.Step(2);
        Assert.True(body.Shows(weapon));
    }

    [Fact]
    public void A_photo_is_saved_in_the_game_folder_and_in_the_players_pictures()
    {
        Photographer.SavePhoto();
        Assert.Equal("There is no photo to save or share.", Assert.Single(world.Game.TakeErrors()));
        LuaManager.GetInstance().DoString("function taken() told = true end");
        Photographer.GetScreenTexture("taken");
        world.Game.Step();
        Assert.True(LuaManager.GetInstance().DoString<bool>("return told"));
        Photographer.SavePhoto();
        var path = Assert.Single(Directory.GetFiles(Folders.Persistent, "image*"));
        Assert.Matches(@"/image\d+\.png$", path);
        Assert.Equal([0xff, 0xd8, 0xff], File.ReadAllBytes(path)[..3]);
        // Another copy is saved in the player's pictures folder, which is a temporary folder during tests.
        Assert.StartsWith(Folders.Persistent, Folders.Pictures);
        Assert.Equal([$"{Folders.Pictures}/{Path.GetFileNameWithoutExtension(path)}.jpg"], Directory.GetFiles(Folders.Pictures));
    }

    [Fact]
    public void The_player_is_notified_if_a_photo_cannot_be_saved()
    {
        File.WriteAllText(Folders.Pictures, "in the way");
        var scripts = LuaManager.GetInstance();
        scripts.DoString("told = '' function UICenterNoticeLogic:AddStrNotice(text) told = told .. text end");
        PlatformHelper.Instance().SavePhoto([1], "photo.png");
        Assert.StartsWith("Cannot save the picture", Assert.Single(world.Game.TakeErrors()));
        Assert.StartsWith("The photo could not be saved", scripts.DoString<string>("return told"));
    }

    [Theory]
    [InlineData("../photo.png")]
    [InlineData("preferences.json")]
    public void A_photo_cannot_overwrite_other_files(string name)
    {
        PlatformHelper.Instance().SavePhoto([1], name);
        Assert.StartsWith($"Cannot save a picture as {name}", Assert.Single(world.Game.TakeErrors()));
        Assert.False(Directory.Exists(Folders.Pictures));
    }

    [Theory]
    [InlineData(-100, -100, 200, 200, "100 × 100")]
    [InlineData(1200, 700, int.MaxValue, 200, "80 × 20")]
    [InlineData(2000, 0, 10, 10, null)]
    public void A_shared_picture_is_limited_to_the_screen(int x, int y, int w, int h, string? size)
    {
        LuaManager.GetInstance().DoString("function shared(code) result = (result or 0) + code end function taken() end");
        var share = GameManager.ShareManager;
        share.BlendTexture("taken", x, y, w, h);
        world.Game.Step();
        share.ShareOversea(GCGame.Utils.ShareType.ToFaceBook, GCGame.Utils.ShareContentType.FBContent, "", "shared");
        if (size is null)
        {
            Assert.Equal(2, world.Game.TakeErrors().Length);
            return;
        }
        var picture = new Picture();
        Assert.True(picture.Load(File.ReadAllBytes(Directory.GetFiles(Folders.Persistent, "image*.png").Single())));
        Assert.Equal(size, $"{picture.Width} × {picture.Height}");
        for (var i = 0; i < 2; i++) SDKCallback.Instance().onResult("""{"state_code": 9001, "message": ""}""");
        Assert.Equal(1, LuaManager.GetInstance().DoString<int>("return result"));
    }

    [Fact]
    public void Scaled_pictures_keep_their_content()
    {
        var picture = new Picture(4, 4);
        for (var i = 0; i < 16; i++) picture.Set(i % 4, i / 4, i % 4 < 2 ? Colour.Black : Colour.White);
        var half = picture.Shrunk(2, 1);
        Assert.Equal((2, 1, 0f, 1f), (half.Width, half.Height, half.Get(0, 0).r, half.Get(1, 0).r));
        var least = picture.Shrunk(0, -1);
        Assert.Equal((1, 1), (least.Width, least.Height));
    }
}
