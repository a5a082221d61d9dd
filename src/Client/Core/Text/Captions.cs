using Engine;

/// <summary>Translates captions that the code contains in the game's original language. The translations come from an optional content file.</summary>
public static class Captions
{
    const string Resource = "Tips/Captions";

    static Dictionary<string, string>? known;

    static Captions() => GameStatics.EndWithGame(static () => known = null);

    /// <summary>Returns the translation of a caption, or the caption itself if there is none.</summary>
    public static string Of(string caption) => (known ??= Read()).GetValueOrDefault(caption, caption);

    /// <summary>Reads the translations. Each line consists of a caption, a tab and the translation. "\n" stands for a line break.</summary>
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
