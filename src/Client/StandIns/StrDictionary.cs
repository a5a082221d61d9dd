/*
 * Turns a dictionary reference into display text by cutting out its number, looking up the row,
 * filling in arguments and converting line breaks. Bad references return a marked error text
 * instead of throwing.
 */
using System.Globalization;

namespace GCGame.Table;

// Stand-in: only plain references.
public class StrDictionary
{
    public static string GetClientDictionaryString(string? ClientDictionaryStr, params object?[]? args)
    {
        if (string.IsNullOrEmpty(ClientDictionaryStr)) return "EmptyString -- ClientDictionary ERROR0";
        if (ClientDictionaryStr.Length < 3) return ClientDictionaryStr + " -- ClientDictionary ERROR1 Length < 3";
        // Drops the first two characters and the last: "#{123}" has length 6, so three characters
        // from index 2 give 123. A reference of length 3 leaves nothing to parse and ends in
        // ERROR2.
        if (!int.TryParse(ClientDictionaryStr.AsSpan(2, ClientDictionaryStr.Length - 3), out var id)
            || TableManager.GetStrDictionaryByID(id, 0)?.StrDictionary is not { } text) return ClientDictionaryStr + " -- ClientDictionary ERROR2";
        if (args is { Length: > 0 })
        {
            try { text = string.Format(CultureInfo.InvariantCulture, text, args); }
            catch (FormatException) { text = "format exception" + text; }
        }
        // Runs after formatting, so "#r" inside an argument becomes a line break too.
        return text.Replace("#r", "\n");
    }
}
