using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Engine;

/// <summary>The saved data of one character.</summary>
public class ClientSaveDataItem
{
    const string Day = "LastDayOfYear";

    int m_lastDayOfYear;

    /// <summary>The day of the year, from 1 to 366. The year is not saved, so the same day of another year counts as the same day.</summary>
    public int LastDayOfYear { get => m_lastDayOfYear; set => m_lastDayOfYear = value; }

    public void Save(XDocument? xml, XElement fatherElement) => fatherElement.Add(new XElement(Day, m_lastDayOfYear));

    public void Read(XElement element)
    {
        if (element.Name == Day) m_lastDayOfYear = int.Parse(element.Value, CultureInfo.InvariantCulture);
    }
}

/// <summary>Saves a record for each character that has played on this device.</summary>
public class ClientSaveManager
{
    const string Root = "SkillBarSetInfo", Entry = "GUID";

    static ClientSaveManager? m_Instance;
    static readonly string ClientConfigFileName = "ClientConfig.data";
    static Dictionary<string, ClientSaveDataItem?>? m_ClientConfigMap;

    public static ClientSaveManager Instance() => m_Instance ??= new ClientSaveManager();
    public static string DataPath => UserFiles.Folder;

    public Dictionary<string, ClientSaveDataItem?> GetClentSaveDataItem() => m_ClientConfigMap ??= Load();
    public ClientSaveDataItem? GetClentSaveDataItem(string guid) => GetClentSaveDataItem().GetValueOrDefault(guid);

    /// <summary>Adds a record and saves the file. The key must be valid within the name of an XML element.</summary>
    public void AddClientSaveDataInfo(string guid, ClientSaveDataItem? curData)
    {
        if (!IsKey(guid))
        {
            Log.Error($"Cannot save a record with the key \"{guid}\", because it contains invalid characters.");
            return;
        }
        var all = GetClentSaveDataItem();
        all[guid] = curData;
        UserFiles.Write(ClientConfigFileName, new XElement(Root, all.Select(record =>
        {
            var element = new XElement(Entry + record.Key);
            record.Value?.Save(null, element);
            return element;
        })));
    }

    static ClientSaveManager() => GameStatics.EndWithGame(static () => (m_Instance, m_ClientConfigMap) = (null, null));

    static bool IsKey(string guid)
    {
        foreach (var c in guid ?? ":")
            if (c == ':' || !XmlConvert.IsNCNameChar(c)) return false;
        return true;
    }

    static Dictionary<string, ClientSaveDataItem?> Load()
    {
        var all = new Dictionary<string, ClientSaveDataItem?>();
        foreach (var element in UserFiles.Read(ClientConfigFileName)?.Elements() ?? [])
        {
            try
            {
                if (!element.Name.LocalName.StartsWith(Entry, StringComparison.Ordinal)) throw new FormatException();
                var record = new ClientSaveDataItem();
                foreach (var child in element.Elements()) record.Read(child);
                all[element.Name.LocalName[Entry.Length..]] = record;
            }
            catch (Exception e) when (e is FormatException or OverflowException)
            {
                UserFiles.SkipEntry(ClientConfigFileName, element);
            }
        }
        return all;
    }
}
