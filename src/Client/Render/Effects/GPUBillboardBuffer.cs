// Stand-in: no numbers float.
public static class GPUBillboardBuffer
{
    public static void Init() { }
    public static void Update() { }
    public static void DisplayExp(int num) { }
    public static void DisplayComboDamage(int num, int damageIncrease, Engine.Colour colour) { }
    public static void DisplayMoney(int num) { }
}
