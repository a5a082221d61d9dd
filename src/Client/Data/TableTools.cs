using System.Globalization;
using Engine;
using GCGame.Table;

/// <summary>Queries on the design tables that need more than one look-up. Rows are shared, so callers must not change them.</summary>
public static class TableTools
{
    /// <summary>Returns the teleports in a scene. If several rows have the same key, only the first one is used.</summary>
    public static List<Tab_Teleport> GetSenceTeleport(int sceneId) =>
        FirstRows(TableManager.GetTeleport()).Where(row => row.SrcSceneID == sceneId).ToList();

    public static List<Tab_QingGongPoint> GetSenceQingGongPoint(int sceneId) =>
        FirstRows(TableManager.GetQingGongPoint()).Where(row => row.PointSceneID == sceneId).ToList();

    /// <summary>Returns the features that server flags unlock, keyed by flag index. If two rows use the same flag, the first is kept.</summary>
    public static Dictionary<int, Tab_GameFunctionOpenFlag> GetFunctionOpenFlagWithFlagIndex()
    {
        var byFlag = new Dictionary<int, Tab_GameFunctionOpenFlag>();
        foreach (var row in FirstRows(TableManager.GetGameFunctionOpenFlag()))
            if (row.ServerFlagIndex > 0 && !byFlag.TryAdd(row.ServerFlagIndex, row))
                Log.Error($"Ignored row {row.Id} of GameFunctionOpenFlag because another row uses the same server flag ({row.ServerFlagIndex}).");
        return byFlag;
    }

    /// <summary>Returns the monsters that the client itself spawns in a local scene. Empty for scenes that the server runs.</summary>
    public static List<Tab_ClientMonsterGenerator>? GetClientMonstersBySceneId(int sceneId) =>
        TableManager.GetSceneInfoByID(sceneId, 0) is { LocalCopyScn: not 0 } ? TableManager.GetClientMonsterGeneratorByID(sceneId) : [];

    public static List<Tab_StageGuideDate>? GetStateGuideGroupByGroupId(int groupId) => TableManager.GetStageGuideDateByID(groupId);

    /// <summary>Parses "red-green-blue" or "red-green-blue-alpha". Returns transparent black if there are fewer than three parts.</summary>
    public static Colour ConvertStringToColor(string colorString)
    {
        var parts = colorString.Split('-');
        if (parts.Length < 3) return new Colour(0, 0, 0, 0);
        return new Colour(Part(0), Part(1), Part(2), parts.Length == 4 ? Part(3) : 1);

        float Part(int index) => float.Parse(parts[index], CultureInfo.InvariantCulture);
    }

    static IEnumerable<TRow> FirstRows<TRow>(Dictionary<int, List<TRow>> table) => table.Values.Select(rows => rows[0]);
}
