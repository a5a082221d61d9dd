using ModelMaker;

namespace ContentBuilder.Art;

/// <summary>The art that is made from code: figures, scenes, pictures and sounds. It needs no files, so its own program's version says when it is stale.</summary>
sealed class ArtProducer : IContentProducer
{
    public IReadOnlyList<string> Folders => ["art"];

    public string Version => CodeVersion.Of(typeof(Studio));

    public IEnumerable<(string Path, byte[] Bytes)> Produce(string content) => Studio.MakeAll().Select(static f => (f.Path, f.Bytes));
}
