namespace Rules;

/// <summary>Maps player roles, which are rows of the table RoleAttr, to professions. Each role has one profession and sex.</summary>
public static class Professions
{
    public const int Count = 14;

    static readonly int[] ofRole = [0, 3, 1, 2, 4, 7, 5, 6, 8, 9, 10, 11, 12, 13, 14];

    /// <summary>Returns the profession of a role, or 0 if it is not a player role.</summary>
    public static int OfRole(int role) => role is >= 1 and <= Count ? ofRole[role] : 0;

    public static bool IsMale(int profession) => profession is not (2 or 4 or 5 or 7 or 10 or 12 or 14);
}
