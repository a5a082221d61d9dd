/*
 * Compares the message descriptors embedded by the generator with those that protoc produces from
 * the same declarations. RunProtoc writes a descriptor set to a temporary file, Read decodes both
 * sides in the same way, and Describe reduces each message to text that can be compared. The paths
 * of protoc and the declarations come from metadata of the test assembly, so the build has to
 * provide them.
 */
using System.Diagnostics;
using System.Reflection;
using System.Runtime.InteropServices;
using Google.Protobuf.Reflection;

namespace Schema.Tests;

public class DeclarationTests
{
    /// <summary>The generator has its own parser, which must interpret every file in the same way as protoc.</summary>
    [Fact]
    public void Protoc_reads_the_same_messages()
    {
        var output = Path.GetTempFileName();
        try
        {
            RunProtoc(output);
            // Building the dictionary also fails if two messages share a name.
            var theirs = Read(File.ReadAllBytes(output)).Where(message => !message.Name.StartsWith("google.")).ToDictionary(message => message.Name);
            var ours = Read(MessageDescriptors.Encoded).ToList();

            Assert.Equal(theirs.Count, ours.Count);
            // Messages without an id yield 0 and are not counted. The others must match the number
            // of packet ids between PACKET_NONE and PACKET_SIZE.
            Assert.Equal((int)MessageID.PACKET_SIZE - 1, ours.Count(message => IdOf(message) > 0));
            Assert.All(ours, message => Assert.Equal(Describe(theirs[message.Name]), Describe(message)));
        }
        finally
        {
            File.Delete(output);
        }
    }

    /// <summary>
    /// Describes the names, numbers, labels and types of the fields. Other properties are left out, because protoc adds defaults such as JSON names.
    /// </summary>
    static string Describe(DescriptorProto message) => string.Join('\n',
        message.Field.Select(field => $"{field.Label} {field.Type} {field.TypeName} {field.Name} {field.Number}")
            .Concat(message.EnumType.Select(declared => $"{declared.Name} {string.Join(' ', declared.Value.Select(value => $"{value.Name} {value.Number}"))}"))
            .Append(IdOf(message).ToString()));

    /// <summary>Returns the message option "id". There is no generated class for it, so it is read by its number.</summary>
    static int IdOf(DescriptorProto message) =>
        message.Options?.GetExtension(new Google.Protobuf.Extension<MessageOptions, int>(50001, Google.Protobuf.FieldCodec.ForInt32(50001 << 3))) ?? 0;

    static IEnumerable<DescriptorProto> Read(byte[] encoded)
    {
        // The option must be registered before parsing. Otherwise it would end up among the
        // unknown fields, and IdOf would return 0.
        var registry = new Google.Protobuf.ExtensionRegistry
        {
            new Google.Protobuf.Extension<MessageOptions, int>(50001, Google.Protobuf.FieldCodec.ForInt32(50001 << 3)),
        };
        return FileDescriptorSet.Parser.WithExtensionRegistry(registry).ParseFrom(encoded).File
            .Where(file => file.Package.Length == 0).SelectMany(file => file.MessageType);
    }

    static void RunProtoc(string output)
    {
        string tools = Metadata("ProtocFolder"), messages = Metadata("MessagesFolder");
        // The name of the folder that holds protoc for the current platform.
        var system = OperatingSystem.IsWindows() ? "windows_x64"
            : OperatingSystem.IsMacOS() ? "macosx_universal"
            : RuntimeInformation.OSArchitecture == Architecture.Arm64 ? "linux_arm64" : "linux_x64";
        var start = new ProcessStartInfo(Path.Combine(tools, "tools", system, OperatingSystem.IsWindows() ? "protoc.exe" : "protoc"))
        {
            RedirectStandardError = true,
        };
        start.ArgumentList.Add($"--descriptor_set_out={output}");
        start.ArgumentList.Add($"--proto_path={messages}");
        start.ArgumentList.Add($"--proto_path={Path.Combine(tools, "build", "native", "include")}");
        foreach (var file in Directory.GetFiles(messages, "*.proto", SearchOption.AllDirectories)) start.ArgumentList.Add(file);

        using var protoc = Process.Start(start)!;
        // The errors are read before waiting. If protoc filled the pipe while nobody read it, both
        // processes would wait for each other.
        var errors = protoc.StandardError.ReadToEnd();
        protoc.WaitForExit();
        Assert.True(protoc.ExitCode == 0, errors);
    }

    /// <summary>
    /// Single throws if the key is missing or occurs twice.
    /// </summary>
    static string Metadata(string key) =>
        typeof(DeclarationTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(data => data.Key == key).Value!;
}
