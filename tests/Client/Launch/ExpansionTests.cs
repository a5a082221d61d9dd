/*
 * Runs the expansion file download of LoginObbUILogic against a local PageServer that can break
 * connections, ignore ranges, hide the length or publish a wrong MD5. Serve creates that server.
 * Fetch points the scene at it, starts the download and steps the world until the scene finishes
 * or has a result, after which the tests inspect Target and Part on disk. The remaining tests
 * cover HttpDownLoad on its own, the disk space check, error classification, the copying of
 * packaged resources and the validation of a patch.
 */
using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Engine;
using static LoginObbUILogic;

/// <summary>Tests for the download of the expansion file, through the start scene that requires it.</summary>
public sealed class ExpansionTests : IDisposable
{
    const int Size = 300_000;

    readonly GameFixture world = new(start: false)
    {
        ExpectedErrors =
        [
            "download file fail", "ended prematurely", "OnFetchOBBFinish", "did not return the size", "is denied", "unreachable:", "is outside the patch folder",
            "md5 not equ", "ReadFileListToDic filePath not exits",
        ],
    };
    readonly byte[] content = new byte[Size];
    /// <summary>
    /// The fixed seed makes the content and the sequence of break positions repeatable.
    /// </summary>
    readonly Dice dice = new(5);

    public ExpansionTests()
    {
        dice.Bytes(content);
        // 4097 is one more than the amount at which the scene gives up. It must be registered
        // before a scene is added, because the check runs during Add.
        PhoneCalls.Register("com.dikra.diskutils.DiskUtils", new Disk(4097));
    }

    public void Dispose() => world.Dispose();

    sealed class Dice(int seed)
    {
        readonly Random random = new(seed);
        public void Bytes(byte[] into) => random.NextBytes(into);
        public int Below(int most) => random.Next(most);
    }

    sealed class Disk(int free) : IPhoneHandler
    {
        public object Call(string method, object?[] args) => free;
    }

    /// <summary>
    /// Target is the final place. Part collects the bytes and is gone after a successful copy.
    /// </summary>
    static string Target => $"{Folders.Persistent}/obb/main.{App.VersionCode}.{App.Identifier}.obb";
    static string Part => $"{Folders.Cache}/krres/ObbData/{Path.GetFileName(Target)}";

    /// <param name="cuts">The number of times the connection breaks, at random positions.</param>
    PageServer Serve(int cuts, bool knowsRanges = true, bool knowsLength = true, bool isRight = true) => new((context, _) =>
    {
        if (context.Request.Url!.AbsolutePath.EndsWith(".MD5"))
        {
            PageServer.Send(context, Encoding.ASCII.GetBytes(isRight ? Convert.ToHexString(MD5.HashData(content)) : new string('0', 32)));
            return;
        }
        // "bytes=1000-" yields 1000. Without range support the offset stays 0 and the whole file
        // is sent with status 200.
        var from = knowsRanges && context.Request.Headers["Range"] is { } range ? int.Parse(range["bytes=".Length..range.IndexOf('-')], CultureInfo.InvariantCulture) : 0;
        context.Response.StatusCode = knowsRanges && context.Request.HttpMethod == "GET" ? 206 : 200;
        if (!knowsLength) context.Response.SendChunked = true;
        else context.Response.ContentLength64 = Size - from;
        if (context.Request.HttpMethod == "HEAD")
        {
            context.Response.Close();
            return;
        }
        // The counter is shared by all requests to this server. MD5 and HEAD requests return
        // earlier, so only requests for the body use it up.
        if (cuts-- > 0)
        {
            // Less than half of the remaining bytes are sent before the connection is aborted, so
            // a broken response cannot complete the file.
            context.Response.OutputStream.Write(content, from, dice.Below((Size - from) / 2));
            context.Response.OutputStream.Flush();
            context.Response.Abort();
            return;
        }
        context.Response.OutputStream.Write(content, from, Size - from);
        context.Response.Close();
    });

    LoginObbUILogic Fetch(PageServer server)
    {
        PlatformSettings.Set("ExpansionAddress", server.Address + "/obb");
        var scene = new SceneObject("Expansion").Add<LoginObbUILogic>();
        Assert.Equal(LoginObbStep.TellBeginDonwload, scene.CurUpdateStep);
        // In the step asserted above, this handler starts the download.
        scene.ExitGamePressed();
        Assert.True(world.StepUntil(() => scene.CurUpdateStep == LoginObbStep.FINISH || scene.CurUpdateResult != LoginObbResult.NONE, 20000));
        return scene;
    }

    [Fact]
    public void A_file_is_complete_after_nine_interruptions()
    {
        using var server = Serve(cuts: 9);
        // The tenth request completes the file. With 10 cuts, as in the next test, the download
        // fails instead.
        Assert.Equal(LoginObbResult.Success, Fetch(server).CurUpdateResult);
        Assert.Equal(content, File.ReadAllBytes(Target));
        Assert.False(File.Exists(Part));
    }

    [Theory]
    [InlineData(10, true, true, true, LoginObbResult.DownloadFail)]
    [InlineData(0, true, false, true, LoginObbResult.NoNetWork)]
    [InlineData(0, true, true, false, LoginObbResult.VerifyMD5Fail)]
    public void A_failed_download_is_reported_and_leaves_no_files(int cuts, bool knowsRanges, bool knowsLength, bool isRight, LoginObbResult result)
    {
        using var server = Serve(cuts, knowsRanges, knowsLength, isRight);
        Assert.Equal(result, Fetch(server).CurUpdateResult);
        // Not even the folder may exist, so nothing may be put in place before the download has
        // been verified.
        Assert.False(Directory.Exists(Path.GetDirectoryName(Target)));
    }

    [Fact]
    public void A_failed_copy_leaves_no_incomplete_file()
    {
        // Blocks the temporary path to which the file is copied first.
        Directory.CreateDirectory(SafeFile.TemporaryPath(Target));
        using var server = Serve(cuts: 0);
        Assert.Equal(LoginObbResult.CopyDataFileFail, Fetch(server).CurUpdateResult);
        Assert.False(File.Exists(Target));
    }

    [Fact]
    public void A_server_without_range_support_restarts_the_download()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Part)!);
        // These 1000 bytes look like an interrupted attempt. The server replies with the whole
        // file, so appending would give 301,000 bytes; Part has to be started anew.
        File.WriteAllBytes(Part, content[..1000]);
        using var server = Serve(cuts: 1, knowsRanges: false);
        Assert.Equal(LoginObbResult.Success, Fetch(server).CurUpdateResult);
        Assert.Equal(content, File.ReadAllBytes(Target));
    }

    [Fact]
    public void An_existing_file_is_not_downloaded_again_and_a_later_failure_is_reported()
    {
        using var server = Serve(cuts: 0);
        var host = new SceneObject("host").Add<HttpHost>();
        var file = $"{Folders.Persistent}/file";
        // One surplus byte makes the size differ from the server's, which forces a full download
        // the first time.
        File.WriteAllBytes(file, [.. content, 1]);
        List<int> results = [];
        foreach (var address in (string[])[server.Address, server.Address, "http://127.0.0.1:1"])
        {
            var count = results.Count;
            host.StartTask(HttpDownLoad.instance.Start(address, file, (result, _) => results.Add(result)));
            Assert.True(world.StepUntil(() => results.Count > count, 20000));
        }
        Assert.Equal([HttpDownLoad.Complete, HttpDownLoad.Complete, HttpDownLoad.Unreachable], results);
        // The second run needs only HEAD, as the size now matches. The third goes to another port
        // and never reaches this server.
        Assert.Equal(["HEAD /", "GET /", "HEAD /"], server.Requests.Select(static request => request.Line));
        Assert.Equal(content, File.ReadAllBytes(file));
        // The shared instance must not keep the success of an earlier run after a failure.
        Assert.False(HttpDownLoad.instance.isDone);
    }

    sealed class HttpHost : Component;

    [Theory]
    [InlineData(4096, false, LoginObbStep.FINISH)]
    [InlineData(4097, false, LoginObbStep.TellBeginDonwload)]
    [InlineData(0, true, LoginObbStep.CheckIsExistObb)]
    public void Disk_space_is_required_only_if_the_file_is_missing(int free, bool isThere, LoginObbStep step)
    {
        PhoneCalls.Register("com.dikra.diskutils.DiskUtils", new Disk(free));
        if (isThere) GCGame.Utils.WriteStringToFile(Target, "content");
        // The step is read before a frame is run. 4096 ends at once, 4097 leads to the prompt, and
        // an existing file goes on to Login even with 0 free.
        Assert.Equal(step, new SceneObject("Expansion").Add<LoginObbUILogic>().CurUpdateStep);
        world.Step(3);
        Assert.Equal(isThere ? "Login" : "", Scenes.Active.Name);
    }

    [Theory]
    [InlineData("TIME OUT", NetErrorType.time_out)]
    [InlineData("unacceptable certificate", NetErrorType.Unacceptable_certificate)]
    [InlineData("unreachable: host", NetErrorType.UnknownHostException)]
    [InlineData("?", NetErrorType.UnKnown)]
    public void Error_types_are_recognised_by_their_messages(string error, NetErrorType type) => Assert.Equal(type, GetNetErrorTypeFromErrorString(error));

    [Theory]
    [InlineData("a/b.txt", true, true)]
    [InlineData("missing.txt", false, false)]
    [InlineData("../b.txt", false, false)]
    public void Resources_are_marked_as_copied_only_if_all_exist(string path, bool success, bool isMarked)
    {
        Folders.StreamingAssets = Folders.Persistent + "/package";
        GCGame.Utils.WriteStringToFile(Folders.StreamingAssets + "/a/b.txt", "text");
        // The second entry has no path and is passed over; otherwise the first case could not
        // succeed.
        GCGame.Utils.WriteStringToFile(Folders.StreamingAssets + "/VersionData/update.info", $"<FileList><f><size>5</size><path>{path}</path></f><f><md5/></f></FileList>");
        var host = new SceneObject("host").Add<HttpHost>();
        bool? result = null;
        MobileFileHelper.Instance.StartCheckRes(host, done => result = done);
        Assert.True(world.StepUntil(() => result is not null));
        Assert.Equal((success, success), (result, File.Exists(MobileFileHelper.LocalResPathRoot + "/a/b.txt")));
        result = null;
        MobileFileHelper.Instance.StartCheckRes(host, done => result = done);
        // No frames are stepped here, so a marked copy has to report success within the call
        // itself. A result that is still null counts as not marked.
        Assert.Equal(isMarked, result == true);
    }

    [Theory]
    [InlineData("text", true)]
    [InlineData("other", false)]
    [InlineData(null, false)]
    public void One_wrong_file_invalidates_the_whole_patch(string? published, bool stays)
    {
        var file = BundleManager.LocalPathRoot + "/ui/a.txt";
        GCGame.Utils.WriteStringToFile(file, "text");
        // The file is stored with a line break at its end, hence the added "\n" and the size of 5.
        // For "other" the listed size still matches and the hash alone is wrong.
        var md5 = Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(published + "\n")));
        // Without a published list there is nothing to verify against, and the patch file is
        // deleted.
        if (published is not null)
            GCGame.Utils.GenerateResFileList(UpdateHelper.LocalVersionPath + "/update.info", new() { ["ui/a.txt"] = new UpdateHelper.FileInfo(md5, 5, "h") });
        LocalResChecker.CheckLocalRes();
        Assert.Equal(stays, File.Exists(file));
    }
}
