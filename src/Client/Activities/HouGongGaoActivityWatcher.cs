// Stand-in: nothing is announced.
public static class HouGongGaoActivityWatcher
{
    public static bool IsRealOpen => false;
}
