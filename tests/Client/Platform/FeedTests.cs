/*
 * Tests the photo feed as scripts use it: they pass numeric callback ids, and the feed later
 * reports results through one function. CallbackRecorder takes the place of that function and
 * turns each call into a line of text, beginning with the id. A line "-1 n" means that id n has
 * been released and will not be used again. Most work advances only as the game steps, so the
 * tests start it, call Until with the last line they expect, and compare what was heard.
 */
using System.Globalization;
using System.Text;
using com.trvn;
using com.trvn.media.cos;
using Engine;

/// <summary>Tests for the functions that the photo feed offers to scripts, and for their callbacks.</summary>
public sealed class FeedTests : IDisposable
{
    readonly GameFixture world = new();
    readonly com.trvn.moments.Moments feed = new();
    readonly CallbackRecorder callbacks = new();

    public FeedTests() => feed.Init(callbacks);

    public void Dispose() => world.Dispose();

    /// <summary>Records each callback as a line of its arguments.</summary>
    sealed class CallbackRecorder : VirtualLuaFunction
    {
        /// <summary>
        /// Holds the arguments of the call in progress: BeginCall empties it, each Push adds one
        /// value and EndPCall joins them into a line.
        /// </summary>
        readonly List<object?> call = [];
        public List<string> Heard { get; } = [];

        public bool BeginCall()
        {
            call.Clear();
            return true;
        }

        public void Push(int value) => call.Add(value);
        public void Push(string? value) => call.Add(value);
        public void Push(double value) => call.Add(value);
        /// <summary>
        /// Requests and pictures are recorded by their content, a picture as its size such as
        /// 50×25, so that they can be compared as text.
        /// </summary>
        public void Push(object? value) => call.Add(value is WebRequest request ? request.Text : value is Picture picture ? $"{picture.Width}×{picture.Height}" : value);
        /// <summary>
        /// The invariant culture keeps 0.5 free of a decimal comma. A null argument becomes empty
        /// text but keeps its separator, which explains the double and trailing spaces in some
        /// expected lines.
        /// </summary>
        public void EndPCall() => Heard.Add(string.Join(' ', call.Select(static value => Convert.ToString(value, CultureInfo.InvariantCulture))));
    }

    /// <summary>
    /// Waits for one exact line, then returns and clears everything heard so far, so the next wait
    /// cannot be satisfied by an old line.
    /// </summary>
    string[] Until(string last)
    {
        Assert.True(world.StepUntil(() => callbacks.Heard.Contains(last), 10000), $"Heard: {string.Join(", ", callbacks.Heard)}");
        string[] heard = [.. callbacks.Heard];
        callbacks.Heard.Clear();
        return heard;
    }

    /// <summary>
    /// The file ends up with a line break after the text, so the default content is read back as
    /// "text\n" and takes five bytes.
    /// </summary>
    static string Write(string name, string text = "text")
    {
        GCGame.Utils.WriteStringToFile($"{Folders.Persistent}/{name}", text);
        return $"{Folders.Persistent}/{name}";
    }

    [Fact]
    public void Scripts_receive_the_response_and_then_the_released_callback_ids()
    {
        using var server = PageServer.Saying("hello");
        feed.wwwurl = server.Address;
        feed.HttpRequest("Käse", 5, 7);
        Assert.Equal(["5 hello", "-1 5", "-1 7"], Until("-1 7"));
        // The server keeps the body as one character per byte, so it has to be turned back into
        // bytes before it is read as UTF-8.
        Assert.Equal("Käse", Encoding.UTF8.GetString(Encoding.Latin1.GetBytes(server.Requests[0].Body)));
        LuaManager.GetInstance().DoString($$"""
            feed = Moments.New()
            feed:SetLuaFunction(function(id, text) heard = (heard or "") .. id .. (text or "") .. ";" end)
            feed.wwwurl = "{{server.Address}}"
            feed:HttpRequest("x", 3, -1)
            """);
        // The script joins its arguments without a space, so "-13;" is the release of id 3. The
        // other id was -1, which stands for no callback and is not released.
        Assert.True(world.StepUntil(static () => LuaManager.GetInstance().DoString<string>("return heard") == "3hello;-13;", 10000));
    }

    [Fact]
    public void Files_are_downloaded_once_and_only_into_their_folder()
    {
        using var server = new PageServer((context, _) => PageServer.Send(context, "picture"u8.ToArray(), context.Request.Url!.AbsolutePath == "/gone" ? 404 : 200));
        feed.downLoadPath = "/tmp";
        Assert.Single(world.TakeErrors());
        feed.downLoadPath = Folders.Persistent + "/Feed/";
        feed.InitialNetHttp();
        var file = Folders.Persistent + "/Feed/a.jpg";
        // The name is taken from the path alone; the slash in the query must not turn it into "y".
        feed.HttpDownLoad(server.Address + "/b/a.jpg?x=/y", 1, -1);
        Assert.Equal($"1 {file} 0", Until("-1 1")[0]);
        feed.HttpDownLoad(server.Address + "/b/a.jpg", 1, -1);
        // The last number is the outcome: 0 for a new download, 1 for a file that already exists,
        // 2 for an unusable name and 3 for a failed request.
        Assert.Equal($"1 {file} 1", Until("-1 1")[0]);
        feed.HttpDownLoad(server.Address + "/gone", 1, -1);
        Assert.Equal("1 404 not found 3", Until("-1 1")[0]);
        feed.HttpDownLoad(server.Address + "/..", 1, -1);
        Assert.Equal("1  2", Until("-1 1")[0]);
        // Only the first download and the missing page reached the server; the existing file and
        // the unusable name were settled without a request.
        Assert.Equal(2, server.Requests.Length);
        Assert.Equal([file], Directory.GetFiles(Folders.Persistent + "/Feed"));
        world.TakeErrors();
    }

    [Fact]
    public void Local_files_load_in_turn_and_files_outside_are_refused()
    {
        string a = Write("a"), b = Write("b"), c = Write("c");
        feed.QueneWWWLoad(a, 1);
        feed.QueneWWWLoad(b, 2);
        feed.QueneWWWLoad(c, 3);
        feed.QueneWWWLoadCancel(2);
        // The cancelled entry is dropped without a trace: id 2 gets neither a result nor a
        // release.
        Assert.Equal(["1 text\n", "-1 1", "3 text\n", "-1 3"], Until("-1 3"));
        feed.QueneWWWLoad(c, 3);
        Until("-1 3");
        var secret = Write("secrets.json");
        // The third address lies inside the permitted folder and is still refused, because of the
        // file it names. A refusal logs one error and releases the id without a result.
        foreach (var address in (string[])["file:///etc/hostname", "../../../../../../../etc/hostname", "file://" + secret])
        {
            feed.FourceWWWLoad(address, 4);
            Assert.Equal(["-1 4"], Until("-1 4"));
            Assert.Single(world.TakeErrors());
        }
    }

    /// <summary>Cloud storage whose responses are triggered by the test.</summary>
    sealed class Storage : IPhoneHandler
    {
        public List<string> Calls { get; } = [];

        public object? Call(string method, object?[] args)
        {
            // Progress is queried repeatedly while an upload runs, so recording it would make the
            // list of calls depend on timing.
            if (method != "GetUploadProgress") Calls.Add($"{method} {args[0]}");
            return 0.5f;
        }
    }

    [Fact]
    public void An_upload_waits_for_the_previous_one()
    {
        var storage = new Storage();
        PhoneCalls.Register(AndroidNative.Bridge, storage);
        string a = Write("a"), b = Write("b");
        feed.FileUpload("/etc/hostname", -1, 9, -1);
        feed.FileUpload(a, -1, 1, 2);
        feed.FileUpload(b, -1, 3, -1);
        // The refused file reports -1 at once and does not block the queue. The progress line of
        // id 2 shows that the first permitted upload is running, while the second has not reached
        // the storage yet.
        Assert.Contains("9 -1 /etc/hostname ", Until("2 0.5"));
        Assert.Single(world.TakeErrors());
        Assert.Equal(["UploadFile " + a], storage.Calls);
        TXCosManager.Instance!.OnPublish($"0|there|{a}");
        Assert.Contains($"1 0 {a} there", Until("-1 2"));
        Assert.True(world.StepUntil(() => storage.Calls.Count == 2));
        // An unreadable answer still ends the upload as failed and releases its id, otherwise the
        // queue would stay blocked.
        TXCosManager.Instance.OnPublish("nonsense");
        Assert.Contains("3 -1  ", Until("-1 3"));
        feed.SetUGCDir("own");
        feed.DeleteUgcFile("x", 0, 5);
        feed.DeleteUgcFile("y", 0, 6);
        // Deletions are not queued like uploads: the second is sent while the first is still open.
        // It takes over the callback, so id 5 is released without a result and the next answer
        // goes to id 6.
        Assert.Equal("DeleteFileFromCos own/y", storage.Calls[^1]);
        TXCosManager.Instance.OnDeleteFile("0|done|own/x");
        Assert.Equal(["-1 5", "6 0 done own/x", "-1 6"], Until("-1 6"));
    }

    /// <param name="limit">The maximum number of files, or 0 to delete files by age.</param>
    [Theory]
    [InlineData(0, 0, 3, 1)]
    [InlineData(1000, 0, 1, 26)]
    [InlineData(100, 52, 2, 10)]
    public void A_folder_is_cleaned_up_in_steps(int limit, int target, int steps, int left)
    {
        // Each file holds 5 bytes, so the 26 files take 130, and limit and target are compared
        // with that total. With 100 and 52, files are deleted until 50 bytes are left, which is 10
        // files; the 16 deletions take two steps of at most 10. Without a limit, the 25 files
        // older than 259200 seconds, or three days, go in three steps.
        for (var i = 0; i < 25; i++) File.SetCreationTime(Write($"Feed/old/{i}"), DateTime.Now.AddDays(-5).AddMinutes(i));
        Write("Feed/new");
        feed.DeleteDirectory(Folders.Persistent + "/Feed", 10, limit == 0 ? 259200 : 864000, limit, target, 1, 2);
        var heard = Until("-1 1");
        Assert.Equal((steps, 1), (heard.Count(static line => line.StartsWith("1 ")), heard.Count(static line => line == "2")));
        Assert.Equal(left, Directory.GetFiles(Folders.Persistent + "/Feed", "*", SearchOption.AllDirectories).Length);
    }

    [Fact]
    public void A_file_that_cannot_be_deleted_does_not_prevent_the_others_from_being_deleted()
    {
        string first = Write("Feed/1"), second = Write("Feed/2");
        // A negative age puts the cutoff a minute into the future, so files written just now
        // already count as old. Deletion starts with a later step, which leaves time for the swap
        // below.
        feed.DeleteDirectory(Folders.Persistent + "/Feed", 10, -60, 0, 0, -1, 2);
        // Replace the file with a folder, which cannot be deleted as a file.
        File.Delete(first);
        Directory.CreateDirectory(first);
        Until("-1 2");
        Assert.Single(world.TakeErrors());
        Assert.False(File.Exists(second));
    }

    /// <param name="region">The address of the storage, or <c>null</c> if the scripts have not set one.</param>
    [Theory]
    [InlineData(null)]
    [InlineData("file://")]
    public void Nothing_is_sent_to_storage_without_a_web_address(string? region)
    {
        var secret = Write("secrets.json");
        if (region is not null) feed.InitCos("", "", "", "", region, false);
        feed.SetUGCDir(secret.TrimStart('/'));
        feed.FileUpload(Write("a"), -1, 1, -1);
        Assert.Equal($"1 1 {Folders.Persistent}/a ", Until("-1 1")[0]);
        feed.DeleteUgcFile("x", 0, 2);
        Assert.StartsWith("2 1 ", Until("-1 2")[0]);
        Assert.Equal(2, world.TakeErrors().Length);
    }

    [Fact]
    public void A_shutdown_cancels_all_requests_without_callbacks()
    {
        var storage = new Storage();
        PhoneCalls.Register(AndroidNative.Bridge, storage);
        string a = Write("a"), b = Write("b");
        feed.FileUpload(a, -1, 1, -1);
        feed.QueneWWWLoad(a, 2);
        feed.QueneWWWLoad(a, 3);
        world.Step();
        com.trvn.moments.MonoMoments.ShutDown();
        world.Step(2);
        feed.FileUpload(b, -1, 4, -1);
        feed.QueneWWWLoad(b, 5);
        // Ids 1 to 3 are not even released. The upload of b reaches the storage although a was
        // never completed, so the shutdown has also freed the queue.
        Assert.Equal(["5 text\n", "-1 5"], Until("-1 5"));
        Assert.Equal(["UploadFile " + a, "UploadFile " + b], storage.Calls);
    }

    [Fact]
    public void Files_outside_the_folder_are_neither_deleted_nor_written()
    {
        var outside = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(outside + "/a", "");
        Directory.CreateDirectory(Folders.Persistent + "/Feed");
        // The link lies inside the folder but leads out of it, so a cleanup that followed it would
        // delete the outside file.
        Directory.CreateSymbolicLink(Folders.Persistent + "/Feed/link", outside);
        feed.DeleteFile(outside + "/a");
        feed.DeleteDirectory(outside, 10, 0, 0, 0, -1, 2);
        Until("-1 2");
        feed.DeleteDirectory(Folders.Persistent, 10, 0, 0, 0, -1, 2);
        Until("-1 2");
        // One error each for the outside file, the outside folder and the persistent folder
        // itself, which may not be cleaned up as a whole. A refused cleanup still releases its id.
        Assert.Equal(3, world.TakeErrors().Length);
        feed.DeleteDirectory(Folders.Persistent + "/Feed", 10, 0, 1, 0, -1, 2);
        Until("-1 2");
        feed.SetTakeInfo(true, "/../..", 90, 100, 100, 10, 10);
        Assert.Single(world.TakeErrors());
        Assert.True(File.Exists(outside + "/a"));
        Directory.Delete(outside, true);
    }

    [Fact]
    public void A_thumbnail_can_be_created_before_any_photo_is_taken()
    {
        File.WriteAllBytes(Write("Feed/photo.png"), new Picture(400, 200).ToPng());
        PhoneCalls.Register(com.trvn.media.image.TakePhotoAndroid.Picker, new PhonePictures());
        feed.SetTakeInfo(false, "/Feed/", 90, 100, 200, 50, 100);
        feed.SetClipImageCallBackFuncID(1);
        feed.ClipImage("photo.png", 90, 50, 50);
        Assert.True(world.StepUntil(() => callbacks.Heard.Count > 0, 5000));
        // The picture is scaled to fit 50×50 and keeps its proportions, so 400×200 shrinks to an
        // eighth. The result is stored next to the photo with a prefix.
        Assert.Equal($"1 50×25 {Folders.Persistent}/Feed/small_photo.png", callbacks.Heard[0]);
        world.TakeErrors();
    }

    /// <summary>
    /// A cropped thumbnail fills the whole 50×100 area, while an uncropped one fits inside it and
    /// keeps the proportions of the photo.
    /// </summary>
    [Theory]
    [InlineData(400, 200, true, "50×100")]
    [InlineData(400, 200, false, "50×25")]
    public void A_selected_photo_gets_a_thumbnail(int width, int height, bool isCropped, string size)
    {
        Directory.CreateDirectory(Folders.Persistent + "/Feed");
        // The first photo contains plain text instead of an image. It must cause no callback and
        // must leave the id in place, because the second selection uses it without setting it
        // again.
        PhoneCalls.Register(com.trvn.media.image.TakePhotoAndroid.Picker, new PhonePictures { Ask = answer => answer(Write("broken.png")) });
        feed.SetTakeInfo(isCropped, "/Feed/", 90, 100, 200, 50, 100);
        feed.SetTakePhotoCallBackFuncID(1);
        feed.OpenPhotoLibrary(false);
        world.Step(5);
        Assert.Empty(callbacks.Heard);
        var path = Folders.Persistent + "/photo.png";
        File.WriteAllBytes(path, new Picture(width, height).ToPng());
        PhoneCalls.Register(com.trvn.media.image.TakePhotoAndroid.Picker, new PhonePictures { Ask = answer => answer(path) });
        feed.OpenPhotoLibrary(false);
        Assert.True(world.StepUntil(() => callbacks.Heard.Count > 0, 5000));
        Assert.StartsWith($"1 {size} {Folders.Persistent}/Feed/photo", callbacks.Heard[0]);
        world.TakeErrors();
    }
}
