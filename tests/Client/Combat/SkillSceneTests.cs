/*
 * Starts a long skill, changes the scene while it is running, and checks that a newly created
 * player is idle and unlocked. The loop makes two visits: the first leaves a skill unfinished, and
 * the second proves that a new one can start.
 */
using Engine;
using static GlobalDefine;

/// <summary>Tests a skill that is interrupted by a scene change.</summary>
public sealed class SkillSceneTests : IDisposable
{
    /// <summary>
    /// The skill lasts 250 frames, so it is still running when the scene changes after three.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(more:
    [
        ("MethodGroup", """[{ "GroupId": 1, "Methods": [1] }]"""),
        ("MethodMain", """[{ "MethodId": 1, "MethodFrame": 250 }]"""),
    ]).Open();

    public void Dispose() => world.Dispose();

    [Fact]
    public void The_player_can_act_again_in_the_next_scene()
    {
        for (var visit = 0; visit < 2; visit++)
        {
            var player = VillageWorld.CreateSelf();
            Assert.True(world.Game.StepUntil(() => player.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
            Assert.Equal((RoleState.STATE_IDLE, null), (player.GetCurrStateType(), player.currMethod));
            Assert.True(player.IsEnbleFlag(RoleFlagType.MOVE) && player.IsEnbleFlag(RoleFlagType.ROTATION) && player.IsEnbleFlag(RoleFlagType.USESKILL));
            Assert.True(player.UseSkill(1, Quaternion.Identity, 0, -1));
            world.Game.Step(3);
            Assert.Equal((RoleState.STATE_SKILL, false), (player.GetCurrStateType(), player.IsEnbleFlag(RoleFlagType.MOVE)));
            if (visit > 0) return;
            ClientNetMng.EnterScene(VillageWorld.Village);
            // The same village is entered again, so the old "place" must disappear first.
            // Otherwise the next wait would find the old one and end at once.
            Assert.True(world.Game.StepUntil(static () => ObjManager.Instance.PlayerCha == null && SceneObject.Find("place") == null));
            Assert.True(world.Game.StepUntil(static () => SceneObject.Find("place") != null));
            world.Game.Step(2);
        }
    }
}
