// Stand-in: no paths are walked.
public class Navigation
{
    public static void SetUsePathFinderThread(bool use) { }
    public static void GameEnd() { }
}
