/*
 * Defines the menus that open on another player and carries out some of the choices made in them.
 * ConfigClickMenu has to run first, because it stores the target and hands it to the script module
 * that arranges the buttons. A press then takes one of two routes: OnButtonClickForLua forwards it
 * to scripts as an event, and OnButtonClickForCS turns team actions into group requests about the
 * stored target. Separately, ClickMenuContext turns a MenuGroup into an ordered list of buttons
 * and supplies their labels.
 */
using System.Globalization;
using Engine;
using GCGame;
using LuaFramework;

/// <summary>Where a player's menu was opened. Scripts use the same numbers.</summary>
public enum MenuGroup
{
    ClickOtherPlayerOnRoleInfo = 0, ClickOtherPlayerOnTong = 1, ClickOtherPlayerOnTeam = 2, ClickOtherPlayerOnRankList = 3, ClickOtherPlayerOnFriend = 4,
    ClickOtherPlayerOnChat = 5, ClickPlayerFriendList = 6, ClickOtherPlayerOnTeamIsCaptain = 7, ClickOtherPlayerOnTeamNotCaptain = 8, ClickOnTongList = 9,
}

/// <summary>The actions in another player's menu.</summary>
public enum MenuType
{
    /// <summary>
    /// OnButtonClickForCS casts a button ID to this enum, so these numbers must match the IDs of
    /// the buttons. A number without a member, such as 0, reaches the default case there.
    /// </summary>
    ViewRoleInfo = 1, ChatPersonal = 2, AddFriend = 3, InviteJoinTong = 4, KickTong = 5, CompareAndWatch = 6, CopyName = 7, InviteJoinTeam = 8,
    RequestJoinTeam = 9, DeleteFriend = 10, DeliverTeamLeader = 11, ForceLeaveTeam = 12, Worship = 13, Addblack = 14, DeleteBlack = 15, Spectator = 16,
}

/// <summary>The buttons in a player's menu, in order, and their labels.</summary>
public class ClickMenuContext
{
    /// <summary>
    /// Empty until ContextType is assigned. An accepted assignment refills this same list, so a
    /// caller that holds on to it sees the buttons change.
    /// </summary>
    public readonly List<MenuType> menuGroupList = [];
    /// <summary>
    /// The labels are looked up once, when the context is created. CompareAndWatch and Spectator
    /// share label 4916.
    /// </summary>
    public readonly Dictionary<MenuType, string> menuText = new()
    {
        [MenuType.ViewRoleInfo] = Utils.GetDicByID(4910), [MenuType.ChatPersonal] = Utils.GetDicByID(4911), [MenuType.AddFriend] = Utils.GetDicByID(4914),
        [MenuType.InviteJoinTong] = Utils.GetDicByID(4915), [MenuType.KickTong] = Utils.GetDicByID(4972), [MenuType.CompareAndWatch] = Utils.GetDicByID(4916),
        [MenuType.CopyName] = Utils.GetDicByID(4918), [MenuType.InviteJoinTeam] = Utils.GetDicByID(4912), [MenuType.RequestJoinTeam] = Utils.GetDicByID(4913),
        [MenuType.DeleteFriend] = Utils.GetDicByID(4973), [MenuType.DeliverTeamLeader] = Utils.GetDicByID(4919), [MenuType.ForceLeaveTeam] = Utils.GetDicByID(4920),
        [MenuType.Worship] = Utils.GetDicByID(4971), [MenuType.Addblack] = Utils.GetDicByID(4917), [MenuType.DeleteBlack] = Utils.GetDicByID(4921),
        [MenuType.Spectator] = Utils.GetDicByID(4916),
    };

    MenuGroup menuGroup;

    public MenuGroup ContextType
    {
        get => menuGroup;
        set
        {
            // An empty array also matches this pattern, so ClickPlayerFriendList is accepted and
            // leaves no buttons. A number outside the enum, such as 10, gives null: it is logged,
            // and the previous group and its buttons stay as they were.
            if (ButtonsOf(value) is not { } buttons)
            {
                Log.Error(string.Create(CultureInfo.InvariantCulture, $"MenuGroup type is wrong {(int)value}"));
                return;
            }
            menuGroup = value;
            menuGroupList.Clear();
            menuGroupList.AddRange(buttons);
        }
    }

    /// <summary>
    /// The order within each array is the order of the buttons. Null marks an unknown group, so a
    /// new MenuGroup member needs its own arm here before ContextType accepts it.
    /// </summary>
    static MenuType[]? ButtonsOf(MenuGroup group) => group switch
    {
        MenuGroup.ClickOtherPlayerOnRoleInfo =>
        [
            MenuType.ViewRoleInfo, MenuType.ChatPersonal, MenuType.InviteJoinTeam, MenuType.RequestJoinTeam, MenuType.AddFriend, MenuType.DeleteFriend,
            MenuType.InviteJoinTong, MenuType.CompareAndWatch, MenuType.Addblack, MenuType.DeleteBlack, MenuType.CopyName,
        ],
        MenuGroup.ClickOtherPlayerOnTong =>
            [MenuType.ViewRoleInfo, MenuType.ChatPersonal, MenuType.AddFriend, MenuType.InviteJoinTeam, MenuType.RequestJoinTeam, MenuType.KickTong],
        MenuGroup.ClickOtherPlayerOnTeam =>
        [
            MenuType.ViewRoleInfo, MenuType.AddFriend, MenuType.Addblack, MenuType.CompareAndWatch, MenuType.ChatPersonal, MenuType.DeliverTeamLeader,
            MenuType.ForceLeaveTeam, MenuType.InviteJoinTong, MenuType.CopyName,
        ],
        MenuGroup.ClickOtherPlayerOnRankList => [MenuType.AddFriend, MenuType.Worship],
        MenuGroup.ClickOtherPlayerOnFriend =>
        [
            MenuType.ViewRoleInfo, MenuType.DeleteFriend, MenuType.Addblack, MenuType.DeleteBlack, MenuType.CompareAndWatch, MenuType.ChatPersonal,
            MenuType.InviteJoinTeam, MenuType.RequestJoinTeam,
        ],
        MenuGroup.ClickOtherPlayerOnChat =>
        [
            MenuType.ViewRoleInfo, MenuType.AddFriend, MenuType.Addblack, MenuType.DeleteBlack, MenuType.CompareAndWatch, MenuType.ChatPersonal,
            MenuType.InviteJoinTeam, MenuType.RequestJoinTeam, MenuType.InviteJoinTong, MenuType.CopyName,
        ],
        MenuGroup.ClickPlayerFriendList => [],
        MenuGroup.ClickOtherPlayerOnTeamIsCaptain =>
        [
            MenuType.ViewRoleInfo, MenuType.AddFriend, MenuType.Addblack, MenuType.ChatPersonal, MenuType.DeliverTeamLeader, MenuType.ForceLeaveTeam,
            MenuType.InviteJoinTong, MenuType.Spectator, MenuType.CopyName,
        ],
        MenuGroup.ClickOtherPlayerOnTeamNotCaptain =>
            [MenuType.ViewRoleInfo, MenuType.InviteJoinTong, MenuType.AddFriend, MenuType.Addblack, MenuType.ChatPersonal, MenuType.Spectator, MenuType.CopyName],
        MenuGroup.ClickOnTongList => [MenuType.ViewRoleInfo, MenuType.ChatPersonal, MenuType.AddFriend],
        _ => null,
    };
}

/// <summary>Another player's menu. Scripts arrange its buttons and handle most of them. Team actions are handled here.</summary>
public class ClickMenu : UIModule
{
    const int HasTeam = 4941;

    static ClickMenu? instance;

    public long clickTarget;
    public string clickTargetName = "";

    /// <summary>
    /// The static field can still refer to a menu that has been destroyed, so the check on each
    /// access turns that into null.
    /// </summary>
    public static ClickMenu? Instance => instance.Lives(out var menu) ? menu : null;

    public override void OnWake()
    {
        instance = this;
        base.OnWake();
    }

    public void ConfigClickMenu(int clickUIType, long targetID, string targetName, int targetHeadId, int targetHeadPicId, int level)
    {
        (clickTarget, clickTargetName) = (targetID, targetName);
        // The ID travels as text because a 64-bit number can lose digits in a script number: a
        // double is exact for all whole numbers only up to 2^53.
        Scripts.CallModule(ModuleName, "ConfigClickButtonsForCS", clickUIType, targetID.ToString(CultureInfo.InvariantCulture), targetName, targetHeadId, level);
    }

    public void OnButtonClickForLua(int buttonId) => Scripts.RaiseUIEvent(ModuleName, "OnClick", buttonId);

    /// <summary>
    /// Acts on clickTarget, so it depends on an earlier ConfigClickMenu call for the right player.
    /// </summary>
    public void OnButtonClickForCS(int buttonId)
    {
        UIManager.CloseUI(UIInfo.ClickMenu);
        switch ((MenuType)buttonId)
        {
            // The guarded case comes before the plain one for the same action. If CanInvite
            // returns false, no request is sent and no notice is added here.
            case MenuType.InviteJoinTeam when !TeamText.CanInvite(clickTarget): break;
            case MenuType.InviteJoinTeam: ClientGroupManager.Request(CG_Group.TYPE.Invite, clickTarget); break;
            // A player who is already in a team gets notice 4941 instead of sending an
            // application.
            case MenuType.RequestJoinTeam when Utils.IsHaveTeam(): CentreNoticeLogic.AddNotice(HasTeam); break;
            case MenuType.RequestJoinTeam: ClientGroupManager.Request(CG_Group.TYPE.Apply, clickTarget); break;
            case MenuType.DeliverTeamLeader: ClientGroupManager.Request(CG_Group.TYPE.Captain, clickTarget); break;
            case MenuType.ForceLeaveTeam: ClientGroupManager.Request(CG_Group.TYPE.Rem, clickTarget); break;
            // Actions without a case above, such as AddFriend, end here if they are routed to this
            // method instead of to scripts.
            default: CentreNoticeLogic.AddFunctionNotOpenNotice(); break;
        }
    }
}
