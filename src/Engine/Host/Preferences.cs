using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Saved settings: integers, floats and strings. They are written by <see cref="Save"/> and at the end of the run. Several instances of the game can
/// run at once, because each one only writes the values that it has changed.
/// </summary>
public static class Preferences
{
    sealed record Stored(SortedDictionary<string, int> Ints, SortedDictionary<string, float> Floats, SortedDictionary<string, string> Texts);

    static readonly JsonSerializerOptions style = new() { WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static Dictionary<string, object>? values;
    static readonly HashSet<string> changed = new(StringComparer.Ordinal);

    static string File => $"{Folders.Persistent}/preferences.json";
    static Dictionary<string, object> Values => values ??= Read() ?? new(StringComparer.Ordinal);

    /// <summary>Returns an integer. Strings that contain an integer are converted. Other types return the default.</summary>
    public static int GetInt(string key, int otherwise = 0) => Values.GetValueOrDefault(key) switch
    {
        int i => i,
        string s when int.TryParse(s, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var n) => n,
        _ => otherwise,
    };

    public static float GetFloat(string key, float otherwise = 0f) => Values.GetValueOrDefault(key) is float f ? f : otherwise;
    public static string GetText(string key, string otherwise = "") => Values.GetValueOrDefault(key) as string ?? otherwise;
    public static void Set(string key, int v) => Put(key, v);
    public static void Set(string key, float v) => Put(key, v);
    public static void Set(string key, string? v) => Put(key, v ?? "");
    public static bool Has(string key) => Values.ContainsKey(key);

    public static void Delete(string key)
    {
        if (Values.Remove(key)) changed.Add(key);
    }

    public static void Save()
    {
        if (changed.Count == 0 || Folders.Persistent.Length == 0) return;
        try
        {
            using var turn = SafeFile.Lock(File);
            SafeFile.Write(File, JsonSerializer.SerializeToUtf8Bytes(Pack(WithOthers()), style));
            changed.Clear();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot save the settings: {e.Message}");
        }
    }

    /// <summary>Returns the current content of the file with this instance's changes applied.</summary>
    static Dictionary<string, object> WithOthers()
    {
        if (Read() is not { } stored) return Values;
        foreach (var key in changed)
        {
            if (Values.TryGetValue(key, out var value)) stored[key] = value;
            else stored.Remove(key);
        }
        return stored;
    }

    static Stored Pack(Dictionary<string, object> all)
    {
        return new Stored(Of<int>(), Of<float>(), Of<string>());

        SortedDictionary<string, T> Of<T>()
        {
            var found = new SortedDictionary<string, T>(StringComparer.Ordinal);
            foreach (var (key, value) in all)
                if (value is T t) found[key] = t;
            return found;
        }
    }

    /// <summary>Saves the settings. The next access reads the file again.</summary>
    internal static void Close()
    {
        if (values is not null) Save();
        values = null;
        changed.Clear();
    }

    static void Put(string key, object value)
    {
        Values[key] = value;
        changed.Add(key);
    }

    /// <summary>Returns null if there is no readable file.</summary>
    static Dictionary<string, object>? Read()
    {
        if (!System.IO.File.Exists(File)) return null;
        try
        {
            if (JsonSerializer.Deserialize<Stored>(System.IO.File.ReadAllBytes(File)) is not { Ints: not null, Floats: not null, Texts: not null } stored)
                throw new JsonException("parts are missing");
            var loaded = new Dictionary<string, object>(StringComparer.Ordinal);
            foreach (var (key, value) in stored.Ints) loaded[key] = value;
            foreach (var (key, value) in stored.Floats) loaded[key] = value;
            foreach (var (key, value) in stored.Texts) loaded[key] = value;
            return loaded;
        }
        catch (JsonException e)
        {
            SafeFile.RenameDamaged(File, e.Message);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot read the settings: {e.Message}");
        }
        return null;
    }
}
