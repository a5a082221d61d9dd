// Stand-in: no paths are walked.
public class Navigation : Engine.Component
{
    public static void UpdateTick(float seconds) { }
    public static void SetUsePathFinderThread(bool use) { }
    public static void GameEnd() { }
}
