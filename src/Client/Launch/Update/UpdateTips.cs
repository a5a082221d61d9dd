using Engine;
using static UpdateHelper;

/// <summary>The messages shown during launch. They are available before any tables are loaded.</summary>
public class UpdateTips
{
    const string Resource = "Tips/UpdateTips";

    static readonly Dictionary<int, string> m_dicData = [];

    static UpdateTips() => GameStatics.EndWithGame(static () => m_dicData.Clear());

    public static string? GetTipByID(int id)
    {
        if (m_dicData.Count == 0) InitData();
        return m_dicData.GetValueOrDefault(id);
    }

    static void InitData()
    {
        var asset = BuiltIn.Load<TextAsset>(Resource);
        if (asset == null)
        {
            DebugLogger.LogError("update tip load error");
            return;
        }
        Read(asset.Text);
    }

    /// <summary>Reads the messages. The ID of a message is its line number, starting at 0. The part before the tab is a note for editors of the file.</summary>
    internal static void Read(string text)
    {
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            if (lines[i].Split('\t') is [_, var tip]) m_dicData[i] = tip;
            else DebugLogger.LogError("update tip error: row data format error");
        }
    }

    public static string? GetUpdateErrorTip(UpdateResult result) => GetTipByID(result switch
    {
        UpdateResult.GetVersionFail or UpdateResult.GetFileListFail or UpdateResult.LoadRomoteFailListError => 11,
        UpdateResult.DownloadInComplete => 12,
        UpdateResult.DownloadFail => 13,
        UpdateResult.CopyDataFileFail => 14,
        UpdateResult.GenerateVersionFileFail => 15,
        UpdateResult.GenerateFileListFail => 16,
        UpdateResult.CleanCacheFail => 17,
        UpdateResult.DiskSpaceIsFull => 30,
        _ => 18,
    });

    /// <summary>Whether it is worth trying again, because the failure may be temporary.</summary>
    public static bool CheckNeedRetry(UpdateResult result) => result is UpdateResult.GetVersionFail or UpdateResult.GetFileListFail
        or UpdateResult.DownloadInComplete or UpdateResult.DownloadFail or UpdateResult.LoadRomoteFailListError;
}
