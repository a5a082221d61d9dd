/*
 * Parses the major version from Device.SystemText in the private constructor and keeps it in a
 * singleton that is created on first use.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Engine;

/// <summary>The major version of the operating system, parsed from its description, or 0 if there is none.</summary>
public partial class OSVersionCode
{
    static OSVersionCode? instance;
    public static OSVersionCode Instance => instance ??= new OSVersionCode();
    /// <summary>
    /// The callback clears the singleton, so the next use of Instance parses the text again.
    /// </summary>
    static OSVersionCode() => GameStatics.EndWithGame(static () => instance = null);

    readonly int _os_version;

    OSVersionCode()
    {
        Log.Info(Device.SystemText);
        foreach (Match run in Versions().Matches(Device.SystemText))
        {
            // A run without a dot is skipped: in "Windows 10 10.0.19045" the bare 10 is passed
            // over and 10.0.19045 gives 10.
            if (run.Value.IndexOf('.') is not (>= 0 and var dot)) continue;
            _ = int.TryParse(run.Value[..dot], NumberStyles.None, CultureInfo.InvariantCulture, out _os_version);
            Log.Info(_os_version.ToString(CultureInfo.InvariantCulture));
        }
    }

    public int GetOperationSystemVersion => _os_version;

    [GeneratedRegex("[0-9.]+")]
    private static partial Regex Versions();
}
