namespace Rules;

/// <summary>Who may strike whom by their camps. Between two players the scene and their own choice decide instead.</summary>
public static class Hostility
{
    /// <summary>The camp of players. Below 20 stand the camps of the world, above 255 special figures.</summary>
    public const int Players = 20;

    public static bool IsFighting(int camp) => camp is >= 6 and <= 9;
    public static bool IsNeutral(int camp) => camp is >= 10 and <= 19;

    /// <summary>Fighting camps are enemies only of each other, neutral ones of nobody.</summary>
    public static bool AreEnemies(int camp, int other) =>
        camp != other && IsFighting(camp) == IsFighting(other) && !IsNeutral(camp) && !IsNeutral(other);
}
