using GCGame.Table;
using Server.Combat;

namespace Server.World;

/// <param name="Id">The row in the client's table of partners.</param>
/// <param name="Name">The name shown above the partner's head.</param>
public sealed record Partner(int Id, string Name);

/// <summary>A figure in a scene, which is either a player's character or one of the server's own.</summary>
public sealed class Figure
{
    public required uint Id { get; init; }
    public required int Role { get; init; }
    public required string Name { get; init; }

    /// <summary>0 for the server's own figures.</summary>
    public long CharacterId { get; init; }

    public int Group { get; set; }
    public int Level { get; set; } = 1;
    public int[] Equipment { get; init; } = new int[13];

    /// <summary>The colours of hair and clothes in the client's packed format. 0 is the default colour.</summary>
    public (uint Hair, uint Clothes) Colours { get; set; }

    /// <summary>The partner who accompanies the figure.</summary>
    public Partner? Partner { get; set; }

    /// <summary>In metres per second.</summary>
    public float Speed { get; set; } = 5;

    public float X { get; set; }
    public float Z { get; set; }

    /// <summary>In degrees, where 0 faces along +z.</summary>
    public float Yaw { get; set; }

    /// <summary>The row of the mount in the client's table, or 0 on foot.</summary>
    public int Mount { get; set; }

    /// <summary>Null for figures that never fight, such as villagers.</summary>
    public Fighter? Fighter { get; set; }

    /// <summary>Whether the figure has been removed from its scene.</summary>
    public bool HasLeft { get; set; }

    /// <summary>The destination of a figure that moves by itself.</summary>
    public (float X, float Z)? Target { get; set; }

    /// <summary>The total distance that the figure has moved by itself, in metres.</summary>
    public double Walked { get; private set; }

    /// <summary>Creates one of the server's own figures from a row of the table of roles.</summary>
    public static Figure Of(Tab_RoleAttr role, uint id, float x, float z) =>
        new() { Id = id, Role = role.Id, Name = role.Name, Group = role.Group, X = x, Z = z, Speed = WalkingSpeedOf(role) };

    /// <summary>Returns the walking speed of a role in metres per second.</summary>
    public static float WalkingSpeedOf(Tab_RoleAttr role) => role.WalkSpeed > 0 ? role.WalkSpeed / 100f : 1.2f;

    public double DistanceTo(float x, float z) => Math.Sqrt((double)(x - X) * (x - X) + (double)(z - Z) * (z - Z));

    public void Walk(double seconds)
    {
        if (Target is not var (x, z))
            return;
        double distance = DistanceTo(x, z), step = Speed * seconds;
        Walked += Math.Min(distance, step);
        if (distance <= step)
        {
            (X, Z, Target) = (x, z, null);
            return;
        }
        Yaw = (float)((Math.Atan2(x - X, z - Z) * 180 / Math.PI + 360) % 360);
        X += (float)((x - X) / distance * step);
        Z += (float)((z - Z) / distance * step);
    }
}
