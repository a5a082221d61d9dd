/*
 * Photographs the main screen at three sizes, then folds and unfolds it, picks a combat mode and
 * starts a cast. The last size, 1280 by 720, stays in force, and the later tap at a fixed point
 * relies on it.
 */
using Engine;
using WidgetKit;

namespace Tour;

/// <summary>The main screen at several sizes, folded and unfolded.</summary>
public sealed class HudStation() : Station(Village, x: 108, z: 60, level: 32, experience: 5490, isSkilled: true)
{
    const int CastAction = 1, Meditation = 1, Everyone = 3;

    [Fact]
    public void The_main_screen_fits_every_size_and_can_be_folded()
    {
        Desk.Until("the minimap", static () => Desk.Seen("MiniMap") != null);
        Desk.Wait(1);
        foreach (var (width, height) in ((int, int)[])[(1024, 768), (2560, 1080), (1280, 720)])
        {
            Desk.Resize(width, height);
            Desk.Wait(0.3);
            Desk.Shoot($"village-{width}");
        }
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.5);
        Desk.Shoot("folded");
        // This point lies near the middle of the 1280 by 720 screen.
        Desk.TapAt(new Vector2(640f, 400f));
        // IsFinished must hold as well, so that the next tap does not come while the screen is
        // still unfolding.
        Desk.Until("the screen is unfolded", static () => PlayerFrameLogic.Instance() is { IsHidePlayerHead: false, IsFinished: true });

        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Bars/Mode");
        Desk.Wait(0.4);
        Desk.Shoot("fight-modes");
        Desk.TapAt(Desk.PlaceOf(SceneObject.FindAll<Label>().First(static label => label.Text == "Everyone").Object));
        Desk.Until("the server changes the combat mode", static () => Self!.GetPKMode == Everyone);

        // Requests the cast with a packet of its own, so no button has to be found.
        var request = CG_NormalAction.Take();
        request.SetActionType(CastAction);
        request.SetActionValue(Meditation);
        request.SendPacket();
        Desk.Until("a cast", static () => Desk.Seen("CastBar") != null);
        Desk.Wait(0.8);
        Desk.Shoot("cast");
    }
}
