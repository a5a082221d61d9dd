/*
 * Starts with an empty mission book, so that the opening story plays, and follows it until the
 * player is back in the village.
 */
using Engine;
using Server.Story;

namespace Tour;

/// <summary>The opening cutscene of a new player, who arrives across the lake.</summary>
public sealed class ArrivalStation() : Station(Village, x: 107, z: 50, hasStory: true,
    prepare: static accounts => accounts.Find(Account)!.Characters[0].Missions = new MissionBook())
{
    [Fact]
    public void The_lamps_go_out_on_arrival()
    {
        Desk.Until("the opening words", static () => Desk.Seen("StoryGuideLogic") != null);
        // The opening words wait for a tap.
        Desk.TapAt(new Vector2(640f, 200f));
        Watch("arrival");
        Desk.Until("the village again", static () => IsIn(Village));
        ReadNews();
        Desk.Shoot("village");
    }
}
