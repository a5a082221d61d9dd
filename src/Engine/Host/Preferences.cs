using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>Small saved values of this installation: whole numbers, numbers and texts. Written by <see cref="Save"/> and at the end.</summary>
public static class Preferences
{
    sealed record Stored(SortedDictionary<string, int> Ints, SortedDictionary<string, float> Floats, SortedDictionary<string, string> Texts);

    static readonly JsonSerializerOptions style = new() { WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static Dictionary<string, object>? values;
    static bool changed;

    static string File => $"{Folders.Persistent}/preferences.json";
    static Dictionary<string, object> Values => values ??= Load();

    /// <summary>A text that is a decimal number counts as that number; any other kind gives the default.</summary>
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

    public static void Delete(string key) => changed |= Values.Remove(key);

    public static void Save()
    {
        if (!changed || Folders.Persistent.Length == 0) return;
        var stored = new Stored(Of<int>(), Of<float>(), Of<string>());
        try
        {
            SafeFile.Write(File, JsonSerializer.SerializeToUtf8Bytes(stored, style));
            changed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The settings can't be saved: {e.Message}");
        }

        static SortedDictionary<string, T> Of<T>()
        {
            var found = new SortedDictionary<string, T>(StringComparer.Ordinal);
            foreach (var (key, value) in Values)
                if (value is T t) found[key] = t;
            return found;
        }
    }

    /// <summary>Saves, and reads the file again when next asked.</summary>
    internal static void Close()
    {
        if (values is not null) Save();
        values = null;
        changed = false;
    }

    static void Put(string key, object value)
    {
        Values[key] = value;
        changed = true;
    }

    static Dictionary<string, object> Load()
    {
        var loaded = new Dictionary<string, object>(StringComparer.Ordinal);
        if (!System.IO.File.Exists(File)) return loaded;
        try
        {
            if (JsonSerializer.Deserialize<Stored>(System.IO.File.ReadAllBytes(File)) is not { Ints: not null, Floats: not null, Texts: not null } stored)
                throw new JsonException("parts are missing");
            foreach (var (key, value) in stored.Ints) loaded[key] = value;
            foreach (var (key, value) in stored.Floats) loaded[key] = value;
            foreach (var (key, value) in stored.Texts) loaded[key] = value;
        }
        catch (JsonException e)
        {
            SafeFile.PutAside(File, e.Message);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The settings can't be read: {e.Message}");
        }
        return loaded;
    }
}
