using Xunit.Abstractions;

/// <summary>A hero does or meets two things at once, chosen by the dice, and must be as good as new afterwards.</summary>
public sealed class AtOnceTests(ITestOutputHelper output)
{
    const int Rounds = 8;
    const float Patience = 60f, Longest = 6f;

    /// <summary>AT_ONCE=7 plays that one, AT_ONCE=1-200 many, each for some minutes by its own clock.</summary>
    public static IEnumerable<object[]> Seeds
    {
        get
        {
            int[] wanted = [.. (Environment.GetEnvironmentVariable("AT_ONCE") ?? "1-2").Split('-').Select(int.Parse)];
            return Enumerable.Range(wanted[0], wanted[^1] - wanted[0] + 1).Select(static seed => new object[] { seed });
        }
    }

    /// <param name="seed">Of all that happens.</param>
    [Theory, MemberData(nameof(Seeds))]
    public void Two_things_at_once_leave_a_hero_as_he_was(int seed)
    {
        var dice = new Random(seed);
        using var hero = new BusyHero();
        List<string> past = [];
        for (var round = 1; round <= Rounds; round++)
        {
            var pair = dice.GetItems(Acts.All, 2);
            // Mostly soon, sometimes when it is long under way.
            var (between, after) = (dice.NextSingle() * dice.NextSingle() * Longest, dice.NextSingle() * dice.NextSingle() * Longest);
            past.Add($"he {pair[0].Name}, {between:0.0} s later he {pair[1].Name}");
            output.WriteLine($"{hero.Time:0} {past[^1]}");
            pair[0].Begin(hero);
            hero.Wait(between);
            pair[1].Begin(hero);
            hero.Wait(after);
            var odd = hero.ComeToRest(Patience);
            if (odd.Length == 0) odd = [.. hero.Try(), .. hero.ComeToRest(Patience)];
            odd = [.. odd, .. hero.TakeErrors()];
            if (odd.Length > 0) Assert.Fail($"Seed {seed}, round {round}: {string.Join("; then ", past.TakeLast(3))}.\n{string.Join('\n', odd)}");
        }
    }
}
