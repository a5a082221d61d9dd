/*
 * Keeps the ID and name of the player shown by RefreshData, which has to run before a click, and
 * hands them to ClickMenu once that window has opened.
 */
using Engine;
using WidgetKit;

/// <summary>Another player's name and guild. Clicking them opens the player's menu.</summary>
public class UIRoleInfo : Component
{
    public static UIRoleInfo? Instance;

    public long currentChaID = -1;
    public Label? NameLabel, Profession, TongName;
    public Sprite? HeadIcon;

    static UIRoleInfo() => GameStatics.EndWithGame(static () => Instance = null);

    public override void OnWake() => Instance = this;

    public void RefreshData(ClientCha cha)
    {
        currentChaID = cha.GetcharID();
        NameLabel.SetText(cha.Name);
        TongName.SetText(cha.TongInfo.tongName);
    }

    public void OnClick()
    {
        if (UIManager.Instance.Lives(out var windows) && !windows.IsUIShow(UIInfo.ClickMenu)) UIManager.ShowUI(UIInfo.ClickMenu, OnOpenUIDelegate);
    }

    /// <summary>
    /// Reads the ID and name when the menu has opened, not at the click, so a RefreshData call in
    /// between changes whom the menu is about.
    /// </summary>
    public void OnOpenUIDelegate(bool bSuccess, object? param)
    {
        if (bSuccess && ClickMenu.Instance.Lives(out var menu))
            menu.ConfigClickMenu((int)MenuGroup.ClickOtherPlayerOnRoleInfo, currentChaID, NameLabel != null ? NameLabel.Text : "", 0, 0, 0);
    }
}
