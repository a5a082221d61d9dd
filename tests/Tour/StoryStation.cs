/*
 * Follows a new player from the opening story through the news and a hint to the windows of the
 * first missions. Show waits for each window and takes its screenshot, and the tap after it opens
 * the next one, so no step can be moved alone. The escort mission is stored as complete
 * beforehand.
 */
using Engine;
using Server.Story;

namespace Tour;

/// <summary>The first missions of a new player, who already has a companion.</summary>
public sealed class StoryStation() : Station(Village, x: 107, z: 50, hasStory: true,
    prepare: static accounts => accounts.Find(Account)!.Characters[0].Missions = new MissionBook { Own = { [Escort] = new Errand { IsComplete = true } } })
{
    const int Escort = 6;
    const string Tracker = "GroupInMain/Left/FirstChild/Tracker", Talk = "MissionInfoRoot/Board/Right";

    [Fact]
    public void The_first_missions_lead_through_their_windows()
    {
        Show("StoryGuideLogic", "opening", after: 2);
        Desk.TapAt(new Vector2(640f, 200f));
        SkipCutscene();
        // The base constructor leaves the news unread when the story opens first, so it is closed
        // here.
        ReadNews();
        Show("Hint", "hint", after: 1);
        Desk.Until("a companion", static () => Companion != null);
        Desk.Tap(Tracker + "/Rows/Grid/MissionItem1");
        Show("StoryDialogRoot", "story");
        Desk.Tap("StoryDialogRoot/Board/Right/Skip");
        Show(Talk + "/Complete", "hand-in");
        Desk.Tap(Talk + "/Complete");
        Show(Talk + "/Accept", "offer");
        Desk.Tap(Talk + "/Else");
        Show("OptionDialogRoot", "choice");
        Desk.Tap("OptionDialogRoot/Board/Right/First");
        Show("UnlockUI", "unlock");
        Desk.Tap("GroupInMain/Left/FirstChild/Missions");
        Show("MissionList", "list");
    }

    // Looks up the character that belongs to the escort mission. It is null until that character
    // is in the scene.
    static ClientCha? Companion => ObjManager.Instance.GetObj(GameManager.gameManager.MissionManager.GetClientObjIDCurOwnMission(Escort));

    void Show(string window, string name, double after = 0.6)
    {
        Desk.Until(window, () => Desk.Seen(window) != null);
        Desk.Wait(after);
        Desk.Shoot(name);
    }
}
