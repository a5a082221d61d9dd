/*
 * Checks the two ways in which script files are found. LuaLoader derives a bundle name from the
 * folder in the script's name and reads from scripts added in memory, while LuaResLoader looks
 * through folders on disk. They differ on a missing script: the first throws when the bundle is
 * unknown, the second returns null.
 */
using System.Text;
using Engine;
using LuaFramework;

public sealed class LoaderTests : IDisposable
{
    readonly Headless world = Headless.Create();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The folder is put in lower case, its separators become underscores and "lua_" goes in front:
    /// a/b/c.lua is c.lua in lua_a_b. Case, a missing ".lua" and a missing ".assetbundle" make no
    /// difference.
    /// </summary>
    [Theory]
    [InlineData("System_KR/Main.lua", "lua_system_kr.assetbundle", "Main.lua")]
    [InlineData(@"System_KR\Main", "lua_system_kr.assetbundle", "main.lua")]
    [InlineData("Main", "lua.assetbundle", "Main.lua")]
    [InlineData("a/b/c.lua", "lua_a_b.assetbundle", "c.lua")]
    [InlineData("X/y.lua", "lua_x", "Y.lua")]
    public void A_script_is_found_in_the_bundle_of_its_folder(string name, string bundle, string asset)
    {
        var loader = new LuaLoader();
        loader.AddScripts(bundle, [ScriptFiles.Text(asset, "old"u8.ToArray())]);
        // Adding a script of the same name replaces the earlier one.
        loader.AddScripts(bundle, [ScriptFiles.Text(asset, "new"u8.ToArray())]);
        // Reading a script twice returns the same bytes.
        for (var read = 0; read < 2; read++)
            Assert.Equal("new", Encoding.UTF8.GetString(loader.ReadFile(name)!));
        Assert.Throws<KeyNotFoundException>(() => loader.ReadFile("Other/" + asset));
    }

    [Fact]
    public void Downloaded_scripts_take_precedence()
    {
        var loader = new LuaResLoader();
        loader.AddSearchPath(Folders.Persistent + "/more");
        Directory.CreateDirectory(LuaConst.luaResDir);
        Directory.CreateDirectory(Folders.Persistent + "/more");
        File.WriteAllText(Folders.Persistent + "/more/Bag.lua", "searched");
        Assert.Equal("searched", Encoding.UTF8.GetString(loader.ReadFile("Bag")!));
        File.WriteAllText(LuaConst.luaResDir + "/Bag.lua", "downloaded");
        Assert.Equal("downloaded", Encoding.UTF8.GetString(loader.ReadFile("Bag.lua")!));
        Assert.Null(loader.ReadFile("Nothing"));
        // The download folder is listed last here although it is searched first.
        string[] places = [Folders.Persistent + "/more/Bag.lua", "./Resources/Bag.lua", LuaConst.luaResDir + "/Bag.lua"];
        Assert.Equal(string.Concat(places.Select(place => $"\n\tno file '{place}'")), loader.FindFileError("Bag.lua"));
        // A rooted path is returned as it is, without a list of places.
        Assert.Equal("/root/Bag.lua", loader.FindFileError("/root/Bag.lua"));
    }
}
