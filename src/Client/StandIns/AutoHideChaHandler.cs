// Stand-in: all players are shown.
public class AutoHideChaHandler : Singleton<AutoHideChaHandler>
{
    /// <summary>
    /// Stays empty unless a caller fills it, because none of the methods touch it.
    /// </summary>
    public Dictionary<int, ClientCha> ShowModelListInView = [];
    public void OnChangeScene() { }
    public void CheckVisible() { }
    public void OnHidePlayerNumChanged() { }
}
