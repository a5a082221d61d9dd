using System.Text;

namespace Rules;

/// <summary>What names of heroes and guilds are made of.</summary>
public static class Names
{
    static readonly Encoding code = CodePagesEncodingProvider.Instance.GetEncoding("gb18030")!;

    /// <summary>The letters of all languages, and the signs that the servers' shorter code has. No emoji, and nothing that can't be seen.</summary>
    public static bool Takes(char letter) =>
        !char.IsControl(letter) && !char.IsSurrogate(letter) && (char.IsLetterOrDigit(letter) || code.GetByteCount([letter]) <= 2);
}
