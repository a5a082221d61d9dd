using Google.Protobuf;
using Google.Protobuf.Reflection;

/// <summary>The declarations of all messages as data, for readers that learn them at run time.</summary>
public static partial class MessageDescriptors
{
    static readonly Lazy<FileDescriptor> file = new(() =>
        FileDescriptor.BuildFromByteStrings([FileDescriptorSet.Parser.ParseFrom(Encoded).File[0].ToByteString()])[0]);

    /// <summary>A standard FileDescriptorSet of one file, "messages.proto", without a package.</summary>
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
