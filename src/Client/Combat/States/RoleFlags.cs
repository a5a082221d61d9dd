using static GlobalDefine;

/// <summary>A character flag that several sources can switch. Its value is a number, where 0 means off.</summary>
public interface IChaFlagOperation
{
    int GetFlagState();
    int EnbleFlag();
    int DisEnbleFlag();
    void Clean();
}

/// <summary>A flag that keeps the last value it was set to.</summary>
public class ChaFlagOperation_BoolType(bool initial = true) : IChaFlagOperation
{
    protected bool flagState = initial;

    public int GetFlagState() => flagState ? 1 : 0;
    public virtual int EnbleFlag() => Set(true);
    public virtual int DisEnbleFlag() => Set(false);
    public virtual void Clean() => flagState = true;

    protected int Set(bool on)
    {
        flagState = on;
        return GetFlagState();
    }
}

/// <summary>A flag that is on by default. It is off while at least one source disables it.</summary>
public class ChaFlagOperation_Default_True : ChaFlagOperation_BoolType
{
    int flagValue;

    public override int DisEnbleFlag() => Set(++flagValue == 0);
    public override int EnbleFlag() => Set((flagValue = Math.Max(flagValue - 1, 0)) == 0);

    public override void Clean()
    {
        flagValue = 0;
        flagState = true;
    }
}

/// <summary>A flag that is off by default. It is on while at least one source enables it.</summary>
public class ChaFlagOperation_Default_False() : ChaFlagOperation_BoolType(false)
{
    int flagValue;

    public override int EnbleFlag() => Set(++flagValue != 0);
    public override int DisEnbleFlag() => Set((flagValue = Math.Max(flagValue - 1, 0)) != 0);

    public override void Clean()
    {
        flagValue = 0;
        flagState = false;
    }
}

public class ChaFlagOperation_EnumType : IChaFlagOperation
{
    protected int flagState;

    public int GetFlagState() => flagState;
    public virtual int EnbleFlag() => ++flagState;
    public virtual int DisEnbleFlag() => --flagState;
    public void Clean() => flagState = 0;
}

/// <summary>The size of the character: -1 is smaller, 0 normal and 1 larger.</summary>
public class ChaFlagScaleOpearation : ChaFlagOperation_EnumType
{
    public override int EnbleFlag() => flagState > 0 ? flagState : ++flagState;
    public override int DisEnbleFlag() => flagState < 0 ? flagState : --flagState;
}

/// <summary>The role flags of one character. Managers are pooled.</summary>
public class ChaStateFlagManager
{
    const int ChaFlagOperationCount = 30, First = (int)RoleFlagType.RoleFlagTypeStart;

    static readonly HashSet<RoleFlagType> defaultOff =
    [
        RoleFlagType.INVINCIBLE, RoleFlagType.ATTACKBAN, RoleFlagType.NPCCanNotDead, RoleFlagType.ESCORT, RoleFlagType.INSAFEPLACE,
        RoleFlagType.INVINCIBLE_DEFEND, RoleFlagType.FSBANGBEHIT, RoleFlagType.YOUJIE, RoleFlagType.HIDEWEAPON,
    ];

    static readonly HashSet<RoleFlagType> plain = [RoleFlagType.DEFEND, RoleFlagType.GRAYNAME, RoleFlagType.PINKNAME, RoleFlagType.NOTACCEPTCLICKGROUND];
    static readonly IChaFlagOperation unknown = new UnknownFlag();
    static readonly HashSet<RoleFlagType> reported = [];
    static readonly List<ChaStateFlagManager> allCachedManager = new(ChaFlagOperationCount);

    static ChaStateFlagManager() => GameStatics.EndWithGame(static () =>
    {
        reported.Clear();
        allCachedManager.Clear();
    });

    readonly IChaFlagOperation?[] AllChaFlagOperation = new IChaFlagOperation?[ChaFlagOperationCount];

    public static ChaStateFlagManager CreateChaStateFlagManager()
    {
        if (allCachedManager.Count == 0) return new ChaStateFlagManager();
        var manager = allCachedManager[^1];
        allCachedManager.RemoveAt(allCachedManager.Count - 1);
        return manager;
    }

    public IChaFlagOperation GetFlagOperationByType(RoleFlagType type)
    {
        var slot = (int)type - First;
        if (slot is >= 0 and < ChaFlagOperationCount) return AllChaFlagOperation[slot] ??= CreateChaFunction((int)type);
        if (reported.Add(type)) DebugLogger.LogError($"Unknown role flag {(int)type}");
        return unknown;
    }

    public static IChaFlagOperation CreateChaFunction(int type)
    {
        var flag = (RoleFlagType)type;
        if (flag == RoleFlagType.SCALE) return new ChaFlagScaleOpearation();
        if (defaultOff.Contains(flag)) return new ChaFlagOperation_Default_False();
        return plain.Contains(flag) || flag is <= RoleFlagType.RoleFlagTypeStart or >= RoleFlagType.RoleFlagTypeEnd
            ? new ChaFlagOperation_BoolType() : new ChaFlagOperation_Default_True();
    }

    /// <summary>Returns the default value of a flag, or null for the size, which is not on or off.</summary>
    public static bool? DefaultOf(RoleFlagType flag) => flag == RoleFlagType.SCALE ? null : !defaultOff.Contains(flag);

    public void Dispose()
    {
        foreach (var flag in AllChaFlagOperation) flag?.Clean();
        if (!allCachedManager.Contains(this)) allCachedManager.Add(this);
    }

    /// <summary>A flag that is always off. Used for invalid flag numbers, which scripts may pass.</summary>
    sealed class UnknownFlag : IChaFlagOperation
    {
        public int GetFlagState() => 0;
        public int EnbleFlag() => 0;
        public int DisEnbleFlag() => 0;
        public void Clean() { }
    }
}
