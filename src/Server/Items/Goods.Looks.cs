using GCGame.Table;

namespace Server.Items;

// What a hero shows of his things besides what he wears.
public sealed partial class Goods
{
    /// <summary>The dress that hides the clothes, by its item; 0 for none.</summary>
    public ushort Dress { get; set; }

    /// <summary>Which of its colours it has now.</summary>
    public int DressColour { get; set; }

    /// <summary>The item that has called who walks along; 0 when nobody does.</summary>
    public ushort Partner { get; set; }

    /// <summary>Puts a dress on in its first colour, then in the next ones, and then off.</summary>
    public void ChangeDress(Item item, Tab_ItemBase kind)
    {
        (Dress, DressColour) = Dress != item.Id ? (item.Id, 0) : (Dress, DressColour + 1);
        if (DressColour > 0 && DressColour >= ColoursOf(kind))
            (Dress, DressColour) = ((ushort)0, 0);
    }

    public void CallPartner(Item item) => Partner = Partner == item.Id ? (ushort)0 : item.Id;

    /// <summary>A row holds its look, and then a pair for each colour: clothes and hair.</summary>
    static int ColoursOf(Tab_ItemBase kind) => (kind.Fishion!.Length - 1) / 2;

    public static (uint Hair, uint Clothes) ColourOf(Tab_ItemBase kind, int colour) =>
        colour < ColoursOf(kind) ? ((uint)kind.Fishion![2 + 2 * colour], (uint)kind.Fishion[1 + 2 * colour]) : (0, 0);
}
