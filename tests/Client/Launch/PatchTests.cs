/*
 * Tests the update that runs at the start of the game by playing the server with a temporary
 * folder. Publish writes a version, a file list and the listed files there, and LaunchWorld gives
 * that folder to the game. Update then starts the game and steps it until UpdateHelper reports a
 * result, after which a test compares the files under Folders.Persistent with what was published.
 * Tests that need a second start call world.Quit first, and the installed files and the download
 * cache survive between the two starts. Failures are provoked with real obstacles on the disk,
 * held locks or the SafeFile.Before hook.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Engine;
using GCGame.Table;
using static UpdateHelper;

/// <summary>Tests for patches that a real server provides, installed during the normal start of the game.</summary>
public sealed class PatchTests : IDisposable
{
    /// <summary>
    /// Publish appends Suffix to the file list and to each file it stores, so the clue is served as
    /// StreamingAssets/Texture/clue.txt.10000.5. It belongs to the version 1.0.0 and 5.7 that
    /// Publish announces, so both must change together.
    /// </summary>
    const string Suffix = ".10000.5", Clue = "Texture/clue.txt", Second = "Texture/second.txt";

    readonly string patches = Directory.CreateTempSubdirectory("patches-").FullName;
    readonly LaunchWorld world;

    /// <summary>
    /// Field initializers run before this body, so the folder exists when the world receives its
    /// path.
    /// </summary>
    public PatchTests() => world = new LaunchWorld(patches: patches);

    public void Dispose()
    {
        // The hook is static and would otherwise make file operations fail in later tests if an
        // assertion stops a test early.
        SafeFile.Before = null;
        world.Dispose();
        // The world goes first because it serves files from this folder.
        Directory.Delete(patches, recursive: true);
    }

    string Server => $"{patches}/lanternlake_android";
    static string Installed(string path) => $"{Folders.Persistent}/ResData/{path}";
    static string LocalVersion => File.ReadAllText($"{Folders.Persistent}/VersionData/ResVersion.txt");

    /// <summary>
    /// Publishes version 5.7 with the given files. Md5 is null for a correct checksum, or a wrong
    /// text such as "00" to make the download look damaged. The announced size is the number of
    /// characters, which equals the number of bytes for ASCII text only.
    /// </summary>
    void Publish(params (string Path, string Text, string? Md5)[] files)
    {
        Put("ResVersion.txt", "1.0.0\n5.7\n");
        // A path that leads outside is still listed below, but no file is written for it, because
        // Put would create it outside the server folder.
        foreach (var (path, text, _) in files)
            if (PatchPaths.IsInside(path)) Put($"StreamingAssets/{path}{Suffix}", text);
        Put("update.info" + Suffix, JsonSerializer.Serialize(new
        {
            FileList = files.Select(f =>
            new { path = f.Path, hash = "new " + f.Text, md5 = f.Md5 ?? Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(f.Text))), size = f.Text.Length }),
        }));
    }

    void Put(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName($"{Server}/{path}")!);
        File.WriteAllText($"{Server}/{path}", text);
    }

    /// <summary>
    /// Null until a living login window exists, so tests can wait for the update to appear as well
    /// as for its result.
    /// </summary>
    static UpdateHelper? Updating => LoginUILogic.Instance().Lives(out var login) ? login.Get<UpdateHelper>() : null;

    /// <summary>Starts the game and waits until its update has finished.</summary>
    UpdateResult Update()
    {
        world.Start();
        var result = UpdateResult.NONE;
        // The result is captured inside the condition, in the same step in which it is seen. A
        // finished step with the result NONE does not end the wait.
        Assert.True(world.Until(() => Updating is { CurUpdateStep: UpdateStep.FINISH } update
            && (result = update.CurUpdateResult) != UpdateResult.NONE), "The update does not finish.");
        return result;
    }

    /// <summary>
    /// Covers a normal file, an empty one and a library. The library lands directly in the
    /// persistent folder instead of ResData and sets HasDownloadDllRes.
    /// </summary>
    [Fact]
    public void Changed_files_are_installed_once_and_kept()
    {
        Publish((Clue, "under the bridge", null), (Second, "", null), ("code.dll", "never loaded", null));
        Assert.Equal(UpdateResult.Success, Update());
        Assert.Equal(("under the bridge", ""), (File.ReadAllText(Installed(Clue)), File.ReadAllText(Installed(Second))));
        Assert.Equal("never loaded", File.ReadAllText(Folders.Persistent + "/code.dll"));
        Assert.True(LoginUILogic.Instance()!.Get<UpdateHelper>()!.HasDownloadDllRes);
        Assert.Equal("1.0.0\n5.7\n", LocalVersion);
        Assert.Equal(10000005, GameManager.AppVersion.GetServerVersion());
        // The downloads are moved out of the cache or deleted once they are installed.
        Assert.False(Directory.Exists(ResCachePath + "/StreamingAssets"));

        world.Quit();
        // With the published files gone, a second download would fail, so Success shows that the
        // saved version was enough to skip it.
        Directory.Delete(Server + "/StreamingAssets", recursive: true);
        Assert.Equal(UpdateResult.Success, Update());
        Assert.True(File.Exists(Installed(Clue)));
        Assert.Equal(10000005, GameManager.AppVersion.GetServerVersion());
    }

    /// <summary>
    /// One wrong checksum keeps the whole patch from being installed: the intact clue stays out of
    /// ResData and the saved version remains 1.1.
    /// </summary>
    [Fact]
    public void After_a_damaged_download_only_the_damaged_file_is_downloaded_again()
    {
        Publish((Clue, "under the bridge", null), (Second, "cut off", "00"));
        Assert.Equal(UpdateResult.DownloadInComplete, Update());
        Assert.False(File.Exists(Installed(Clue)));
        Assert.Equal("1.0.0\n1.1\n", LocalVersion);

        world.Quit();
        Publish((Clue, "under the bridge", null), (Second, "whole now", null));
        // The clue can no longer be fetched, so the second start succeeds only if it reuses the
        // copy that the first start left in the cache.
        File.Delete($"{Server}/StreamingAssets/{Clue}{Suffix}");
        Assert.Equal(UpdateResult.Success, Update());
        Assert.Equal(("under the bridge", "whole now"), (File.ReadAllText(Installed(Clue)), File.ReadAllText(Installed(Second))));
    }

    [Fact]
    public void A_second_instance_waits_while_the_first_installs_files()
    {
        world.Start();
        // Holding this lock plays the part of another running instance. The game must keep waiting
        // and must not create the folder until the block ends.
        using (SafeFile.Lock(LocalPathRoot))
        {
            Assert.True(world.Until(static () => Updating != null));
            world.Run.Step(60);
            Assert.False(Directory.Exists(LocalPathRoot));
        }
        Assert.True(world.Until(static () => Updating is { CurUpdateResult: UpdateResult.Success }));
        world.Quit();

        // If the lock file cannot be created, the update continues without waiting.
        File.Delete(LocalPathRoot + ".lock");
        // The link points into a folder that does not exist, so opening it cannot create a file.
        // The real lock file has to be deleted first, because a link cannot replace an existing
        // file.
        File.CreateSymbolicLink(LocalPathRoot + ".lock", "/nowhere/lock");
        Assert.Equal(UpdateResult.Success, Update());
    }

    /// <summary>
    /// The lock on the cache holds the game at CheckVersion. Once it is released, the game must
    /// look at the saved version again instead of trusting what it knew before the wait.
    /// </summary>
    [Fact]
    public void Only_one_of_two_instances_downloads_a_patch()
    {
        Publish((Clue, "under the bridge", null));
        world.Start();
        using (SafeFile.Lock(ResCachePath))
        {
            Assert.True(world.Until(static () => Updating != null));
            world.Run.Step(60);
            Assert.Equal(UpdateStep.CheckVersion, Updating!.CurUpdateStep);
            // Simulate the other instance finishing the patch.
            Assert.True(WriteLocalResVersionFile(new AppVersion("1.0.0"), new ResVersion("5.7")));
        }
        Assert.True(world.Until(static () => Updating is { CurUpdateResult: UpdateResult.Success }));
        // The simulated instance saved the version without installing a file, so a clue on the
        // disk could come only from a needless download.
        Assert.False(File.Exists(Installed(Clue)));
        Assert.Equal(10000005, GameManager.AppVersion.GetServerVersion());
    }

    [Fact]
    public void The_game_does_not_start_until_the_version_can_be_saved()
    {
        Put("ResVersion.txt", "1.0.0\n1.1");
        world.Start();
        var inTheWay = Folders.Persistent + "/VersionData";
        // An empty file now occupies the name of the folder, so ResVersion.txt cannot be written
        // below it.
        File.WriteAllText(inTheWay, "");
        Assert.True(world.Until(() => Updating is { CurUpdateResult: UpdateResult.GenerateVersionFileFail }));
        // The condition is never true, so this just lets the game run until the limit. It must
        // neither recover nor start by itself while the tip is open.
        world.Until(static () => false, 60);
        Assert.True(LoginUILogic.Instance()!.m_ResDownloadTip!.Active && Updating!.CurUpdateResult != UpdateResult.Success);

        File.Delete(inTheWay);
        LoginUILogic.Instance()!.OnDoDownload();
        Assert.True(world.Until(static () => Updating is { CurUpdateResult: UpdateResult.Success }));
        Assert.Equal("1.0.0\n1.1\n", LocalVersion);
    }

    /// <summary>
    /// The version must not be saved when installing fails, or the retry would find nothing to do
    /// and the clue would stay missing.
    /// </summary>
    [Fact]
    public void Files_that_could_not_be_installed_are_downloaded_again()
    {
        Assert.Equal(UpdateResult.Success, Update());
        world.Quit();
        Publish((Clue, "under the bridge", null));
        // A folder with something in it takes the place of the temporary file, so the clue cannot
        // be written there before it is moved to its final name.
        Directory.CreateDirectory(SafeFile.TemporaryPath(Installed(Clue)) + "/in the way");
        Assert.Equal(UpdateResult.CopyDataFileFail, Update());
        // The result is set before the window has reacted to it, so one more step is run before
        // the tip is checked.
        world.Run.Step();
        Assert.True(LoginUILogic.Instance()!.m_ResDownloadTip!.Active);

        Directory.Delete(SafeFile.TemporaryPath(Installed(Clue)), recursive: true);
        LoginUILogic.Instance()!.OnDoDownload();
        Assert.True(world.Until(static () => Updating is { CurUpdateResult: UpdateResult.Success }));
        Assert.Equal(("under the bridge", "1.0.0\n5.7\n"), (File.ReadAllText(Installed(Clue)), LocalVersion));
    }

    [Fact]
    public void A_patch_that_is_too_large_for_the_disk_can_be_retried()
    {
        Publish((Clue, "under the bridge", null));
        var list = $"{Server}/update.info{Suffix}";
        var published = File.ReadAllText(list);
        // The clue has 16 characters, so its entry contains "size":16, which becomes 2 to the
        // power of 50 bytes, more than the disk is expected to hold. Changing the clue's text
        // means changing this number too.
        File.WriteAllText(list, published.Replace("\"size\":16", $"\"size\":{1L << 50}"));
        world.Start();
        Assert.True(world.Until(static () => LoginUILogic.Instance().Lives(out var login) && login.m_ResDownloadTip!.Active));
        var login = LoginUILogic.Instance()!;
        Assert.Equal((UpdateTips.GetTipByID(31), false), (login.LabelOk!.Text, login.cancleButton!.Active));

        // The list is still oversized at this first retry, so the tip must come back. The second
        // retry reads the corrected list and succeeds.
        login.OnDoDownload();
        Assert.True(world.Until(() => login.m_ResDownloadTip!.Active));
        File.WriteAllText(list, published);
        login.OnDoDownload();
        Assert.True(world.Until(static () => Updating is { CurUpdateResult: UpdateResult.Success }));
        Assert.Equal("under the bridge", File.ReadAllText(Installed(Clue)));
    }

    /// <summary>
    /// Version 5.7 fails halfway and the server then returns to 1.1, which is also the saved
    /// version. Equal versions alone must not end the update, because the half-installed files have
    /// to be removed.
    /// </summary>
    [Fact]
    public void An_interrupted_patch_that_is_withdrawn_leaves_no_files()
    {
        Assert.Equal(UpdateResult.Success, Update());
        world.Quit();
        Publish((Clue, "under the bridge", null), (Second, "stopped here", null));
        SafeFile.Before = static at =>
        {
            // The hook lets files be replaced until the clue is in place and then fails, so the
            // patch stops with the first file installed and the second one missing.
            if (at == "replace" && File.Exists(Installed(Clue))) throw new IOException("The disk is gone.");
        };
        Assert.Equal(UpdateResult.CopyDataFileFail, Update());
        SafeFile.Before = null;
        Assert.True(File.Exists(Installed(Clue)));

        world.Quit();
        Put("ResVersion.txt", "1.0.0\n1.1");
        Assert.Equal(UpdateResult.Success, Update());
        Assert.False(File.Exists(Installed(Clue)));
        Assert.Equal("1.0.0\n1.1\n", LocalVersion);
    }

    /// <summary>
    /// A kept share of 0 empties the files. Other values keep that share of the beginning and fill
    /// the rest with zeros: with 0.5, a file of 1000 bytes keeps 500 and ends with 500 zeros.
    /// </summary>
    [Theory]
    [InlineData("Tables/*.bytes", 0)]
    [InlineData("Tables/LuaAssetBundleList.txt", 0)]
    [InlineData("ui/commondata/login.assetbundle", 0)]
    [InlineData("ui/commondata/logincommon.assetbundle", 0.9)]
    [InlineData("ui/prefab/serverchoosecontroller.assetbundle", 0.5)]
    public void Damaged_files_do_not_prevent_a_start_and_are_removed_by_the_next_one(string files, float kept)
    {
        Assert.Equal(UpdateResult.Success, Update());
        world.Quit();
        var folder = Directory.CreateDirectory(Path.GetDirectoryName(Installed(files))!).FullName;
        // The first start installs the tables but not these bundles, so a packed one is copied in
        // to have something to damage.
        if (files.StartsWith("ui/")) File.Copy($"{PackedContent.Folder}/{files}", Installed(files));
        var damaged = Directory.GetFiles(folder, Path.GetFileName(files));
        // Simulate a power cut, after which a file has the right length but ends with zeros.
        foreach (var file in damaged)
        {
            var bytes = File.ReadAllBytes(file);
            File.WriteAllBytes(file, kept == 0 ? [] : [.. bytes.Take((int)(bytes.Length * kept)), .. new byte[bytes.Length - (int)(bytes.Length * kept)]]);
        }

        for (var start = 0; start < 2; start++)
        {
            world.Start();
            Assert.True(world.Until(static () => ServerTopWindow.Instance() is { isCGPlayOver: true }));
            // The first start has to reach the server window in spite of the damage, and its
            // errors are not checked here. The second one must run without errors.
            if (start == 1) Assert.Empty(world.Run.TakeErrors());
            world.Quit();
        }
        Assert.DoesNotContain(damaged, static file => File.Exists(file) && new System.IO.FileInfo(file).Length == 0);
    }

    /// <summary>
    /// Two failures in a row, first an unreadable version and then a blocked ResData. Each retry
    /// must run the update from its beginning, including the installation of the tables, since
    /// deleting ResData removed them.
    /// </summary>
    [Fact]
    public void A_failure_before_the_download_restarts_the_update()
    {
        Put("ResVersion.txt", "nonsense");
        Assert.Equal(UpdateResult.GetVersionFail, Update());
        var inTheWay = Folders.Persistent + "/ResData";
        world.Run.Step();
        Put("ResVersion.txt", "1.0.0\n1.1");
        Directory.Delete(inTheWay, recursive: true);
        File.WriteAllText(inTheWay, "");
        LoginUILogic.Instance()!.OnDoDownload();
        Assert.True(world.Until(static () => Updating is { CurUpdateResult: UpdateResult.UnKnown }));
        world.Run.Step();

        File.Delete(inTheWay);
        LoginUILogic.Instance()!.OnDoDownload();
        Assert.True(world.Until(static () => Updating is { CurUpdateResult: UpdateResult.Success }));
        Assert.True(File.Exists(Installed("Tables/SceneInfo.bin.bytes")));
    }

    /// <summary>
    /// The list announces 16 bytes but the server sends 1 MiB. The cache must stay below 65536
    /// bytes, so the download has to stop early instead of checking the size at the end.
    /// </summary>
    [Fact]
    public void A_file_that_is_larger_than_announced_is_rejected()
    {
        Publish((Clue, "under the bridge", null));
        Put($"StreamingAssets/{Clue}{Suffix}", new string('x', 1 << 20));
        Assert.Equal(UpdateResult.DownloadFail, Update());
        Assert.True(Directory.GetFiles(ResCachePath, "*", SearchOption.AllDirectories).Sum(static file => new System.IO.FileInfo(file).Length) < 1 << 16);
    }

    /// <summary>
    /// One bad path rejects the whole list, so the valid clue beside it is not installed either.
    /// The last case mixes both kinds of separators.
    /// </summary>
    [Theory]
    [InlineData("../../outside.txt")]
    [InlineData("/tmp/outside.txt")]
    [InlineData("a/..\\..\\outside.txt")]
    public void A_file_list_cannot_contain_paths_outside_the_folder(string path)
    {
        Publish((Clue, "x", null), (path, "x", null));
        Assert.Equal(UpdateResult.LoadRomoteFailListError, Update());
        Assert.False(File.Exists(Installed(Clue)));
    }

    /// <summary>
    /// No file list is published here, so GetFileListFail shows that the game tried to update.
    /// Against the installed 1.1, version 5.7 leads to an attempt but 1.9 does not, nor does 5.7
    /// for application 2.0.0.
    /// </summary>
    [Theory]
    [InlineData("1.0.0\nx.y", UpdateResult.GetVersionFail)]
    [InlineData("100.0.0\n5.7", UpdateResult.GetVersionFail)]
    [InlineData("1.0.0", UpdateResult.GetVersionFail)]
    [InlineData("2.0.0\n5.7", UpdateResult.Success)]
    [InlineData("1.0.0\n1.9", UpdateResult.Success)]
    [InlineData("1.0.0\n5.7", UpdateResult.GetFileListFail)]
    public void The_published_version_decides_whether_to_update(string version, UpdateResult expected)
    {
        Put("ResVersion.txt", version);
        Assert.Equal(expected, Update());
    }

    /// <summary>
    /// An unreadable version or one of application 0.9.0 clears ResData and resets the version to
    /// 1.1. For the same application 3.3 is kept, and the missing line break at its end shows that
    /// the file was not rewritten. The tables must exist in all three cases.
    /// </summary>
    [Theory]
    [InlineData("no version", "1.0.0\n1.1\n", false)]
    [InlineData("0.9.0\n8.8", "1.0.0\n1.1\n", false)]
    [InlineData("1.0.0\n3.3", "1.0.0\n3.3", true)]
    public void Patches_of_an_older_application_are_removed(string version, string becomes, bool keeps)
    {
        Assert.Equal(UpdateResult.Success, Update());
        File.WriteAllText(Installed("old.txt"), "");
        File.WriteAllText($"{Folders.Persistent}/VersionData/ResVersion.txt", version);
        world.Quit();
        Assert.Equal(UpdateResult.Success, Update());
        Assert.Equal((becomes, keeps), (LocalVersion, File.Exists(Installed("old.txt"))));
        Assert.True(File.Exists(Installed("Tables/SceneInfo.bin.bytes")));
    }

    /// <param name="note">The content of tables.md5 after the last installation, or <c>null</c> if the file is missing.</param>
    [Theory]
    [InlineData("older")]
    [InlineData(null)]
    public void The_tables_of_a_new_application_are_used_immediately(string? note)
    {
        Assert.Equal(UpdateResult.Success, Update());
        File.Copy(Installed("Tables/AccountFanLi.bin.bytes"), Installed("Tables/SceneInfo.bin.bytes"), overwrite: true); // A table without rows.
        File.Delete($"{Folders.Persistent}/VersionData/tables.md5");
        if (note is not null) File.WriteAllText($"{Folders.Persistent}/VersionData/tables.md5", note);
        world.Quit();
        world.Start();
        Assert.True(world.Until(static () => ServerTopWindow.Instance() is { isCGPlayOver: true }));
        Assert.NotNull(TableManager.GetSceneInfoByID(101, 0));
    }
}
