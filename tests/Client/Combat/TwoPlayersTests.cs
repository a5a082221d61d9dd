using Xunit.Abstractions;

/// <summary>Two players, each with a complete client, fight automatically on one server. The fight runs faster than real time.</summary>
public sealed class TwoPlayersTests(ITestOutputHelper output)
{
    const int FramesPerSecond = 30, Round = 10;

    /// <summary>The duration of the fight in seconds. Set LONG_FIGHT to make it longer.</summary>
    static readonly int length = int.TryParse(Environment.GetEnvironmentVariable("LONG_FIGHT"), out var seconds) ? seconds : 30;

    /// <summary>
    /// The permitted growth in the number of objects, effects and script objects, and in kilobytes of script memory. Some growth is normal, because
    /// the pools keep filling.
    /// </summary>
    static readonly int[] maxGrowth = [400, 0, 100, 50];

    [Fact]
    public void Both_clients_agree_with_the_server_and_leak_nothing()
    {
        using var ada = new ScriptedHero("ada", null);
        using var bea = new IsolatedGame().Create(typeof(ScriptedHero), "bea", ada.Server);
        // The first fight fills the pools.
        Fight();
        Calm();
        int[][] before = [ada.GetUsage(), bea.GetUsage()];
        Fight();
        Calm();
        int[][] after = [ada.GetUsage(), bea.GetUsage()];
        output.WriteLine($"Deaths: {ada.Deaths}, {bea.Deaths}; experience: {string.Join(", ", ada.Server.Players.Select(static player => player.Character!.Experience))}");
        Assert.All(ada.Server.Players, static player => Assert.True(player.Character!.Experience > 0, "No monster was killed."));
        for (var player = 0; player < before.Length; player++)
        {
            output.WriteLine($"Objects, effects, objects of scripts, their kilobytes: {string.Join(", ", before[player])}; then {string.Join(", ", after[player])}");
            Assert.All(after[player].Zip(before[player], maxGrowth), static pair => Assert.True(pair.First <= pair.Second + pair.Third, $"{pair.First} after {pair.Second}"));
        }

        void Fight()
        {
            for (var second = 0; second < length / 2; second += Round)
            {
                for (var frame = 0; frame < Round * FramesPerSecond; frame++)
                {
                    ada.Fight();
                    bea.Fight();
                }
                CheckAgreement();
            }
        }

        // Keeps both players away from the monsters until they have been revived.
        void Calm()
        {
            for (var frame = 0; frame < 40 * FramesPerSecond; frame++)
            {
                ada.GoTo(108, 50);
                bea.GoTo(110, 50);
            }
            CheckAgreement();
        }

        // Compares both clients with the server after all messages have arrived.
        void CheckAgreement()
        {
            for (var frame = 0; frame < FramesPerSecond; frame++)
            {
                ada.Rest();
                bea.Rest();
            }
            string differences = ada.Differences() + bea.Differences();
            Assert.True(differences.Length == 0, $"{differences} after {ada.Server.Now:F0} s.");
        }
    }
}
