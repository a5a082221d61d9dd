using ModelMaker;

namespace ContentBuilder.Art;

/// <summary>A work of the art that is made from code: a figure, a scene, pictures or a sound. It needs no files, so its own program's version says when it is stale.</summary>
sealed class ArtProducer(ArtWork work) : IContentProducer
{
    public string Name => "art/" + work.Name;

    public bool IsLarge => work.IsLarge;

    public IReadOnlyList<string> Folders => ["art"];

    public string Version => CodeVersion.Of(typeof(Studio));

    public IEnumerable<(string Path, byte[] Bytes)> Produce(string content) => work.Make().Select(static f => (f.Path, f.Bytes));
}
