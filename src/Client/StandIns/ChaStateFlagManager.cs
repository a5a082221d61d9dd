// Stand-in: flags don't count who holds them.
public interface IChaFlagOperation
{
    int GetFlagState();
    int EnbleFlag();
    int DisEnbleFlag();
}

public class ChaStateFlagManager
{
    /// <summary>
    /// Filled on demand: the first request for a type creates its entry, and later requests get the
    /// same object, so a change made by one holder is seen by the others.
    /// </summary>
    readonly Dictionary<GlobalDefine.RoleFlagType, Flag> flags = [];

    public static ChaStateFlagManager CreateChaStateFlagManager() => new();
    public void Dispose() { }

    public IChaFlagOperation GetFlagOperationByType(GlobalDefine.RoleFlagType type)
    {
        if (flags.TryGetValue(type, out var flag)) return flag;
        // The listed types start at 0 and the others at 1: 1007 gives 0, 1010 gives 1. This
        // matters only for the first request, as later ones return above.
        var off = (int)type is 1007 or 1008 or 1009 or 1013 or 1018 or 1020 or 1024 or 1026 or 1027 or 1028;
        return flags[type] = new Flag { State = off ? 0 : 1 };
    }

    sealed class Flag : IChaFlagOperation
    {
        public int State;
        public int GetFlagState() => State;
        /// <summary>
        /// Returns the state just set, not the former one.
        /// </summary>
        public int EnbleFlag() => State = 1;
        public int DisEnbleFlag() => State = 0;
    }
}
