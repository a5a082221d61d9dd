/*
 * Places one character in a village without a server and tells from the position of a bone whether
 * its animation plays. The bone moves steadily in each clip, so Moves only has to compare its
 * place before and after a few steps. Stop adds a buff that halts the animation, and the tests
 * remove it by its type. What they check is that stops are counted, across the loading of the
 * model and a change of shape.
 */
using Engine;

/// <summary>How a character's clips play, and what holds them.</summary>
public sealed class AnimationTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();
    readonly ClientCha cha;

    public AnimationTests()
    {
        // The bundles must be on disk before the character is created and asks for its model.
        foreach (var figure in (string[])["mossback", "lantern_keeper"])
        {
            InstalledBundle.Write(BundleManager.PathModelPrefab, figure, InstalledBundle.Template(figure, """{ "name": "figure", "children": [ { "name": "bone" } ] }"""));
            // Idle lasts 20 seconds so that it doesn't end during a test, when a resting bone
            // would look like a stop.
            InstalledBundle.Write(BundleManager.PathAnimationAsset, $"{figure}_clips", Slide("idle", 20f), Slide("hit", 0.5f), Slide("hurt", 0.5f));
        }
        cha = VillageWorld.Create(11);
    }

    public void Dispose() => world.Dispose();

    /// <summary>Moves the bone by one unit a second.</summary>
    static PackedAsset Slide(string name, float seconds)
    {
        var clip = new Clip();
        // The extra key closes the last interval: at a rate of 30, half a second would need 16
        // keys, from 0 to 0.5.
        clip.SetTrack("bone", [.. Enumerable.Range(0, (int)(seconds * Clip.Rate) + 1).Select(static i => new Vector3(i / Clip.Rate, 0f, 0f))], [], []);
        return PackedAsset.Pack(name, Clip.Kind, clip.Pack());
    }

    /// <summary>
    /// Looks the bone up each time, because a change of shape replaces the model.
    /// </summary>
    float Bone => cha.modelObj!.Transform.Find("bone")!.LocalPosition.x;

    void WaitForModel() => Assert.True(world.Game.StepUntil(() => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));

    bool Moves()
    {
        var before = Bone;
        world.Game.Step(3);
        return Bone != before;
    }

    void Stop(int buffType)
    {
        var buff = BuffFactory.CreateBuff(buffType, cha);
        // The handler must be in the list before the buff is added and takes effect.
        buff.allEffectLogicHandler.Add(BuffFactory.AnimStopHandlerPool.New());
        cha.buffManager!.AddBuff(buff);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_figure_goes_on_when_the_last_of_its_stops_has_ended(bool begunBeforeTheModel)
    {
        // In the other case the stops begin while there is no model yet, and must still hold once
        // it has loaded.
        if (!begunBeforeTheModel)
        {
            WaitForModel();
            Assert.True(Moves());
        }
        Stop(7);
        Stop(8);
        WaitForModel();
        Assert.False(Moves());
        // Removing 7 leaves 8 in force, so the figure may not move until both are gone.
        cha.buffManager!.RemoveBuff(7, false);
        Assert.False(Moves());
        cha.buffManager.RemoveBuff(8, false);
        Assert.True(Moves());
    }

    [Fact]
    public void A_stop_that_ends_in_another_shape_frees_the_own_one()
    {
        WaitForModel();
        // The controller is remembered to notice when the other shape has taken over. The buff
        // then ends while the own figure is away.
        var own = cha.animationController;
        Stop(7);
        var shape = cha.ChangeModel(4);
        Assert.True(world.Game.StepUntil(() => cha.animationController != own));
        cha.buffManager!.RemoveBuff(7, false);
        cha.ChangeModelBack(shape);
        Assert.True(Moves());
        // A new stop must still work, which it wouldn't if the earlier end had upset the count.
        Stop(7);
        Assert.False(Moves());
    }
}
