/*
 * Draws the game in three states, in the village, with the bag open and in a fight, and divides
 * each frame time by that of a plain scene of cubes. Measure alternates between the two, and Time
 * brackets each batch with Finish so that only its own drawing is counted. The states build on
 * each other in one session: the bag is closed again before Gather moves the player to the foes.
 * The plain camera must be created before the first measurement.
 */
using Engine;
using Rules;
using Server.Combat;
using Server.Net;
using Server.World;

namespace Benchmarks;

/// <summary>
/// The cost of drawing the game with a software renderer. It is measured relative to a simple scene drawn in the same run, so the results do not
/// depend on the machine or its load.
/// </summary>
public sealed class PictureBenchmarks : IBenchmark
{
    /// <summary>
    /// Any 24 frames in a row contain exactly four attacks at one every 6 frames, so all timed
    /// rounds of the fight have equal work. Keep Frames a multiple of AsksEvery.
    /// </summary>
    const int Village = 101, Mossback = 201, Foes = 10, Stroke = 1, AsksEvery = 6, Tough = 20_000;
    const int Rounds = 8, Frames = 24, PlainScenes = 12;

    static readonly Vector2 meadow = new(108f, 112f);

    readonly Picture corner = new();
    Camera plain = null!;
    /// <summary>
    /// Counts calls of Fight and is not reset between rounds.
    /// </summary>
    int frame;

    public string Group => "pictures";

    public void Run(Results results)
    {
        using var play = new Play(draws: true, level: 5);
        play.Enter("ada");
        play.Until("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        UIManager.CloseUI(UIInfo.HouGongGao);
        plain = MakePlainScene();

        results.Report("frame in the village / simple scene", Measure(play, static () => { }), "times");
        LuaManager.GetInstance().DoString("BackPackManager.ShowUI()");
        play.Until("the bag", static () => UIManager.Instance!.IsUIShow(UIInfo.BackPackMenu));
        results.Report("frame with the bag open / simple scene", Measure(play, static () => { }), "times");
        UIManager.CloseUI(UIInfo.BackPackMenu);
        var battle = Gather(play);
        results.Report("frame in a fight with ten / simple scene", Measure(play, () => Fight(battle)), "times");
    }

    /// <summary>
    /// Returns how many times longer a frame takes than the simple scene. The two are measured alternately, and the best round of each counts.
    /// </summary>
    double Measure(Play play, Action act)
    {
        Results.Settle(Step);
        double best = double.MaxValue, plainBest = double.MaxValue;
        for (var round = 0; round < Rounds; round++)
        {
            // Alternating means that a slow phase of the machine hits both sides, and the minimums
            // drop rounds that were disturbed.
            plainBest = Math.Min(plainBest, Time(PlainScenes, plain.Render));
            best = Math.Min(best, Time(Frames, Step));
        }
        return best / plainBest;

        void Step()
        {
            act();
            play.Step();
        }
    }

    /// <summary>Returns the CPU time of all threads until drawing is complete, in milliseconds.</summary>
    double Time(int times, Action draw)
    {
        // Completes drawing that is still waiting from earlier, which would otherwise be counted
        // here. The second call does the same for this batch before the clock is read.
        Finish();
        var from = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < times; i++) draw();
        Finish();
        return (Environment.CpuUsage.TotalTime - from).TotalMilliseconds / times;
    }

    /// <summary>
    /// Reading a pixel back needs the finished picture, so even this small area makes the caller
    /// wait for the renderer.
    /// </summary>
    void Finish() => corner.ReadScreen(new Rect(0f, 0f, 1f, 1f));

    /// <summary>Creates a scene with unlit cubes on a separate layer.</summary>
    static Camera MakePlainScene()
    {
        // The camera's mask contains only this layer, so it leaves out objects of the game on
        // other layers.
        const int layer = 31;
        var paint = new Material(Shader.Find("Engine/Unlit")) { MainTexture = new Picture(64, 64) };
        var cube = Mesh.Cube();
        var root = new SceneObject("plain scene");
        root.Survive();
        // Forms a 20 by 20 grid with three heights. Cube 47 is at x = 7 * 1.2 - 12 = -3.6, y = 0.6
        // and z = 2 * 1.2 - 12 = -9.6.
        for (var i = 0; i < 400; i++)
        {
            var renderer = new SceneObject("cube") { Layer = layer }.Add<MeshRenderer>();
            (renderer.Mesh, renderer.SharedMaterial, renderer.CastsShadow) = (cube, paint, false);
            renderer.Transform.SetParent(root.Transform, false);
            renderer.Transform.LocalPosition = new Vector3(i % 20 * 1.2f - 12f, i % 3 * 0.3f, i / 20 * 1.2f - 12f);
        }
        // Stays disabled, so it draws only when Measure calls Render. Its target has the size of
        // the window, which keeps the number of pixels comparable.
        var camera = new SceneObject("plain camera").Add<Camera>();
        camera.Transform.SetParent(root.Transform, false);
        camera.Transform.LocalPosition = new Vector3(0f, 9f, -9f);
        camera.Transform.LocalRotation = Quaternion.Look(new Vector3(0f, -1f, 1f), Vector3.Up);
        (camera.Enabled, camera.CullingMask, camera.Clear, camera.Target) = (false, 1 << layer, ClearMode.Colour, new RenderTexture(GameWindow.Width, GameWindow.Height, 24));
        // Moves the cubes and the camera together, as both are children of the root, far below the
        // village.
        root.Transform.Position = new Vector3(0f, -500f, 0f);
        return camera;
    }

    static Battle Gather(Play play)
    {
        var battle = play.Server.FindScene(Village)!.Battle!;
        for (var i = 0; i < Foes; i++)
        {
            // Steps of 0.63 are about a tenth of a full circle, so ten foes stand evenly around
            // the meadow at a distance of 2.5. Foe 5 is almost exactly opposite foe 0.
            var at = meadow + new Vector2(MathF.Cos(i * 0.63f), MathF.Sin(i * 0.63f)) * 2.5f;
            battle.Settle(new WandererPlan(Mossback, at.x, at.y, 1f));
        }
        var figure = play.Server.Players[0].Figure!;
        (figure.X, figure.Z) = (meadow.x, meadow.y);
        // The lines above change only the server's figure. This message tells the client about the
        // new place.
        battle.Scene.Broadcast(figure, Messages.Move(figure, MoveType.PullBack, (figure.X, figure.Z)));
        // The client learns of the foes some frames later, so wait until it has them and can find
        // one close to the player.
        play.Until("the foes", static () => ObjManager.Instance.allClientChaIdInScene.Count > Foes && TargetScan.FindNearestEnemy(Play.Self!, 6f) != null);
        return battle;
    }

    /// <summary>Makes all characters attack. Nobody can die.</summary>
    void Fight(Battle battle)
    {
        // The counter is compared before it grows, so the very first call acts and then every
        // sixth.
        if (frame++ % AsksEvery != 0) return;
        foreach (var fighter in battle.Fighters)
        {
            fighter[Atb.MaxHealth] = Tough;
            // With a maximum of 20,000, a fighter recovers below 10,000. This is checked at each
            // attack, so the fight keeps its number of characters over all rounds.
            if (fighter.Atbs[Atb.Health] < Tough / 2) fighter.Recover();
        }
        // Only the player gets an order here. The range of 5 is enough from the centre of the
        // circle, and without a living enemy in it no skill is sent.
        if (Play.Self.Lives(out var player) && TargetScan.FindNearestEnemy(player, 5f).Lives(out var near))
            player.SendSkill(Stroke, near.Transform.Position - player.Transform.Position, near.objID, -1);
    }
}
