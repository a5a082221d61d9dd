/*
 * Builds byte packets for the character screen and for entering a scene. CharacterList and
 * CharacterAnswer start from the common head that Reply writes and add their own body, while
 * EnterScene writes its own. Finish copies the stream into a new array, so a result outlives its
 * writer. The order of the writes is the layout, and the static type of each written value sets
 * its width, so changing either one shifts everything behind it.
 */
using System.Buffers.Binary;
using System.Text;
using Server.Accounts;

namespace Server.Net;

public enum CharacterCommand : ushort
{
    Create = 0,
    List = 1,
    Select = 2,
    Delete = 3
}

/// <summary>The results of requests that concern the player's characters.</summary>
public enum CharacterResult : short
{
    Success = 0,
    Failed = -1,
    InvalidName = -10,
    NameTaken = -11,
    NoSuchCharacter = -12,
    SlotsFull = -32
}

/// <summary>Packets that are older than the message definitions. They have fixed layouts, in little-endian order without padding.</summary>
public static class LegacyPackets
{
    /// <summary>
    /// Includes at least one zero byte at the end, so a name has at most 31 bytes. Player.Create
    /// refuses longer ones.
    /// </summary>
    public const int NameSize = 32;

    const ushort CharacterReply = 0xD000;
    const byte SceneInit = 34;
    const int AccountSize = 65;

    /// <summary>The encoding of names. Chinese characters from GBK take two bytes, and rarer ones take four.</summary>
    public static Encoding Gbk { get; } = CodePagesEncodingProvider.Instance.GetEncoding("gb18030")!;

    public static byte[] CharacterList(IReadOnlyList<Character> characters, int serverId)
    {
        using var packet = Reply(CharacterCommand.List, CharacterResult.Success, null, serverId);
        packet.Write((byte)0); // Type.
        packet.Write((byte)0); // Number of deleted characters that can be restored.
        packet.Write((byte)characters.Count);
        // The position in the list is the slot, which Player.Select and Player.Delete use as an
        // index into the same list.
        for (var slot = 0; slot < characters.Count; slot++)
            WriteCharacter(packet, characters[slot], slot);
        return Finish(packet);
    }

    public static byte[] CharacterAnswer(CharacterCommand command, CharacterResult result, Character? character, int serverId)
    {
        using var packet = Reply(command, result, character, serverId);
        // Only a created character's name follows the head. Refused creations pass null and end
        // with the head.
        if (command == CharacterCommand.Create && character != null)
            WriteName(packet, character.Name);
        return Finish(packet);
    }

    /// <summary>
    /// Takes 37 bytes. X and Z are plain floats here, not scaled integers as in Messages.
    /// </summary>
    public static byte[] EnterScene(int scene, long characterId, uint time, int copy, float x, float z)
    {
        using var packet = new BinaryWriter(new MemoryStream());
        packet.Write(SceneInit);
        packet.Write(0); // Scene tick.
        packet.Write((ushort)scene);
        packet.Write((ushort)0);
        packet.Write(characterId);
        packet.Write(time);
        packet.Write((ushort)1); // Channel.
        packet.Write((ushort)1); // Number of channels.
        packet.Write(copy);
        packet.Write(x);
        packet.Write(z);
        return Finish(packet);
    }

    static BinaryWriter Reply(CharacterCommand command, CharacterResult result, Character? character, int serverId)
    {
        var packet = new BinaryWriter(new MemoryStream());
        packet.Write(CharacterReply);
        packet.Write((ushort)command);
        packet.Write((short)result);
        // Without a character, zeros of the same width are written, so the head keeps its size.
        packet.Write(character?.Id ?? 0);
        packet.Write(character?.CreatedAt ?? 0);
        packet.Write(serverId);
        packet.Write(new byte[AccountSize]);
        return packet;
    }

    static void WriteCharacter(BinaryWriter packet, Character character, int slot)
    {
        WriteName(packet, character.Name);
        packet.Write((ushort)character.Icon);
        packet.Write((ushort)character.Model);
        packet.Write((byte)slot);
        packet.Write((byte)0); // Relation.
        packet.Write(0); // Size.
        packet.Write((ushort)0); // Days until the deletion is final.
        packet.Write(1f); // Version.
        packet.Write(0); // Time played.
        packet.Write(character.Level);
        // The number of entries is not written, so the length of Equipment determines the size of
        // the record.
        foreach (var visual in character.Equipment)
            packet.Write((ushort)visual);
        packet.Write(character.HairColour);
        packet.Write(character.ClothesColour);
        packet.Write(0);
        packet.Write(0);
    }

    static void WriteName(BinaryWriter packet, string name)
    {
        var bytes = new byte[NameSize];
        // Convert stops at the last whole character that fits, where GetBytes would throw. Sixteen
        // two-byte characters need 32 bytes, so fifteen are written and the rest stays zero.
        Gbk.GetEncoder().Convert(name, bytes.AsSpan(0, NameSize - 1), true, out _, out _, out _);
        packet.Write(bytes);
    }

    static byte[] Finish(BinaryWriter packet) => ((MemoryStream)packet.BaseStream).ToArray();
}
