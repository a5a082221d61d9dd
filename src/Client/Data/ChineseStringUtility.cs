/*
 * Converts Chinese text to traditional characters with an ICU transliterator, which is opened when
 * first needed and then reused.
 */
using Engine;
using Icu;

namespace GCGame;

public static class ChineseStringUtility
{
    /// <summary>
    /// A null from a failed Open is kept too, so the error is logged once and opening is not
    /// retried.
    /// </summary>
    static readonly Lazy<Transliterator?> converter = new(Open);

    /// <summary>Returns the text in traditional characters, or unchanged if the conversion would change its length.</summary>
    public static string ToTraditional(string source)
    {
        ArgumentNullException.ThrowIfNull(source);
        var converted = source.Length > 0 ? converter.Value?.Transliterate(source) : null;
        // A null result, from an empty text or a missing converter, has no length and therefore
        // also returns the source.
        return converted?.Length == source.Length ? converted : source;
    }

    static Transliterator? Open()
    {
        try
        {
            return Transliterator.CreateInstance("Simplified-Traditional");
        }
        catch (Exception error)
        {
            Log.Error($"Cannot convert texts to traditional Chinese: {error.Message}");
            return null;
        }
    }
}
