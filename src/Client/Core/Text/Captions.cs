using Engine;

/// <summary>Some captions stand in the code in the game's first language. A text of the content may say them in another one.</summary>
public static class Captions
{
    const string Resource = "Tips/Captions";

    static Dictionary<string, string>? known;

    static Captions() => GameStatics.EndWithGame(static () => known = null);

    /// <summary>The content's words for a caption of the code; the caption itself where it has none.</summary>
    public static string Of(string caption) => (known ??= Read()).GetValueOrDefault(caption, caption);

    /// <summary>Each line holds a caption, a tab, and its translation; "\n" in them begins a new line.</summary>
    static Dictionary<string, string> Read()
    {
        var read = new Dictionary<string, string>();
        var asset = BuiltIn.Load<TextAsset>(Resource);
        if (asset == null) return read;
        foreach (var line in asset.Text.Split('\n'))
            if (line.TrimEnd('\r').Replace("\\n", "\n").Split('\t') is [var caption, var translation]) read[caption] = translation;
        return read;
    }
}
