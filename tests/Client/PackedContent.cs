using ContentBuilder;

/// <summary>The packed demo content. It is updated on first use, which is fast if nothing has changed.</summary>
static class PackedContent
{
    static readonly Lazy<string> packed = new(Pack);

    public static readonly string Root = Path.GetDirectoryName(Path.GetDirectoryName(ScriptFiles.Folder))!;
    public static string Folder => packed.Value;

    static string Pack()
    {
        var cache = Path.Combine(Root, ".cache");
        new Packer(Path.Combine(Root, "content"), Path.Combine(cache, "content"), cache).Pack();
        return Path.Combine(cache, "content");
    }
}
