/*
 * Checks that an interrupted SafeFile.Write leaves the previous content in place and that a second
 * RenameDamaged keeps the first damaged file. Each test works in its own temporary folder.
 * SafeFile.Before is a static hook that receives the name of a step, so Dispose clears it before
 * deleting the folder.
 */
using Engine;

namespace EngineTests;

public sealed class SafeFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("safe-").FullName;

    public void Dispose()
    {
        SafeFile.Before = null;
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("create")]
    [InlineData("write")]
    [InlineData("write the rest")]
    [InlineData("replace")]
    public void A_write_that_ends_halfway_leaves_the_old_file(string step)
    {
        var path = folder + "/players/save.data";
        SafeFile.Write(path, "the old one"u8);
        SafeFile.Before = at =>
        {
            if (at == step) throw new IOException("the process ended");
        };
        Assert.Throws<IOException>(() => SafeFile.Write(path, "the new and longer one"u8));
        Assert.Equal("the old one", File.ReadAllText(path));

        SafeFile.Before = null;
        SafeFile.Write(path, "new"u8);
        Assert.Equal("new", File.ReadAllText(path));
        // An interrupted write may leave a partial file beside the target; a single file here
        // means that the next write removed or reused it.
        Assert.Single(Directory.GetFiles(folder + "/players"));
    }

    [Fact]
    public void Damaged_files_are_all_kept()
    {
        var path = folder + "/save.data";
        foreach (var text in (string[])["first", "second"])
        {
            File.WriteAllText(path, text);
            SafeFile.RenameDamaged(path, "test");
        }
        Assert.False(File.Exists(path));
        Assert.Equal(["first", "second"], Directory.GetFiles(folder).Select(File.ReadAllText).Order());
    }
}
