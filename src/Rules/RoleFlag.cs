namespace Rules;

/// <summary>Flags for what a character can do and what can happen to them, with their IDs in the tables.</summary>
public static class RoleFlag
{
    public const int Fall = 1001, Float = 1002, Turn = 1003, Move = 1004, Safe = 1007, BePushed = 1012, UseSkills = 1016, Mount = 1017,
        HaveDebuffs = 1019, GuardAll = 1024, Cast = 1025;

    const int First = 1001, Last = 1029;

    static readonly int[] offByDefault = [Safe, 1008, 1009, 1013, 1018, 1020, GuardAll, 1026, 1027, 1028];

    public static bool Is(int valueType) => valueType is >= First and <= Last;
    public static bool IsOnByDefault(int flag) => !offByDefault.Contains(flag);
}
