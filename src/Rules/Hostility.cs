namespace Rules;

/// <summary>The player data that determines who can fight whom.</summary>
/// <param name="Mode">The player's PvP mode: 0 for peace, 1 for everyone outside the team, 2 for everyone outside the guild, 3 for everyone.</param>
/// <param name="Level">The character's level. Low-level players are protected.</param>
/// <param name="Camp">The camp, for scenes where camps fight each other.</param>
/// <param name="Team">The team's ID, or 0.</param>
/// <param name="Guild">The guild's ID, or 0.</param>
/// <param name="EnemyGuild">The ID of the guild that the player's guild is at war with, or 0.</param>
/// <param name="DuelsEarly">Whether this player can attack regardless of the level protection.</param>
public readonly record struct Duellist(int Mode, int Level, int Camp, long Team = 0, long Guild = 0, long EnemyGuild = 0, bool DuelsEarly = false);

/// <summary>Decides who can attack whom, by camp. Between two players, the scene and their PvP modes decide instead.</summary>
public static class Hostility
{
    /// <summary>The first camp of players. Lower values are camps of monsters and NPCs, and values above 255 are reserved for special NPCs.</summary>
    public const int Players = 20;

    public static bool IsFighting(int camp) => camp is >= 6 and <= 9;
    public static bool IsNeutral(int camp) => camp is >= 10 and <= 19;

    /// <summary>Returns whether two camps are enemies. Fighting camps are only enemies of each other, and neutral camps have no enemies.</summary>
    public static bool AreEnemies(int camp, int other) =>
        camp != other && IsFighting(camp) == IsFighting(other) && !IsNeutral(camp) && !IsNeutral(other);

    const int DuelLevel = 30;

    /// <summary>Returns whether one player can attack another.</summary>
    /// <param name="scene">
    /// The scene's PvP rule: 0 for none, 1 between teams, 2 between guilds, 3 by each player's PvP mode, 4 for everyone, 5 between camps.
    /// </param>
    /// <param name="one">The attacker.</param>
    /// <param name="other">The player under attack.</param>
    /// <param name="hates">
    /// Whether the attacker has a grudge against the other player. Null if unknown, in which case players in peace mode cannot attack.
    /// </param>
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
