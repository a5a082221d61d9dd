using Xunit.Abstractions;

/// <summary>Tests random pairs of events that happen to a player at almost the same time. Afterwards, everything must be back to normal.</summary>
public sealed class AtOnceTests(ITestOutputHelper output)
{
    const int Rounds = 8;
    const float MaxWait = 60f, MaxDelay = 6f;

    /// <summary>The random seeds. AT_ONCE=7 tests a single seed and AT_ONCE=1-200 a range. Each one takes a few minutes of game time.</summary>
    public static IEnumerable<object[]> Seeds
    {
        get
        {
            int[] range = [.. (Environment.GetEnvironmentVariable("AT_ONCE") ?? "1-2").Split('-').Select(int.Parse)];
            return Enumerable.Range(range[0], range[^1] - range[0] + 1).Select(static seed => new object[] { seed });
        }
    }

    [Theory, MemberData(nameof(Seeds))]
    public void The_player_is_back_to_normal_after_two_simultaneous_events(int seed)
    {
        var dice = new Random(seed);
        using var hero = new BusyHero();
        List<string> past = [];
        for (var round = 1; round <= Rounds; round++)
        {
            var pair = dice.GetItems(Acts.All, 2);
            // The delays are usually short, but sometimes long enough for the first event to be well under way.
            var (between, after) = (dice.NextSingle() * dice.NextSingle() * MaxDelay, dice.NextSingle() * dice.NextSingle() * MaxDelay);
            past.Add($"the player {pair[0].Name}, and {between:0.0} s later {pair[1].Name}");
            output.WriteLine($"{hero.Time:0} {past[^1]}");
            pair[0].Begin(hero);
            hero.Wait(between);
            pair[1].Begin(hero);
            hero.Wait(after);
            var problems = hero.ComeToRest(MaxWait);
            if (problems.Length == 0) problems = [.. hero.Try(), .. hero.ComeToRest(MaxWait)];
            problems = [.. problems, .. hero.TakeErrors()];
            if (problems.Length > 0) Assert.Fail($"Seed {seed}, round {round}: {string.Join("; then ", past.TakeLast(3))}.\n{string.Join('\n', problems)}");
        }
    }
}
