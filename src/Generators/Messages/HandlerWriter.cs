using Generators.Declarations;

namespace Generators.Messages;

/// <summary>
/// Generates the client's code for each message: its handler and factory classes, their registration, and its pool in the game manager. To handle a
/// message, add a method <c>Handle</c> to the partial handler class.
/// </summary>
static class HandlerWriter
{
    public static string WriteHandlers(DeclarationSet set)
    {
        var code = new CodeText();
        code.Begin("namespace SPacket.SocketInstance");
        foreach (var message in set.Messages) WriteHandler(code, message);
        WriteRegistry(code, set);
        code.End();
        return code.ToString();
    }

    public static string WritePools(DeclarationSet set)
    {
        var code = new CodeText("using KRCommon;\nusing Scripting;");
        code.Begin("public partial class GameManager");
        foreach (var message in set.Messages)
            code.Line($"[HideFromScripts] public static BareObjectPool<{message.Name}> {message.Name}Pool {{ get; set; }} = null!;");
        code.Line();
        code.Summary("Creates the pools of all message classes and makes the messages use them.");
        code.Line("[HideFromScripts] public static void InitPacketBareObjectPools() => InitPacketBareObjectPools(ObjPool);");
        code.Line();
        code.Begin("[HideFromScripts] public static void InitPacketBareObjectPools(ObjPoolManager registry)");
        foreach (var message in set.Messages)
            code.Line($"{message.Name}Pool = registry.AddBareObjectPool<{message.Name}>(1, true);");
        code.Begin("MessagePools.Install(", "[");
        foreach (var message in set.Messages) code.Line($"new MessagePool<{message.Name}>({message.Name}Pool),");
        code.End("]);");
        code.End();
        code.End();
        return code.ToString();
    }

    static void WriteHandler(CodeText code, MessageDeclaration message)
    {
        var upper = message.Name.ToUpperInvariant();
        code.Begin($"public sealed partial class {upper}Handler : Ipacket");
        code.Begin("public uint Execute(PacketDistributed? packet)");
        if (message.PassThrough)
        {
            code.Line("return (uint)PACKET_EXE.PACKET_EXE_CONTINUE;");
            code.End();
        }
        else
        {
            code.Line("if (packet == null) return (uint)PACKET_EXE.PACKET_EXE_ERROR;");
            code.Line("var result = PACKET_EXE.PACKET_EXE_CONTINUE;");
            // Cast in a separate statement. If no handler is implemented, the compiler removes the call and its arguments, so a cast inside the call
            // would not be checked.
            code.Line($"var message = ({message.Name})packet;");
            code.Line("Handle(message, ref result);");
            code.Line("return (uint)result;");
            code.End();
            code.Line($"partial void Handle({message.Name} packet, ref PACKET_EXE result);");
        }
        code.End();
        code.Begin($"public sealed class {upper}_PF : PacketFactory");
        code.Line($"public MessageID GetPacketID() => MessageID.PACKET_{upper};");
        code.End();
        code.Line();
    }

    /// <summary>Writes the registration of all messages: first those to the client, then those to a server, both in order of their IDs.</summary>
    static void WriteRegistry(CodeText code, DeclarationSet set)
    {
        var ordered = set.Messages.OrderBy(message => message.Name.StartsWith("CG_")).ThenBy(message => message.Id)
            .Select(message => message.Name.ToUpperInvariant()).ToList();
        code.Begin("public sealed class PacketFactoryManagerInstance : PacketFactoryManager");
        code.Begin("public override bool Init()");
        foreach (var upper in ordered) code.Line($"AddFactory(new {upper}_PF());");
        foreach (var upper in ordered) code.Line($"AddPacketHander(MessageID.PACKET_{upper}, new {upper}Handler());");
        code.Line("return true;");
        code.End();
        code.End();
    }
}
