using GCGame.Table;

// Stand-in: there are no item tips; only what a drink restores.
public class ItemTipsManager
{
    public static void CloseUI() { }

    /// <summary>What a drink gives back at the player's level.</summary>
    /// <param name="nType">5 for health, 6 for mana.</param>
    public static int GetRecoverHPOrMPValue(int nType)
    {
        if (ClientCI.GetClientCI() is not { } player || TableManager.GetDrugsByID(player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level), 0) is not { } row) return 0;
        return nType switch { 5 => row.Blood, 6 => row.Magic, _ => 0 };
    }
}
