namespace Rules;

/// <summary>A player as the rules of duels see him.</summary>
/// <param name="Mode">His own choice: 0 peace, 1 all but his team, 2 all but his guild, 3 everybody.</param>
/// <param name="Level">Beginners are left alone.</param>
/// <param name="Camp">Counts where camps fight.</param>
/// <param name="Team">0 for none, like the guilds.</param>
/// <param name="Guild">His own.</param>
/// <param name="EnemyGuild">The one that his own is at war with.</param>
/// <param name="DuelsEarly">Beginners are no longer left alone by him.</param>
public readonly record struct Duellist(int Mode, int Level, int Camp, long Team = 0, long Guild = 0, long EnemyGuild = 0, bool DuelsEarly = false);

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

    const int DuelLevel = 30;

    /// <param name="scene">How players fight there: 0 not at all, 1 by teams, 2 by guilds, 3 as each one chooses, 4 all, 5 by camps.</param>
    /// <param name="one">Would strike.</param>
    /// <param name="other">Would be struck.</param>
    /// <param name="hates">The first one remembers a wrong that the other did. Null when nothing is known of that: in peace he then strikes nobody.</param>
    public static bool AreEnemies(int scene, in Duellist one, in Duellist other, bool? hates) => scene switch
    {
        1 => !IsTeam(one, other),
        2 => one.Guild != other.Guild,
        3 => AreEnemiesByChoice(one, other, hates),
        4 => true,
        5 => one.Camp != other.Camp,
        _ => false,
    };

    static bool AreEnemiesByChoice(in Duellist one, in Duellist other, bool? hates)
    {
        if (!one.DuelsEarly && (one.Level < DuelLevel || other.Level < DuelLevel)) return one.EnemyGuild > 0 && one.EnemyGuild == other.Guild;
        var guildsAtWar = one.Guild > 0 && other.Guild > 0 && one.EnemyGuild == other.Guild;
        return one.Mode switch
        {
            0 => hates is { } known && (known || guildsAtWar),
            1 => !IsTeam(one, other) || guildsAtWar,
            2 => one.Guild != other.Guild,
            3 => true,
            _ => false,
        };
    }

    static bool IsTeam(in Duellist one, in Duellist other) => one.Team != 0 && one.Team == other.Team;
}
