// Stand-in: nothing records the screen.
public class IOSReplayKit
{
    public static bool APIAvailable => false;
}
