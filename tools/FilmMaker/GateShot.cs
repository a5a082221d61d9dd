/*
 * Films the lamps of the mountain pass going out from back to front while a model walks up behind
 * the gate, stops, turns to the camera and lights its eyes. Begin must run first: it loads the
 * scene, sets the night, creates the model and collects the lamps and eye materials. Show then
 * works out position, lamp brightness, eye colour and camera from the time in the shot.
 */
using Engine;

namespace FilmMaker;

/// <summary>The third shot. The Lantern-Eater passes behind the gate of the mountain pass.</summary>
sealed class GateShot(Stage stage) : Shot(stage, 3.8f)
{
    const int Night = 2, Dark = 3, LanternEater = 14;
    const float Stands = 2.8f;

    readonly List<Lamp> lamps = [];
    readonly List<Material> eyes = [];
    SceneObject? beast;

    public override void Begin()
    {
        Stage.Enter("maple_pass", 102);
        MakeNight(Stage.Day);
        Call();
        SceneObject.Find("barrels")!.Active = false;
        // The line of sight runs along x = 69.5 - 0.07 * (z - 113). At z = 120 it is at x = 69.01,
        // so objects between about 66.01 and 72.01 are switched off there.
        foreach (var thing in SceneObject.Find("MaplePass")!.GetAllInTree<MeshRenderer>())
            if (HidesMoon(thing.Transform.Position)) thing.Object.Active = false;
        lamps.Add(new Lamp(SceneObject.Find("mountain_gate_0")!, new(-1.5f, 4.6f, 0f), 1f));
        foreach (var r in SceneObject.Find("stone_lantern")!.GetAllInTree<MeshRenderer>(true))
            if (r.Transform.Position.z > 100f) lamps.Add(new Lamp(r.Object, new(0f, 1.25f, 0f), 0.9f));
    }

    /// <summary>Whether an object at this position would hide the moon or the Lantern-Eater in the gateway. Objects right next to the gate are kept.</summary>
    static bool HidesMoon(Vector3 at) => at.z is > 114f and < 124f or > 140f && MathF.Abs(at.x - 69.5f + 0.07f * (at.z - 113f)) < 3f;

    /// <summary>Places a low moon behind the gate, and mist in front of the woods.</summary>
    static void MakeNight(AreaTOD.DLSSystem day)
    {
        // The Night slot is overwritten before the fade below selects it.
        day.lightScenario[Night] = day.lightScenario[Dark];
        day.fogColorSrc[Night] = new Colour(0.24f, 0.32f, 0.5f);
        day.fogLinearFogStartEndSrc[Night] = new(18f, 62f);
        day.mainLightDirSrc[Night] = new(10f, 176f, 0f);
        day.mainLightIntensitySrc[Night] = 0.8f;
        day.FadeToScenario(Night, 0f);
    }

    void Call()
    {
        beast = ActorObj.CreateModel(LanternEater, false)!;
        // Runs frames before the model's tree is searched, because First below throws if no
        // transform is called Head.
        Stage.Wait(2f);
        var layer = Layers.Mask("DramaActor");
        // Cameras draw and lights reach only the layers in their masks, so the layer is added to
        // both.
        Stage.Camera.CullingMask |= layer;
        EngineEffectsInterface.m_SceneMainLight!.CullingMask |= layer;
        beast.Transform.LocalScale = Vector3.One * 1.3f;
        Move("walk", 0.62f);
        var head = beast.GetAllInTree<Transform>(true).First(static t => t.Object.Name == "Head");
        foreach (var body in beast.GetAllInTree<SkinnedRenderer>(true))
            foreach (var skin in body.OwnMaterials) skin.Colour *= new Colour(0.4f, 0.42f, 0.5f);
        // The glows are children of the head, so they follow its animation.
        foreach (var side in (float[])[-0.075f, 0.075f])
        {
            var (air, picture) = Lamp.Glow(0.36f);
            air.Transform.SetParent(head, false);
            air.Transform.LocalPosition = new(side, 0.065f, 0.3f);
            eyes.Add(picture);
        }
    }

    void Move(string clip, float speed) => beast!.Get<ClientCha>()!.animationController!.PlayAnimation(clip, false, WrapMode.Loop, 0.5f, speed, 0);

    public override void Show(float at)
    {
        if (at >= Stands) Move("idle", 1f);
        var t = at / Seconds;
        var x = Maths.Lerp(61f, 68.3f, Maths.Clamp01(at / Stands));
        beast!.Transform.Position = new(x, PathFinder.GetHeight(x, 137f), 137f);
        // The turn starts at 2.1 s, before the walk ends at 2.8 s. Halfway, at 2.6 s, the angle is
        // 133 degrees.
        beast.Transform.Rotation = Quaternion.FromEuler(0f, 90f + 86f * Ease(2.1f, 3.1f, at), 0f);
        // Darkness comes towards the camera: lamps beyond z = 130 go out first, the nearest last.
        foreach (var lamp in lamps) lamp.GoOut(at, lamp.Place.z > 130f ? 0.5f : lamp.Place.z > 126f ? 1.2f : 1.9f);
        foreach (var eye in eyes) eye.Colour = new Colour(1f, 0.45f, 0.12f) * (0.9f * Ease(2.4f, 3.1f, at));
        Stage.Look(Vector3.Lerp(new(69.6f, 14.9f, 111.5f), new(69.4f, 14.8f, 114f), t), new(67.9f, 17.9f, 130f), 42f);
    }
}
