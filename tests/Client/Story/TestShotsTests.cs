/*
 * Runs a cutscene inside a complete game and compares what can be observed in each frame with the
 * times at which its timeline items are due. Play starts the cutscene, records each begin and end
 * once, and waits until the player is back in scene 101, so that runs can follow one another. The
 * first test compares the order of events between such runs, while the others jump through the
 * running time or stop the cutscene early. The constructor has to log in and enter the village
 * first, because the cutscenes start from there.
 */
using Engine;

/// <summary>Plays the cutscene of test shots, which contains every type of timeline item, in the packed game with a server.</summary>
public sealed class TestShotsTests : IDisposable
{
    const int Shots = 103;

    readonly LaunchWorld world = new();
    /// <summary>
    /// Play sets this to the number of timeline items, so it has a meaning only after a run.
    /// </summary>
    int items;

    public TestShotsTests()
    {
        world.Start();
        world.LogIn("Ada");
        world.EnterVillage("Ada");
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Null while no cutscene root exists, so that waiting conditions can poll it during loading.
    /// </summary>
    static Cutscene? Running => SceneObject.Find("DramaAnimRoot/cutScnInit").Lives(out var root) ? root.Get<Cutscene>() : null;

    [Fact]
    public void Everything_happens_at_the_right_time_at_any_frame_rate()
    {
        var calm = Play(1f / 20f);
        // Events are recorded by name, so an item that never begins, or shares its name with
        // another, makes the count too low.
        Assert.Equal(items, calm.Count(static e => e.Name.EndsWith("begins", StringComparison.Ordinal)));
        // OrderBy is stable, so items due at the same moment may come in either order.
        Assert.Equal(calm.OrderBy(static e => e.Due).Select(static e => e.Name), calm.Select(static e => e.Name));
        Assert.Equal(calm.Select(static e => e.Name), Play(1f / 144f).Select(static e => e.Name));
        Assert.Equal(calm.Select(static e => e.Name), Play(1f / 20f, static (shots, at) =>
        {
            // The jump happens once, as the time is then past 3. The items in between are noticed
            // late, so this run turns off the check of punctuality, but their order must not
            // change.
            if (at is > 2f and < 3f) shots.SetRunningTime(9f);
        }, jumps: true).Select(static e => e.Name));
        Assert.Equal(calm.Select(static e => e.Name), Play(1f / 20f, (shots, at) =>
        {
            if (at is < 5f or > 5.1f) return;
            // The check of punctuality stays on in this run, so a running time that creeps on
            // during the 20 paused steps can show up as items that come too late.
            shots.Pause();
            world.Run.Step(20);
            shots.Play();
        }).Select(static e => e.Name));
        Assert.Equal([], world.Run.TakeErrors());
    }

    [Fact]
    public void The_night_and_the_dark_lamps_end_on_time()
    {
        DramaAnimManager.Instance!.StartPlayCutScene(Shots, -1);
        Assert.True(world.Until(static () => Running is { State: CutscenePlayer.CutsceneState.Playing }));
        var day = Look();
        // If the lamps did not glow by day, a glow of 0 later on would prove nothing.
        Assert.True(day.Glow > 0f);
        // The night covers all moments except 11.5, but the lamps are out only around 10 and are
        // lit again at 10.7. The last entry jumps backwards, so both effects must also return when
        // time is turned back.
        foreach (var (second, isNight, isOut) in ((float, bool, bool)[])[(9.5f, true, false), (10.2f, true, true), (10.7f, true, false), (11.5f, false, false), (10f, true, true)])
        {
            Running!.SetRunningTime(second);
            world.Run.Step(1);
            var now = Look();
            // The second is part of both sides so that a failure names its moment.
            Assert.Equal((second, isNight, isOut, isOut), (second, now.Sky.r < day.Sky.r, now.Glow == 0f, SceneObject.Find("FireworksGold") == null));
        }
        // The last jump left the night and the dark lamps in force, so skipping has something to
        // undo.
        DramaAnimManager.Instance.Skip();
        Assert.Equal(day, Look());

        static (float Glow, Colour Sky) Look() =>
            (SceneObject.Find("lantern_post_2")!.Get<Renderer>()!.SharedMaterials.Max(static material => material.GetFloat("_Glow")), RenderSettings.Ambient);
    }

    /// <summary>The server must not move the player out of the second cutscene.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_cutscenes_in_the_same_place_can_follow_each_other(bool isImmediate)
    {
        var stories = DramaAnimManager.Instance!;
        var ends = 0;
        Start();
        for (var i = 0; i < 2; i++)
        {
            // Comparing ends with i keeps the second round from accepting the first cutscene,
            // which may still be found.
            Assert.True(world.Until(() => ends == i && Running is { State: CutscenePlayer.CutsceneState.Playing }));
            // Gives a belated return to the village 40 steps to happen before the scene is
            // checked.
            world.Run.Step(40);
            Assert.NotEqual(101, GameManager.gameManager.RunningScene);
            stories.StopCurCutScene();
            // In the immediate case, the callback has already started the second cutscene. After
            // the second round, nothing more may start.
            if (isImmediate || i > 0) continue;
            world.Run.Step(1);
            Start();
        }
        Assert.True(world.Until(static () => GameManager.gameManager.RunningScene == 101));
        Assert.Equal(2, ends);

        void Start()
        {
            stories.StartPlayCutScene(Shots, -1);
            stories.OnCutSceneEnded = () =>
            {
                // Counting before comparing limits this to the first end, so a third cutscene
                // never starts.
                if (++ends == 1 && isImmediate) Start();
            };
        }
    }

    /// <summary>Plays the cutscene and returns the items that started and ended, in order.</summary>
    List<(string Name, float Due)> Play(float frame, Action<Cutscene, float>? interfere = null, bool jumps = false)
    {
        var seen = new List<(string Name, float Due)>();
        var known = new HashSet<string>();
        var ends = 0;
        DramaAnimManager.Instance!.StartPlayCutScene(Shots, -1);
        DramaAnimManager.Instance.OnCutSceneEnded = () => ends++;
        Assert.True(world.Until(static () => Running is { State: CutscenePlayer.CutsceneState.Playing }));
        var shots = Running!;
        TimelineItem[] all = [.. shots.TrackGroups.SelectMany(static group => group.Tracks).SelectMany(static track => track.Items)];
        items = all.Length;
        // Sampling stops 0.2 seconds before the end, while the cutscene still exists. An item due
        // after that would be missing from the result.
        while (shots != null && shots.RunningTime is var now && now < shots.Duration - 0.2f)
        {
            List<(string Name, float Due)> fresh = [];
            foreach (var item in all)
            {
                // An item keeps its state once it has begun, so Add lets each event through just
                // once. Items without a length report no end.
                if (item.Begun && known.Add(item.Name + " begins")) fresh.Add((item.Name + " begins", item.FireTime));
                if (item.Ended && item.Length > 0f && known.Add(item.Name + " ends")) fresh.Add((item.Name + " ends", item.FireTime + item.Length));
            }
            // An event may be noticed up to one frame late, plus a tenth for rounding: at 20
            // frames per second, an item due at 2 seconds must be seen by 2.055.
            if (!jumps) Assert.All(fresh, e => Assert.InRange(now, e.Due, e.Due + frame * 1.1f));
            // Several events can fall into one long frame, where they are found in track order.
            // Sorting them makes the result comparable with a run of shorter frames.
            seen.AddRange(fresh.OrderBy(static e => e.Due));
            interfere?.Invoke(shots, now);
            world.Run.Step(1, frame);
        }
        Assert.True(world.Until(() => ends > 0 && DramaAnimManager.Instance.cutSceneType == DramaAnimManager.DramaType.None && GameManager.gameManager.RunningScene == 101));
        Assert.Equal(1, ends);
        return seen;
    }
}
