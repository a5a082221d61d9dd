using Engine;
using WidgetKit;

/// <summary>A server in the list. Its object is named after the server's ID.</summary>
public class ServerListItem : Component
{
    /// <summary>In this order: under maintenance, low load, busy, full.</summary>
    public enum State { WeiHu = 1, LiuChang = 2, YongJi = 3, BaoMan = 4 }
    public enum Type { NEW = 0, NORMAL = 1, HOT = 2 }

    public Label? labelServerName;
    public Sprite? sprState, sprStateLabel, sprRecommand;
    public Sprite?[]? serverRolesHead;
    public Label?[]? serverRolesLevel;
    public SceneObject? sprHeightLight, sprNormal;

    public void SetState(string name, State state, Type type, object? serverRoleList)
    {
        labelServerName.SetText(name);
        if (sprState != null) sprState.SpriteName = ServerTopWindow.StateSprite((int)state);
        sprRecommand.SetShown(type > 0);
    }

    public void EnableHeightLight(bool on)
    {
        sprHeightLight.SetShown(on);
        sprNormal.SetShown(!on);
    }

    public void OnSelectServerClick()
    {
        if (ServerListWindow.Instance().Lives(out var list)) list.ServerSelected(Object.Name);
    }
}

/// <summary>A page of the server list. Its object is named after the page's number.</summary>
public class ServerPageItem : Component
{
    public Label? m_LabelPageName;
    public SceneObject? m_SprHighlight, m_SprNormal;

    public void SetTitle(string title)
    {
        m_LabelPageName.SetText(title);
    }

    public void EnableHeightLight(bool on)
    {
        m_SprHighlight.SetShown(on);
        m_SprNormal.SetShown(!on);
    }

    public void OnSelectPageClick()
    {
        if (ServerListWindow.Instance().Lives(out var list)) list.ServerPageSelected(Object.Name);
    }
}
