// Stand-in: nothing is unlocked.
public static class UnlockUI
{
    public static void ShowFunctionUnLockUI(int functionId) { }
}
