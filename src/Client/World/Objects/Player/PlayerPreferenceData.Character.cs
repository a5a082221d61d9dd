using Engine;

// Settings that are stored separately for each character. If there is no main player, nothing is saved and default values are returned.
public static partial class PlayerPreferenceData
{
    const string keyRename = "KeyRename";
    const string keyTongSign = "KeyTongSign";
    const string keyOffLineTime = "keyOffLineTime";
    const string keyChristmasRedPoint = "keyChristmasRedPoint";
    const string keyChristmasNotice = "keyChristmasNotice";
    const string keyChildrensDayRedPoint = "keyChildrensDayRedPoint";
    const string keyQixiGateRedPoint = "keyQixiGateRedPoint";

    /// <summary>Whether the free name change is still available.</summary>
    public static bool Rename { get => GetOwnInt(keyRename, 1, withoutPlayer: 0) == 1; set => SetOwn(keyRename, value ? 1 : 0); }

    public static string TongSign { get => GetOwnText(keyTongSign, ""); set => SetOwn(keyTongSign, value); }

    /// <summary>Gets or sets the date when the marker for the offline reward was last dismissed, as a number in the form YYYYMMDD.</summary>
    public static int OffLineTime { get => GetOwnInt(keyOffLineTime, 1); set => SetOwn(keyOffLineTime, value); }
    public static int ChristmasRedPoint { get => GetOwnInt(keyChristmasRedPoint, 0); set => SetOwn(keyChristmasRedPoint, value); }
    public static int ChristmasNotice { get => GetOwnInt(keyChristmasNotice, 0); set => SetOwn(keyChristmasNotice, value); }
    public static int ChildrensDayRedPoint { get => GetOwnInt(keyChildrensDayRedPoint, 0); set => SetOwn(keyChildrensDayRedPoint, value); }
    public static int QixiGateRedPoint { get => GetOwnInt(keyQixiGateRedPoint, 0); set => SetOwn(keyQixiGateRedPoint, value); }

    static int GetOwnInt(string key, int otherwise, int? withoutPlayer = null) =>
        OwnKey(key) is { } own ? Preferences.GetInt(own, otherwise) : withoutPlayer ?? otherwise;

    static string GetOwnText(string key, string otherwise) => OwnKey(key) is { } own ? Preferences.GetText(own, otherwise) : otherwise;

    static void SetOwn(string key, int value)
    {
        if (OwnKey(key) is { } own) Set(own, value);
    }

    static void SetOwn(string key, string value)
    {
        if (OwnKey(key) is { } own) Set(own, value);
    }

    static string? OwnKey(string key)
    {
        var net = ClientNetMng.GetInstance();
        return net != null && net.clientCI is { } player ? $"{player.GetCharID()}_{key}" : null;
    }
}
