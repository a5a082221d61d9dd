/*
 * Derives attribute bonuses, looks and the partner from what the player wears, has set or has
 * called. ApplyItems rebuilds all of it from the current goods and must run after a change to
 * them; the rest of the program reads the bonuses through GearFor and ShareFor. The two Show
 * methods compare the result with the present state and broadcast only differences.
 */
using Rules;
using Server.Accounts;
using Server.Items;
using Server.Net;
using Server.World;

namespace Server;

// The effects of the player's items on attributes, appearance and partner.
public sealed partial class Player
{
    /// <summary>
    /// The index of the body slot in the looks: 556 - 551 = 5.
    /// </summary>
    const int Body = 5;

    readonly int[] gear = new int[Atb.Count], shares = new int[Atb.Count];

    /// <summary>Returns the bonus of equipment and cards for an attribute.</summary>
    internal int GearFor(int atb) => gear[atb];

    /// <summary>Returns the percentage that equipment and cards add to an attribute.</summary>
    internal int ShareFor(int atb) => shares[atb];

    /// <summary>Gives a new character the initial equipment.</summary>
    void Dress(Character newcomer)
    {
        foreach (var id in server.World.Outfit)
        {
            if (server.Content?.Items.GetValueOrDefault(id) is { } kind && Suits(newcomer, kind) && Storage.SlotOf(kind.Type) is not 0 and var slot)
            {
                newcomer.Goods.Add(kind, 1);
                // Relies on Add having put the new item at the end of the list.
                newcomer.Goods.Move(newcomer.Goods.Items[^1], kind, 1, slot);
                // The look is written directly, since ApplyItems works on the character in play
                // and not on a newcomer.
                newcomer.Equipment[slot - Storage.Worn.First] = kind.VisualID;
            }
        }
    }

    /// <summary>The combat power, using the weights from the tables. Temporary buffs do not count.</summary>
    internal int Power => Fighter is { } fighter && server.Content is { } content
        ? (int)Math.Clamp(content.WorthOfHeroes.Sum(worth => (double)worth.Value * fighter.Lasting[worth.Key]), 0, int.MaxValue) : 0;

    /// <summary>Updates everything that depends on the player's items.</summary>
    internal void ApplyItems()
    {
        if (server.Content is not { } content)
            return;
        var goods = character!.Goods;
        var looks = new int[character.Equipment.Length];
        // The steps below add to these arrays, so without clearing them each call would count the
        // same items again.
        Array.Clear(gear);
        Array.Clear(shares);
        server.Cards?.AddStrength(character.Album, gear, shares);
        foreach (var item in goods.Items.Where(static item => Storage.Worn.Holds(item.Place) || Storage.Gems.Holds(item.Place)))
        {
            if (!content.Items.TryGetValue(item.Kind, out var kind))
                continue;
            // Gems lie outside the worn slots and give bonuses but no look.
            if (Storage.Worn.Holds(item.Place))
                looks[item.Place - Storage.Worn.First] = kind.VisualID;
            // The filter keeps attribute numbers from the tables within the bounds of the array.
            foreach (var trait in Trait.Of(item, kind, content).Where(static trait => trait.Atb is > 0 and < Atb.Count))
                gear[trait.Atb] += trait.Sum;
        }
        Deeds.AddHonour(gear);
        Reach(Activities.Deed.Outfit, goods.In(Storage.Worn).Count());
        if (Fighter is { } fighter)
        {
            // Grow comes first, so that the two changes by 0, which add nothing themselves, work
            // with the attributes after the new gear.
            fighter.Grow();
            fighter.Change(Atb.Health, Atb.MaxHealth, 0);
            fighter.Change(Atb.Mana, Atb.MaxMana, 0);
        }
        var colours = (Hair: 0u, Clothes: 0u);
        // A dress replaces only the look of the body slot; the armour under it keeps its bonuses.
        if (Called(goods.Dress) is { Fishion.Length: > 0 } dress)
            (looks[Body], colours) = (dress.Fishion[0], Goods.ColourOf(dress, goods.DressColour));
        Show(looks, colours);
        // If the partner's role has no row, the name of the item is shown. Null removes the
        // partner.
        Show(Called(goods.Partner) is { } call && content.Partners.TryGetValue(call.Id, out var partner)
            ? new Partner(partner.Id, content.Roles.GetValueOrDefault(partner.RoleAttrId)?.Name ?? call.Name) : null);

        // An item works only while it lies in the bag, so putting a dress or partner into the
        // warehouse ends its effect at the next call.
        GCGame.Table.Tab_ItemBase? Called(ushort id) =>
            goods.Find(id) is { } item && Storage.Bag.Holds(item.Place) ? content.Items.GetValueOrDefault(item.Kind) : null;
    }

    void Show(int[] looks, (uint Hair, uint Clothes) colours)
    {
        if (looks.SequenceEqual(character!.Equipment) && colours == (character.HairColour, character.ClothesColour))
            return;
        // Stored before the check of Figure, so the character keeps the new look even without a
        // figure in a scene.
        looks.CopyTo(character.Equipment, 0);
        (character.HairColour, character.ClothesColour) = colours;
        if (Figure == null)
            return;
        Figure.Colours = colours;
        scene!.Broadcast(Figure, Messages.Look(Figure));
    }

    /// <summary>
    /// Unlike the look, the partner is not stored here while there is no figure.
    /// </summary>
    void Show(Partner? partner)
    {
        if (Figure == null || Figure.Partner == partner)
            return;
        Figure.Partner = partner;
        scene!.Broadcast(Figure, Messages.Partner(Figure));
    }
}
