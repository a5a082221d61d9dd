using Google.Protobuf;
using Google.Protobuf.Reflection;

/// <summary>The declarations of all messages as data, for code that reads them at run time.</summary>
public static partial class MessageDescriptors
{
    static readonly Lazy<FileDescriptor> file = new(() =>
        FileDescriptor.BuildFromByteStrings([FileDescriptorSet.Parser.ParseFrom(Encoded).File[0].ToByteString()])[0]);

    /// <summary>Gets a standard FileDescriptorSet with a single file, "messages.proto", which has no package.</summary>
    public static byte[] Encoded { get; } = Decode();

    public static MessageDescriptor Of(string messageName) => file.Value.FindTypeByName<MessageDescriptor>(messageName);

    static byte[] Decode()
    {
        var encoded = "";
        Load(ref encoded);
        return Convert.FromBase64String(encoded);
    }

    static partial void Load(ref string encoded);
}
