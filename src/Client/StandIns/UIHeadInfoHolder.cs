// Stand-in: there are no name plates.
public class UIHeadInfoHolder : Engine.Component
{
    public void RefreshTongFlag(ClientChaTongInfo tong, bool bRefreshLayout) { }
    public void RefreshTitle(string title, int fontstyleid, bool refreshLayout) { }
}
