/*
 * Tests how content reaches the disk before the game starts: downloads by DownloadHelper, the
 * version request of UpdateHelper and extraction by ZipUtils, followed by small calculations and
 * texts of the launch screen. Files live in the fixture's persistent folder and are named through
 * At. Asynchronous work is started on a host object and driven by world.StepUntil, so those tests
 * wait for a result before they assert.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using Engine;

public sealed class DownloadTests : IDisposable
{
    readonly GameFixture world = new(start: false);
    readonly Waiter host;

    sealed class Waiter : Component;

    public DownloadTests() => host = new SceneObject("host").Add<Waiter>();
    public void Dispose() => world.Dispose();

    static string At(string name) => $"{Folders.Persistent}/{name}";

    /// <param name="sources">File names separated by spaces. "-" stands for a missing file.</param>
    [Theory]
    [InlineData("a b", null, 2, true, "a b")]
    [InlineData("a - b", null, 3, false, "a")]
    [InlineData("a - b", "- c -", 3, true, "a c b")]
    [InlineData("a b", null, 1, false, "")]
    [InlineData("a b", "c", 2, false, "")]
    [InlineData("", null, 0, true, "")]
    public void Files_are_downloaded_in_turn_with_the_second_address_as_a_fallback(string sources, string? second, int targets, bool success, string written)
    {
        foreach (var name in (string[])["a", "b", "c"]) File.WriteAllText(At(name), name);
        bool? result = null;
        // The number of targets is given separately so that the lists can differ in length; such a
        // mismatch fails with nothing written. In "a - b" without a second list, the missing file
        // ends the run and b is not fetched. With "- c -" the second entry comes from c, giving "a
        // c b".
        List<string> first = Addresses(sources), paths = [.. Enumerable.Range(0, targets).Select(i => At("to/" + i))];
        var download = second is null
            ? DownloadHelper.StartDownload(host, first, false, paths, done => result = done)
            : DownloadHelper.StartDownload(host, first, Addresses(second), false, paths, done => result = done);
        Assert.True(world.StepUntil(() => result is not null));
        Assert.Equal(success, result);
        Assert.Equal(written, string.Join(' ', paths.Where(File.Exists).Select(File.ReadAllText)));
        // Each source holds one byte, its own name, so the number of letters written equals the
        // downloaded size.
        Assert.Equal(written.Replace(" ", "").Length, download.AlreadyDownloadSize);
        world.TakeErrors();
    }

    [Fact]
    public void A_patch_server_that_does_not_respond_causes_a_timeout()
    {
        // Port 0 selects a free port. Nothing accepts the connection or answers, so it takes the
        // limit of one second set below to end the request.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var update = host.Object.Add<UpdateHelper>();
        UpdateHelper.m_resServerUrl = $"http://{silent.LocalEndpoint}";
        UpdateHelper.VersionSeconds = 1;
        update.FinishCheckCompareAppAndLocalFile();
        Assert.True(world.StepUntil(() => update.CurUpdateResult == UpdateHelper.UpdateResult.GetVersionFail, 10000));
        world.TakeErrors();
    }

    static List<string> Addresses(string names) => [.. names.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => "file://" + At(name))];

    [Theory]
    [InlineData("a/b.txt", true)]
    [InlineData("../b.txt", false)]
    [InlineData("/b.txt", false)]
    [InlineData("a/../../b.txt", false)]
    public void Archives_cannot_write_outside_their_folder(string name, bool fits)
    {
        var memory = new MemoryStream();
        // The archive's directory is written on disposal, so this block must end before memory is
        // read. leaveOpen keeps the stream usable afterwards.
        using (var zip = new ZipArchive(memory, ZipArchiveMode.Create, leaveOpen: true))
        {
            zip.CreateEntry("empty/");
            using var entry = new StreamWriter(zip.CreateEntry(name).Open());
            entry.Write("new");
        }
        if (!fits)
        {
            // Extracting two levels deep keeps an escaped "../b.txt" inside the persistent folder,
            // where the search below would find it.
            Assert.Throws<InvalidDataException>(() => ZipUtils.UnZipFilesFromMemoryStream(memory, At("in/side"), true));
            Assert.Empty(Directory.GetFiles(Folders.Persistent, "b.txt", SearchOption.AllDirectories));
            return;
        }
        ZipUtils.UnZipFilesFromMemoryStream(memory, At("in"), false);
        Assert.True(Directory.Exists(At("in/empty")));
        // Different content shows whether the file was replaced: the last argument decides if
        // existing files are overwritten.
        File.WriteAllText(At("in/" + name), "kept");
        ZipUtils.UnZipFilesFromMemoryStream(memory, At("in"), false);
        Assert.Equal("kept", File.ReadAllText(At("in/" + name)));
        ZipUtils.UnZipFilesFromMemoryStream(memory, At("in"), true);
        Assert.Equal("new", File.ReadAllText(At("in/" + name)));

        File.Delete(At("in/" + name));
        Directory.CreateDirectory(At("in/" + name));
        ZipUtils.UnZipFilesFromMemoryStream(memory, At("in"), true);
        Assert.Equal("new", File.ReadAllText(At("in/" + name)));
    }

    [Fact]
    public void A_damaged_archive_does_not_overwrite_the_existing_file()
    {
        const string Name = "a.txt";
        const int LocalHeader = 30;
        var memory = new MemoryStream();
        using (var zip = new ZipArchive(memory, ZipArchiveMode.Create, leaveOpen: true))
        using (var entry = new StreamWriter(zip.CreateEntry(Name).Open())) entry.Write("new");
        // A ZIP local header has 30 fixed bytes followed by the name, so index 35 is the first
        // byte of the compressed data. The low bits of 0xff announce a reserved Deflate block
        // type, which makes decompression fail.
        memory.GetBuffer()[LocalHeader + Name.Length] = 0xff;
        File.WriteAllText(At(Name), "old");
        Assert.Throws<InvalidDataException>(() => ZipUtils.UnZipFilesFromMemoryStream(memory, Folders.Persistent, true));
        Assert.Equal("old", File.ReadAllText(At(Name)));
    }

    [Theory]
    [InlineData("No space left on device : '/tmp/a'", UpdateHelper.IOErrorType.DiskIsFull)]
    [InlineData("There is not enough space on the disk. : 'C:\\a'", UpdateHelper.IOErrorType.DiskIsFull)]
    [InlineData("Access to the path '/tmp/a' is denied.", UpdateHelper.IOErrorType.UnKnown)]
    public void A_full_disk_is_recognised_by_its_error_message(string error, UpdateHelper.IOErrorType kind) =>
        Assert.Equal(kind, UpdateHelper.GetIOErrorTypeFromErrorString(error));

    /// <summary>
    /// Exactly 1 MiB still counts as K, one byte more switches to M, and 5 GiB stays in M as
    /// 5,120.00M.
    /// </summary>
    [Theory]
    [InlineData(1048576, "1024K")]
    [InlineData(1048577, "1.00M")]
    [InlineData(5368709120, "5,120.00M")]
    public void Sizes_are_formatted_for_players(long bytes, string text) => Assert.Equal(text, LoginUILogic.SizeText(bytes));

    /// <summary>
    /// The download covers the range from 0.4 to 1, so half done gives 0.4 + 0.6 * 0.5 = 0.7. A
    /// total of 0 counts as finished. The shifted values exceed 32 bits.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1f)]
    [InlineData(0, 8, 0.4f)]
    [InlineData(4L << 32, 8L << 32, 0.7f)]
    public void A_download_fills_the_rest_of_the_progress_bar(long done, long total, float progress) =>
        Assert.Equal(progress, LoginUILogic.DownloadProgress(done, total), 0.001f);

    /// <summary>
    /// 50 MiB need 100 MB, 51 MiB need 102. In the last two cases the free space exceeds 32 bits
    /// once it is converted to bytes: 2097152 MB are 2^41 bytes.
    /// </summary>
    [Theory]
    [InlineData(52428800, 100, true)]
    [InlineData(53477376, 100, false)]
    [InlineData(1, 2097152, true)]
    [InlineData(1, int.MaxValue, true)]
    public void A_download_needs_twice_its_size_on_disk(long bytes, int freeMegabytes, bool fits) => Assert.Equal(fits, LoginUILogic.HasDiskSpace(bytes, freeMegabytes));

    [Fact]
    public void A_damaged_line_in_the_tips_is_skipped()
    {
        UpdateTips.Read("00\tzero\n01\tone\ndamaged\n03\tthree");
        // The line without a tab is dropped with one error, and reading goes on with the next
        // line.
        Assert.Equal(("zero", null, "three"), (UpdateTips.GetTipByID(0), UpdateTips.GetTipByID(2), UpdateTips.GetTipByID(3)));
        Assert.Single(world.TakeErrors());
    }

    [Fact]
    public void Pictures_in_the_gallery_are_never_overwritten()
    {
        File.WriteAllText(At("1.png"), "first");
        Assert.EndsWith("/1.png", PhoneDevice.CopyToGallery(At("1.png"), At("gallery")));
        File.WriteAllText(At("1.png"), "second");
        Assert.EndsWith("/1 (2).png", PhoneDevice.CopyToGallery(At("1.png"), At("gallery")));
        Assert.Equal("first", File.ReadAllText(At("gallery/1.png")));
    }
}
