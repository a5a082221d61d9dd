using System.Text;
using System.Xml;
using System.Xml.Linq;
using Engine;

/// <summary>Small XML files with data that the client saves for its players.</summary>
static class UserFiles
{
    static readonly XmlWriterSettings layout = new() { OmitXmlDeclaration = true, Indent = true, Encoding = new UTF8Encoding(false), NewLineChars = "\n" };

    public static string Folder => Folders.Persistent + "/UserData/";

    /// <summary>
    /// Returns the root element, or null if there is no readable file. An unreadable file is renamed rather than left in place, because the next save
    /// would overwrite it.
    /// </summary>
    public static XElement? Read(string name)
    {
        var path = Folder + name;
        if (!File.Exists(path)) return null;
        try
        {
            using var file = File.OpenRead(path);
            return XDocument.Load(file).Root;
        }
        catch (Exception e) when (e is XmlException or IOException or UnauthorizedAccessException)
        {
            SafeFile.RenameDamaged(path, e.Message);
            return null;
        }
    }

    /// <summary>Replaces the whole file. If that fails, the error is logged, and the caller's data stays in memory until the next save.</summary>
    public static void Write(string name, XElement root)
    {
        try
        {
            using var bytes = new MemoryStream();
            using (var writer = XmlWriter.Create(bytes, layout)) root.Save(writer);
            SafeFile.Write(Folder + name, bytes.ToArray());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot write {name}: {e.Message}");
        }
    }

    /// <summary>Logs that an entry of a file is invalid and has been skipped.</summary>
    public static void SkipEntry(string name, XElement entry) => Log.Warning($"Skipping the invalid entry {entry.Name.LocalName} in {name}");
}
