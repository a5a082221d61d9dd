/*
 * Fills the view with players and checks whose models are shown when there are more players than
 * allowed. The tests change the limit, positions or objects, wait with Settle until the choice has
 * been made again, and compare the sorted IDs in Shown. The camera and the player's own character,
 * set up in the constructor, must exist first, because being in view depends on them. The limit is
 * a global preference, so tests that rely on a particular value set it themselves.
 */
using Engine;

/// <summary>Tests for the choice and number of other players shown.</summary>
public sealed class AutoHideTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    /// <summary>
    /// Far enough from the village that the camera does not see a player placed here.
    /// </summary>
    static readonly Vector3 outOfView = new(-500f, 0f, 0f);

    public AutoHideTests()
    {
        VillageWorld.LookFromAbove();
        VillageWorld.CreateSelf();
    }

    public void Dispose() => world.Dispose();

    /// <summary>Gets the IDs of all players in view whose models are shown. Models out of view have no cost and may stay loaded.</summary>
    static int[] Shown => [.. AutoHideChaHandler.Instance.ShowModelListInView.Values.Where(static cha => cha.GetIsModelShow()).Select(static cha => cha.objID).Order()];

    /// <summary>Waits until the visible players have been chosen again and the changes have been made.</summary>
    void Settle() => world.Game.Step(20);

    [Fact]
    public void Players_are_shown_in_the_order_they_arrived()
    {
        PlayerPreferenceData.MaxPlayerNum = 3;
        for (var id = 11; id <= 15; id++) VillageWorld.Create(id, id, role: 1);
        Settle();
        Assert.Equal([11, 12, 13], Shown);

        // Player 12 still exists but gives up its place. Players 11 and 13 keep theirs, and 14,
        // the next to arrive, moves up.
        ObjManager.Instance.GetObj(12)!.Transform.Position = outOfView;
        Settle();
        Assert.Equal([11, 13, 14], Shown);

        ObjManager.Instance.RemoveObj(11, 0f);
        Settle();
        Assert.Equal([13, 14, 15], Shown);

        // A player returns before the old object has been completely removed.
        ObjManager.Instance.RemoveObj(14, 0f);
        VillageWorld.Create(14, 14, role: 1);
        Settle();
        // Player 12 is still out of view, so exactly three candidates remain. If the removal of
        // the old object also took the new one off the list, 14 would be missing.
        Assert.Equal([13, 14, 15], Shown);
    }

    [Fact]
    public void Players_who_leave_the_view_while_their_model_loads_free_their_slot()
    {
        PlayerPreferenceData.MaxPlayerNum = 1;
        var leaver = VillageWorld.Create(11, 11, role: 1);
        world.Game.Step();
        // Makes sure that the model is still loading after a single step, since the test is about
        // leaving during that time.
        Assert.Equal(ModelObjWLP.ModelState.LoadingAndToShow, leaver.GetModelState());
        leaver.Transform.Position = outOfView;
        Settle();
        VillageWorld.Create(12, 12, role: 1);
        Settle();
        Assert.Equal([12], Shown);
    }

    [Fact]
    public void A_player_who_leaves_just_before_appearing_does_not_affect_the_next_one_with_the_same_ID()
    {
        PlayerPreferenceData.MaxPlayerNum = 1;
        for (var id = 11; id <= 12; id++) VillageWorld.Create(id, id, role: 1);
        Settle();
        // Raising the limit gives the old player 12 a place. It is withdrawn at once, and the
        // player is replaced by another with the same ID, all without a step in between, so any
        // pending work for the old object meets the new one.
        PlayerPreferenceData.MaxPlayerNum = 2;
        AutoHideChaHandler.Instance.OnHidePlayerNumChanged();
        PlayerPreferenceData.MaxPlayerNum = 1;
        ObjManager.Instance.RemoveObj(12, 0f);
        var next = VillageWorld.Create(12, 13, role: 1);
        Settle();
        // Frees the only place, which the new player 12 must now get.
        ObjManager.Instance.RemoveObj(11, 0f);
        Settle();
        Assert.Equal([12], Shown);
        Assert.Equal(ModelObjWLP.ModelState.LoadedAndShowed, next.GetModelState());
    }

    /// <summary>The default quality level allows three players to have shadows and attached effects.</summary>
    [Fact]
    public void Shadows_and_effects_pass_to_other_players_when_someone_leaves_or_goes_out_of_view()
    {
        for (var id = 11; id <= 15; id++) VillageWorld.Create(id, id, role: 1);
        Settle();
        Assert.Equal(3, WithEffects().Length);

        // The IDs are sorted, so this removes the player with the lowest ID among those with
        // effects. Four players remain for three places.
        ObjManager.Instance.RemoveObj(WithEffects()[0], 0f);
        Settle();
        Assert.Equal(3, WithEffects().Length);

        ObjManager.Instance.GetObj(WithEffects()[0])!.Transform.Position = outOfView;
        Settle();
        Assert.Equal(3, WithEffects().Length);
        // Only three players are left in view, so each of them must have effects.
        Assert.Equal(Shown, WithEffects());

        static int[] WithEffects() => [.. Shown.Where(static id => ObjManager.Instance.GetObj(id)!.materialeffectController!.HangEffectEnabled)];
    }

    /// <summary>The timer for choosing the visible players restarts with every scene.</summary>
    [Fact]
    public void After_a_long_stay_the_visible_players_of_the_next_scene_are_chosen_at_once()
    {
        // 100 steps of half a second let 50 seconds pass in the first scene.
        world.Game.Step(100, 0.5f);
        var former = SceneObject.Find("place");
        ClientNetMng.EnterScene(VillageWorld.Village);
        // The former scene also has an object with this name, so the wait ends only when a
        // different, living one is found.
        Assert.True(world.Game.StepUntil(() => SceneObject.Find("place").Lives(out var place) && place != former));
        world.Game.Step(2);
        VillageWorld.LookFromAbove();
        VillageWorld.CreateSelf();
        PlayerPreferenceData.MaxPlayerNum = 1;
        for (var id = 11; id <= 12; id++) VillageWorld.Create(id, id, role: 1);
        Settle();
        ObjManager.Instance.GetObj(11)!.Transform.Position = outOfView;
        Settle();
        Assert.Equal([12], Shown);
    }

    [Fact]
    public void A_lower_limit_hides_strangers_before_enemies()
    {
        for (var id = 11; id <= 16; id++) VillageWorld.Create(id, id, role: 1);
        Settle();
        Assert.Equal(6, Shown.Length);
        // The first three become hostile and come into view again.
        SceneMng.Instance.iScnPKMode = GlobalDefine.g_iScenePKMode_Tong;
        // Members of the player's own guild are not hostile in this mode, so 14 to 16 count as
        // strangers, while guild 99 makes 11 to 13 enemies.
        for (var id = 14; id <= 16; id++) ObjManager.Instance.GetObj(id)!.TongInfo.tongId = ObjManager.Instance.PlayerCha.TongInfo.tongId;
        for (var id = 11; id <= 13; id++)
        {
            var cha = ObjManager.Instance.GetObj(id)!;
            cha.TongInfo.tongId = 99;
            cha.HandleVisibleListOnVisible();
        }
        PlayerPreferenceData.MaxPlayerNum = 4;
        AutoHideChaHandler.Instance.OnHidePlayerNumChanged();
        Settle();
        // Three places go to the enemies and the fourth to 14, the first of the strangers. With a
        // limit of 2, even one of the enemies has to go.
        Assert.Equal([11, 12, 13, 14], Shown);
        PlayerPreferenceData.MaxPlayerNum = 2;
        AutoHideChaHandler.Instance.OnHidePlayerNumChanged();
        Settle();
        Assert.Equal([11, 12], Shown);
    }
}
