using GCGame.Table;

namespace Server.Items;

// The character's outfit and partner.
public sealed partial class Goods
{
    /// <summary>The ID of the outfit that hides the character's clothes, or 0 for none.</summary>
    public ushort Dress { get; set; }

    /// <summary>The current colour variant of the outfit.</summary>
    public int DressColour { get; set; }

    /// <summary>The ID of the item that summoned the current partner, or 0 for none.</summary>
    public ushort Partner { get; set; }

    /// <summary>Puts on an outfit, switches to its next colour variant, or takes it off after the last one.</summary>
    public void ChangeDress(Item item, Tab_ItemBase kind)
    {
        (Dress, DressColour) = Dress != item.Id ? (item.Id, 0) : (Dress, DressColour + 1);
        if (DressColour > 0 && DressColour >= ColoursOf(kind))
            (Dress, DressColour) = ((ushort)0, 0);
    }

    public void CallPartner(Item item) => Partner = Partner == item.Id ? (ushort)0 : item.Id;

    /// <summary>
    /// Returns the number of colour variants. The column <c>Fishion</c> contains the appearance, followed by the colours of the clothes and the hair
    /// for each variant.
    /// </summary>
    static int ColoursOf(Tab_ItemBase kind) => (kind.Fishion!.Length - 1) / 2;

    public static (uint Hair, uint Clothes) ColourOf(Tab_ItemBase kind, int colour) =>
        colour < ColoursOf(kind) ? ((uint)kind.Fishion![2 + 2 * colour], (uint)kind.Fishion[1 + 2 * colour]) : (0, 0);
}
