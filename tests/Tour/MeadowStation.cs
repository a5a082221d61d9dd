using Engine;
using VegetationCollision;

namespace Tour;

/// <summary>Tall grass beside the road south of the village.</summary>
public sealed class MeadowStation() : Station(Village, x: 106, z: 16)
{
    [Fact]
    public void Grass_bends_under_the_players_feet()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Desk.FrameDuration = 0.05f;
        WalkTo(new Vector3(106f, 0f, 23f), near: 1f);
        Assert.True(IsTouched());
        Desk.Shoot("grass");
        // The trampled path is only visible from above, so the camera is moved there.
        MainCameraControl.Instance()!.Enabled = false;
        var path = Self!.Transform.Position - new Vector3(0f, 0f, 1.5f);
        Camera.Main!.Transform.Position = path + new Vector3(0f, 8f, -3f);
        Camera.Main.Transform.LookAt(path);
        Desk.Shoot("path");
        Desk.Wait(4);
        Desk.Shoot("risen");
    }

    /// <summary>Whether grass has been touched within the last two seconds. Each vertex stores the time of its last contact.</summary>
    static bool IsTouched() => SceneObject.FindAll<VegeCollisionTriggerBatched>().Any(static meadow =>
        meadow.Get<MeshRenderer>()!.Mesh.Lives(out var grass) && grass.Uv2.Count(static touched => touched.x > Clock.SinceSceneLoad - 2f) > 200);
}
