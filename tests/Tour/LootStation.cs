/*
 * Fights until an item lies in the scene, then follows it through the air, to the ground and into
 * the bag. Lying reads the scene anew each time and returns the first item, or null if there is
 * none, and the item's flags tell the stages apart.
 */
using Engine;

namespace Tour;

/// <summary>Loot from the Mossbacks north of the village, from the drop to the bag.</summary>
public sealed class LootStation() : Station(Village, x: 108, z: 96, level: 30, isSkilled: true)
{
    [Fact]
    public void Loot_flies_to_the_player_who_won_it()
    {
        var attack = Desk.PlaceOf(Desk.Seen("SkillBarRoot/Corner/FirstChild/AttackButton")!);
        // The walk and the held attack both stop once something drops, so that the item is still
        // in the air for the first picture.
        Desk.Until("a Mossback drops loot", static () => Lying() != null, () =>
        {
            Desk.Until("a Mossback lives", static () => Foe() != null);
            WalkTo(Foe()!.Transform.Position, near: 3f, static () => Foe().Lives(out var near) && Distance(near) < 3f || Lying() != null);
            Desk.Hold(attack, attack, 1, static () => Lying() != null);
        });
        Desk.Wait(0.15);
        Desk.Shoot("air");
        // The negated pattern is also true for null, so the wait ends even if the item has already
        // gone.
        Desk.Until("the loot lands", static () => Lying() is not { IsGrounded: false });
        Desk.Wait(0.3);
        Desk.Shoot("ground");
        Desk.Until("the loot flies to the player", static () => Lying() is not { IsBeginFly: false });
        Desk.Wait(0.15);
        Desk.Shoot("flight");
        // Anything in the bag satisfies this, so the bag must be empty at the start.
        Desk.Until("the loot is in the bag", static () => ClientCI.GetClientCI()!.BagItemList.Count > 0, timeout: 10);
        Desk.Wait(0.5);
        Desk.Shoot("won");
    }

    static ClientItemObj? Lying() => ObjManager.Instance.allItemObjIdInScene.Values.OfType<ClientItemObj>().FirstOrDefault(static item => item != null);
    static float Distance(ClientCha cha) => Vector3.Distance(cha.Transform.Position, Self!.Transform.Position);

    static ClientCha? Foe() =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha)).MinBy(Distance);
}
