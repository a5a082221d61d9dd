namespace GCGame.Table;

// Strings that address the player.
public partial class StrDictionary
{
    // Dictionary IDs of words that depend on the character's gender. One is a form of address, the other is used within sentences.
    const int MaleAddress = 1387, FemaleAddress = 1388, MaleWord = 1389, FemaleWord = 1390;

    /// <summary>Inserts the player's name and the words that depend on the character's gender into a string.</summary>
    public static string GetClientString_WithNameSex(string? ClientStr)
    {
        if (string.IsNullOrEmpty(ClientStr)) return "";
        var isMale = LoginData.m_sbIsMale;
        return ClientStr
            .Replace("$R", Text(isMale ? MaleAddress : FemaleAddress))
            .Replace("$G", Text(isMale ? MaleWord : FemaleWord))
            .Replace("$N", LoginData.m_sRoleName)
            .Replace("#r", "\n");
    }

    public static string GetClientDictionaryString_WithNameSex(string? ClientDictionaryStr, params object?[]? args) =>
        GetClientString_WithNameSex(GetClientDictionaryString(ClientDictionaryStr, args));

    static string Text(int id) => TableManager.GetStrDictionaryByID(id, 0)?.StrDictionary ?? "";
}
