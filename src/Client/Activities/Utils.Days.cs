namespace GCGame;

// Functions for things that happen once a day.
public partial class Utils
{
    static bool m_IsTodaySigned;

    static Utils() => GameStatics.EndWithGame(static () => m_IsTodaySigned = false);

    public static bool IsTodaySigned() => m_IsTodaySigned;
    public static void SetTodaySigned(bool isSigned) => m_IsTodaySigned = isSigned;

    /// <summary>Whether <see cref="SaveNewDay"/> has not been called for this character today. Only the day of the year is stored.</summary>
    public static bool IsNewDay(string charIDStr) => ClientSaveManager.Instance().GetClentSaveDataItem(charIDStr)?.LastDayOfYear != DateTime.Now.DayOfYear;

    public static void SaveNewDay(string charIDStr)
    {
        var record = ClientSaveManager.Instance().GetClentSaveDataItem(charIDStr) ?? new ClientSaveDataItem();
        record.LastDayOfYear = DateTime.Now.DayOfYear;
        ClientSaveManager.Instance().AddClientSaveDataInfo(charIDStr, record);
    }
}
