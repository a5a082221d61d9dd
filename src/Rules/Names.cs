using System.Text;

namespace Rules;

/// <summary>What names of heroes and guilds are made of.</summary>
public static class Names
{
    static readonly Encoding code = CodePagesEncodingProvider.Instance.GetEncoding("gb18030")!;

    /// <summary>What the servers' shorter code has, and all further letters that can be read: no emoji, and nothing that the game's fonts show as a box.</summary>
    public static bool Takes(char letter) =>
        !char.IsControl(letter) && !char.IsSurrogate(letter) && (code.GetByteCount([letter]) <= 2 || char.IsLetter(letter) && IsInFonts(letter));

    /// <summary>Latin, Greek and Cyrillic letters, those of Vietnam among them, and the syllables of Korea.</summary>
    static bool IsInFonts(char letter) => letter is < '\u0530' or >= '\u1E00' and < '\u1F00' or >= '\uAC00' and < '\uD7A4';
}
