using System.Globalization;

namespace GCGame.Table;

/// <summary>
/// Resolves references to the text that players see. Data, windows and code refer to a string as "#{id}". Servers append arguments separated by
/// asterisks, as in "#{4984}*2*-15". An invalid reference returns an error message.
/// </summary>
public partial class StrDictionary
{
    public static string GetClientDictionaryString(int ClientDictionaryID, params object?[]? args) =>
        GetClientDictionaryString($"#{{{ClientDictionaryID.ToString(CultureInfo.InvariantCulture)}}}", args);

    /// <summary>Returns the string for "#{id}" with its placeholders filled in.</summary>
    public static string GetClientDictionaryString(string? ClientDictionaryStr, params object?[]? args)
    {
        if (string.IsNullOrEmpty(ClientDictionaryStr)) return "EmptyString -- ClientDictionary ERROR0";
        if (ClientDictionaryStr.Length < 3) return ClientDictionaryStr + " -- ClientDictionary ERROR1 Length < 3";
        var row = TableManager.GetStrDictionaryByID(IdOf(ClientDictionaryStr), 0);
        if (row == null) return ClientDictionaryStr + " -- ClientDictionary ERROR2";
        return (args is { Length: > 0 } ? Format(row.StrDictionary, args) : row.StrDictionary).Replace("#r", "\n");
    }

    /// <summary>
    /// Returns the string for a reference from the server. If there are no arguments, the string is returned as stored in the table, including its
    /// line break marks.
    /// </summary>
    public static string GetServerDictionaryFormatString(string? ServerSendedDictionaryStr)
    {
        var text = ServerSendedDictionaryStr;
        if (string.IsNullOrEmpty(text)) return "EmptyString -- ServerDictionaryFormat ERROR0";
        if (text[0] != '#') return text + " -- ServerDictionaryFormat ERROR1 FirstChar is not #";
        var parts = text.Split('*');
        if (parts.Length > 1) return GetClientDictionaryString(parts[0], parts[1..]);
        if (text.Length < 3) return text + " -- ServerDictionaryFormat ERROR2 Length < 3";
        var row = TryIdOf(text, out var id) ? TableManager.GetStrDictionaryByID(id, 0) : null;
        return row?.StrDictionary ?? text + " -- ServerDictionaryFormat ERROR3";
    }

    public static bool IsServerDictionaryFormatString(string? ServerSendedDictionaryStr) =>
        !string.IsNullOrEmpty(ServerSendedDictionaryStr) && ServerSendedDictionaryStr[0] == '#'
        && IsClientDictionaryString(ServerSendedDictionaryStr.Split('*')[0]);

    public static bool IsClientDictionaryString(string? ClientDictionaryStr, params object?[]? args) =>
        ClientDictionaryStr is { Length: >= 3 } && TableManager.GetStrDictionaryByID(IdOf(ClientDictionaryStr), 0) != null;

    static string Format(string text, object?[] args)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, args);
        }
        catch (FormatException)
        {
            return "format exception" + text;
        }
    }

    static int IdOf(string reference) =>
        TryIdOf(reference, out var id) ? id : throw new FormatException($"\"{reference}\" is not a valid text reference.");

    /// <summary>Parses the number between the first two characters and the last one, without checking those characters.</summary>
    static bool TryIdOf(string reference, out int id) =>
        int.TryParse(reference.AsSpan(2, reference.Length - 3), NumberStyles.Integer, CultureInfo.InvariantCulture, out id);
}
