/*
 * Offers the rankings small helpers for time, text, the player's IDs and enums, with fallback
 * values when the game objects do not exist yet.
 */
using Engine;
using Google.Protobuf;

namespace Assets.KRMain.KRScript.RankingList;

public static class LocalUtils
{
    /// <summary>The offset of the server's time zone from UTC.</summary>
    const int ServerZoneSeconds = 28_800;

    public static DateTime GetServerTime() =>
        GameManager.gameManager != null && GameManager.gameManager.TongMgr is { } guild ? guild.Servertime : DateTime.UnixEpoch;

    public static DateTime Time_tToDateTime(long time) => DateTime.UnixEpoch.AddSeconds(time);
    /// <summary>
    /// Expects a time in the server's zone, so eight hours after the epoch gives 0. Fractions of a
    /// second are cut off.
    /// </summary>
    public static long DateTimeToTime_t(DateTime dateTime) => (long)(dateTime - DateTime.UnixEpoch).TotalSeconds - ServerZoneSeconds;

    /// <summary>
    /// Tries GBK first and falls back to UTF-8 if that gives an empty text.
    /// </summary>
    public static string ConversePBStringToString(ByteString bytes)
    {
        var text = ConverUtil.gbkToUtf8String(bytes.ToByteArray());
        return text.Length > 0 ? text : bytes.ToStringUtf8();
    }

    public static long GetMainPlayerCID() => ClientCI.GetClientCI()?.GetCharID() ?? 0;
    public static int GetMainPlayerTID() => GameManager.gameManager != null ? GameManager.gameManager.TongMgr?.GetTongID() ?? 0 : 0;

    /// <summary>
    /// An enum that is empty or has only negative values gives 0.
    /// </summary>
    public static int GetEnumMaxValue(Type enumType) => Math.Max(0, Enum.GetValues(enumType).Cast<object>().Select(Convert.ToInt32).DefaultIfEmpty().Max());
}
