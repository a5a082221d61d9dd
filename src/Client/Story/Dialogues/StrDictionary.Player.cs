namespace GCGame.Table;

// Texts that speak to the player.
public partial class StrDictionary
{
    // Words that depend on the player's sex: a form of address and a word inside sentences.
    const int MaleAddress = 1387, FemaleAddress = 1388, MaleWord = 1389, FemaleWord = 1390;

    /// <summary>Fills the player's name and the words that depend on the player's sex into a text.</summary>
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
