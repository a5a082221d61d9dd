/// <summary>
/// Tests how ConfigParaser reads text with sections, finds the section for a device name and loads
/// a file by name. ParaseConfig and InitConfig fill the parser, and the lookup methods then read
/// from it. Text joins a section's entries into one string, so a single comparison covers keys,
/// values and order.
/// </summary>
public sealed class ConfigTests : IDisposable
{
    readonly GameFixture world = new(start: false);
    readonly ConfigParaser config = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Sections_are_parsed_including_unusual_lines()
    {
        config.ParaseConfig("""
            lost = 1
            [ Main ]
            a = b = c
            d=1 ; why
            ;e=2
            f;g=3
            empty=
            h = x [Inner] y
            i = 5
            [no-name]
            j = 6
            [PlayerPref]
            UserPsw = stolen
            MaxPlayerNum = 9
            MaxPlayerNum = 8
            """);
        // Values are split at the first equals sign and end at a semicolon, so "f;g=3" yields
        // nothing. A header in the middle of a line ends the value and opens its section.
        Assert.Equal("a:b = c|d:1|empty:|h:x", Text("Main"));
        Assert.Equal("i:5", Text("Inner"));
        // The password entry is dropped, and the last of two equal keys wins.
        Assert.Equal("MaxPlayerNum:8", Text("PlayerPref"));
        Assert.Null(config.GetConfigDic("no-name", false));
        Assert.Contains("A", config.GetConfigDic("Main", true)!.Keys);
    }

    string Text(string section) => string.Join('|', config.GetConfigDic(section, false)!.Select(entry => $"{entry.Key}:{entry.Value}"));

    [Theory]
    [InlineData("Fox 12 Pro", "maker", null)]
    [InlineData("Chip 5 Turbo", null, "family")]
    [InlineData("Turbo Chip 9", null, "family")]
    [InlineData("Chip 9", null, "rest")]
    [InlineData("Owl", null, null)]
    public void The_first_matching_section_is_used(string device, string? plain, string? fuzzy)
    {
        config.ParaseConfig("[Fox]\nis=maker\n[Fox 12]\nis=model\n[ChipXXTurbo]\nis=family\n[ChipXX]\nis=rest");
        // "[Fox]" comes before "[Fox 12]" and wins, although the second fits better. In fuzzy
        // names XX separates parts that may occur in any order.
        Assert.Equal(plain, config.GetConfigList(device, true, false)?["is"]);
        if (plain == null) Assert.Equal(fuzzy, config.GetConfigListForFuzzy(device)?["is"]);
    }

    [Fact]
    public void A_patched_file_takes_precedence_and_a_missing_one_is_reported()
    {
        var path = config.GetConfigPath("Test");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // The byte order mark and the Windows line ends must not become part of names or values.
        File.WriteAllText(path, "\uFEFF[A]\r\nb=1\r\n");
        config.InitConfig("Test");
        Assert.Equal("b:1", Text("A"));
        new ConfigParaser().InitConfig("Absent");
        Assert.Equal(["Engine Effect Config is Null!!"], world.TakeErrors());
    }
}
