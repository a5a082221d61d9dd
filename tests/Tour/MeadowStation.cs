using Engine;

namespace Tour;

/// <summary>South of the village, where only grass stands beside the road.</summary>
public sealed class MeadowStation() : Station(Village, x: 106, z: 38)
{
    [Fact]
    public void Grass_gives_way_to_feet()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        // Near, and from above.
        Vector2 middle = new(GameWindow.Width * 0.5f, GameWindow.Height * 0.5f), end = new(middle.x, GameWindow.Height * 0.1f);
        Desk.Hold(middle, end, 0.4);
        for (var i = 0; i < 12; i++)
        {
            InputFeed.Wheel(1f);
            Desk.Frame();
        }
        WalkTo(new Vector3(103f, 0f, 33f), near: 0.6f);
        Desk.Shoot("grass");
        Desk.Wait(2.5);
        Desk.Shoot("risen");
    }
}
