/*
 * Walks through the gate into the dungeon, taps one button and from then on only watches. The
 * waves, the camera scene, both shapes of the boss and the way out are awaited in the order in
 * which they occur. The local Until adds fast forward and a picture to each wait in the dungeon,
 * and the waves are told apart by an index that starts at 0.
 */
using Engine;

namespace Tour;

/// <summary>The dungeon "Moonlit Hollow", played with auto-combat.</summary>
public sealed class HollowStation() : Station(Pass, x: 106, z: 56, level: 5, isSkilled: true)
{
    const int Hollow = 103, Boss = 223, SecondShape = 224;

    static MonsterGenerator Waves => MonsterGenerator.Instance!;

    [Fact]
    public void The_guardian_must_be_defeated_twice()
    {
        Desk.Shoot("gate");
        // The walk also ends on a change of scene, because its goal is a place in the pass.
        WalkTo(new Vector3(108f, 0f, 61f), near: 1f, static () => GameManager.gameManager.RunningScene != Pass);
        Desk.Until("the Moonlit Hollow", static () => IsIn(Hollow));
        Desk.Wait(2);
        Desk.Shoot("arrow");
        Desk.Tap("SceneNotice/Right/Buttons/On");
        Until("first", static () => Waves.currentActiveHeap == 0 && Self!.currMethod != null);
        Until("second", static () => Waves.currentActiveHeap == 1 && Self!.currMethod != null);
        Until("third", static () => Waves.currentActiveHeap == 2 && Self!.currMethod != null);
        Until("warden", static () => DramaAnimManager.Instance is { cutSceneType: DramaAnimManager.DramaType.Camera });
        for (var shot = 1; shot < 4; shot++)
        {
            Desk.Wait(2);
            Desk.Shoot("warden-comes");
        }
        Until("boss", static () => IsNear(Boss));
        Until("second-shape", static () => IsNear(SecondShape));
        Until("won", static () => Waves.currentActiveHeap > 4);
        Desk.Until("the return to the pass", static () => IsIn(Pass));
        Desk.Wait(1);
        Desk.Shoot("outside");
    }

    void Until(string name, Func<bool> so)
    {
        // Fast forward covers only the wait itself, so the 0.6 seconds before the picture pass at
        // normal speed.
        Desk.IsFastForward = true;
        Desk.Until(name, so);
        Desk.IsFastForward = false;
        Desk.Wait(0.6);
        Desk.Shoot(name);
    }

    /// <summary>
    /// The two shapes differ in objAttrID, 223 and 224, and a dead one does not count.
    /// </summary>
    static bool IsNear(int role) => ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>()
        .Any(cha => cha != null && cha.objAttrID == role && !cha.IsDie() && Vector3.Distance(cha.Transform.Position, Self!.Transform.Position) < 6f);
}
