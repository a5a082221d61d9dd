/*
 * Builds the message that shows one player's level, profession, worn items, looks and guild to
 * another. Looks writes the fields that are sent even for a missing character and leaves the rest
 * to Describe, which runs only if there is one. Each call serves one receiver, chosen by
 * isForScripts, so it takes two calls to reach both the window and the scripts.
 */
using Google.Protobuf;
using Rules;
using Server.Accounts;
using Server.Items;
using Server.Social;

namespace Server.Net;

public static partial class Messages
{
    /// <summary>
    /// The type number under which Describe sends the profession, beside Atb.Level for the level.
    /// </summary>
    const int ProfessionAtb = 3;

    /// <summary>
    /// A character's data for the window that inspects other players. An empty name means that there is no such character. The game opens the window
    /// and scripts fill it, so both need the message.
    /// </summary>
    public static ReadOnlySpan<byte> Looks(Character? character, Guild? guild, bool isForScripts)
    {
        var message = GC_OTHER_PLAYER_DATA.Take();
        message.SetName(character == null ? ByteString.Empty : Text(character.Name));
        message.SetPower(character?.Strength ?? 0);
        message.SetVIP(0);
        message.SetModelID(character?.Model ?? 0);
        if (character != null)
            Describe(message, character, guild);
        return Record(message, isForScripts ? ScriptRoute : SystemRoute);
    }

    static void Describe(GC_OTHER_PLAYER_DATA message, Character character, Guild? guild)
    {
        // The filter by place keeps everything that is not worn out of the message.
        foreach (var item in character.Goods.Items.Where(static item => Storage.Worn.Holds(item.Place)))
        {
            var piece = GC_OTHER_PLAYER_ITEM.Take();
            piece.SetWID(item.Id);
            piece.SetNChangeDesc((uint)ItemChange.New);
            piece.SetWNewPos(item.Place);
            piece.SetBNewNum((uint)item.Count);
            piece.SetWModelID((uint)item.Kind);
            message.AddItem(piece);
        }
        foreach (var visual in character.Equipment)
            message.AddEquips(visual);
        Add(Atb.Level, character.Level);
        Add(ProfessionAtb, Professions.OfRole(character.Model));
        // Without a guild the name stays unset instead of being sent empty.
        if (guild != null)
            message.SetTongname(Text(guild.Name));
        message.SetNHairColor(character.HairColour);
        message.SetNEquipColor(character.ClothesColour);

        void Add(int type, int value) => message.AddAtbs(new OTHER_PLAYER_ATB_DATA { Atbtype = (uint)type, Atbvalue = (uint)value });
    }
}
