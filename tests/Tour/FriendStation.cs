/*
 * Lets the player meet others who are controlled directly through SecondPlayer, while the player's
 * own side goes through the game's windows. In the first test, bea and carl chat, bea invites the
 * player and hands over the lead, and carl applies to join. In the second, the player joins bea,
 * walks to her and follows her into another scene. Requests take time to reach the client, so the
 * steps wait for a visible effect before the next one builds on it.
 */
using Engine;
using WidgetKit;
using ChatType = GC_CHAT.CHATTYPE;

namespace Tour;

/// <summary>Several players who chat and form a team.</summary>
public sealed class FriendStation() : Station(Village, x: 106, z: 52, level: 12)
{
    static long IdOf(string name) => Find(name)!.GetcharID();

    [Fact]
    public void Players_can_meet_chat_and_form_a_team()
    {
        SecondPlayer bea = new SecondPlayer(Address, "bea").Enter(), carl = new SecondPlayer(Address, "carl").Enter();
        Desk.Until("both players appear", static () => Find("bea") != null && Find("carl") != null);
        bea.Say(ChatType.CHAT_TYPE_NEAR, "Hello! Is the [ff0000]lake always so #{5161} bright?");
        carl.Say(ChatType.CHAT_TYPE_WORLD,
            "Somebody for the lanterns at the pass? We are two and look for two more, level 10 or above, and for a light that doesn't go out before we are back.");
        // This channel gets the player's ID as the receiver, unlike the two messages above.
        bea.Say(ChatType.CHAT_TYPE_FRIEND, "Psst. Come along.", Self!.GetcharID());
        Desk.Wait(1.5);
        Desk.Shoot("strip");

        Desk.Tap("ChatMainUI/Bottom/FirstChild/Touch");
        Desk.Until("the chat opens", static () => Desk.Seen("ChatWindow") != null);
        Desk.Type("ChatWindow/Left/Write/Line", "wasd jump 1 2 3: all of this is only typed");
        Desk.Shoot("typing");
        Desk.Tap("ChatWindow/Left/Write/Send");
        for (var i = 0; i < 5; i++)
        {
            bea.Say(ChatType.CHAT_TYPE_NEAR,
                i % 2 == 0 ? $"Line {i}" : $"Line {i} is one of those that go on and on, so that they need a second row in the window and perhaps a third one.");
            Desk.Wait(0.4);
        }
        Desk.Wait(1);
        Desk.Shoot("chat");
        Desk.Tap("ChatWindow/Left/Close");

        bea.Ask(CG_Group.TYPE.Invite, Self.GetcharID());
        Desk.Until("the question", static () => Desk.Seen("MessageBoxRoot") != null);
        Desk.Wait(0.4);
        Desk.Shoot("invitation");
        Desk.Tap("MessageBoxRoot/Body/OK");
        Desk.Until("a team of two", static () => ClientGroupManager.Instance.GetGroupNum() == 2);
        // Joining raises a second question, the offer to walk to the leader. It is declined so
        // that its box doesn't stay open during the following taps.
        Desk.Tap("MessageBoxRoot/Body/Cancel");
        // The player must lead the team before carl applies, because the application is accepted
        // below in the player's own team window.
        bea.Ask(CG_Group.TYPE.Captain, Self.GetcharID());
        Desk.Until("the player leads the team", static () => ClientGroupManager.Instance.IsCaptain());
        carl.Ask(CG_Group.TYPE.Apply, Self.GetcharID());
        // Changes the fighter on the server. The wait gives the new value time to reach the client
        // before the picture.
        Fighter("bea")[Rules.Atb.Health] = 300;
        Desk.Wait(1);
        Desk.Shoot("captain");
        Desk.Tap("GroupInMain/Left/FirstChild/Team");
        // One tap may not be enough to open the window. The second is sent only if it is still
        // closed.
        if (Desk.Seen("Group") == null) Desk.Tap("GroupInMain/Left/FirstChild/Team");
        Desk.Until("the team window", static () => Desk.Seen("Group") != null);
        Desk.Wait(0.5);
        Desk.Shoot("members");
        Desk.Tap("Group/WishesTab");
        Desk.Shoot("wishes");
        Desk.Tap("Group/Wishes/1/Yes");
        Desk.Until("a team of three", static () => ClientGroupManager.Instance.GetGroupNum() == 3);
        Desk.Tap("Group/TopBar(Clone)/Close");
        // The next tap is aimed at carl in the scene, and an open window could intercept it.
        Desk.Until("the window closes", static () => Desk.Seen("Group") == null);
        Desk.Shoot("three");

        Desk.TapAt(Desk.PlaceOnScreen(Find("carl")!));
        Desk.Wait(0.5);
        Desk.Shoot("menu");
    }

    [Fact]
    public void A_follower_changes_scenes_with_the_leader()
    {
        var bea = new SecondPlayer(Address, "bea").Enter();
        Desk.Until("bea appears", static () => Find("bea") != null);
        bea.Ask(CG_Group.TYPE.Invite, Self!.GetcharID());
        Desk.Until("the question", static () => Desk.Seen("MessageBoxRoot") != null);
        Desk.Wait(0.4);
        Desk.Tap("MessageBoxRoot/Body/OK");
        // With a team of two, the invitation has been accepted, so the box awaited next is a new
        // question and not the one just answered.
        Desk.Until("a team of two", static () => ClientGroupManager.Instance.GetGroupNum() == 2);
        Desk.Until("the offer to walk to the leader", static () => Desk.Seen("MessageBoxRoot") != null);
        Desk.Tap("MessageBoxRoot/Body/Cancel");
        // Without some distance, the check for less than 8 could hold before the player follows at
        // all. From z 52 to z 74, less the tolerance of 3, the walk covers about 19.
        WalkTo(new Vector3(106f, 0f, 74f), near: 3f);
        Desk.Tap("GroupInMain/Left/FirstChild/Team");
        if (Desk.Seen("Group") == null) Desk.Tap("GroupInMain/Left/FirstChild/Team");
        Desk.Until("the team window", static () => Desk.Seen("Group") != null);
        Desk.Wait(0.5);
        Desk.Tap("Group/InTeam/Walk");
        Desk.Tap("Group/TopBar(Clone)/Close");
        Desk.Until("the player reaches bea", static () => Vector3.Distance(Self!.Transform.Position, Find("bea")!.Transform.Position) < 8f);
        Desk.Shoot("follows");
        bea.Travel(Pass);
        Desk.Until("the pass", static () => IsIn(Pass));
        // Just after the change of scene, bea may not have appeared on the client yet, so a
        // missing character means waiting on, not a failure.
        Desk.Until("the player follows bea", static () => Find("bea").Lives(out var captain) && Vector3.Distance(Self!.Transform.Position, captain.Transform.Position) < 8f);
        Desk.Shoot("followed");
    }
}
