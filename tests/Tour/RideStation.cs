/*
 * Rides from the start at x 94 across the bridge to x 50, dismounts, and then looks through the
 * mount window. The character gets 100 in currency before the server starts. Whether the player is
 * mounted is read from the parent of the model, and Body tells which mount the window shows.
 */
using Engine;

namespace Tour;

/// <summary>Riding a mount across the bridge, and the window for mounts.</summary>
public sealed class RideStation() : Station(Village, x: 94, z: 62, level: 18, prepare: static accounts => accounts.Find(Account)!.Characters[0].Goods.Earn(100))
{
    const string Button = "JoyStickRoot/Corner/FirstChild/Ride/Button";
    const int Horse = 21, Stag = 22;

    [Fact]
    public void A_player_can_ride_across_the_bridge()
    {
        var pace = Self!.GetSpeed();
        Desk.Tap(Button);
        Desk.Until("the player mounts", static () => Self!.modelObj!.Transform.Parent!.Name == "bone_guadian");
        // The speed on foot was measured before mounting, because riding must be more than 1.3
        // times as fast: from 5, it must exceed 6.5.
        Assert.True(Self.GetSpeed() > pace * 1.3f);
        Desk.Wait(0.6);
        Desk.Shoot("side");
        WalkTo(new Vector3(72f, 0f, 62f), near: 3f);
        Desk.Shoot("bridge");
        WalkTo(new Vector3(50f, 0f, 62f), near: 3f);
        Desk.Tap(Button);
        Desk.Until("the player dismounts", static () => Self!.modelObj!.Transform.Parent == Self.cachedTransform);
        Desk.Wait(0.5);
        Desk.Shoot("dismounted");

        Desk.Tap("SkillBarRoot/Corner/FirstChild/Mounts");
        Desk.Until("the mount window", static () => Desk.Seen("MountUI") != null);
        Desk.Until("the horse is shown", static () => Body(Horse));
        Desk.Shoot("window");
        // Children are counted from 0, so this is the sixth entry of the grid.
        Desk.TapAt(Desk.PlaceOf(Desk.Seen("MountUI/List/Grid")!.Transform.Child(5).Object));
        Desk.Until("the stag is shown", static () => Body(Stag));
        Desk.Shoot("stag");
        Assert.Null(Desk.Seen("MountUI/Mount"));
        Desk.Tap("MountUI/Growth/Develop");
        Desk.Until("the player's own mount is shown", static () => Body(Horse) && Desk.Seen("MountUI/Mount") != null);
    }

    /// <summary>
    /// The model ID alone is not enough, so the figure must also have finished loading and be
    /// visible.
    /// </summary>
    static bool Body(int model) => SceneObject.Find("MountInWindow").Lives(out var mount) && mount.Get<FakeModelObj>().Lives(out var figure)
        && figure.objModelID == model && figure.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed;
}
