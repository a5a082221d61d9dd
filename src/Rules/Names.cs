using System.Globalization;
using System.Text;

namespace Rules;

/// <summary>Which letters the names of characters and guilds may contain.</summary>
public static class Names
{
    static readonly Encoding code = CodePagesEncodingProvider.Instance.GetEncoding("gb18030")!;

    /// <summary>Characters that GB 18030 encodes in one or two bytes, and the letters of some further scripts. No emoji, and nothing that the game's fonts lack.</summary>
    public static bool Takes(char letter) => char.GetUnicodeCategory(letter) is not (UnicodeCategory.Control or UnicodeCategory.Surrogate or UnicodeCategory.PrivateUse)
        && (code.GetByteCount([letter]) <= 2 || char.IsLetter(letter) && IsInFonts(letter));

    /// <summary>Whether this is a Latin, Greek, Cyrillic or Korean letter, apart from a few rare ones at the end of their blocks.</summary>
    static bool IsInFonts(char letter) => letter is < '\u0526' or >= '\u1E00' and < '\u1EFC' or >= '\uAC00' and < '\uD7A4';
}
