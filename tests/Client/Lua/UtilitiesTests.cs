/*
 * Runs helpers that Lua scripts call and compares their results with fixed expectations. xUnit
 * builds a new UtilitiesTests object for each test case, so the GameFixture with its small
 * in-memory tables is created before a case and disposed after it. Some state behind the helpers
 * is static, such as the window registry and the cutscene flag, and the tests that change those
 * put them back. MainScreenLayerTests uses a WindowWorld instead and reads the result from the
 * culling mask of the UI camera.
 */
using Engine;
using GCGame.Table;
using LuaFramework;
using WidgetKit;

public sealed class UtilitiesTests : IDisposable
{
    /// <summary>
    /// The tests depend on the gaps in these rows: buff 2 leaves out ScreenShow and must count as
    /// not shown, and item 3 has no ChartletPath and therefore no icon.
    /// </summary>
    readonly GameFixture game = new(new Dictionary<string, string>
    {
        ["StrDictionary"] = """
            [ { "Id": 5023, "StrDictionary": "MM-dd HH:mm" }, { "Id": 5024, "StrDictionary": "HH:mm" }, { "Id": 7, "StrDictionary": "{0} of {1}" } ]
            """,
        ["BuffTable"] = """[ { "Id": 1, "ScreenShow": true }, { "Id": 2 } ]""",
        ["ItemBase"] = """[ { "Id": 1, "ChartletPath": [ 10, 11 ] }, { "Id": 2, "ChartletPath": [ 11 ] }, { "Id": 3 } ]""",
        ["ItemIcon"] = """[ { "IconId": 10, "IconName": "Sword" }, { "IconId": 11, "IconName": "Herb" } ]""",
    }, start: false);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Strings_and_numbers_are_converted()
    {
        // The flag of DecimalToHexString selects lower case, and -1 becomes its 64-bit two's
        // complement. The GBK integer holds the first byte lowest, so 中 with the bytes D6 D0 is
        // 214 + 256 * 208 = 53462. Only the first character is converted, which is why "ñandú"
        // comes back as "ñ". The halfway value 0.125 becomes 0.12, not 0.13. A typed line feed
        // turns into a space, but a carriage return stays.
        foreach ((var expected, var actual) in new (object, object?)[]
        {
            ("1 of 2", UtilsForLua.GetDicTextWithArgs(7, ["1", "2"])),
            ("b-a", UtilsForLua.StringFormatForLua("{1}-{0}", ["a", "b"])),
            ("FF", UtilsForLua.DecimalToHexString("255", false)),
            ("ffffffffffffffff", UtilsForLua.DecimalToHexString("-1", true)),
            ("", UtilsForLua.DecimalToHexString("12x", true)),
            ("900150983cd24fb0d6963f7d28e17f72", UtilsForLua.md5("abc")),
            (65, UtilsForLua.ConvertUtf82GBKInInt("A")),
            (0xD6 + 256 * 0xD0, UtilsForLua.ConvertUtf82GBKInInt("中")),
            (0, UtilsForLua.ConvertUtf82GBKInInt("")),
            ("中", UtilsForLua.ConvertGBKInInt2Utf8(0xD6 + 256 * 0xD0)),
            ("ñ", UtilsForLua.ConvertGBKInInt2Utf8(UtilsForLua.ConvertUtf82GBKInInt("ñandú"))),
            ("\u00D6\u00D0", PlatformHelper.Instance().StringToGBK("中")),
            ("", UtilsForLua.RandomOneWordForTongFlag()),
            ("", UtilsForLua.GetHeadNameByHeadPicID(0)),
            (-1, UtilsForLua.GetCompleteNpcDataIDFromMissionDictionary(5)),
            ("1024", Util.Uid("player_1024")),
            ("player", Util.Uid("player")),
            (3.14f, Util.Float(3.14159)),
            (0.12f, Util.Float(0.125)),
            (' ', UtilsForLua.RemoveInputNewLine("", 0, '\n')),
            ('\r', UtilsForLua.RemoveInputNewLine("", 0, '\r')),
        })
            Assert.Equal(expected, actual);
    }

    [Fact]
    public void Only_times_of_today_are_shown_without_a_date()
    {
        var now = DateTime.Now;
        // A null text stands for the long format with the date. The second row normally shares its
        // day number with today and the third its day and month, so a comparison that ignores the
        // month or year fails.
        foreach ((var time, var text) in new[]
        {
            (now.Date.AddHours(13), "13:00"),
            (now.Date.AddMonths(-1).AddHours(13), null),
            (now.Date.AddYears(-1).AddHours(13), null),
        }.Select(row => (row.Item1, row.Item2 ?? row.Item1.ToString("MM-dd HH:mm"))))
            Assert.Equal(text, UtilsForLua.GetDateTimeString(time.ToString("yyyyMMdd HH"), "yyyyMMdd HH"));
        Assert.Equal("no time", UtilsForLua.GetDateTimeString("no time", "yyyyMMdd"));
    }

    [Theory]
    [InlineData("2026-12-24", "ar-SA", 2026, 12, 24)]
    [InlineData("03/04/2026", "en-GB", 2026, 4, 3)]
    [InlineData("24.12.2026", "de-DE", 2026, 12, 24)]
    [InlineData("what?", "de-DE", 0, 0, 0)]
    public void The_date_of_the_last_notice_can_be_read_in_any_culture(string stored, string culture, int year, int month, int day)
    {
        // Under en-GB, 03/04 must be read as 3 April, not 4 March. The ISO form must also work
        // under ar-SA, whose default calendar is not Gregorian.
        Device.Culture = System.Globalization.CultureInfo.GetCultureInfo(culture);
        // Year 0 marks unreadable text, for which yesterday is expected; DateTime has no year 0.
        var expected = year == 0 ? DateTime.Now.Date.AddDays(-1) : new DateTime(year, month, day);
        Assert.Equal(expected, UtilsForLua.LastNotice(stored));
    }

    [Fact]
    public void Scripts_can_only_change_files_in_the_folders_of_the_game()
    {
        using var temporary = new OwnTemporaryFolder();
        string inside = Folders.Persistent + "/notes", outside = Path.Combine(AppContext.BaseDirectory, "not-for-scripts");
        Directory.CreateDirectory(outside);
        UtilsForLua.CreateDirectory(inside);
        // The link lies inside a permitted folder but leads out of it, so checking the text of the
        // path would not be enough.
        File.CreateSymbolicLink(inside + "/link", outside);
        // The persistent folder itself and files directly in it are refused too. A path with ..
        // counts as the place where it ends: notes/../secrets.key lies directly in the persistent
        // folder.
        foreach (var path in new[]
        {
            outside, inside + "/link/x", inside + "/../../../../../../../../" + outside, "relative", "", "/",
            Folders.Persistent, Folders.Persistent + "/", Path.GetTempPath(), Path.Combine(Path.GetTempPath(), "of-another-program"),
            Folders.Persistent + "/preferences.json", Folders.Persistent + "/notes/../secrets.key", Folders.Persistent + "/Platform.txt",
        })
        {
            UtilsForLua.CreateText(path);
            UtilsForLua.CreateDirectory(path);
            UtilsForLua.DelFile(path);
            UtilsForLua.DelDirectory(path);
            // Each refused call logs one error instead of throwing. TakeErrors has to empty the
            // log, or the second path would give 8.
            Assert.Equal(4, game.TakeErrors().Length);
        }
        Assert.Empty(Directory.EnumerateFileSystemEntries(outside));
        Assert.True(Directory.Exists(Folders.Persistent));

        UtilsForLua.CreateText(inside + "/a.txt");
        Assert.True(UtilsForLua.IsFileExists(inside + "/../notes/a.txt"));
        UtilsForLua.DelFile(inside + "/a.txt");
        UtilsForLua.DelFile(inside + "/missing/a.txt");
        // The folder still contains the link, so deletion must remove the link without following
        // it to its target.
        UtilsForLua.DelDirectory(inside);
        Assert.False(UtilsForLua.IsDirectoryExists(inside));
        Assert.True(Directory.Exists(outside));
    }

    [Fact]
    public void Scripts_cannot_read_secrets_and_settings()
    {
        string mine = ScriptFolders.Temporary + "/notes.txt", secret = Folders.Persistent + "/secrets.json";
        File.WriteAllText(secret, "{}");
        Assert.Throws<UnauthorizedAccessException>(() => GCGame.UtilsForScripts.GetFileString(secret, out _, -1));
        Assert.Throws<UnauthorizedAccessException>(() => GCGame.UtilsForScripts.CopyPathFileRecursion(Folders.Persistent, Folders.Persistent + "/copy", null, null));
        Assert.True(GCGame.UtilsForScripts.WriteStringToFile(mine, "7"));
        Assert.True(GCGame.UtilsForScripts.GetFileInt(mine, out var number) && number == 7);
        GCGame.UtilsForScripts.DeleteFolder(mine);
    }

    [Theory]
    [InlineData("http://127.0.0.1/notice", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("VersionData/ResVersion.txt", false)]
    public void Scripts_can_only_request_web_addresses(string address, bool allowed)
    {
        // An allowed request passes if Request returns without throwing. On Unix, .NET parses
        // /etc/passwd as an absolute file URI, so being absolute is not a sufficient condition.
        if (allowed) ScriptWeb.Request("GET", address).Dispose();
        else Assert.Throws<ArgumentException>(() => ScriptWeb.Request("GET", address));
    }

    /// <summary>All lists contain the same buffs in the same order.</summary>
    [Theory]
    [InlineData(0, 7f, 8f)]
    [InlineData(1, 1.5f, 2.5f)]
    [InlineData(2, 70f, 80f)]
    [InlineData(3, 700f, 800f)]
    [InlineData(4)]
    public void Scripts_can_list_the_visible_buffs(int type, params float[] values)
    {
        Assert.Empty(UtilsForLua.GetAllNeedShowBuff(type));
        var player = new SceneObject("player").Add<ClientCha>();
        ObjManager.Instance.PlayerCha = player;
        player.buffManager = new BuffManager(player);
        // Types 0 to 3 select buffType, time, guid and buff_runtime_value; type 4 gives an empty
        // list. The hidden buff and the one without a table row sit between the two shown ones, so
        // skipping them must keep the order.
        Tab_BuffTable shown = TableManager.GetBuffTableByID(1, 0)!, hidden = TableManager.GetBuffTableByID(2, 0)!;
        player.buffManager.AddBuff(new Buff { buffType = 7, time = 1.5f, guid = 70, buff_runtime_value = 700, buffTable = shown });
        player.buffManager.AddBuff(new Buff { buffType = 9, buffTable = hidden });
        player.buffManager.AddBuff(new Buff { buffType = 9 });
        player.buffManager.AddBuff(new Buff { buffType = 8, time = 2.5f, guid = 80, buff_runtime_value = 800, buffTable = shown });
        Assert.Equal(values, UtilsForLua.GetAllNeedShowBuff(type));
    }

    [Theory]
    [InlineData(1, "Sword")]
    [InlineData(2, "Herb")]
    [InlineData(3, "before")]
    public void The_icon_of_an_item_comes_from_its_table_row(int item, string icon)
    {
        var sprite = new SceneObject("icon").Add<Sprite>();
        sprite.SpriteName = "before";
        // The first entry of ChartletPath decides: item 1 has 10 and 11 and gets icon 10, "Sword".
        // Without an entry the sprite keeps its name.
        UtilsForLua.SetSpriteNameByItemID(sprite, item);
        Assert.Equal(icon, sprite.SpriteName);
    }

    [Fact]
    public void Windows_can_only_be_registered_once()
    {
        const UIPathData.UIType pop = UIPathData.UIType.TYPE_POP;
        const UIPathData.DestoryAndGCType none = UIPathData.DestoryAndGCType.Destory_None;
        // Windows are keyed by the last part of their path, so the next call collides although its
        // folder and id differ.
        Assert.True(UtilsForLua.CreateUIPath("UI/Script/ScriptOnly", pop, 7, null, false, none));
        Assert.Throws<ArgumentException>(() => UtilsForLua.CreateUIPath("Other/ScriptOnly", pop, 8, null, false, none));
        // This replaces the type and the group but not the id: 9 is passed, yet 7 is still found
        // below.
        Assert.True(UtilsForLua.ChangeUIPath("ScriptOnly", UIPathData.UIType.TYPE_TIP, 9, "Group", true, none));
        Assert.False(UtilsForLua.ChangeUIPath("Nobody", pop, 9, null, true, none));
        var registered = UtilsForLua.GetUIPathData("UI/Main/ScriptOnly")!;
        Assert.Equal((7, "UI/Script/ScriptOnly"), (registered.uiID, registered.path));
        Assert.Equal((UIPathData.UIType.TYPE_TIP, "Group"), (registered.uiType, registered.uiGroupName));
        Assert.Null(UtilsForLua.GetUIPathData("/ScriptOnly"));
        // The registry is static, and a leftover entry would make a later CreateUIPath with this
        // name throw.
        UIPathData.m_DicUIName.Remove("ScriptOnly");
    }

    [Fact]
    public void Scripts_can_only_add_components_of_the_game()
    {
        var target = new SceneObject("target");
        ComponentTypes.Offer(typeof(LuaManager).Assembly);
        Assert.NotNull(Util.AddComponent(target, "LuaFramework", "AnimationEventModule"));
        Assert.Null(Util.AddComponent(target, "System.Diagnostics", "Process"));
        Assert.Contains("System.Diagnostics.Process", Assert.Single(game.TakeErrors()));
    }
}

public sealed class MainScreenLayerTests
{
    [Theory]
    [InlineData(false, DramaAnimManager.DramaType.None, false, true)]
    [InlineData(true, DramaAnimManager.DramaType.Camera, false, true)]
    [InlineData(true, DramaAnimManager.DramaType.Story, false, false)]
    [InlineData(false, DramaAnimManager.DramaType.Story, true, false)]
    public void The_main_screen_stays_hidden_during_cutscenes_and_after_a_death(bool plays, DramaAnimManager.DramaType what, bool dead, bool shows)
    {
        using var world = new WindowWorld();
        var camera = world.Manager.UICamera!.Camera;
        var others = camera.CullingMask & ~(1 << Layers.Number("UIBase"));
        UtilsForLua.IsHideBaseLayer(true);
        Assert.Equal(others, camera.CullingMask);

        // A playing Story keeps the main screen hidden, while a playing Camera scene does not. In
        // the last row the Story is not playing, so the death window alone must keep the layer
        // hidden.
        new SceneObject("cutscenes").Add<DramaAnimManager>().cutSceneType = what;
        DramaAnimManager.isPlayingCutscene = plays;
        if (dead)
        {
            var death = UIPathData.m_DicUIName.Values.First(window => window.uiType == UIPathData.UIType.TYPE_DEATH);
            world.Pack(death);
            UIManager.ShowUI(death);
            world.Step();
        }
        UtilsForLua.IsHideBaseLayer(false);
        // The flag is static. Resetting it before the assertion keeps a failure from leaking it
        // into other tests.
        DramaAnimManager.isPlayingCutscene = false;
        Assert.Equal(shows, camera.CullingMask != others);
    }
}
