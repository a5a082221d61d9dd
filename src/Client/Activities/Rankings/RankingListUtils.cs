using System.Reflection;
using Assets.KRMain.KRScript.RankingList;

public static class RankingListUtils
{
    /// <summary>Returns a list, or null if it does not exist or the window is closed.</summary>
    internal static IRanklist? Find(RanklistType t) => RankingListManager.CheckInstance() ? RankingListManager.Instance.GetRanklist(t) : null;

    public static class Converse
    {
        /// <summary>Returns the level as text. Every 100 levels count as a rebirth.</summary>
        public static string GetCharacterLevelString(int level)
        {
            var within = (level - 1) % 100 + 1;
            return level <= 100 ? GCGame.Utils.GetDicByID(5222, within) : GCGame.Utils.GetDicByID(5133, (level - 1) / 100, within);
        }
    }

    /// <summary>A stored method call. Its arguments can also be calls.</summary>
    public struct InnerObjectData
    {
        public object?[]? parameters;
        public InnerObjectData[]? param_types;
        public MethodInfo? method;
        public object? obj;
    }

    public static class InnerObject
    {
        public static InnerObjectData CreateInnerObjectData(string script) => new();

        public static object? Invoke(InnerObjectData record, params object?[] args)
        {
            if (record.method is null) return null;
            for (var i = 0; i < record.param_types?.Length && i < record.parameters?.Length; i++)
                if (record.param_types[i].method is not null) record.parameters[i] = Invoke(record.param_types[i], args);
            return record.method.Invoke(record.obj, record.parameters);
        }
    }
}
