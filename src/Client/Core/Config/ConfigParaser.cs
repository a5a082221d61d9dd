using System.Text.RegularExpressions;
using Engine;

/// <summary>
/// Reads a text file that consists of sections. Each one starts with "[name]", followed by lines of the form key=value. A ";" starts a comment. Any
/// "[" ends the section, even within a value.
/// </summary>
public partial class ConfigParaser
{
    const string PreferenceSection = "PlayerPref";
    const string Wildcard = "XX";

    /// <summary>The text of each section, keyed by name. The order is that of the file, because searches for part of a name return the first match.</summary>
    readonly OrderedDictionary<string, string> sectionDic = [];

    [GeneratedRegex(@"\[[\w\s\.]*\][^\[]*")]
    static partial Regex regexSection { get; }

    [GeneratedRegex(@"\[(.*)\]")]
    static partial Regex regexSectionTitle { get; }

    /// <summary>Returns the path of a file's patched copy.</summary>
    public string GetConfigPath(string configName) => Folders.Persistent + "/ResData/Config/" + configName + ".txt";

    /// <summary>Loads the patched copy of a file, or the one that ships with the application if there is none.</summary>
    public void InitConfig(string configName)
    {
        var path = GetConfigPath(configName);
        if (File.Exists(path))
        {
            ParaseConfig(File.ReadAllText(path));
            return;
        }
        var text = BuiltIn.Load<TextAsset>("Config/" + configName);
        if (text != null) ParaseConfig(text.Text.TrimStart('\uFEFF'));
        else DebugLogger.LogError("Engine Effect Config is Null!!");
    }

    public void ParaseConfig(string configText)
    {
        foreach (Match section in regexSection.Matches(configText))
        {
            var name = regexSectionTitle.Match(section.Value).Groups[1].Value.Trim();
            if (sectionDic.ContainsKey(name)) Log.Warning($"A configuration contains the section [{name}] twice. The last one is used.");
            sectionDic[name] = section.Value;
        }
    }

    /// <summary>Returns the entries of the section with exactly this name, or null if there is none.</summary>
    public Dictionary<string, string>? GetConfigDic(string sectionName, bool keyToUpper)
    {
        if (GetSectionValue(sectionName) is not { } text) return null;
        var entries = new Dictionary<string, string>();
        foreach (var line in text.Split('\n'))
        {
            if (ReadEntry(line) is not var (key, value)) continue;
            if (sectionName == PreferenceSection && key == PlayerPreferenceData.keyPsw)
            {
                Log.Warning("A configuration tried to set the saved password. This entry is ignored.");
                continue;
            }
            if (keyToUpper) key = key.ToUpperInvariant();
            if (entries.ContainsKey(key)) Log.Warning($"The section [{sectionName}] contains {key} twice. The last value is used.");
            entries[key] = value;
        }
        return entries;
    }

    /// <param name="sectionName">The name of a section or, if <paramref name="fuzzy"/> is set, a string that contains it.</param>
    /// <param name="fuzzy">Whether to use the first section whose name occurs in the given string.</param>
    public Dictionary<string, string>? GetConfigList(string sectionName, bool fuzzy, bool keyToUpper)
    {
        if (!fuzzy) return GetConfigDic(sectionName, keyToUpper);
        return First(name => Contains(sectionName, name)) is { } found ? GetConfigDic(found, keyToUpper) : null;
    }

    /// <summary>Returns the entries of the first section whose name occurs in the given string. "XX" in a section's name matches anything.</summary>
    public Dictionary<string, string>? GetConfigListForFuzzy(string sectionName)
    {
        var found = First(name =>
        {
            var at = name.IndexOf(Wildcard, StringComparison.Ordinal);
            return at < 0 ? Contains(sectionName, name) : Contains(sectionName, name[..at]) && Contains(sectionName, name[(at + Wildcard.Length)..]);
        });
        return found == null ? null : GetConfigDic(found, false);
    }

    public string? GetSectionValue(string sectionName) => sectionDic.GetValueOrDefault(sectionName);

    string? First(Func<string, bool> fits) => sectionDic.Keys.FirstOrDefault(fits);

    static bool Contains(string text, string part) => text.Contains(part, StringComparison.Ordinal);

    static (string Key, string Value)? ReadEntry(string line)
    {
        var comment = line.IndexOf(';');
        if (comment >= 0) line = line[..comment];
        var equals = line.IndexOf('=');
        return equals < 0 ? null : (line[..equals].Trim(), line[(equals + 1)..].Trim());
    }
}
