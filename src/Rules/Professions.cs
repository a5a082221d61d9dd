namespace Rules;

/// <summary>Players' roles are rows of the table RoleAttr; each stands for a profession and a sex.</summary>
public static class Professions
{
    public const int Count = 14;

    static readonly int[] ofRole = [0, 3, 1, 2, 4, 7, 5, 6, 8, 9, 10, 11, 12, 13, 14];

    /// <summary>0 for a role that is no player's.</summary>
    public static int OfRole(int role) => role is >= 1 and <= Count ? ofRole[role] : 0;

    public static bool IsMale(int profession) => profession is not (2 or 4 or 5 or 7 or 10 or 12 or 14);
}
