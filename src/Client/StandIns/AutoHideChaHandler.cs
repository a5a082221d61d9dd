// Stand-in: all players are shown.
public class AutoHideChaHandler : Singleton<AutoHideChaHandler>
{
    public void CheckVisible() { }
    public void OnHidePlayerNumChanged() { }
}
