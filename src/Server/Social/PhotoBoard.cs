using System.Security.Cryptography;
using System.Text.Json;
using Server.Accounts;

namespace Server.Social;

/// <summary>What players show one another: photos with a few words, beside the accounts, or in memory where those are too.</summary>
sealed class PhotoBoard
{
    public const int MaxBytes = 2 << 20;
    const int MaxPerPlayer = 30, MaxPhotos = 200, MaxShown = 60, LongestText = 100, NameBytes = 8;

    /// <param name="Text">None until the photo is shown.</param>
    public sealed record Photo(string Name, string Account, string Author, long Time, string? Text);

    readonly string? folder;
    readonly List<Photo> photos = [];
    readonly Dictionary<string, byte[]> inMemory = [];

    /// <param name="folder">None keeps nothing beyond the process.</param>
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
        // Whoever sent one without showing it has gone with the last server.
        var unshown = Directory.GetFiles(folder, "*.jpg").Where(static file => IsOurs(file) && !File.Exists(file + ".json"));
        foreach (var left in unshown.Concat(Directory.GetFiles(folder, "*.jpg.json.new")))
            Delete(left);
    }

    /// <summary>The folder may have held somebody's pictures before.</summary>
    static bool IsOurs(string file) => Path.GetFileNameWithoutExtension(file) is { Length: NameBytes * 2 } name && name.All(char.IsAsciiHexDigitLower);

    static void Delete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ServerLog.Error($"The photo {file} cannot be deleted: {e.Message}");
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
            ServerLog.Error($"The photo {file} cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>The newest first.</summary>
    public IEnumerable<Photo> Shown => photos.Where(static photo => photo.Text != null).Reverse().Take(MaxShown);

    /// <summary>The new photo's name, or null when it is no JPEG. The account's oldest makes room, or another's.</summary>
    public string? Add(Account account, string author, byte[] jpeg)
    {
        if (!jpeg.AsSpan().StartsWith((ReadOnlySpan<byte>)[0xff, 0xd8, 0xff]))
            return null;
        // One that was never shown won't be any more.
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

    /// <summary>One without words, or the oldest of whoever has most. What all can see stays.</summary>
    Photo NextToDelete => photos.Find(static photo => photo.Text == null) ?? photos.Except(Shown).GroupBy(static photo => photo.Account).MaxBy(static own => own.Count())!.First();

    /// <summary>Shows a photo of the account's own to all.</summary>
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

    /// <summary>What a full disk cuts off doesn't stay there.</summary>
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

    /// <summary>Names are made here, never by clients.</summary>
    string PathOf(Photo photo) => Path.Combine(folder!, photo.Name);
}
