using Engine;
using VegetationCollision;

namespace Tour;

/// <summary>Thick grass beside the road, south of the village.</summary>
public sealed class MeadowStation() : Station(Village, x: 107, z: 36)
{
    [Fact]
    public void Grass_gives_way_to_feet()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        // From above.
        Vector2 middle = new(GameWindow.Width * 0.5f, GameWindow.Height * 0.5f);
        Desk.Hold(middle, new Vector2(middle.x, GameWindow.Height * 0.1f), 0.4);
        WalkTo(new Vector3(106f, 0f, 29f), near: 1f, ended: IsTouched);
        Assert.True(IsTouched());
        Desk.Shoot("grass");
    }

    /// <summary>Each blade knows when it was touched.</summary>
    static bool IsTouched() => SceneObject.FindAll<VegeCollisionTriggerBatched>().Any(static meadow =>
        meadow.Get<MeshRenderer>()!.Mesh.Lives(out var grass) && grass.Uv2.Count(static touched => touched.x > Clock.SinceSceneLoad - 0.5f) > 200);
}
