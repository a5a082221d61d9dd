// Stand-in: no skill runs.
public class MethodMain
{
    public void SetLockFrameTime(float seconds) { }
    public void BreakMethod(bool selfBreak, bool endGroup, bool changeState) { }
}
