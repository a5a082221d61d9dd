/*
 * Looks through the list of new skills, walks to the nearest enemy and triggers the finishing
 * move, which darkens the screen. Nearest and Distance find the target on the client, while the
 * rage for the move is set directly on the server's fighter.
 */
using Engine;
using Rules;

namespace Tour;

/// <summary>The finishing move near the Mossbacks, and the list of new skills.</summary>
public sealed class SwordStation() : Station(Village, x: 108, z: 96, level: 10)
{
    const string Book = "SkillUpdate", Hand = "SkillBarRoot/Corner/FirstChild";

    [Fact]
    public void Swords_circle_the_player_in_the_dark()
    {
        ReadOfNewSkills();
        Desk.Until("a Mossback", static () => Nearest() != null);
        // The goal is where the enemy stood at the start. As enemies can move, the walk also ends
        // once any living enemy is closer than 3 m.
        WalkTo(Nearest()!.Transform.Position, near: 3f, static () => Nearest().Lives(out var near) && Distance(near) < 3f);
        Fighter(Account)[Atb.Rage] = 3000;
        // The key is pressed again every 0.3 seconds until the screen is dark, so one press
        // without effect does not fail the test.
        Desk.Until("the darkness", static () => Dark, () =>
        {
            Desk.Press('k');
            Desk.Wait(0.3);
        });
        Desk.Wait(0.3);
        Desk.Shoot("finisher");
        Desk.Until("the end of the darkness", static () => !Dark);
    }

    static bool Dark => MainCameraControl.Instance()!.blackScreenCurrAlpha > 0.3f;

    /// <summary>Takes a screenshot of the new skills while the list is halfway through scrolling and a question is open above it.</summary>
    void ReadOfNewSkills()
    {
        Desk.Tap(Hand + "/Book");
        Desk.Until("the skill window", static () => Desk.Seen(Book) != null);
        Desk.Wait(1);
        Desk.Shoot("new-skills");
        var row = Desk.PlaceOf(Desk.Seen(Book + "/List/Grid/Row4")!);
        Desk.Hold(row, row + new Vector2(0f, 82f), 0.6);
        MessageBoxLogic.OpenOKCancelBox("Learn all of them at once?", "Skills");
        Desk.Wait(1);
        Desk.Shoot("half-scrolled");
        Desk.Tap("MessageBoxRoot/Body/Cancel");
        Desk.Tap(Book + "/Close");
    }

    static float Distance(ClientCha cha) => Vector3.Distance(cha.Transform.Position, Self!.Transform.Position);

    /// <summary>
    /// MinBy returns null if no living enemy is left, so callers must handle that.
    /// </summary>
    static ClientCha? Nearest() =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha)).MinBy(Distance);
}
