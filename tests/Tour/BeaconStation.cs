/*
 * Enters with mission 8 already complete, so that its closing cutscene plays at once, and then
 * waits until the game has dropped the mission.
 */
using Server.Story;

namespace Tour;

/// <summary>The end of the last mission, which lights the great lantern.</summary>
public sealed class BeaconStation() : Station(Pass, x: 79, z: 63, level: 6, hasStory: true,
    prepare: static accounts =>
        accounts.Find(Account)!.Characters[0].Missions = new MissionBook { Done = { 1, 2, 3, 4, 6, 7 }, Own = { [Last] = new Errand { IsComplete = true } } })
{
    const int Last = 8;

    [Fact]
    public void The_great_lantern_burns_again()
    {
        Watch("beacon");
        Desk.Until("the pass again", static () => IsIn(Pass));
        // Being back in the pass isn't enough: the mission must also be gone.
        Desk.Until("the mission's end", static () => !GameManager.gameManager.MissionManager.IsHaveMission(Last));
        Desk.Wait(1.5);
        Desk.Shoot("pass");
    }
}
