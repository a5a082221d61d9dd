using ContentBuilder;

/// <summary>The game's own packed content, brought up to date: quick when nothing changed.</summary>
internal static class PackedContent
{
    private static readonly Lazy<string> packed = new(Pack);

    public static readonly string Root = Path.GetDirectoryName(Path.GetDirectoryName(ScriptFiles.Folder))!;
    public static string Folder => packed.Value;

    private static string Pack()
    {
        string cache = Path.Combine(Root, ".cache");
        new Packer(Path.Combine(Root, "content"), Path.Combine(cache, "content"), cache).Pack();
        return Path.Combine(cache, "content");
    }
}
