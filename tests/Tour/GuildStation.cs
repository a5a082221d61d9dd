/*
 * Takes one client through mail, the founding of a guild and another player's profile, while the
 * SecondPlayer bea takes part in the same scene. Nearly every tap is followed by a wait for the
 * window or state that the next step needs, so the steps cannot be reordered. The guild must exist
 * before bea is invited, and she must have joined before the pictures that show them together.
 */
using Engine;
using Server.Accounts;

namespace Tour;

/// <summary>A message with an attachment, a guild with its flag, and another player's details.</summary>
public sealed class GuildStation() : Station(Village, x: 106, z: 52, level: 12)
{
    [Fact]
    public void A_message_is_received_and_a_guild_is_created()
    {
        Desk.Until("the minimap", static () => Desk.Seen("MiniMap") != null);
        Desk.Tap("FunctionRoot/Corner/FirstChild/Mail");
        Desk.Until("the mail window", static () => Desk.Seen("Mail") != null);
        Desk.Wait(0.4);
        Desk.Tap("Mail/List/Grid/1000");
        Desk.Until("the message opens", static () => Desk.Seen("Mail/Open") != null);
        Desk.Wait(0.4);
        Desk.Shoot("letter");
        Desk.Tap("Mail/Open/Take");
        // All is also true for an empty list, so this only says that no message still holds an
        // attachment; the count checked later proves the deletion.
        Desk.Until("the attachment is claimed", static () => ClientMailManager.Instance.m_List.Values.All(static mail => !mail.IsFull));
        Desk.Wait(1);
        Desk.Shoot("taken");
        Desk.Tap("MessageBoxRoot/Body/OK");
        Desk.Until("the message is deleted", static () => ClientMailManager.Instance.m_List.Count == 0);
        Desk.Tap("Mail/TopBar(Clone)/Close");

        var bea = new SecondPlayer(Address, "bea").Enter();
        Desk.Until("bea appears", static () => Find("bea") != null);
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.8);
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_tong");
        Desk.Until("the guild's window", static () => Desk.Seen("TongMainUEUI") != null);
        Desk.Type("TongMainUEUI/Alone/Name", "Reed Lanterns");
        Desk.Tap("TongMainUEUI/Alone/Paint");
        Desk.Until("the editor", static () => Desk.Seen("TongFlagEditor") != null);
        Desk.Tap("TongFlagEditor/Cloth2");
        Desk.Type("TongFlagEditor/Word", "灯");
        Desk.Wait(0.3);
        Desk.Shoot("flag");
        Desk.Tap("TongFlagEditor/OK");
        // Waits for the button itself and not just its window, because the next line taps it.
        Desk.Until("the guild window is back", static () => Desk.Seen("TongMainUEUI/Alone/Found") != null);
        Desk.Tap("TongMainUEUI/Alone/Found");
        Desk.Until("a guild", static () => GameManager.gameManager.TongMgr.GetTongID() > 0);
        var character = Find("bea")!.GetcharID();
        // The id travels as text and becomes an int64 inside Lua, since a Lua number stored as a
        // double is exact only up to 2^53.
        LuaManager.GetInstance().DoString($"Guild.Invite(int64.New('{character}'))");
        Desk.Wait(0.5);
        // bea answers with the character id of the player who invited her, not with the id of the
        // guild.
        bea.JoinGuild(Self!.GetcharID());
        // Reads the membership from this client's view of bea, so the wait also covers the time
        // until the change arrives here.
        Desk.Until("bea joins the guild", static () => Find("bea").Lives(out var friend) && friend.TongInfo.tongId > 0);
        Desk.Wait(0.5);
        Desk.Shoot("guild");
        Desk.Tap("TongMainUEUI/Close");
        Desk.Until("the window closes", static () => Desk.Seen("TongMainUEUI") == null);
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(3);
        Desk.Shoot("flags");

        // Her place on the screen is computed only now, after the guild window that could cover
        // her has closed.
        Desk.TapAt(Desk.PlaceOnScreen(Find("bea")!));
        Desk.Until("the menu for bea", static () => Desk.Seen("ClickMenu") != null);
        Desk.Tap("ClickMenu/Board/1");
        Desk.Until("bea's profile", static () => Desk.Seen("OtherPlayerMenu") != null);
        Desk.Wait(1);
        Desk.Shoot("look");
        LuaManager.GetInstance().DoString("Guild.Leave()");
        Desk.Until("the player leaves the guild", static () => GameManager.gameManager.TongMgr.GetTongID() == 0);
    }
}
