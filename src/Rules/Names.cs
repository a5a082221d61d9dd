using System.Globalization;
using System.Text;

namespace Rules;

/// <summary>Defines which letters are allowed in the names of characters and guilds.</summary>
public static class Names
{
    static readonly Encoding code = CodePagesEncodingProvider.Instance.GetEncoding("gb18030")!;

    /// <summary>
    /// Returns whether a letter is allowed. Letters and symbols that GB 18030 encodes in one or two bytes are allowed, and so are the letters of some
    /// other scripts. Emoji and anything missing from the game's fonts are not.
    /// </summary>
    public static bool IsAllowed(char letter) => char.GetUnicodeCategory(letter) is not (UnicodeCategory.Control or UnicodeCategory.Surrogate or UnicodeCategory.PrivateUse)
        && (code.GetByteCount([letter]) <= 2 || char.IsLetter(letter) && IsInFonts(letter));

    /// <summary>
    /// Returns whether the game's fonts contain this Latin, Greek, Cyrillic or Korean letter. They lack a few rare ones at the end of each block.
    /// </summary>
    static bool IsInFonts(char letter) => letter is < '\u0526' or >= '\u1E00' and < '\u1EFC' or >= '\uAC00' and < '\uD7A4';
}
