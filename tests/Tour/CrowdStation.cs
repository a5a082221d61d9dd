using Engine;
using Server.Combat;
using Vector2 = System.Numerics.Vector2;

namespace Tour;

/// <summary>A fight against the three Mossbacks on the road near the village.</summary>
public sealed class CrowdStation() : Station(Village, x: 104, z: 123, level: 12, isSkilled: true)
{
    const int Whirl = 2;
    const float Near = 3.5f;

    [Fact]
    public void A_spinning_attack_hits_all_surrounding_enemies()
    {
        var hero = Fighter(Account);
        // The first Mossbacks attack before the last one arrives, so the player is healed in the meantime. The positions are taken from the server,
        // because they lag behind on the client at a low frame rate. The count includes the player, so it must be more than three.
        Desk.Until("three Mossbacks stand around", () => World.FindScene(Village)!.Battle!.Fighters.ToArray().Count(IsNear) > 3, () =>
        {
            hero.Recover();
            Desk.Frame();
        });
        var before = Foes.ToDictionary(static cha => cha, static cha => cha.hitPoint);
        var slot = Array.IndexOf(ClientCI.GetClientCI()!.SkillManager.OwnSkillInfo, Whirl);
        Desk.Until("the spinning attack", () =>
        {
            if (Self!.currMethod?.GetMethodID() == Whirl) return true;
            Desk.Press((char)('1' + slot));
            return false;
        });
        Desk.Until("three enemies are hit", () => before.Count(static foe => foe.Key.hitPoint < foe.Value) >= 3, timeout: 20);
        Desk.Wait(0.1);
        Desk.Shoot("strike");

        bool IsNear(Fighter other) => Vector2.Distance(other.Place, hero.Place) < Near;
    }

    static IEnumerable<ClientCha> Foes =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha));
}
