using Engine;

// Stand-in: nothing is shared.
public class ShareManager : Component
{
    public void ShareResult(int result) { }
    public void SetShareResultCallback(string? callbackFunc) { }
}
