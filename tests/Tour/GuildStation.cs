using Engine;
using Server.Accounts;

namespace Tour;

/// <summary>A message with an attachment, a guild with its flag, and the details of another player.</summary>
public sealed class GuildStation() : Station(Village, x: 106, z: 52, level: 12)
{
    [Fact]
    public void A_message_is_received_and_a_guild_is_created()
    {
        Desk.Until("the map", static () => Desk.Seen("MiniMap") != null);
        Desk.Tap("FunctionRoot/Corner/FirstChild/Mail");
        Desk.Until("the letters", static () => Desk.Seen("Mail") != null);
        Desk.Wait(0.4);
        Desk.Tap("Mail/List/Grid/1000");
        Desk.Until("the open one", static () => Desk.Seen("Mail/Open") != null);
        Desk.Wait(0.4);
        Desk.Shoot("letter");
        Desk.Tap("Mail/Open/Take");
        Desk.Until("it is empty", static () => ClientMailManager.Instance.m_List.Values.All(static mail => !mail.IsFull));
        Desk.Wait(1);
        Desk.Shoot("taken");
        Desk.Tap("MessageBoxRoot/Body/OK");
        Desk.Until("it is gone", static () => ClientMailManager.Instance.m_List.Count == 0);
        Desk.Tap("Mail/TopBar(Clone)/Close");

        var bea = new SecondPlayer(Address, "bea").Enter();
        Desk.Until("she is there", static () => Find("bea") != null);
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
        Desk.Until("back", static () => Desk.Seen("TongMainUEUI/Alone/Found") != null);
        Desk.Tap("TongMainUEUI/Alone/Found");
        Desk.Until("a guild", static () => GameManager.gameManager.TongMgr.GetTongID() > 0);
        var character = Find("bea")!.GetcharID();
        LuaManager.GetInstance().DoString($"Guild.Invite(int64.New('{character}'))");
        Desk.Wait(0.5);
        bea.JoinGuild(Self!.GetcharID());
        Desk.Until("she is one of us", static () => Find("bea").Lives(out var friend) && friend.TongInfo.tongId > 0);
        Desk.Wait(0.5);
        Desk.Shoot("guild");
        Desk.Tap("TongMainUEUI/Close");
        Desk.Until("the window closes", static () => Desk.Seen("TongMainUEUI") == null);
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(3);
        Desk.Shoot("flags");

        Desk.TapAt(Desk.PlaceOnScreen(Find("bea")!));
        Desk.Until("her menu", static () => Desk.Seen("ClickMenu") != null);
        Desk.Tap("ClickMenu/Board/1");
        Desk.Until("a look at her", static () => Desk.Seen("OtherPlayerMenu") != null);
        Desk.Wait(1);
        Desk.Shoot("look");
        LuaManager.GetInstance().DoString("Guild.Leave()");
        Desk.Until("he has left", static () => GameManager.gameManager.TongMgr.GetTongID() == 0);
    }
}
