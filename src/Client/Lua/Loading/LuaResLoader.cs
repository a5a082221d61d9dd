using Engine;
using LuaFramework;

/// <summary>Loads scripts from downloaded files, or from the built-in assets if there is no such file.</summary>
public class LuaResLoader : LuaFileLoader
{
    public override byte[]? ReadFile(string fileName) => ReadDownLoadFile(fileName) ?? ReadResourceFile(fileName) ?? base.ReadFile(fileName);

    public byte[]? ReadDownLoadFile(string fileName)
    {
        var name = WithExtension(fileName);
        return ReadIfThere(Path.IsPathRooted(name) ? name : $"{LuaConst.luaResDir}/{name}");
    }

    public byte[]? ReadResourceFile(string fileName)
    {
        var text = BuiltIn.Load<TextAsset>("Lua/" + WithExtension(fileName));
        if (text == null)
            return null;
        var bytes = text.Bytes;
        BuiltIn.Release(text);
        return bytes;
    }

    /// <summary>Returns the paths at which a script was searched for, one per line.</summary>
    public string FindFileError(string fileName)
    {
        if (Path.IsPathRooted(fileName))
            return fileName;
        var name = fileName.EndsWith(".lua") ? fileName[..^4] : fileName;
        IEnumerable<string> places = [.. SearchPaths, $"./Resources/{name}.lua", $"{LuaConst.luaResDir}/{name}.lua"];
        return string.Concat(places.Select(place => $"\n\tno file '{place}'")).Replace("?", name);
    }

    static string WithExtension(string fileName) => fileName.EndsWith(".lua") ? fileName : fileName + ".lua";
}
