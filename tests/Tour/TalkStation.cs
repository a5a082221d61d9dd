using Engine;

namespace Tour;

/// <summary>Villagers and plants at the lake. Oda heals the player, who then picks a herb, and Bo takes them to the mountain pass.</summary>
public sealed class TalkStation() : Station(Village, x: 106, z: 52, level: 12)
{
    const int Moonleaf = 321;
    const string Talk = "OptionDialogRoot/Board/Right";

    [Fact]
    public void Villagers_heal_and_transport_players_who_can_also_gather_herbs()
    {
        Fighter(Account).Atbs[Rules.Atb.Health] = 40;
        TalkTo("Lamplighter Oda");
        Desk.Shoot("oda");
        Desk.Tap(Talk + "/Second");
        Desk.Wait(0.2);
        Desk.Tap(Talk + "/First");
        Desk.Until("the player is healed", static () => Self!.hitPoint > 500);
        Desk.Wait(0.3);
        Desk.Shoot("healed");

        Desk.Until("a herb", static () => Nearest() != null);
        Approach(static () => Nearest()!.Transform.Position);
        Desk.Shoot("herb");
        Click("gathering starts", static () => Nearest()!.Transform.Position + new Vector3(0f, 0.3f, 0f), static () => Self!.castManager!.IsCasting() || Herbs > 0);
        while (Self!.castManager!.IsCasting() && Self.castManager.currTime < 1.2f) Desk.Wait(0.05);
        Desk.Shoot("gathering");
        Desk.Until("the herb is in the bag", static () => Herbs == 1, timeout: 10);
        Desk.Wait(0.5);
        Desk.Shoot("won");

        TalkTo("Ferryman Bo");
        Desk.Shoot("bo");
        Desk.Tap(Talk + "/First");
        Desk.Until("the pass", static () => IsIn(Pass));
    }

    static int Herbs => ClientCI.GetClientCI()!.GetItemNum(Moonleaf);

    void TalkTo(string name)
    {
        Desk.Until(name, () => Find(name) != null);
        Approach(() => Find(name)!.Transform.Position);
        Click("the dialogue", () => Find(name)!.Transform.Position + new Vector3(0f, 1f, 0f), static () => Desk.Seen(Talk + "/First") != null);
        Desk.Wait(0.5);
    }

    /// <summary>Approaches from the south so that both are visible.</summary>
    void Approach(Func<Vector3> place) => WalkTo(place() - new Vector3(0f, 0f, 4f), near: 1.5f);

    /// <summary>Clicks an object, and the character then walks to it. Villagers may move on, so the click may have to be repeated.</summary>
    void Click(string what, Func<Vector3> place, Func<bool> done) => Desk.Until(what, done, () =>
    {
        var at = Camera.Main!.WorldToScreen(place());
        Desk.TapAt(new Vector2(at.x, at.y));
        for (var moments = 0; moments < 50 && !done(); moments++) Desk.Wait(0.1);
    });

    static ClientCollectObj? Nearest() => ObjManager.Instance.allCollectObjIdInScene.Values.OfType<ClientCollectObj>()
        .Where(static thing => thing != null).MinBy(static thing => Vector3.Distance(thing.Transform.Position, Self!.Transform.Position));
}
