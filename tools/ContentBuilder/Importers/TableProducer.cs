using System.IO.Compression;
using System.Text;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>
/// Packs all design tables and the list of script bundles into one built-in archive, and writes the script that gives Lua access to some tables.
/// </summary>
sealed class TableProducer : IContentProducer
{
    public const string Archive = "builtin/tableZipFile.bytes";
    const string Script = "scripts/System_KR/Tables.lua";

    public IReadOnlyList<string> Folders => ["tables", "scripts"];

    public string Version => CodeVersion.Of(typeof(TableProducer), typeof(GCGame.Table.TableDescriptors), typeof(ModelMaker.Studio));

    public IEnumerable<(string Path, byte[] Bytes)> Produce(string content)
    {
        var folder = Directory.CreateTempSubdirectory("tables-");
        try
        {
            var rows = TableWriter.WriteAll(Path.Combine(content, "tables"), folder.FullName);
            File.WriteAllText(Path.Combine(folder.FullName, ScriptBundles.ListName), ScriptBundles.List(content));
            using var memory = new MemoryStream();
            using (var zip = new ZipArchive(memory, ZipArchiveMode.Create, leaveOpen: true))
            {
                foreach (var file in folder.EnumerateFiles().OrderBy(static f => f.Name, StringComparer.Ordinal))
                {
                    var entry = zip.CreateEntry(file.Name);
                    // Use a fixed time so that the archive only changes when a table does.
                    entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                    using var stream = entry.Open();
                    stream.Write(File.ReadAllBytes(file.FullName));
                }
            }
            return [(Archive, memory.ToArray()), (Script, Encoding.UTF8.GetBytes(ScriptTables.Write(rows)))];
        }
        catch (TableSourceException e)
        {
            throw new ContentException(e.Message);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}
