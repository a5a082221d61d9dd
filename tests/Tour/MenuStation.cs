/*
 * Plays the way from the portrait through the menu bar to the settings, moves the health slider
 * there and ends at the character selection. The taps build on each other, so their order matters,
 * and the waits between them give windows time to open.
 */
using Engine;
using WidgetKit;

namespace Tour;

/// <summary>The menu bar that opens from the portrait.</summary>
public sealed class MenuStation() : Station(Village, x: 106, z: 52, level: 12)
{
    [Fact]
    public void The_menu_leads_to_the_settings_and_back_to_the_characters()
    {
        Desk.Until("the minimap", static () => Desk.Seen("MiniMap") != null);
        Desk.Wait(0.5);
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.8);
        Desk.Shoot("bar");
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_gameSetting");
        Desk.Until("the settings", static () => Desk.Seen("SystemSetting") != null);
        Desk.Wait(0.4);
        Desk.Shoot("settings");
        Desk.Tap("SystemSetting/2");
        Desk.Wait(0.3);
        Desk.Shoot("medicine");
        var slider = Desk.PlaceOf(Desk.Seen("SystemSetting/Medicine/Health/Thumb")!);
        // Drags the thumb 90 units left of where it is now. The check below accepts a range, so 45
        // passes but 60 does not.
        Desk.Hold(slider, slider - new Vector2(90f, 0f), 0.3);
        Desk.Until("the server stores the setting", static () => UITakeMedicine.GetHPSetting() is > 30 and < 60);
        Desk.Tap("SystemSetting/Roles");
        Desk.Tap("MessageBoxRoot/Body/OK");
        Desk.Until("the character selection", static () => RoleChooseController.Instance() is { IsLoadModelFinish: true });
        Desk.Shoot("roles");
    }
}
