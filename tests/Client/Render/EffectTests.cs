/*
 * Checks how effects are accepted, counted, shown, reused and destroyed by the manager behind
 * GameManager. The fixture supplies a small effect table, and the constructor writes the matching
 * bundles, so both must exist before the first request. Tests ask through Play, which steps the
 * game until the callback has put the root object into the shared list shown. The order of that
 * list is the order in which effects appeared, and later checks index into it. Counters and pooled
 * objects are then read from the manager.
 */
using Engine;

public sealed class EffectTests : IDisposable
{
    const int Hit = 1, Aura = 2, Single = 3, Rare = 4, Ribbon = 5, Cursed = 6, Spark = 7;

    /// <summary>
    /// The rows differ in just the fields the tests need. Single allows one instance in the scene,
    /// Rare leaves out MaxNumInHangingPoint, Cursed has empty paths, and Aura uses another bundle
    /// for its low path. A MaxNumInScene of -1 sets no limit, as the repeated Hit requests show.
    /// </summary>
    readonly GameFixture game = new(new()
    {
        ["Effects"] = """
            [{ "EffectID": 1, "EffectPath": "glow", "EffectPathLow": "glow", "MaxNumInScene": -1, "MaxNumInHangingPoint": 9, "MaxNumInPool": 60, "OffsetX": 1 },
             { "EffectID": 2, "EffectPath": "glow", "EffectPathLow": "dim", "MaxNumInScene": -1, "MaxNumInHangingPoint": 2, "MaxNumInPool": 4, "EffectType": 2, "DelayTime": 0.5 },
             { "EffectID": 3, "EffectPath": "glow", "EffectPathLow": "glow", "MaxNumInScene": 1, "MaxNumInHangingPoint": 9 },
             { "EffectID": 4, "EffectPath": "glow", "EffectPathLow": "glow", "MaxNumInScene": -1 },
             { "EffectID": 5, "EffectPath": "ribbon", "EffectPathLow": "ribbon", "MaxNumInScene": -1, "MaxNumInHangingPoint": 9, "MaxNumInPool": 4 },
             { "EffectID": 6, "EffectPath": "", "EffectPathLow": "", "MaxNumInScene": -1, "MaxNumInHangingPoint": 9 },
             { "EffectID": 7, "EffectPath": "glow", "EffectPathLow": "glow", "MaxNumInScene": -1, "MaxNumInHangingPoint": 9, "MaxNumInPool": 99, "EffectType": 1 }]
            """,
    });
    readonly SceneObject hand = new("hand");
    readonly List<SceneObject?> shown = [];

    static EffectManager Effects => GameManager.gameManager.EffectManager;

    public EffectTests()
    {
        foreach (var name in (string[])["glow", "dim"])
            InstalledBundle.Write(BundleManager.PathEffectPrefab, name, InstalledBundle.Template(name, """{ "name": "light", "components": [ "Particles" ] }"""));
        // The ribbon differs from the other bundles by its TrailRenderer, which is what keeps it
        // from being reused.
        InstalledBundle.Write(BundleManager.PathEffectPrefab, "ribbon", InstalledBundle.Template("ribbon", """{ "name": "band", "components": [ "TrailRenderer" ] }"""));
        EngineEffectsInterface.setQualityLevel(QualityLevel.High);
    }

    public void Dispose() => game.Dispose();

    /// <summary>Plays an effect and waits until it is shown. Returns its ID, or 0 if it was refused.</summary>
    uint Play(int effect, SceneObject? on = null, float seconds = -1f, bool mine = false, Vector3 at = default, Quaternion? turned = null)
    {
        // The count is taken before the request, because the callback may add to the list during
        // the call or some steps later. A refused request is not waited for, since nothing may
        // ever arrive.
        var asked = shown.Count;
        var accepted = Effects.PlayEffect(effect, on, at, turned ?? Quaternion.Identity, seconds, out var id, 0, mine, 1f, (root, param) => shown.Add(root), "word");
        Assert.Equal(accepted, id != 0);
        Assert.True(!accepted || game.StepUntil(() => shown.Count > asked));
        return id;
    }

    [Fact]
    public void Effects_beyond_the_limits_are_refused()
    {
        // Four reasons for refusal: an ID missing from the table, a duration of zero, a row
        // without MaxNumInHangingPoint, and a row without a path.
        Assert.Equal([0u, 0u, 0u, 0u], [Play(99), Play(Hit, seconds: 0f), Play(Rare), Play(Cursed)]);
        // The second Single exceeds its MaxNumInScene of 1, and asking as the player's own effect
        // does not lift that limit.
        Assert.Equal((2u, 0u, 0u), (Play(Single), Play(Single), Play(Single, mine: true)));
        EngineEffectsInterface.setQualityLevel(QualityLevel.VeryLow);
        // The first pass plays nothing, because 2u stands for the Single that is already running.
        // The other four play Hit, so five effects are in the scene when the next one is refused.
        for (var i = 0; i < 5; i++) Assert.NotEqual(0u, i == 0 ? 2u : Play(Hit));
        Assert.Equal(0u, Play(Hit));
        Assert.NotEqual(0u, Play(Hit, mine: true));
        // Five Hits and one Single make 6 in total, but the count by ID gives 4: the Hit played
        // with mine set is left out of it.
        Assert.Equal((4, 6), (Effects.GetEffectCountByID(Hit), Effects.GetEffectCount()));
    }

    public static TheoryData<string> Ends => ["time", "stop", "parent", "parent, never kept", "force", "stopped as its parent goes"];

    /// <summary>
    /// However an effect ends, the counters must decrease exactly once. Otherwise the limits would eventually block all effects or stop working.
    /// </summary>
    [Theory]
    [MemberData(nameof(Ends))]
    public void Each_effect_is_counted_until_it_ends(string end)
    {
        // A ribbon is never put back for reuse, so losing its parent takes a different path from
        // that of an ordinary effect.
        var effect = end == "parent, never kept" ? Ribbon : Hit;
        // This first effect keeps running throughout. It makes a double decrease visible, as the
        // counters would then fall to 0 instead of 1.
        Play(effect);
        var id = Play(effect, hand, end == "time" ? 0.3f : -1f);
        Assert.Equal((2, 2, 2), (Effects.GetEffectCount(), Effects.GetEffectCountByID(effect), Effects.skillEffectInSceneCount));
        // The last case meets both this condition and the one for "parent", so the effect is
        // stopped and loses its parent in the same frame.
        if (end is "stop" or "stopped as its parent goes") Effects.StopEffect(id);
        if (end == "force") shown[1]!.Get<EffectControl>()!.Stop(true);
        if (end.Contains("parent")) EngineObject.Destroy(hand);
        game.Step(15);
        // Emptying the pool and stopping the same ID again are two further chances to count the
        // effect down a second time.
        Effects.RemoveAllEffectFromPool();
        Effects.StopEffect(id);
        game.Step();
        Assert.Equal((1, 1, 1), (Effects.GetEffectCount(), Effects.GetEffectCountByID(effect), Effects.skillEffectInSceneCount));
    }

    [Fact]
    public void Effects_are_reused_by_the_same_owner_except_trails()
    {
        // Each row gives the effect, the owner of the stopped one, the owner of the next one, and
        // whether both should be the same object. Aura changes owner and Ribbon has a trail, so
        // both need a new object.
        foreach (var (effect, mine, next, same) in new[] { (Hit, true, true, true), (Hit, false, false, true), (Aura, true, false, false), (Ribbon, true, true, false) })
        {
            Effects.StopEffect(Play(effect, hand, mine: mine));
            game.Step();
            Play(effect, mine: next);
            // The effect is on both sides of the comparison so that a failure message shows which
            // row it belongs to.
            Assert.Equal((effect, same), (effect, ReferenceEquals(shown[^1], shown[^2])));
        }
        // A reused effect emits new particles at its new position.
        Effects.StopEffect(Play(Hit, mine: true));
        Play(Hit, mine: true, at: new Vector3(100f, 0f, 0f));
        game.Step(6);
        var born = new Particle[100];
        var light = shown[^1]!.GetInTree<Particles>()!;
        Assert.InRange(light.Get(born), 1, 3);
        // The table adds 1 to x, so new particles start near 101. Particles left over from the
        // first use would be near 0. The slice is needed because unused entries of the array also
        // have their position at 0.
        Assert.All(born[..light.Living], static p => Assert.InRange(p.Position.x, 95f, 105f));
    }

    [Fact]
    public void The_number_of_unused_effects_is_limited()
    {
        EngineEffectsInterface.setQualityLevel(QualityLevel.VeryLow);
        // Aura keeps 4 of 6 because of its own MaxNumInPool. Spark allows 99, but 4 + 30 = 34
        // waiting effects exceed a common limit of 30, so four more must go.
        foreach (var (effect, count, kept) in new[] { (Aura, 6, 4), (Spark, 30, 30) })
        {
            var ids = Enumerable.Range(0, count).Select(_ => Play(effect)).ToArray();
            foreach (var id in ids) Effects.StopEffect(id);
            game.Step();
            Assert.Equal(kept, Waiting());
        }
        // The oldest effects were destroyed first, regardless of their type.
        Assert.All(shown[..6], static root => Assert.True(root == null));
        // A change of scene empties the pool completely, whatever the limits allow.
        Effects.OnChangeScene();
        game.Step();
        Assert.Equal(0, Waiting());

        static int Waiting() => Effects.Object.GetAllInTree<EffectControl>(true).Length;
    }

    [Fact]
    public void An_effect_appears_at_the_requested_position_after_its_delay()
    {
        var turned = Quaternion.FromEuler(0f, 90f, 0f);
        hand.Transform.Position = new Vector3(10f, 0f, 0f);
        Play(Hit, at: Vector3.Up, turned: turned);
        Play(Hit, hand, at: Vector3.Up, turned: turned);
        // For an effect without a parent, the offset from the table is rotated too.
        Assert.True(shown[0]!.Transform.Position == new Vector3(0f, 1f, -1f));
        // With a parent, the offset is added unrotated: 10 + 1 = 11 for x, and the requested
        // height of 1 for y.
        Assert.True(shown[1]!.Transform.Position == new Vector3(11f, 1f, 0f));

        // Aura has a delay of 0.5 s and is asked to last 0.5 s. It is still visible after 18 steps
        // and gone after 36, so its duration has to start after the delay and not at the request.
        Play(Aura, hand, 0.5f);
        var light = shown[2]!.Get<EffectControl>()!.effectObject!;
        Assert.False(light.Active);
        game.Step(18);
        Assert.True(light.Active);
        game.Step(18);
        Assert.False(shown[2]!.Active);
    }

    [Fact]
    public void Each_request_gets_one_callback_even_if_it_fails()
    {
        var heard = new List<string>();
        // The callback records the name and whether it received an object. A request that was
        // accepted but could not be shown therefore appears as "False" instead of being absent.
        void Ask(string who, SceneObject? on, out uint id) =>
            Assert.True(Effects.PlayEffect(Hit, on, default, Quaternion.Identity, 1f, out id, callBack: (root, param) => heard.Add($"{param} {root != null}"), param: who));
        Ask("stopped", null, out var stopped);
        Ask("orphan", hand, out _);
        Ask("wanted", null, out _);
        // Both interruptions happen before the game is stepped, while the requests are still
        // waiting. DestroyNow is used so that the parent is already gone when the effect would be
        // attached.
        Effects.StopEffect(stopped);
        EngineObject.DestroyNow(hand);
        game.Step(30);
        Assert.Equal(["stopped False", "orphan False", "wanted True"], heard);
    }

    [Fact]
    public void Reused_effects_allocate_no_memory()
    {
        // One effect is made and stopped first, and one unmeasured round follows, so that loading
        // and first-time setup are not part of the measurement.
        Effects.StopEffect(Play(Hit));
        Round(hand);
        Assert.Equal(0, Allocations.Of(() =>
        {
            for (var i = 0; i < 100; i++) Round(hand);
        }));

        static void Round(SceneObject on)
        {
            // No callback is passed, because a lambda that captures variables would itself
            // allocate memory.
            Effects.PlayEffect(Hit, on, default, Quaternion.Identity, 1f, out var id);
            Effects.StopEffect(id);
        }
    }
}
