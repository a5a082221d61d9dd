/*
 * Checks that a running character's clip plays at the rate its movement over the ground calls for.
 * Each case shows a character, scales it, sends it off and compares the clip's speed with the
 * distance covered in a second.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>What characters look like in their states, with the demo's figures.</summary>
public sealed class StateClipTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose() => world.Dispose();

    ClientCha Show(ClientCha cha)
    {
        VillageWorld.LookFromAbove();
        Assert.True(world.Game.StepUntil(() => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
        world.Game.Step(2);
        return cha;
    }

    /// <summary>Feet that slide or tread on the spot are the first thing that players notice.</summary>
    [Theory]
    [InlineData("self", 1f)]
    [InlineData("other", 1f)]
    [InlineData("other", 1.5f)]
    [InlineData("monster", 1f)]
    public void A_running_figure_keeps_step_with_the_ground(string who, float scale)
    {
        var cha = Show(who switch { "self" => VillageWorld.CreateSelf(), "other" => VillageWorld.Create(12, 12, role: 1), _ => VillageWorld.Create(13) });
        cha.modelObj!.Transform.LocalScale = Vector3.One * scale;
        var goal = new Vector3(65f, 0f, 50f);
        if (who == "other") cha.Adjust(0f, 1f, goal.x, goal.z, 1f, 0f, 90f);
        else cha.SureRunToPosition(goal);
        // Half a second to get going, so that only steady running is measured.
        world.Game.Step(15);
        var from = cha.Transform.Position;
        world.Game.Step(30);
        var ground = GlobalFunction.GetDistance2D(from, cha.Transform.Position);
        var clip = cha.animationController!.currAnimationState!;
        Assert.Equal("run", clip.Name);
        // The ground speed that fits the clip at its own rate. At scale 1.5 it is half as large
        // again, so for the same ground the clip must play at 1 / 1.5 = 0.67.
        var stride = TableManager.GetRoleModelByID(cha.objModelID, 0)!.ReferenceSpeed / 100f * scale;
        Assert.InRange(clip.Speed * stride / ground, 0.95f, 1.05f);
    }
}
