/*
 * Keeps mission progress in an XML file, grouped by character. The first access loads the file
 * into a shared dictionary, and later reads use that copy. Adding a mission, or deleting one that
 * is found, changes the dictionary and then writes the whole file again. The class also reads the
 * installed resource version and sets default options.
 */
using System.Globalization;
using System.Xml.Linq;
using Engine;
using Games.Mission;

/// <summary>The missions that the client tracks itself, for each character that has played on this device.</summary>
public class UserConfigData
{
    const string Root = "ClientMissionData", Player = "PlayerGuid", Mission = "Mission", State = "State", Param0 = "Param0";

    public static string MissionClientName = "MissionClient.data";

    /// <summary>The lists contain the mission manager's own objects, so later changes to them are included in the next save.</summary>
    static Dictionary<string, List<CurOwnMission>>? m_MissionClientData;

    public static string DataPath => UserFiles.Folder;

    /// <summary>The version of the installed resources, or 0 if none have been installed yet.</summary>
    public static int ClientResVersion
    {
        get
        {
            var path = UpdateHelper.LocalVersionPath + "/" + UpdateHelper.VersionFileName;
            // A missing file gives 0 quietly, while one that cannot be read or parsed also gives 0
            // but is logged.
            if (!File.Exists(path)) return 0;
            if (GCGame.Utils.GetFileString(path, out var text, -1) && ResVersionFileReaderAndWriter.TryParse(text, out _, out var version)) return version!.ResVersionNumber;
            DebugLogger.LogError("res version file format error :" + text);
            return 0;
        }
    }

    public static void AddClientMission(string strGuid, CurOwnMission oClientMission)
    {
        var all = GetClientMissionData();
        if (!all.TryGetValue(strGuid, out var missions)) all.Add(strGuid, missions = []);
        // Replacing by ID keeps a repeated save from adding a second entry for the same mission.
        var place = missions.FindIndex(m => m.m_nMissionID == oClientMission.m_nMissionID);
        if (place < 0) missions.Add(oClientMission);
        else missions[place] = oClientMission;
        Save(all);
    }

    public static void DelClientMission(string strGuid, int nMissionID)
    {
        var all = GetClientMissionData();
        if (!all.TryGetValue(strGuid, out var missions)) return;
        var place = missions.FindIndex(m => m.m_nMissionID == nMissionID);
        if (place < 0) return;
        missions.RemoveAt(place);
        // A character without missions is dropped, so no empty element is written for it.
        if (missions.Count == 0) all.Remove(strGuid);
        Save(all);
    }

    /// <summary>
    /// Returns the cached dictionary itself, so a caller that changes it changes what the next save
    /// writes.
    /// </summary>
    public static Dictionary<string, List<CurOwnMission>> GetClientMissionData() => m_MissionClientData ??= Load();

    /// <summary>Sets the default options when the game runs for the first time.</summary>
    public static void SetSystemDefault()
    {
        if (PlayerPreferenceData.SystemTableau != 0) return;
        PlayerPreferenceData.SystemFloodlight = 0;
        PlayerPreferenceData.SystemWallVisionEnable = false;
    }

    /// <summary>
    /// Dropping the cache when the game ends makes the next access read the file again.
    /// </summary>
    static UserConfigData() => GameStatics.EndWithGame(static () => m_MissionClientData = null);

    static Dictionary<string, List<CurOwnMission>> Load()
    {
        var all = new Dictionary<string, List<CurOwnMission>>();
        foreach (var player in UserFiles.Read(MissionClientName)?.Elements() ?? [])
        {
            if (!player.Name.LocalName.StartsWith(Player, StringComparison.Ordinal))
            {
                UserFiles.SkipEntry(MissionClientName, player);
                continue;
            }
            // The key is what follows the prefix, so PlayerGuid42 gives 42. Elements with the same
            // key are merged into one list.
            var key = player.Name.LocalName[Player.Length..];
            if (!all.TryGetValue(key, out var missions)) all.Add(key, missions = []);
            foreach (var element in player.Elements())
            {
                if (Read(element) is { } mission) missions.Add(mission);
                else UserFiles.SkipEntry(MissionClientName, element);
            }
        }
        return all;
    }

    /// <summary>
    /// Returns null if the name has no valid ID or a value cannot be parsed, such as a State of
    /// 256, which does not fit a byte. An absent State or Param0 is accepted and stays 0, as the
    /// constructor set it.
    /// </summary>
    static CurOwnMission? Read(XElement element)
    {
        var name = element.Name.LocalName;
        if (!name.StartsWith(Mission, StringComparison.Ordinal) || !int.TryParse(name.AsSpan(Mission.Length), CultureInfo.InvariantCulture, out var id)) return null;
        var mission = new CurOwnMission { m_nMissionID = id };
        if (element.Element(State) is { } state && !byte.TryParse(state.Value, CultureInfo.InvariantCulture, out mission.m_yStatus)) return null;
        if (element.Element(Param0) is { } parameter && !int.TryParse(parameter.Value, CultureInfo.InvariantCulture, out mission.m_nParam[0])) return null;
        return mission;
    }

    /// <summary>
    /// Only the status and first parameter are written, so quality, flags, the viewed mark and the
    /// companion do not survive a reload. IDs are joined to a prefix because an XML name cannot
    /// start with a digit.
    /// </summary>
    static void Save(Dictionary<string, List<CurOwnMission>> all) => UserFiles.Write(MissionClientName, new XElement(Root,
        all.Select(player => new XElement(Player + player.Key, player.Value.Select(mission => new XElement(
            Mission + mission.m_nMissionID, new XElement(State, mission.m_yStatus), new XElement(Param0, mission.m_nParam[0])))))));
}
