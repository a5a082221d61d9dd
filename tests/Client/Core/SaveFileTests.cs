/*
 * Checks the files the game keeps in its persistent folder: missions and per-character records as
 * XML, small text files, and the copying and deleting of folders. The savers hold their data in
 * static state, so a test calls GameStatics.Forget when it wants the next read to come from disk.
 * Exact file contents are compared, because existing files must stay readable. The last test calls
 * the same file functions from Lua, where paths are restricted.
 */
using Engine;
using Games.Mission;
using GCGame;

public sealed class SaveFileTests : IDisposable
{
    readonly GameFixture world = new(start: false);
    readonly string missions = Folders.Persistent + "/UserData/MissionClient.data";
    readonly string records = Folders.Persistent + "/UserData/ClientConfig.data";

    /// <summary>
    /// Some tests write a file before the game has saved anything, and File.WriteAllText does not
    /// create folders.
    /// </summary>
    public SaveFileTests() => Directory.CreateDirectory(Folders.Persistent + "/UserData");

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Only the first of the eight parameters is set; the zeros do not appear in the saved file.
    /// </summary>
    static CurOwnMission Mission(int id, byte state, int parameter) => new() { m_nMissionID = id, m_yStatus = state, m_nParam = [parameter, 0, 0, 0, 0, 0, 0, 0] };

    [Fact]
    public void Missions_are_saved_loaded_and_deleted()
    {
        UserConfigData.AddClientMission("42", Mission(7, 1, 2));
        UserConfigData.AddClientMission("42", Mission(8, 1, 1));
        // Adding mission 7 again replaces its entry in place, so it stays ahead of mission 8 with
        // state 3 and parameter 12.
        UserConfigData.AddClientMission("42", Mission(7, 3, 12));
        UserConfigData.AddClientMission("43", Mission(7, 0, 0));
        // This was the only mission of player 43, so the whole player element disappears from the
        // file.
        UserConfigData.DelClientMission("43", 7);
        Assert.Equal("""
            <ClientMissionData>
              <PlayerGuid42>
                <Mission7>
                  <State>3</State>
                  <Param0>12</Param0>
                </Mission7>
                <Mission8>
                  <State>1</State>
                  <Param0>1</Param0>
                </Mission8>
              </PlayerGuid42>
            </ClientMissionData>
            """, File.ReadAllText(missions));

        GameStatics.Forget();
        var read = UserConfigData.GetClientMissionData()["42"];
        Assert.Equal([(7, 3, 12), (8, 1, 1)], read.Select(m => (m.m_nMissionID, (int)m.m_yStatus, m.m_nParam[0])));

        File.Delete(missions);
        // There is no mission 99, so nothing changes and the deleted file is not written again.
        UserConfigData.DelClientMission("42", 99);
        Assert.False(File.Exists(missions));
    }

    [Fact]
    public void Valid_parts_of_a_damaged_file_are_kept()
    {
        // State 300 does not fit into a byte, so mission 7 is lost, and Missionx has no number.
        // The unknown elements are skipped without losing mission 9. The second element for the
        // same player is merged into the first, and mission 10 is kept although it has no state.
        File.WriteAllText(missions, """
            <?xml version="1.0"?>
            <!-- by hand -->
            <ClientMissionData>
              <PlayerGuid1><Mission7><State>300</State></Mission7><Missionx/><Mission9><State>2</State><Other/></Mission9></PlayerGuid1>
              <Odd/>
              <PlayerGuid1><Mission10/></PlayerGuid1>
            </ClientMissionData>
            """);
        var read = Assert.Single(UserConfigData.GetClientMissionData());
        Assert.Equal(("1", "9 10"), (read.Key, string.Join(' ', read.Value.Select(m => m.m_nMissionID))));
    }

    [Fact]
    public void A_damaged_file_is_renamed_and_kept()
    {
        File.WriteAllText(records, "<SkillBarSetInfo><GUID4");
        var record = new ClientSaveDataItem { LastDayOfYear = 45 };
        // Adding a record first reads the existing file. As that fails, the file is renamed before
        // the new one is written, so its contents are not lost.
        ClientSaveManager.Instance().AddClientSaveDataInfo("5", record);
        Assert.Equal("<SkillBarSetInfo><GUID4", File.ReadAllText(records + ".damaged"));
        Assert.Equal("<SkillBarSetInfo>\n  <GUID5>\n    <LastDayOfYear>45</LastDayOfYear>\n  </GUID5>\n</SkillBarSetInfo>", File.ReadAllText(records));

        GameStatics.Forget();
        Assert.Equal(45, ClientSaveManager.Instance().GetClentSaveDataItem("5")!.LastDayOfYear);
    }

    [Theory]
    [InlineData("a b")]
    [InlineData("a:b")]
    [InlineData("<x>")]
    public void An_invalid_key_changes_nothing(string key)
    {
        // The key becomes part of an XML element name. A space or angle bracket is not allowed
        // there, and a colon would separate a namespace prefix. The record must be refused before
        // it reaches memory or disk, with a single error.
        ClientSaveManager.Instance().AddClientSaveDataInfo(key, new ClientSaveDataItem());
        Assert.Empty(ClientSaveManager.Instance().GetClentSaveDataItem());
        Assert.False(File.Exists(records));
        Assert.Single(world.TakeErrors());
    }

    [Fact]
    public void Small_files_are_written_and_read()
    {
        var path = Folders.Persistent + "/number.txt";
        Assert.True(Utils.WriteStringToFile(path, "42"));
        Assert.True(Utils.GetFileInt(path, out var number));
        // Writing adds a line break, so "42" is read back as "42\n". A length of -1 reads
        // everything, and 1 cuts the text to "4".
        Assert.True(Utils.GetFileString(path, out var text, -1));
        Assert.True(Utils.GetFileString(path, out var cut, 1));
        Assert.Equal((42, "42\n", "4"), (number, text, cut));
        // The hash covers the bytes on disk, including the added line break. The two functions may
        // differ in upper and lower case, so the result is converted before comparing.
        Assert.Equal(Utils.EncryptWithMD5("42\n"u8.ToArray()), Utils.GetMD5Hash(path).ToLowerInvariant());

        Utils.WriteStringToFile(path, "4 2");
        Assert.False(Utils.GetFileInt(path, out _));
        Assert.Equal("", Utils.GetMD5Hash(path + "x"));
        // One error comes from the text that is not a number and one from the missing file.
        Assert.Equal(2, world.TakeErrors().Length);

        // The size exceeds the range of an int, and the quotation mark in the hash must be escaped
        // for the JSON to stay valid.
        Utils.GenerateResFileList(path, new() { ["a/b"] = new() { md5 = "x\"", size = 5_000_000_000 } });
        Assert.Equal("""{"FileList":[{"path":"a/b","hash":"","md5":"x\u0022","size":5000000000}]}""", File.ReadAllText(path));
    }

    /// <summary>
    /// With the flag set, the last part counts as a file even without an extension. Without it, a
    /// dot in the last part decides: "a/b.d" creates only "a", while "a/b/c" creates all three.
    /// Backslashes separate folders too.
    /// </summary>
    [Theory]
    [InlineData("a/b/c.txt", false, "a/b")]
    [InlineData("a/b/c", true, "a/b")]
    [InlineData("a/b/c", false, "a/b/c")]
    [InlineData("a/b.d", false, "a")]
    [InlineData(@"a\b\c.txt", false, "a/b")]
    public void Missing_folders_of_a_path_are_created(string path, bool withFile, string deepest)
    {
        var root = Folders.Persistent + "/tree";
        Utils.CheckTargetPath(root + "/" + path, withFile);
        // Only one chain of folders is created, so the longest relative path is the deepest
        // folder.
        Assert.Equal(deepest, Directory.GetDirectories(root, "*", SearchOption.AllDirectories).Select(folder => Path.GetRelativePath(root, folder)).MaxBy(folder => folder.Length));
    }

    [Fact]
    public void Folders_are_copied_and_deleted_without_following_links()
    {
        string from = Folders.Persistent + "/from", to = Folders.Persistent + "/to", outside = Folders.Persistent + "/outside";
        // The folder v1.2 has a dot in its name and must still be copied as a folder.
        foreach (var file in (string[])[from + "/x.png", from + "/x.meta", from + "/Temp/y.png", from + "/Deep/z.png", from + "/v1.2/z.png", outside + "/precious"])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, file);
        }
        // Leaves out files with the extension .meta and the folder Temp.
        Utils.CopyPathFileRecursion(from, to, [".meta"], ["Temp"]);
        Assert.Equal(["Deep/z.png", "v1.2/z.png", "x.png"], Files(to));

        // The target lies inside the source. The copy must not pick up its own output, or it would
        // nest without end.
        Utils.CopyPathFileRecursion(from, from + "/Deep/backup", null, null);
        Assert.Equal(["Deep/z.png", "Temp/y.png", "v1.2/z.png", "x.meta", "x.png"], Files(from + "/Deep/backup"));

        Directory.CreateSymbolicLink(to + "/link", outside);
        Directory.CreateSymbolicLink(to + "/another", outside);
        // With a slash at the end, the path refers to the folder behind the link. Only the link
        // may be removed.
        Utils.DeleteFolder(to + "/link/");
        Assert.True(File.Exists(outside + "/precious"));
        // The second link is met while the folder is being emptied, and its target must survive as
        // well.
        Utils.DeleteFolder(to);
        Assert.False(Directory.Exists(to));
        Assert.True(File.Exists(outside + "/precious"));
        // Deleting a folder that no longer exists must not throw.
        Utils.DeleteFolder(to);

        // The system returns files in no fixed order, so they are sorted. Ordinal order puts
        // capitals first, as the expected lists do.
        static IEnumerable<string> Files(string folder) =>
            Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(folder, file)).Order(StringComparer.Ordinal);
    }

    [Fact]
    public void Scripts_can_only_access_the_folders_of_the_game()
    {
        using var temporary = new OwnTemporaryFolder();
        world.StartGame();
        var lua = LuaManager.GetInstance();
        var inside = Folders.Persistent + "/script.txt";
        Assert.True(lua.DoString<bool>($"return GCGame.Utils.WriteStringToFile('{inside}', 'x')"));
        // A path through this link begins with a permitted folder but ends outside it, so
        // comparing the text of the path is not enough.
        Directory.CreateSymbolicLink(Folders.Persistent + "/way", "/");
        // Four ways out of the permitted folders: an absolute path, steps upwards with "..", a
        // neighbouring folder whose name merely begins like a permitted one, and the link. Each
        // must end in an exception that names the reason.
        foreach (var path in (string[])["/etc/passwd", inside + "/../../../etc/passwd", Folders.StreamingAssets + "2/x", Folders.Persistent + "/way/etc/passwd"])
            Assert.Contains("outside the game's folders", Assert.ThrowsAny<Exception>(() => lua.DoString<bool>($"return GCGame.Utils.GetFileString('{path}', -1)")).Message);
        // Functions of the same class that take no path stay available to scripts.
        Assert.Equal("00:00:05", lua.DoString<string>("return GCGame.Utils.GetTimeDiffFormatString(5)"));
    }
}
