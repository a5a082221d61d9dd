using Rules;
using Server.Net;

namespace Server.Activities;

/// <summary>An entry in a ranking, which is either a character or a guild.</summary>
/// <param name="Id">The ID of the character or guild.</param>
/// <param name="Calling">The character's profession.</param>
/// <param name="Value">The value that determines the rank.</param>
/// <param name="Master">The name of the guild's leader.</param>
sealed record Ranked(long Id, string Name, int Calling, long Value, string Master = "");

/// <summary>A version of a ranking. Clients that read it page by page stay on the same version.</summary>
/// <param name="Time">When it was created. Each version has a later time than the one before, even if the clock was set back.</param>
/// <param name="MadeAt">The time of creation in server time.</param>
/// <param name="Rows">Best first.</param>
/// <param name="Before">The ranks in the first version of the day.</param>
sealed record Ranking(uint Time, double MadeAt, Ranked[] Rows, IReadOnlyDictionary<long, int> Before);

/// <summary>Rankings of all characters and guilds. They also include seventy invented characters so that new players have someone to overtake.</summary>
sealed class Rankings(GameServer server)
{
    public const int Level = 1, Strength = 2, Wealth = 3, GuildStrength = 17, GuildWealth = 18;
    const double KeptFor = 60;
    const long LegendaryGuild = 1_000_000;
    const int HighestLevel = 58;

    /// <summary>The combat power of a new character without equipment, and the increase per level.</summary>
    const double NewcomersStrength = 980, StrengthOfLevel = 0.1 * NewcomersStrength;

    static readonly string[] names = ["Ansel", "Bria", "Corin", "Dara", "Edda", "Finn", "Greta", "Hale", "Iris", "Joran", "Kestrel", "Lior", "Mira", "Nell"];
    static readonly string[] houses = ["Reed", "Quill", "Ashford", "Heron", "Stormwater"];
    static readonly string[] guilds = ["The Lamplighters", "Heron Watch", "Maple Company", "Stillwater", "The Ninth Bridge", "Moss and Stone", "Evening Bell"];

    readonly Dictionary<int, Ranking> rankings = [];
    readonly Dictionary<int, (int Day, IReadOnlyDictionary<long, int> Places)> mornings = [];
    Legend[]? legends;

    /// <summary>An invented character.</summary>
    sealed record Legend(Ranked Hero, int Level, long Strength, long Wealth);

    Legend[] Legends => legends ??= [.. Enumerable.Range(0, names.Length * houses.Length).Select(Invent)];

    /// <param name="list">The client's number for the ranking.</param>
    /// <param name="heldTime">The version that the client is reading, or 0 for none.</param>
    /// <returns>The ranking, or null if there is none with this number.</returns>
    public Ranking? Find(int list, uint heldTime)
    {
        if (rankings.TryGetValue(list, out var present) && (present.Time == heldTime || server.Now - present.MadeAt < KeptFor))
            return present;
        if (Rank(list) is not { } rows)
            return null;
        Ranked[] sorted = [.. rows.Where(static row => row.Value > 0).OrderByDescending(static row => row.Value).ThenBy(static row => row.Id)];
        var now = server.CalendarTime;
        var day = DateTimeOffset.FromUnixTimeSeconds(now).LocalDateTime.DayOfYear;
        if (!mornings.TryGetValue(list, out var morning) || morning.Day != day)
            mornings[list] = morning = (day, sorted.Select(static (row, i) => (row.Id, Place: i + 1)).ToDictionary(static row => row.Id, static row => row.Place));
        return rankings[list] = new Ranking(Math.Max(now, (present?.Time ?? 0) + 1), server.Now, sorted, morning.Places);
    }

    IEnumerable<Ranked>? Rank(int list) => list switch
    {
        Level => Heroes(static legend => legend.Level, static hero => hero.Level),
        Strength => Heroes(static legend => legend.Strength, static hero => hero.Strength),
        Wealth => Heroes(static legend => legend.Wealth, static hero => hero.Goods.Money),
        GuildStrength => Guilds(static legend => legend.Strength, static hero => hero.Strength),
        GuildWealth => Guilds(static legend => legend.Wealth, static hero => hero.Goods.Money),
        _ => null
    };

    IEnumerable<Ranked> Heroes(Func<Legend, long> ofLegend, Func<Accounts.Character, long> ofHero) =>
        Legends.Select(legend => legend.Hero with { Value = ofLegend(legend) })
            .Concat(server.Accounts.Characters.Select(hero => new Ranked(hero.Id, hero.Name, Professions.OfRole(hero.Model), ofHero(hero))));

    IEnumerable<Ranked> Guilds(Func<Legend, long> ofLegend, Func<Accounts.Character, long> ofHero)
    {
        var heroes = server.Accounts.Characters.ToDictionary(static hero => hero.Id);
        return guilds.Select((name, i) =>
        {
            Legend[] members = [.. Legends.Where((_, at) => at % guilds.Length == i)];
            return new Ranked(LegendaryGuild + i, name, 0, members.Sum(ofLegend), members[0].Hero.Name);
        }).Concat(server.Accounts.Guilds.Select(guild =>
            new Ranked(guild.Id, guild.Name, 0, guild.Members.Sum(member => heroes.TryGetValue(member, out var hero) ? ofHero(hero) : 0),
            heroes.GetValueOrDefault(guild.Leader)?.Name ?? "")));
    }

    /// <summary>Creates an invented character. The first one has the highest level, and the last one the lowest.</summary>
    Legend Invent(int i)
    {
        var dice = new Random(i);
        var level = HighestLevel - i * (HighestLevel - 1) / (names.Length * houses.Length - 1);
        var name = $"{names[i * 5 % names.Length]} {houses[i % houses.Length]}";
        var strength = (NewcomersStrength + StrengthOfLevel * (level - 1)) * (0.95 + 0.4 * dice.NextDouble());
        return new Legend(new Ranked(i + 1, name, 1 + dice.Next(Professions.Count), 0), level, (long)strength, (long)(level * level * (20 + 30 * dice.NextDouble())));
    }
}
