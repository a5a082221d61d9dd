using Engine;

namespace Tour;

/// <summary>The main screen in the village, at the screens that people have.</summary>
public sealed class HudStation() : Station(Village, x: 108, z: 60, level: 32, experience: 5490)
{
    [Fact]
    public void Everything_is_seen_on_each_screen()
    {
        foreach (var (width, height) in ((int, int)[])[(1024, 768), (2560, 1080), (1280, 720)])
        {
            Desk.Resize(width, height);
            Desk.Wait(0.5);
            Desk.Shoot($"village-{width}");
        }
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.5);
        Desk.Shoot("folded");
        Desk.TapAt(new Vector2(640f, 400f));
        Desk.Wait(0.5);
        Desk.Shoot("unfolded");
    }
}
