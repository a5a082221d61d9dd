/*
 * Checks how version texts become numbers, how the two-line version file is read and written, and
 * which version number the login sends. The test runner makes a new instance for each case, so
 * each one gets its own world, created without starting the game. Tests that cause errors take
 * them out of that world with TakeErrors, either to count them or to clear them. Version loading
 * and file requests finish only while the world is stepped, so those tests use StepUntil before
 * they look at a result.
 */
using Engine;

public sealed class VersionTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The number is first * 10000 + second * 100 + third, with missing parts as 0: " 1.2 " gives 1
    /// * 10000 + 2 * 100 = 10200. Parts stop at 99 because 100 would spill into the next part. Here
    /// -1 marks a text that must be rejected.
    /// </summary>
    [Theory]
    [InlineData("0.0.0", 0)]
    [InlineData("99.99.99", 999999)]
    [InlineData("7", 70000)]
    [InlineData(" 1.2 ", 10200)]
    [InlineData("100.0.0", -1)]
    [InlineData("1..2", -1)]
    [InlineData("1.2.3.4", -1)]
    [InlineData("-1.0.0", -1)]
    [InlineData("", -1)]
    public void Application_versions_have_up_to_three_numbers_below_100(string text, int number)
    {
        if (number >= 0)
        {
            Assert.Equal((number, new AppVersion(number)), (new AppVersion(text).AppVersionInt, new AppVersion(text)));
            return;
        }
        Assert.Equal("Illegal version string:" + text, Assert.Throws<ArgumentException>(() => new AppVersion(text)).Message);
        // A rejected text is logged once as well as thrown.
        Assert.Single(world.TakeErrors());
    }

    [Fact]
    public void Versions_are_compared_by_number()
    {
        // The numbers are 10999 and 11000. Compared as text, "1.10" would come before "1.9.99".
        AppVersion older = new("1.9.99"), newer = new("1.10");
        Assert.True(newer > older && older <= newer && older != newer && newer.CompareTo(older) == 1 && older != null!);
        Assert.Equal(("1.10.0", 11000), (newer.ToString(), newer.AppVersionExceptPatchVersion));
        // Only the ordering operators refuse null; the comparison with != above accepts it.
        Assert.Throws<ArgumentNullException>(() => newer > null);
    }

    /// <summary>
    /// Lines after the second are ignored, and both kinds of line end work. A resource version
    /// without a second number becomes 0.0. If either line is unreadable, both results are null.
    /// </summary>
    [Theory]
    [InlineData("1.2.3\r\n45.12078\r\nmore", "1.2.3", "45.12078", 0)]
    [InlineData("1.2.3\n45", "1.2.3", "0.0", 0)]
    [InlineData("1.2.3\nx.1", null, null, 0)]
    [InlineData("1.2.3", null, null, 1)]
    [InlineData("<html>\n</html>", null, null, 1)]
    public void A_version_file_has_two_lines(string text, string? app, string? resources, int errors)
    {
        Assert.Equal(app is not null, ResVersionFileReaderAndWriter.TryParse(text, out var appVersion, out var resVersion));
        Assert.Equal((app, resources), (appVersion?.AppVersionStr, resVersion?.ResVersionStr));
        Assert.Equal(errors, world.TakeErrors().Length);
    }

    /// <summary>
    /// A null text means that no file is written. The callback must still come, with null for the
    /// version, or whoever waits for it would hang.
    /// </summary>
    [Theory]
    [InlineData("1.2.3\n45.1", "1.2.3")]
    [InlineData("one\n45.1", null)]
    [InlineData(null, null)]
    public void A_request_for_a_version_always_gets_a_response(string? text, string? version)
    {
        var path = Folders.Persistent + "/version";
        if (text is not null) File.WriteAllText(path, text);
        var answers = new List<string?>();
        ResVersionFileReaderAndWriter.ReadRemoteResVersionFile(path, new SceneObject("reader").Add<AppVersionManager>(), (app, _) => answers.Add(app?.AppVersionStr));
        Assert.True(world.StepUntil(() => answers.Count > 0));
        Assert.Equal([version], answers);
        world.TakeErrors();
    }

    /// <summary>
    /// The expected value is the application number * 1000 plus the resource number: 10000 * 1000 +
    /// 47 = 10000047. A local file for 1.0.1 does not count, so the login falls back to resource
    /// version 1.
    /// </summary>
    [Theory]
    [InlineData(null, 10000001)]
    [InlineData("1.0.0\n47.3", 10000047)]
    [InlineData("1.0.1\n47.3", 10000001)]
    [InlineData("broken", 10000001)]
    public void The_login_version_includes_only_patches_for_this_application(string? local, int expected)
    {
        if (local is not null) GCGame.Utils.WriteStringToFile($"{Folders.Persistent}/VersionData/ResVersion.txt", local);
        var game = GameFixture.CreateGameManager();
        Assert.True(world.StepUntil(() => GameManager.AppVersion.StreamingAssetsVersionHasInit));
        Assert.Equal(expected, GameManager.AppVersion.GetServerVersion());
        // Unlike the login version, this keeps 47 even when the file belongs to another
        // application version.
        Assert.Equal(local is null or "broken" ? 0 : 47, UserConfigData.ClientResVersion);
        world.TakeErrors();
    }

    [Fact]
    public void Without_a_resource_version_the_login_sends_zero()
    {
        var versions = new SceneObject("versions").Add<AppVersionManager>();
        Assert.True(world.StepUntil(() => versions.StreamingAssetsVersionHasInit));
        // Cleared only after the initialisation has ended. The application part stays and the last
        // three digits become 000.
        versions.CurrentResVersion = null;
        Assert.Equal(10000000, versions.GetServerVersion());
        world.TakeErrors();
    }

    [Fact]
    public void If_a_version_cannot_be_written_the_old_one_is_kept()
    {
        var path = Folders.Persistent + "/ResVersion.txt";
        Assert.True(ResVersionFileReaderAndWriter.WriteResVersionFile(path, new AppVersion("1.2.3"), new ResVersion("45.12078")));
        // A folder with this name makes the write to the ".new" file fail, before the real file is
        // touched.
        Directory.CreateDirectory(path + ".new");
        Assert.False(ResVersionFileReaderAndWriter.WriteResVersionFile(path, new AppVersion("2"), new ResVersion("1.1")));
        Assert.Equal("1.2.3\n45.12078\n", File.ReadAllText(path));
        Assert.Single(world.TakeErrors());
    }

    [Fact]
    public void The_script_version_is_parsed_from_one_line()
    {
        // 2045 splits into 2 and 045, and the middle part keeps its three digits.
        Assert.Equal("2.045.7", ClientVersion.GetClientVersionDescription(2045, 7));
        Assert.True(ClientVersion.PraseAppVersion("12.345.6789\n", out var app, out var resources, out var revision));
        Assert.Equal((12, 345, 6789), (app, resources, revision));
    }
}
