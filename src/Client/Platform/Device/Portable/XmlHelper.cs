/*
 * Serializes objects to indented XML, as a string or a file, and reads them back. The XML methods
 * run their work inside Try, which logs the expected kinds of exception and returns default, so
 * callers must check for an empty or null result. Both serializing methods share Write, and
 * reading from a file ends in XmlDeserialize. PortUtil holds separate conversions that do not use
 * Try.
 */
using System.Collections;
using System.Text;
using System.Xml;
using System.Xml.Serialization;
using Engine;

namespace OrvanePort;

/// <summary>Converts objects to and from XML. Errors are logged, and the result is then empty or null.</summary>
public static class XmlHelper
{
    static readonly XmlWriterSettings layout = new() { Indent = true, OmitXmlDeclaration = true, NewLineOnAttributes = true };

    public static string XmlSerialize(object o, Encoding encoding) => Try("Serialize object to string error  e: ", () =>
    {
        ArgumentNullException.ThrowIfNull(encoding);
        using var memory = new MemoryStream();
        Write(o, memory);
        // Writing leaves the position at the end, so without this the reader would return an empty
        // string.
        memory.Position = 0;
        using var reader = new StreamReader(memory, encoding);
        return reader.ReadToEnd();
    }) ?? "";

    public static void XmlSerializeToFile(object o, string path, Encoding encoding) => Try($"Serialize object to file error: {path} e: ", () =>
    {
        ArgumentException.ThrowIfNullOrEmpty(path);
        using var memory = new MemoryStream();
        Write(o, memory);
        // The XML is complete in memory before this call, so an object that fails to serialize
        // never reaches the file.
        SafeFile.Write(path, memory.ToArray());
        return path;
    });

    static void Write(object o, Stream into)
    {
        ArgumentNullException.ThrowIfNull(o);
        // Disposing the writer flushes it but leaves the stream open, because CloseOutput is false
        // by default; the callers still need the stream.
        using var writer = XmlWriter.Create(into, layout);
        // The single empty name keeps the default xsi and xsd namespace declarations out of the
        // root element.
        new XmlSerializer(o.GetType()).Serialize(writer, o, new XmlSerializerNamespaces([new XmlQualifiedName("", "")]));
    }

    public static T? XmlDeserialize<T>(string s, Encoding encoding) => Try("Deserialize object from string error  e: ", () =>
    {
        ArgumentException.ThrowIfNullOrEmpty(s);
        ArgumentNullException.ThrowIfNull(encoding);
        using var reader = new StreamReader(new MemoryStream(encoding.GetBytes(s)), encoding);
        using var xml = XmlReader.Create(reader);
        return (T?)new XmlSerializer(typeof(T)).Deserialize(xml);
    });

    /// <summary>
    /// An empty path or a missing file gives default without a log entry. A failed read is logged
    /// with the path, while a parsing error is already caught and logged inside XmlDeserialize.
    /// </summary>
    public static T? XmlDeserializeFromFile<T>(string path, Encoding encoding) => string.IsNullOrEmpty(path) || !File.Exists(path) ? default
        : Try($"Deserialize object from file error: {path} e: ", () => XmlDeserialize<T>(File.ReadAllText(path, encoding), encoding));

    static T? Try<T>(string complaint, Func<T?> work)
    {
        try
        {
            return work();
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException or XmlException or IOException or UnauthorizedAccessException or NotSupportedException)
        {
            // XmlSerializer wraps the real cause in an InvalidOperationException, so the inner
            // message is preferred.
            Log.Error(complaint + (e.InnerException ?? e).Message);
            return default;
        }
    }
}

public static class PortUtil
{
    /// <summary>Converts a string to ASCII. Other characters become question marks.</summary>
    public static byte[] StringToASCII(string s) => [.. s.Select(static unit => unit < 128 ? (byte)unit : (byte)'?')];

    /// <summary>
    /// Keys and values must have exactly castable types: a boxed int cannot be read as a long and
    /// throws InvalidCastException.
    /// </summary>
    public static Dictionary<K, V> HashtableToDictionary<K, V>(Hashtable table) where K : notnull =>
        table.Cast<DictionaryEntry>().ToDictionary(static entry => (K)entry.Key, static entry => (V)entry.Value!);
}
