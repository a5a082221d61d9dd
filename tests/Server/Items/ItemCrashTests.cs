/*
 * Runs 500 rounds of random item, shop and mail requests and checks after each that no item or
 * coin was lost or copied. In each round Live sends requests, Holdings counts what each player
 * has, the server makes a step, and Check compares the new totals with the old ones. A request may
 * fail, but if it changes the totals, it must cause exactly the change that Order predicted, and
 * only once. Now and then Kill replaces the server with one that starts from copied files. The
 * arena, the clients in lives and the file number in servers always change together there.
 */
using Connection;
using Rules;
using Server.Items;
using Server.Social;
using Server.Tests.Combat;

namespace Server.Tests.Items;

/// <summary>Two players send random requests, while connections break and the server crashes.</summary>
public sealed class ItemCrashTests : IDisposable
{
    const int Acts = 500;

    /// <summary>Players get new items until they have this many stacks, which is enough for every kind of request.</summary>
    const int FewThings = 20;

    static readonly int[] Kinds = [Bazaar.Herb, Bazaar.Sword, Bazaar.Sword, Bazaar.GoodSword, Bazaar.Robe, Bazaar.Gem, Bazaar.Ore, Bazaar.Essence];

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    /// <summary>
    /// The fixed seed makes the test choose from the same sequence of random numbers each time. An
    /// added or removed call to random shifts the choices that follow.
    /// </summary>
    readonly Random random = new(8);
    readonly HandClock clock = new();
    readonly Dictionary<string, Life> lives = [];
    Arena arena;
    /// <summary>
    /// The number of the current server's file, and the number of the newest letter. Letter numbers
    /// are shared by both players and go on after a crash.
    /// </summary>
    int servers, letterNumber;

    public ItemCrashTests()
    {
        arena = Bazaar.Open(FileOf(0));
        Begin();
    }

    /// <summary>A player's client, and the changes expected from the request in progress.</summary>
    sealed record Life(GameClient Client, Belongings Belongings)
    {
        /// <summary>
        /// Null means that no request is open, so Live may send the next one. An empty dictionary
        /// means that an answer is still due but the totals must not change any more.
        /// </summary>
        public Dictionary<int, long>? Awaited { get; set; }
    }

    string FileOf(int server) => Path.Combine(folder, $"{server}.db");

    public void Dispose()
    {
        // The server must stop using its files before the folder is deleted.
        arena.Server.Stop();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Items_are_never_lost_or_duplicated()
    {
        for (var i = 0; i < Acts; i++)
        {
            foreach (var (name, life) in lives)
                Live(name, life);
            // This must come after Live, whose gifts change the totals directly, and before the
            // step that handles the requests.
            Dictionary<string, Dictionary<int, long>> before = lives.Keys.ToDictionary(static name => name, Holdings);
            arena.Server.Step(2);
            foreach (var name in lives.Keys)
                Check(name, before[name]);
            if (random.Next(60) == 0)
                Kill(isEarly: random.Next(2) == 0);
        }
        Mend();
        Compare();
        // Makes sure that the test has really tried crashes. 500 / 120 is 4, so there must be at
        // least 5, while about 8 are likely.
        Assert.True(servers > Acts / 120);
    }

    void Live(string name, Life life)
    {
        if (random.Next(8) == 0)
            Give(name);
        // Breaks the connection from the client's side or from the server's side.
        if (random.Next(40) == 0)
            (random.Next(2) == 0 ? life.Client.Transport.Newest : arena.Server.Players.First(player => player.Account.Name == name).Session.Link)?.Close();
        // Time for the clients passes only by hand, so a client that reconnects needs this to get
        // on.
        if (life.Client.Library.RequestSlotStatus() == SlotStatus.Reconnecting)
            clock.Pass(random.Next(3));
        life.Belongings.Update();
        if (life.Client.Take<GC_Item_Operate_Rst>(MessageID.PACKET_GC_ITEM_OPERATE_RST).Count > 0)
            life.Awaited = null;
        // Update and Take have already read what matters. The rest would only pile up.
        life.Client.Packets.Clear();
        if (random.Next(4) == 0)
            Write(life.Client);
        // Only one request is open at a time. Otherwise Check could not tell which change belongs
        // to which request.
        life.Awaited ??= Order(name, life.Client);
    }

    void Give(string name)
    {
        var goods = arena.Server.GoodsOf(name);
        goods.Earn(random.Next(60));
        if (goods.Items.Count < FewThings)
            goods.Add(arena.Server.Content!.Items[Kinds[random.Next(Kinds.Length)]], 1 + random.Next(6));
        arena.FighterOf(name)[Atb.Health] = 1 + random.Next(300);
        var letters = LettersOf(name);
        // The limit keeps letters from piling up. Two swords in a letter need two places, since
        // swords do not stack.
        if (letters.Count < 4)
        {
            letters.Add(new Letter
            {
                Number = ++letterNumber, SentAt = 1, Title = "", Text = "", Money = random.Next(2) * 30,
                Things = [new Loot { Kind = Bazaar.Ore, Count = 1 + random.Next(9) }, new Loot { Kind = Bazaar.Sword, Count = random.Next(1, 3) }],
            });
        }
    }

    /// <summary>
    /// Takes the attachments of letters or deletes letters. Some of them no longer exist, or are requested twice. This must not change the total
    /// number of items and coins.
    /// </summary>
    void Write(GameClient client)
    {
        var request = new CG_Mail { Type = random.Next(1, 5) };
        // Adds one to three IDs from the last eight letters. Some of these belong to the other
        // player.
        for (var i = random.Next(3); i >= 0; i--)
            request.AddMailID(new SMailIDPB { ServerID = arena.Server.Settings.ServerId, Createtime = 1, Sequence = letterNumber - random.Next(8) });
        client.Send(request, MessageID.PACKET_CG_MAIL);
    }

    List<Letter> LettersOf(string name) => arena.Server.Accounts.Find(name)!.Characters[0].Letters;

    /// <summary>Sends a request that may be impossible, and returns the changes that it would cause.</summary>
    Dictionary<int, long> Order(string name, GameClient client)
    {
        var goods = arena.Server.GoodsOf(name);
        // Pick needs at least one item, so a player without any buys something. For 3 drinks the
        // expected change is -12 coins and +3 drinks.
        if (random.Next(30) == 0 || goods.Items.Count == 0)
        {
            var count = random.Next(6);
            client.Buy(1, count);
            return new() { [0] = -4 * count, [Bazaar.HealthDrink] = count };
        }
        var operation = (uint)random.Next(12);
        Item item = Pick(goods, operation switch { 1 => Bazaar.HealthDrink, 5 or 6 => Bazaar.Sword, 7 or 8 => Bazaar.Gem, _ => 0 }), other = Pick(goods, Bazaar.Essence);
        var kind = arena.Server.Content!.Items[item.Kind];
        // Ranges from 0 to one more than the stack holds, so some requests ask for too little or
        // too much.
        var some = (uint)random.Next(item.Count + 2);
        switch (operation)
        {
            case 1:
                client.Order(operation, item.Id, 1);
                return item.Kind == Bazaar.HealthDrink ? new() { [item.Kind] = -1 } : [];
            case 4:
                client.Order(operation, item.Id, some);
                // Selling 3 ore gives 15 coins. The minus sign turns the uint into a long, so the
                // change is really negative.
                return new() { [0] = some * kind.SellValue, [item.Kind] = -some };
            case 5:
                client.Order(operation, item.Id);
                // Going from strength 0 to 1 costs 10 coins and 2 ore. Without a row for the next
                // level nothing may change.
                return arena.Server.Content.Strengths.TryGetValue(item.Strength + 1, out var next) ? new() { [0] = -next.Price, [next.Materials1] = -next.Num1 } : [];
            case 6:
                client.Order(operation, item.Id, 0, 0, other.Id);
                // The other item can be of any kind, even the item itself, so the server must cope
                // with unsuitable material.
                return new() { [other.Kind] = -1 };
            default:
                // The places include some outside the bag, which ends at 150. Whatever these
                // operations do, the totals must stay the same.
                var place = operation == 7 ? 449 + random.Next(34) : random.Next(160);
                client.Order(operation, random.Next(20) == 0 ? 0u : item.Id, (uint)place, some);
                return [];
        }
    }

    /// <summary>Returns a random item, usually of the given kind if there is one.</summary>
    Item Pick(Goods goods, int kind)
    {
        var fitting = goods.Items.FindAll(item => item.Kind == kind);
        var choice = fitting.Count > 0 && random.Next(5) > 0 ? fitting : goods.Items;
        return choice[random.Next(choice.Count)];
    }

    void Check(string name, Dictionary<int, long> before)
    {
        var goods = arena.Server.GoodsOf(name);
        Assert.Equal(goods.Items.Count, goods.Items.DistinctBy(static item => item.Id).Count());
        Assert.Equal(goods.Items.Count, goods.Items.DistinctBy(static item => item.Place).Count());
        // An item in a place that belongs to no storage fails here too, because Of then has no
        // value.
        Assert.All(goods.Items, item => Assert.InRange(item.Count, 1, Storage.Of(item.Place)!.Value.AllowsStacks ? arena.Server.Content!.Items[item.Kind].StackNum : 1));

        var now = Holdings(name);
        // No change is always accepted, because a request can be refused or still be on its way. A
        // change in part, such as coins paid without goods received, is not.
        if (!IsSame(before, now))
        {
            foreach (var (kind, change) in lives[name].Awaited ?? [])
                before[kind] = before.GetValueOrDefault(kind) + change;
            Assert.True(IsSame(before, now), $"{name}: {string.Join(", ", before)} were due, but there are {string.Join(", ", now)}.");
            lives[name].Awaited = []; // The changes must only happen once. The answer may still be on its way.
        }
    }

    /// <summary>
    /// A missing kind counts as 0, since a kind disappears from Holdings when its last item is
    /// used.
    /// </summary>
    static bool IsSame(Dictionary<int, long> one, Dictionary<int, long> other) =>
        one.Keys.Union(other.Keys).All(kind => one.GetValueOrDefault(kind) == other.GetValueOrDefault(kind));

    /// <summary>Returns the number of items of each kind, including those in letters. Kind 0 is money.</summary>
    Dictionary<int, long> Holdings(string name)
    {
        // Letters are counted so that taking an attachment moves items without changing the
        // totals.
        var goods = arena.Server.GoodsOf(name);
        var things = goods.Items.Select(static item => (item.Kind, item.Count))
            .Concat(LettersOf(name).SelectMany(static letter => letter.Things).Select(static thing => (thing.Kind, thing.Count)));
        var holdings = things.GroupBy(static thing => thing.Kind).ToDictionary(static kind => kind.Key, static kind => kind.Sum(static thing => (long)thing.Count));
        holdings[0] = goods.Money + LettersOf(name).Sum(static letter => letter.Money);
        return holdings;
    }

    /// <summary>Abandons a server and starts another one with the files that were on the disk at that time.</summary>
    /// <param name="isEarly">Whether the server crashes during a step, before any changes from that step are saved.</param>
    void Kill(bool isEarly)
    {
        var left = lives.Keys.ToDictionary(static name => name, Describe);
        // The latest changes may be only in the write-ahead log, so the database file alone would
        // not be enough.
        foreach (var part in (string[])["", "-wal"])
            File.Copy(FileOf(servers) + part, FileOf(servers + 1) + part);
        // The old server goes on after its files were copied, so what happens in this step must be
        // missing from the new server.
        if (isEarly)
        {
            foreach (var (name, life) in lives)
                Live(name, life);
            arena.Server.Step(2);
        }
        arena.Server.Stop();
        arena = Bazaar.Open(FileOf(++servers));
        Begin();
        // What was there before the copy must come back unchanged, which shows that the server had
        // saved each completed step.
        Assert.All(left, life => Assert.Equal(life.Value, Describe(life.Key)));
        Compare();
    }

    void Begin()
    {
        foreach (var name in (string[])["cleo", "dora"])
        {
            var client = new GameClient(arena.Server, clock).Enter(arena.Server, name);
            // The new client starts with no items, as the server sends them all at login. Requests
            // that were open at the crash are forgotten with the old Life.
            lives[name] = new Life(client, new Belongings(client));
            arena.Server.Accounts.Find(name)!.Characters[0].DrinkHealth = 0; // Prevents automatic drinking, which the test does not expect.
        }
    }

    void Mend()
    {
        // Sends no new requests, but gives broken connections time to recover and deliver the
        // changes they still owe. Only then can Compare expect both sides to agree.
        for (var i = 0; i < 20; i++)
        {
            clock.Pass(1);
            foreach (var life in lives.Values)
                life.Client.Library.RequestSlotStatus();
            arena.Server.Step(0.1);
        }
    }

    void Compare()
    {
        foreach (var (name, life) in lives)
        {
            life.Belongings.Update();
            Assert.Equal(Describe(name), life.Belongings.ToString());
        }
    }

    string Describe(string name) => Belongings.Describe(arena.Server.GoodsOf(name).Items, arena.Server.GoodsOf(name).Money);
}
