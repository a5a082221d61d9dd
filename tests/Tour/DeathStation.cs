/*
 * Lets a weak player be killed twice near the boss and checks both ways to revive. Each round
 * passes through Fall, SeeQuestion and Rise, with a tap on the chosen button before Rise. The
 * distance from the place of death tells the two ways apart: at most 3 on the spot, more than 20
 * at the entrance. isMarkShot is kept across both rounds, so the marked ground is photographed
 * only once.
 */
using Engine;

namespace Tour;

/// <summary>Death and revival near the boss in the mountain pass.</summary>
public sealed class DeathStation() : Station(Pass, x: 67, z: 97, level: 3)
{
    const int GroundBlow = 222;
    bool isMarkShot;

    [Fact]
    public void Players_can_revive_on_the_spot_or_at_the_entrance()
    {
        Fall();
        // The image is grey at first, but soon regains most of its colour.
        Desk.Wait(0.1);
        Desk.Shoot("falling");
        SeeQuestion();
        Desk.Shoot("fallen");
        var place = Self!.Transform.Position;
        Desk.Tap("ClearingdefeatUI/Here");
        Rise();
        Assert.InRange(Vector3.Distance(place, Self.Transform.Position), 0f, 3f);
        Desk.Shoot("standing");

        Fall();
        SeeQuestion();
        Desk.Tap("ClearingdefeatUI/Entry");
        Rise();
        Desk.Until("the revival at the entrance", () => Vector3.Distance(place, Self.Transform.Position) > 20f);
        place = Self.Transform.Position;
        // Proves that the revived player can move: the goal is 6 away and may be missed by 2,
        // which leaves about 4 to walk.
        WalkTo(place + new Vector3(0f, 0f, 6f), near: 2f);
        Assert.True(Vector3.Distance(place, Self.Transform.Position) > 2f);
        Desk.Shoot("entry");
    }

    void Fall() => Desk.Until("the player dies", () =>
    {
        // The picture is taken inside the condition, which is checked before each frame, so the
        // mark is noticed while waiting for death.
        if (!isMarkShot && IsMarked()) ShootMark();
        return Self!.IsDie();
    });

    void SeeQuestion()
    {
        Desk.Until("the revival window", static () => Desk.Seen("ClearingdefeatUI/Here") != null);
        Desk.Wait(0.5);
    }

    static bool IsMarked() =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>()
        .Any(static cha => cha != null && cha.currMethod?.ownerGroup?.methodGroupModel?.methodGroupID == GroundBlow);

    void ShootMark()
    {
        isMarkShot = true;
        Desk.Wait(0.8);
        Desk.Shoot("marked-ground");
    }

    void Rise()
    {
        Desk.Until("the player is revived", static () => !Self!.IsDie() && Desk.Seen("ClearingdefeatUI") == null);
        Desk.Wait(0.3);
    }
}
