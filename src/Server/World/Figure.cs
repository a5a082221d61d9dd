using GCGame.Table;
using Server.Combat;

namespace Server.World;

/// <param name="Id">The row of the client's table of partners.</param>
/// <param name="Name">Shown over the head.</param>
public sealed record Partner(int Id, string Name);

/// <summary>Somebody in a scene, a player's character or one of the server's own.</summary>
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

    /// <summary>Of hair and clothes, as clients pack them; 0 for their own.</summary>
    public (uint Hair, uint Clothes) Colours { get; set; }

    /// <summary>Who walks along.</summary>
    public Partner? Partner { get; set; }

    /// <summary>Units per second.</summary>
    public float Speed { get; set; } = 5;

    public float X { get; set; }
    public float Z { get; set; }

    /// <summary>Degrees, 0 along +z.</summary>
    public float Yaw { get; set; }

    /// <summary>What the figure rides, a row of the clients' table; 0 on foot.</summary>
    public int Mount { get; set; }

    /// <summary>None for those who never fight.</summary>
    public Fighter? Fighter { get; set; }

    /// <summary>No scene knows it any more.</summary>
    public bool HasLeft { get; set; }

    /// <summary>Where the figure is walking to by itself.</summary>
    public (float X, float Z)? Target { get; set; }

    /// <summary>How far the figure has walked by itself.</summary>
    public double Walked { get; private set; }

    /// <summary>One of the server's own, as the tables describe it.</summary>
    public static Figure Of(Tab_RoleAttr role, uint id, float x, float z) =>
        new() { Id = id, Role = role.Id, Name = role.Name, Group = role.Group, X = x, Z = z, Speed = PaceOf(role) };

    /// <summary>At a walk.</summary>
    public static float PaceOf(Tab_RoleAttr role) => role.WalkSpeed > 0 ? role.WalkSpeed / 100f : 1.2f;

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
