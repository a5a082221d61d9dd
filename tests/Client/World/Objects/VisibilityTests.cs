/*
 * Places characters in front of a camera that looks down on the village and checks what follows
 * from being seen: loading a model, showing a partner, appearing in photographs and getting a name
 * plate. The constructor sets the camera after the world has been opened, and CheckVisible then
 * compares a character's position with the view. The remaining tests call the show, hide and
 * camera checks directly.
 */
using Engine;
using static ModelObjWLP;

/// <summary>Tests for detecting which characters are in the camera's view.</summary>
public sealed class VisibilityTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    public VisibilityTests() => VillageWorld.LookFromAbove();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Players_stay_visible_a_little_beyond_the_edge_of_the_view()
    {
        var cha = VillageWorld.Create(11, 11, role: 1);
        // All points have the same z, so the view coordinate grows linearly with x. Measuring it
        // at x = 0 and x = 1 gives offset and slope, and (view - left) / width turns a wanted view
        // coordinate back into a world position.
        float left = ViewOf(0f), width = ViewOf(1f) - left;
        // The view spans 0 to 1, so these lie 0.04 and 0.06 outside either edge. The order makes
        // the result flip with each call, so a stale value would show up.
        bool[] seen = [.. new[] { 1.04f, 1.06f, -0.04f, -0.06f }.Select(view => IsSeenAt((view - left) / width))];
        Assert.Equal([true, false, true, false], seen);

        float ViewOf(float x) => Camera.Main!.WorldToViewport(new Vector3(x, 0f, 80f)).x;

        bool IsSeenAt(float x)
        {
            cha.Transform.Position = new Vector3(x, 0f, 80f);
            cha.CheckVisible();
            return cha.isVisiable;
        }
    }

    /// <summary>Objects that have left the scene exist until the end of the frame, or longer.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(2f)]
    public void A_character_that_leaves_as_it_comes_into_view_gets_no_model(float stays)
    {
        // Far out of view at first, so no model has been requested before the removal.
        var cha = VillageWorld.Create(11, 11, x: 1000f, role: 1);
        ObjManager.Instance.RemoveObj(11, stays);
        cha.Transform.Position = new Vector3(80f, 0f, 80f);
        cha.CheckVisible();
        Assert.Equal(ModelState.NotLoad, cha.GetModelState());
    }

    [Fact]
    public void A_partner_is_visible_when_its_owner_is()
    {
        ClientCha owner = VillageWorld.Create(11, 11, role: 1), partner = VillageWorld.Create(12, x: 52.5f);
        (owner.myPartner, partner.myOwner) = (partner, owner);
        // The partner follows its owner only through this event, so the test has to subscribe it.
        owner.onShowStateChanged += partner.OnOtherChaModelState;
        Assert.True(world.Game.StepUntil(() => owner.GetModelState() == ModelState.LoadedAndShowed && partner.GetModelState() == ModelState.LoadedAndShowed));
        owner.HideModel();
        Assert.False(partner.GetIsModelShow());
        owner.ShowModel();
        Assert.True(partner.GetIsModelShow());
        // The owner is already shown, yet calling ShowModel again must still reach the partner and
        // switch the effect back on.
        partner.materialeffectController!.HangEffectEnabled = false;
        owner.ShowModel();
        Assert.True(partner.materialeffectController.HangEffectEnabled);
        owner.RemoveMyPartner();
        // With the partner's handler gone the event has no subscribers, and its delegate is null.
        Assert.Null(owner.onShowStateChanged);
    }

    // The character's relation to the player, as bits for friend, guild, spouse and sworn sibling.
    [Theory]
    [InlineData(false, 1, "keyCameraFriend", true)]
    [InlineData(false, 2, "keyCameraFriend", false)]
    [InlineData(false, 2, "keyCameraTong", true)]
    [InlineData(false, 4, "keyCameraMarry", true)]
    [InlineData(false, 8, "keyCameraSworn", true)]
    [InlineData(false, 0, "keyCameraOther", true)]
    [InlineData(true, 0, "keyCameraOther", false)]
    [InlineData(true, 0, "keyCameraNPC", true)]
    public void The_player_chooses_who_appears_in_photographs(bool isNpc, int relation, string choice, bool shown)
    {
        var cha = VillageWorld.Create(11, isNpc ? 0 : 11, role: isNpc ? 201 : 1);
        cha.clientChaRelationType = relation;
        Assert.True(cha.isNeedShowInCamera());
        GameManager.Photographer.inPose = true;
        Assert.False(cha.isNeedShowInCamera());
        // While posing, the character is hidden until a matching choice is set. Relation 2 stays
        // hidden under the friend choice, for example, because that one needs bit 1.
        Preferences.Set(choice, 1);
        Assert.Equal(shown, cha.isNeedShowInCamera());
    }

    [Theory]
    [InlineData(10, true)]
    [InlineData(12, false)]
    public void Name_plates_at_impossible_heights_are_not_created(int height, bool made)
    {
        world.Game.Tables["RoleModel"] = $$"""[{ "Id": 1, "HeadInfoHeight": {{height}} }]""";
        // Drops the tables already read, so that the new height is used when the character is
        // created.
        GCGame.Table.TableManager.Reset();
        Assert.Equal(made, VillageWorld.Create(11, 11, role: 1).headInfoHodler != null);
    }
}
