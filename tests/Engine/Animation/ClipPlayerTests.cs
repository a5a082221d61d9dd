/*
 * Tests how ClipPlayer moves a bone, ends and blends clips, and calls events. A body carries the
 * player and has a child that the clips address by its name, Bone. The test clips move at one unit
 * per second from their start value, so the bone's x shows which clip is playing and how far it
 * has got. Frames last 1/30 of a second unless a step length is given.
 */
using Engine;

namespace EngineTests;

public sealed class ClipPlayerTests : IDisposable
{
    readonly Headless run = Headless.Create();
    readonly SceneObject body = new("Body");
    readonly Transform bone;
    readonly ClipPlayer player;

    public ClipPlayerTests()
    {
        bone = new SceneObject("Bone").Transform;
        bone.SetParent(body.Transform, false);
        player = body.Add<ClipPlayer>();
    }

    public void Dispose() => run.Dispose();

    /// <summary>Creates a clip that moves the bone along x at one unit per second.</summary>
    static Clip Slide(float seconds, WrapMode wrap = WrapMode.Default, float from = 0f)
    {
        var clip = new Clip { Wrap = wrap };
        // One key more than there are intervals, so that the end pose has a key too.
        var steps = (int)(seconds * Clip.Rate) + 1;
        clip.SetTrack("Bone", [.. Enumerable.Range(0, steps).Select(i => new Vector3(from + i / Clip.Rate, 0f, 0f))], [], []);
        return clip;
    }

    void Add(string name, Clip clip) => player.Add(clip, name);

    public sealed class Listener : Component
    {
        public readonly List<string> Heard = [];
        public void OnStep(int foot) => Heard.Add($"step {foot}");
        /// <summary>
        /// Events find their method by name, with or without an argument, even if it is private.
        /// </summary>
        void PlayAudio() => Heard.Add("audio");
    }

    [Theory]
    [InlineData(WrapMode.Default, 0.5f, true, 0.5f)]
    [InlineData(WrapMode.Default, 1.5f, false, 1f)]
    [InlineData(WrapMode.Loop, 1.5f, true, 0.5f)]
    [InlineData(WrapMode.PingPong, 1.25f, true, 0.75f)]
    [InlineData(WrapMode.ClampForever, 5f, true, 1f)]
    public void The_wrap_mode_determines_what_happens_at_the_end(WrapMode wrap, float seconds, bool playing, float place)
    {
        Add("slide", Slide(1f, wrap));
        Assert.True(player.Play("slide"));
        // For PingPong, 1.25 s are 75 frames: the bone reaches 1 and comes back by 0.25 to 0.75. A
        // clip with the default mode stops after its second and leaves the bone in the end pose.
        run.Step((int)MathF.Round(seconds * 60f), 1f / 60f);
        Assert.Equal(playing, player.IsPlaying("slide"));
        Assert.Equal(place, bone.LocalPosition.x, 0.02f);
    }

    [Fact]
    public void A_loop_still_moves_smoothly_after_a_week()
    {
        Add("slide", Slide(1f, WrapMode.Loop));
        player.Play("slide");
        // A week is 604800 s, a whole number of loops. Floats of that size are 0.0625 apart, so a
        // float that grew by 1/30 per frame would be rounded up each time and bring the bone to
        // 0.94 instead of 0.5.
        player["slide"]!.Time = 7f * 24f * 3600f;
        run.Step(15);
        Assert.Equal(0.5f, bone.LocalPosition.x, 0.001f);
    }

    [Fact]
    public void Play_continues_a_running_clip_while_Queue_starts_a_new_copy()
    {
        Add("slide", Slide(1f));
        player.Play("slide");
        run.Step(15);
        player.Play("slide");
        run.Step();
        Assert.Equal(16 / 30f, player["slide"]!.Time, 0.001f);
        // The second Play let the clip go on from 15 frames to 16. The copy starts from 0 instead
        // and takes over the bone at once.
        var copy = player.Queue("slide", QueueMode.Now)!;
        run.Step();
        Assert.Equal(1 / 30f, copy.Time, 0.001f);
        Assert.Equal(1 / 30f, bone.LocalPosition.x, 0.001f);
        Assert.True(player.IsPlaying("slide"));
        // The copy has then run for 32 frames, more than its second.
        run.Step(31);
        Assert.False(player.IsPlaying("slide"));
        Assert.Null(player["none"]);
        Assert.False(player.Play("none"));
    }

    public sealed class Repeater : Component
    {
        /// <summary>
        /// Runs within the event of the clip that is just ending, so a copy is started while the
        /// old one is still being handled.
        /// </summary>
        public void OnEnd() => Get<ClipPlayer>()!.Queue("slide", QueueMode.Now);
    }

    /// <summary>A reused copy must not keep the speed of its last use or count as finished.</summary>
    [Fact]
    public void Reused_copies_start_with_a_clean_state()
    {
        var clip = Slide(0.5f);
        Add("slide", clip);
        // At double speed the copy ends after 0.25 s, well within the 20 frames, and can be used
        // again.
        player.Queue("slide", QueueMode.Now)!.Speed = 2f;
        run.Step(20);
        var copy = player.Queue("slide", QueueMode.Now)!;
        Assert.Equal((0f, 1f, true), (copy.Time, copy.Speed, copy.Enabled));
        body.Add<Repeater>();
        clip.AddEvent(0.5f, "OnEnd");
        for (var round = 0; round < 3; round++)
        {
            // The clip ends about every 15 frames and starts itself anew, so after 16 the bone is
            // back near 0.
            run.Step(16);
            Assert.True(player.IsPlaying("slide"));
            Assert.InRange(bone.LocalPosition.x, 0f, 0.2f);
        }
    }

    /// <summary>When a character is hit, its clip is disabled. It is never enabled again once the next clip has started.</summary>
    [Fact]
    public void A_disabled_copy_ends_with_the_next_clip()
    {
        Add("slide", Slide(0.5f));
        player.Queue("slide", QueueMode.Now)!.Enabled = false;
        run.Step();
        player.Queue("slide", QueueMode.Now, 0.1f);
        // The new copy ends within these 20 frames, so only the disabled one could still keep
        // Playing true.
        run.Step(20);
        Assert.False(player.Playing);
    }

    /// <summary>
    /// When a character is hit, its clip player is disabled for a moment and then binds its bones again. This must not allocate memory either.
    /// </summary>
    [Fact]
    public void Repeated_clips_allocate_no_memory()
    {
        Add("slide", Slide(0.5f));
        long bytes = 0;
        for (var round = 0; round < 4; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            player.Queue("slide", QueueMode.Now, 0.1f);
            player.Enabled = false;
            player.Enabled = true;
            player.Sample();
            // Overwritten in each round, so only the last one counts. Earlier rounds may allocate
            // what is kept for reuse.
            bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            run.Step(30);
        }
        Assert.Equal(0, bytes);
    }

    [Fact]
    public void A_queued_clip_waits_for_the_previous_one()
    {
        Add("first", Slide(1f));
        Add("second", Slide(1f, from: 10f));
        player.Play("first");
        player.Queue("second");
        run.Step(20);
        Assert.False(player.IsPlaying("second"));
        // The 35 frames in all are 1.17 s, so the second clip is 0.17 s in.
        run.Step(15);
        Assert.False(player.IsPlaying("first"));
        Assert.True(player.IsPlaying("second"));
        Assert.InRange(bone.LocalPosition.x, 10f, 10.3f);
    }

    [Fact]
    public void A_cross_fade_blends_the_clips_and_stops_the_first()
    {
        Add("low", Slide(9f));
        Add("high", Slide(9f, from: 10f));
        player.Play("low");
        run.Step(30);
        player.CrossFade("high", 1f);
        // Halfway through the fade, low is at 1.5 and high at 10.5, which blend to 6.
        run.Step(15);
        Assert.InRange(bone.LocalPosition.x, 5f, 7f);
        run.Step(20);
        Assert.False(player.IsPlaying("low"));
        Assert.InRange(bone.LocalPosition.x, 11f, 12f);
    }

    [Fact]
    public void Stopped_clips_and_disabled_players_keep_their_pose()
    {
        Add("slide", Slide(1f));
        player.Play("slide");
        run.Step(15);
        player["slide"]!.Speed = 0f;
        run.Step(90);
        Assert.True(player.IsPlaying("slide"));
        Assert.Equal(0.5f, bone.LocalPosition.x, 0.001f);
        // A new time alone doesn't move the bone; the pose follows with the next sample.
        player["slide"]!.Time = 0.25f;
        Assert.Equal(0.5f, bone.LocalPosition.x, 0.001f);
        player.Sample();
        Assert.Equal(0.25f, bone.LocalPosition.x, 0.001f);
        player["slide"]!.Speed = 1f;
        player.Enabled = false;
        run.Step(30);
        Assert.Equal(0.25f, bone.LocalPosition.x, 0.001f);
    }

    [Fact]
    public void Events_are_called_once_per_repetition()
    {
        var listener = body.Add<Listener>();
        var clip = Slide(1f, WrapMode.Loop);
        // The order of adding must not matter. The 65 frames are 2.17 s, so the event at 0 is
        // heard a third time and the others twice.
        clip.AddEvent(0.75f, "PlayAudio");
        clip.AddEvent(0f, "OnStep", 1);
        clip.AddEvent(0.5f, "OnStep", 2);
        Add("walk", clip);
        player.Play("walk");
        run.Step(65);
        Assert.Equal(["step 1", "step 2", "audio", "step 1", "step 2", "audio", "step 1"], listener.Heard);
    }

    [Fact]
    public void Bones_are_looked_up_again_when_the_player_is_enabled()
    {
        Add("slide", Slide(1f, WrapMode.Loop));
        player.Play("slide");
        run.Step();
        bone.Object.Name = "Old";
        var other = new SceneObject("Bone").Transform;
        other.SetParent(body.Transform, false);
        // The player keeps the bones it has found, so the new Bone stays still until the player is
        // disabled and enabled.
        run.Step(5);
        Assert.Equal(0f, other.LocalPosition.x);
        player.Enabled = false;
        player.Enabled = true;
        run.Step(5);
        Assert.True(other.LocalPosition.x > 0.2f);
    }
}
