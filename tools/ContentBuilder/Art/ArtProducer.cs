using ModelMaker;

namespace ContentBuilder.Art;

/// <summary>
/// Produces one piece of the art that ModelMaker generates, such as a character, a scene, a set of images or a sound. It reads no files, so it only
/// runs again when ModelMaker's own code changes.
/// </summary>
sealed class ArtProducer(ArtWork work) : IContentProducer
{
    public string Name => "art/" + work.Name;

    public bool IsLarge => work.IsLarge;

    public IReadOnlyList<string> Folders => ["art"];

    public string Version => CodeVersion.Of(typeof(Studio));

    public IEnumerable<(string Path, byte[] Bytes)> Produce(string content) => work.Make().Select(static f => (f.Path, f.Bytes));
}
