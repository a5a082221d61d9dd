// Stand-in: only the gem spirits.
public class SItemUnitClient
{
    public int[] gemSpiritInfo = new int[16];
}
