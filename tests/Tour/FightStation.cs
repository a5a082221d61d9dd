using Engine;

namespace Tour;

/// <summary>Beside the stones of the village: they come, strike, and fall.</summary>
public sealed class FightStation() : Station(Village, x: 103, z: 108)
{
    [Fact]
    public void A_mossback_falls_by_the_sword()
    {
        Desk.Until("a Mossback comes near", static () => Nearest().Lives(out var near) && Distance(near) < 3f);
        var foe = Nearest()!;
        var full = foe.hitPoint;
        Strike(() => foe.hitPoint < full);
        Desk.Shoot("hit");
        Strike(() => foe.IsDie());
        Desk.Wait(0.3);
        Desk.Shoot("fallen");
        Assert.False(Self!.IsDie());
    }

    void Strike(Func<bool> enough)
    {
        for (var tries = 0; tries < 400 && !enough(); tries++)
        {
            if (Nearest().Lives(out var foe)) Self!.SendSkill(1, foe.Transform.Position - Self.Transform.Position, foe.objID, -1);
            Desk.Wait(0.05);
        }
        Assert.True(enough(), "The sword does nothing.");
    }

    static float Distance(ClientCha cha) => Vector3.Distance(cha.Transform.Position, Self!.Transform.Position);

    static ClientCha? Nearest() =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha)).MinBy(Distance);
}
