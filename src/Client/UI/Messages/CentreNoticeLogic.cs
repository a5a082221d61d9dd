using Engine;
using GCGame.Table;

/// <summary>Short notices in the centre of the screen. A script displays them.</summary>
public static class CentreNoticeLogic
{
    static readonly HashSet<string> faulty = [];

    static CentreNoticeLogic() => GameStatics.EndWithGame(faulty.Clear);

    public static void AddNotice(int dicID, params object?[] args) =>
        Show(StrDictionary.GetClientDictionaryString("#{" + dicID + "}", args));

    public static void AddNotice(string? text, params string[] args)
    {
        if (args.Length > 0 && !string.IsNullOrEmpty(text)) text = Filled(text, args);
        Show(text);
    }

    public static void AddTypeNotice(int type, string? text, int id, int isTopTip)
    {
        if (LuaManager.GetInstance().Lives(out var lua))
            lua.CallFunction("UICenterNoticeLogic.AddTypeNotice", [lua.GetLuaTable("UICenterNoticeLogic"), type, text, id, isTopTip]);
    }

    public static void AddFunctionNotOpenNotice() => AddNotice(4974);

    /// <summary>
    /// Returns the message with its arguments filled in. Messages come from tables and servers, so one that does not match its arguments is returned
    /// unchanged.
    /// </summary>
    internal static string Filled(string text, object?[] args)
    {
        try
        {
            return string.Format(text, args);
        }
        catch (FormatException)
        {
            if (faulty.Add(text)) DebugLogger.LogError($"Cannot fill in the notice \"{text}\": its placeholders do not match the arguments.");
            return text;
        }
    }

    static void Show(string? text)
    {
        if (string.IsNullOrEmpty(text))
        {
            DebugLogger.LogError("Cannot show a notice without text.");
            return;
        }
        if (LuaManager.GetInstance().Lives(out var lua))
            lua.CallFunction("UICenterNoticeLogic.AddStrNotice", [lua.GetLuaTable("UICenterNoticeLogic"), text]);
    }
}
