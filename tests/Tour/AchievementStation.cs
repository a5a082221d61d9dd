/*
 * Plays one long session with two players: the one at the desk uses the real windows, while bea
 * mostly sends packets directly. The steps build on each other, from the team to the achievement,
 * the title, the daily reward and the boss. Desk.Until waits for each result before the next step,
 * and Desk.Shoot takes the pictures. Server and game share a process, so the test can also read
 * and change the server's World.
 */
using Engine;
using Games.KRReward;
using Server.Activities;

namespace Tour;

/// <summary>Achievements, titles, the daily reward and the world boss.</summary>
public sealed class AchievementStation() : Station(Village, x: 106, z: 55, level: 12, isSkilled: true)
{
    [Fact]
    public void A_player_earns_achievements_titles_and_rewards_and_fights_the_world_boss()
    {
        var bea = new SecondPlayer(Address, "bea").Enter();
        Desk.Until("bea appears", static () => Find("bea") != null);
        bea.Ask(CG_Group.TYPE.Invite, Self!.GetcharID());
        Answer("a team");
        // The game offers to run to the leader, which is not necessary here.
        Desk.Tap("MessageBoxRoot/Body/Cancel");
        bea.Walk(103f, 56f, 90f, stands: true);
        Desk.Until("the achievement notice", static () => Desk.Seen("PlayerFrameNotice/Corner/Strip/Place/AchievementCompleteNotice(Clone)") != null);
        Desk.Wait(0.6);
        Desk.Shoot("achieved");

        // The achievement gives her enough points for the first rank and its title.
        bea.Send(new CG_Levelup_Title_ByID { NID = 1 }, MessageID.PACKET_CG_LEVELUP_TITLE_BYID);
        // The title comes with the rank, so this request must follow the one above.
        bea.Send(new CG_ChangeTitle { TitleID = 1, Ntype = 2 }, MessageID.PACKET_CG_CHANGETITLE);
        Desk.Until("bea's title", static () => Find("bea")!.Title.Length > 0);
        Desk.Wait(0.3);
        Desk.Shoot("title");

        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.8);
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_Achievement");
        Desk.Until("the achievements", static () => Desk.Seen("Achievement/TopBar(Clone)") != null);
        Desk.Wait(0.5);
        Desk.Shoot("deeds");
        Desk.Tap("Achievement/TopBar(Clone)/Close");
        UIManager.ShowUI(UIInfo.RewardUIRoot);
        Desk.Until("the rewards window", static () => Desk.Seen("RewardUI/Days/Take") != null);
        Desk.Tap("RewardUI/Days/Take");
        // Waits for the game's own record of the reward, not just for the tap.
        Desk.Until("today's reward", static () => RewardSignInItemManager.Instance is { IsTodaySigned: true, SignInCounts: 1 });
        Desk.Wait(0.3);
        Desk.Shoot("reward");
        Desk.Tap("RewardUI/TopBar(Clone)/Close");

        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        CallBeast();
        Answer("the great beast");
        // Bea has no window to confirm, so she joins by packet. Later she must report her arrival
        // herself.
        bea.Send(new CG_JoinActive { ActiveIndex = 1 }, MessageID.PACKET_CG_JOINACTIVE);
        Desk.Until("the pass", static () => IsIn(Pass));
        bea.Arrive();
        Desk.Until("the world boss appears", static () => Find("The Lantern-Eater") != null && Find("bea") != null);
        Desk.Wait(1);
        Desk.Shoot("beast");
        Desk.Tap("SceneNotice/Right/Buttons/On");
        // Bea hasn't struck yet, so the first 2 percent of damage come from auto-combat.
        Desk.Until("the fight", static () => Find("The Lantern-Eater").Lives(out var beast) && beast.hitPoint < beast.maxHitPoint * 0.98f);
        // The boss throws players back, so she needs several attempts. Only players who have hit the boss are rewarded.
        var (her, strokes) = (Fighter("bea"), 0);
        // The second function runs between the checks. It strikes at the beast's current place,
        // because the beast moves, and counts each round even if there was nothing to hit. The
        // loop ends after at least 6 rounds, once a running combo shows that bea has hit.
        Desk.Until("bea hits the world boss", () => strokes >= 6 && her.ComboUntil > 0, () =>
        {
            if (Find("The Lantern-Eater").Lives(out var beast)) bea.Strike(beast.Transform.Position, her.Groups[0]);
            Desk.Wait(0.5);
            if (++strokes == 3) Desk.Shoot("fight");
        });
        // Shorten the fight, which would otherwise take minutes.
        World.FindScene(Pass)!.Battle!.Fighters.First(static fighter => fighter.Figure.Name == "The Lantern-Eater")[Rules.Atb.Health] = 60;
        // With 60 health left, the last blow still comes from the fight, so the credit is given in
        // the usual way.
        Desk.Until("both players get credit for the victory", () => World.Accounts.Characters.Count(static hero => hero.Deeds.Counts.ContainsKey((int)Deed.WorldBoss)) == 2);
        Desk.Wait(1.5);
        Desk.Shoot("victory");
    }

    /// <summary>
    /// Confirms the next message box. The text names both the wait and the picture, so "a team" is
    /// saved as "a-team".
    /// </summary>
    void Answer(string what)
    {
        Desk.Until(what, static () => Desk.Seen("MessageBoxRoot/Body/OK") != null);
        Desk.Wait(0.4);
        Desk.Shoot(what.Replace(' ', '-'));
        Desk.Tap("MessageBoxRoot/Body/OK");
    }
}
