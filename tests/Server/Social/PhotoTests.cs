/*
 * Checks the storing, publishing and deleting of players' photos, partly over HTTP against a real
 * host and partly on a PhotoBoard directly. For HTTP, LogIn goes through the game's own login to
 * get a token, and Client sends that token with every request. The accounts and the photos lie in
 * one temporary folder, so opening a second host or board on it acts as a restart. A photo is
 * first added and then shown, and much of what is tested depends on which of the two steps it has
 * reached.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using Connection;
using Server.Accounts;
using Server.Social;

namespace Server.Tests;

/// <summary>The web pages for players' photos.</summary>
public sealed class PhotoTests : IDisposable
{
    /// <summary>
    /// The bytes start like a JPEG file but hold no picture, so tests can only check that they come
    /// back unchanged.
    /// </summary>
    static readonly byte[] jpeg = [0xff, 0xd8, 0xff, 0xe0, 1, 2, 3];

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly List<ConnectionLibrary> players = [];
    ServerHost host;

    public PhotoTests() => host = Open();

    public void Dispose()
    {
        host.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The game port is the same for every host, so each one gets a random loopback address to keep
    /// hosts apart. A restarted host therefore has a new address, and clients made earlier cannot
    /// reach it.
    /// </summary>
    ServerHost Open() => ServerHost.TryStart(new ServerSettings
    {
        Address = $"127.{Random.Shared.Next(1, 255)}.{Random.Shared.Next(256)}.{Random.Shared.Next(1, 255)}",
        ProofRounds = Credentials.MinRounds, DataFile = folder + "/accounts.db"
    })!;

    HttpClient LogIn(string name)
    {
        // LoginAll writes the token into this buffer, and the unused rest stays zero and is
        // trimmed below. No account is created beforehand, so the first login with a name has to
        // create it.
        var token = new byte[256];
        players.Add(new ConnectionLibrary(new TcpTransport()));
        Assert.Equal(LoginResult.Success, players[^1].LoginAll(name, "secret", null, null, null, null, new byte[64], new byte[64], new byte[64], token,
            new Uri(host.SiteAddress).Host, 3100, 1, "", 8));
        return Client(Encoding.UTF8.GetString(token).Trim('\0'));
    }

    HttpClient Client(string token) =>
        new() { BaseAddress = new Uri(host.SiteAddress), DefaultRequestHeaders = { Authorization = new AuthenticationHeaderValue("Bearer", token) } };

    static async Task<string> Ask(HttpClient client, string question)
    {
        var answer = await client.PostAsync("/feed", new StringContent(question));
        // Returns the name of the status code on failure, so that one string comparison covers
        // both answers and refusals.
        return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync() : answer.StatusCode.ToString();
    }

    [Fact]
    public async Task Everyone_can_see_a_photo_but_only_its_owner_can_delete_it()
    {
        using HttpClient ann = LogIn("ann"), ben = LogIn("ben");
        var name = await (await ann.PostAsync("/photos/", new ByteArrayContent(jpeg))).Content.ReadAsStringAsync();
        // An uploaded photo is not listed for others until its owner shows it.
        Assert.Equal("""{"photos":[]}""", await Ask(ben, """{"action": "list"}"""));
        // A repeated key makes the request ambiguous, so it is refused instead of one of the
        // values being picked.
        Assert.Equal("BadRequest", await Ask(ben, """{"action": "list", "action": "list"}"""));
        Assert.Equal("""{"shown":false}""", await Ask(ben, $$"""{"action": "show", "photo": "{{name}}", "text": "mine"}"""));
        Assert.Equal("""{"shown":true}""", await Ask(ann, $$"""{"action": "show", "photo": "{{name}}", "text": "[b]dusk"}"""));
        var shown = JsonNode.Parse(await Ask(ben, """{"action": "list"}"""))!["photos"]![0]!;
        Assert.Equal(("ann", "[b]dusk", false), (shown["author"]!.ToString(), shown["text"]!.ToString(), shown["own"]!.GetValue<bool>()));
        Assert.Equal(jpeg, await ben.GetByteArrayAsync("/photos/" + name));
        Assert.Equal(HttpStatusCode.Forbidden, (await ben.DeleteAsync("/photos/" + name)).StatusCode);

        // The photo is still there after a restart.
        host.Dispose();
        host = Open();
        // The new host has a new address, so Ann needs a new client and logs in again with the
        // same password.
        using var again = LogIn("ann");
        Assert.Contains(name, await Ask(again, """{"action": "list"}"""));
        Assert.Equal(HttpStatusCode.OK, (await again.DeleteAsync("/photos/" + name)).StatusCode);
        Assert.Empty(Directory.GetFiles(folder + "/photos"));
    }

    [Fact]
    public void All_accounts_share_one_limit_and_visible_photos_stay()
    {
        var board = new PhotoBoard(null);
        List<string> names = [];
        for (var i = 0; i < 300; i++)
        {
            // Ann publishes a few photos, and somebody else creates one account after another.
            var account = new Account { Name = i < 10 ? "ann" : $"guest {i / 20}", Verifier = null! };
            // Ann adds photos 0 to 9, guest 0 adds 10 to 19, and guests 1 to 14 add 20 each.
            names.Add(board.Add(account, "somebody", jpeg)!);
            Assert.True(board.Show(account, names[^1], "dusk"));
        }
        // The list shows the newest 60 photos, latest first.
        Assert.Equal(names[^60..].AsEnumerable().Reverse(), board.Shown.Select(static photo => photo.Name));
        // Of 300 photos, 190 to 200 remain, although no account added more than 20. A limit per
        // account alone would not achieve this.
        Assert.InRange(names.Count(name => board.Find(name) != null), 190, 200);
        // Ann's first photo is the oldest of all and no longer in the list, yet it has to survive
        // the clearing out.
        Assert.NotNull(board.Find(names[0]));
    }

    [Fact]
    public void Unpublished_photos_are_deleted_on_restart()
    {
        var account = new Account { Name = "ann", Verifier = null! };
        var board = new PhotoBoard(folder + "/photos");
        var shown = board.Add(account, "ann", jpeg)!;
        board.Show(account, shown, "dusk");
        board.Add(account, "ann", jpeg);
        File.WriteAllBytes(folder + "/photos/holiday.jpg", jpeg);
        Assert.Equal(shown, new PhotoBoard(folder + "/photos").Shown.Single().Name);
        // Two files belong to the published photo and one is holiday.jpg, which the board did not
        // create and leaves alone. The unpublished photo is gone.
        Assert.Equal(3, Directory.GetFiles(folder + "/photos").Length);
    }

    [Fact]
    public void On_a_full_disk_no_photo_is_published_and_no_file_is_left()
    {
        // Every write to this device fails as if the disk were full. Systems without it skip the
        // test, which then counts as passed.
        if (!File.Exists("/dev/full"))
            return;
        var account = new Account { Name = "ann", Verifier = null! };
        var board = new PhotoBoard(folder + "/photos");
        var name = board.Add(account, "ann", jpeg)!;
        // Whichever of the two names Show writes to first, the link leads the write to the full
        // device.
        foreach (var words in new[] { ".json", ".json.new" })
            File.CreateSymbolicLink($"{folder}/photos/{name}{words}", "/dev/full");
        Assert.Throws<IOException>(() => board.Show(account, name, "dusk"));
        Assert.Empty(board.Shown);
        // This can only succeed if the failed attempt has cleared away the link it wrote through.
        Assert.True(board.Show(account, name, "dusk"));
        Assert.Equal(name, new PhotoBoard(folder + "/photos").Shown.Single().Name);
        Assert.Equal(2, Directory.GetFiles(folder + "/photos").Length);
    }

    [Theory]
    [InlineData("forged", "/photos/", 10, HttpStatusCode.Unauthorized)]
    [InlineData(null, "/photos/", 10, HttpStatusCode.UnsupportedMediaType)]
    [InlineData(null, "/photos/", 1 << 30, HttpStatusCode.RequestEntityTooLarge)]
    [InlineData(null, "/feed", 10, HttpStatusCode.BadRequest)]
    public async Task Invalid_photo_requests_are_refused(string? token, string page, int length, HttpStatusCode status)
    {
        using var client = token == null ? LogIn("ann") : Client(token);
        var site = client.BaseAddress!;
        // A raw socket can leave out the content type and announce a length that it never sends,
        // which HttpClient would not do. The answer to the gigabyte must therefore come before the
        // body is complete, and as no case sends a content type, the size has to be checked before
        // the type.
        using var socket = new TcpClient(site.Host, site.Port);
        // The client only sends ten bytes, even if it announces a gigabyte.
        socket.Client.Send(Encoding.ASCII.GetBytes(
            $"POST {page} HTTP/1.1\r\nHost: {site.Authority}\r\nAuthorization: {client.DefaultRequestHeaders.Authorization}\r\nContent-Length: {length}\r\n\r\n0123456789"));
        using var answer = new StreamReader(socket.GetStream());
        Assert.StartsWith($"HTTP/1.1 {(int)status} ", await answer.ReadLineAsync());
        Assert.False(Directory.Exists(folder + "/photos"));
    }
}
