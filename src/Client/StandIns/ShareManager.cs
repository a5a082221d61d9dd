using Engine;

// Stand-in: nothing is shared.
public class ShareManager : Component
{
    public void SetShareResultCallback(string? callbackFunc) { }
}
