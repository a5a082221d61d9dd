using System.Security.Cryptography;
using System.Text.Json;
using Server.Accounts;

namespace Server.Social;

/// <summary>The photos that players share, with short captions. They are stored next to the account database, or kept in memory if there is none.</summary>
sealed class PhotoBoard
{
    public const int MaxBytes = 2 << 20;
    const int MaxPerPlayer = 30, MaxPhotos = 200, MaxShown = 60, LongestText = 100, NameBytes = 8;

    /// <param name="Text">The caption, or null until the photo is published.</param>
    public sealed record Photo(string Name, string Account, string Author, long Time, string? Text);

    readonly string? folder;
    readonly List<Photo> photos = [];
    readonly Dictionary<string, byte[]> inMemory = [];

    /// <param name="folder">The folder for the photos, or null to keep them in memory.</param>
    public PhotoBoard(string? folder)
    {
        this.folder = folder;
        if (folder == null || !Directory.Exists(folder))
            return;
        foreach (var file in Directory.GetFiles(folder, "*.json"))
        {
            if (Read(file) is { } photo)
                photos.Add(photo);
        }
        photos.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        // Photos that had not been published when the server last stopped are no longer needed.
        var unshown = Directory.GetFiles(folder, "*.jpg").Where(static file => IsOurs(file) && !File.Exists(file + ".json"));
        foreach (var left in unshown.Concat(Directory.GetFiles(folder, "*.jpg.json.new")))
            Delete(left);
    }

    /// <summary>Whether the file is one of the server's own. The folder may also contain other images.</summary>
    static bool IsOurs(string file) => Path.GetFileNameWithoutExtension(file) is { Length: NameBytes * 2 } name && name.All(char.IsAsciiHexDigitLower);

    static void Delete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ServerLog.Error($"Cannot delete the photo {file}: {e.Message}");
        }
    }

    static Photo? Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Photo>(File.ReadAllText(file));
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            ServerLog.Error($"Cannot read the photo {file}: {e.Message}");
            return null;
        }
    }

    /// <summary>Newest first.</summary>
    public IEnumerable<Photo> Shown => photos.Where(static photo => photo.Text != null).Reverse().Take(MaxShown);

    /// <summary>
    /// Adds a photo and returns its name, or null if it is not a JPEG file. If the account or the whole board has reached its limit, an older photo
    /// is deleted.
    /// </summary>
    public string? Add(Account account, string author, byte[] jpeg)
    {
        if (!jpeg.AsSpan().StartsWith((ReadOnlySpan<byte>)[0xff, 0xd8, 0xff]))
            return null;
        // Each account can only have one unpublished photo. A new one replaces it.
        foreach (var old in photos.Where(photo => photo.Account == account.Name && photo.Text == null).ToArray())
            Remove(old);
        if (photos.Where(photo => photo.Account == account.Name).ToArray() is { Length: >= MaxPerPlayer } own)
            Remove(own[0]);
        if (photos.Count >= MaxPhotos)
            Remove(NextToDelete);
        var photo = new Photo($"{Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(NameBytes))}.jpg", account.Name, author, DateTimeOffset.UtcNow.ToUnixTimeSeconds(), null);
        if (folder == null)
            inMemory[photo.Name] = jpeg;
        else
        {
            Directory.CreateDirectory(folder);
            Write(PathOf(photo), jpeg);
        }
        photos.Add(photo);
        return photo.Name;
    }

    /// <summary>An unpublished photo or, if there is none, the oldest one from the account with the most photos. Those on display are not deleted.</summary>
    Photo NextToDelete => photos.Find(static photo => photo.Text == null) ?? photos.Except(Shown).GroupBy(static photo => photo.Account).MaxBy(static own => own.Count())!.First();

    /// <summary>Publishes one of the account's own photos.</summary>
    public bool Show(Account account, string? name, string? text)
    {
        var at = photos.FindIndex(photo => photo.Name == name && photo.Account == account.Name);
        if (at < 0 || text == null || text.Length > LongestText || text.Any(char.IsControl))
            return false;
        var shown = photos[at] with { Text = text };
        if (folder != null)
        {
            var words = PathOf(shown) + ".json";
            Write(words + ".new", JsonSerializer.SerializeToUtf8Bytes(shown));
            File.Move(words + ".new", words, true);
        }
        photos[at] = shown;
        return true;
    }

    /// <summary>Writes a file. If that fails, for example on a full disk, no incomplete file is left behind.</summary>
    static void Write(string path, byte[] content)
    {
        try
        {
            File.WriteAllBytes(path, content);
        }
        catch
        {
            Delete(path);
            throw;
        }
    }

    public Photo? Find(string name) => photos.Find(photo => photo.Name == name);
    public byte[]? Picture(Photo photo) => folder == null ? inMemory.GetValueOrDefault(photo.Name) : File.Exists(PathOf(photo)) ? File.ReadAllBytes(PathOf(photo)) : null;

    public void Remove(Photo photo)
    {
        photos.Remove(photo);
        inMemory.Remove(photo.Name);
        if (folder == null)
            return;
        Delete(PathOf(photo) + ".json");
        Delete(PathOf(photo));
    }

    /// <summary>Returns the path of a photo's file. The name was generated by the server, so it cannot lead to another folder.</summary>
    string PathOf(Photo photo) => Path.Combine(folder!, photo.Name);
}
