using Generators.Declarations;

namespace Generators.Messages;

/// <summary>Generates the code shared by all messages: the enumeration of their IDs, their construction by ID, and their descriptors.</summary>
static class MessageRegistryWriter
{
    public static string Write(DeclarationSet set)
    {
        var code = new CodeText();
        code.Summary("The IDs of all messages.");
        code.Begin("public enum MessageID : ushort");
        code.Line("PACKET_NONE = 0,");
        foreach (var message in set.Messages) code.Line($"{MessageClassWriter.MessageIdOf(message)} = {message.Id},");
        code.Line($"PACKET_SIZE = {set.Messages.Count + 1},");
        code.End();
        code.Line();

        code.Begin("public static partial class MessagePools");
        code.Begin("static partial void Construct(MessageID id, ref PacketDistributed? message)");
        code.Begin("message = id switch");
        // If two messages have the same ID, this has been reported as an error, so use only the first.
        foreach (var message in set.Messages.GroupBy(message => message.Id).Select(same => same.First()))
            code.Line($"MessageID.{MessageClassWriter.MessageIdOf(message)} => new {message.Name}(),");
        code.Line("_ => null,");
        code.End("};");
        code.End();
        code.End();
        code.Line();

        code.Begin("public static partial class MessageDescriptors");
        code.Line("static partial void Load(ref string encoded) => encoded =");
        var encoded = Convert.ToBase64String(DescriptorWriter.Write(set));
        const int width = 120;
        for (var at = 0; at < encoded.Length; at += width)
        {
            var piece = encoded.Substring(at, Math.Min(width, encoded.Length - at));
            code.Line($"    \"{piece}\"{(at + width < encoded.Length ? " +" : ";")}");
        }
        code.End();
        return code.ToString();
    }
}
