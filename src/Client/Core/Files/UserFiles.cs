using System.Text;
using System.Xml;
using System.Xml.Linq;
using Engine;

/// <summary>Small XML files with what the client remembers for its players.</summary>
static class UserFiles
{
    static readonly XmlWriterSettings layout = new() { OmitXmlDeclaration = true, Indent = true, Encoding = new UTF8Encoding(false), NewLineChars = "\n" };

    public static string Folder => Folders.Persistent + "/UserData/";

    /// <summary>The file's root element, or none. A file that can't be understood is kept under another name, as the next write would end it.</summary>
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
            SafeFile.PutAside(path, e.Message);
            return null;
        }
    }

    /// <summary>Replaces the file as a whole. A failure is logged; the caller's data stay in memory until the next write.</summary>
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
            Log.Error($"{name} can't be written: {e.Message}");
        }
    }

    /// <summary>Says that a part of a file makes no sense and is left out.</summary>
    public static void SkipEntry(string name, XElement entry) => Log.Warning($"{name}: the entry {entry.Name.LocalName} is damaged and left out");
}
