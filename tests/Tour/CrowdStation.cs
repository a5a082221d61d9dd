using Engine;

namespace Tour;

/// <summary>Between the three Mossbacks of the village's road.</summary>
public sealed class CrowdStation() : Station(Village, x: 104, z: 123, level: 12, isSkilled: true)
{
    const int Whirl = 2;
    const float Near = 3.5f;

    [Fact]
    public void One_turn_strikes_all_who_stand_around()
    {
        Desk.Until("three Mossbacks stand around", static () => Around().Count() >= 3);
        var before = Around().ToDictionary(static cha => cha, static cha => cha.hitPoint);
        var slot = Array.IndexOf(ClientCI.GetClientCI()!.SkillManager.OwnSkillInfo, Whirl);
        Desk.Until("the turn", () =>
        {
            if (Self!.currMethod?.GetMethodID() == Whirl) return true;
            Desk.Press((char)('1' + slot));
            return false;
        });
        Desk.Until("it strikes three", () => before.Count(static foe => foe.Key.hitPoint < foe.Value) >= 3, patience: 20);
        Desk.Wait(0.1);
        Desk.Shoot("strike");
    }

    static IEnumerable<ClientCha> Around() => ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>()
        .Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha) && Vector3.Distance(cha.Transform.Position, Self.Transform.Position) < Near);
}
