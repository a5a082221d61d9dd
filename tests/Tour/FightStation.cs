/*
 * Learns a skill in the book, kills a Mossback with the attack button and then uses the skill by
 * key near another one. Meet comes before each fight and leads the player to the nearest living
 * enemy. The order matters: the key needs the learned skill, and the starting experience must be
 * close enough to the next level for the fight to bring level 11.
 */
using Engine;

namespace Tour;

/// <summary>Fights against the Mossbacks on the road north of the village.</summary>
public sealed class FightStation() : Station(Village, x: 108, z: 96, level: 10, experience: 5490)
{
    const int Whirl = 2;
    const string Hand = "SkillBarRoot/Corner/FirstChild";

    static SkillLogicManager Skills => ClientCI.GetClientCI()!.SkillManager;

    [Fact]
    public void Mossbacks_can_be_killed_by_touch_and_by_key()
    {
        Desk.Tap(Hand + "/Book");
        Desk.Tap("SkillUpdate/List/Grid/Row2");
        Desk.Tap("SkillUpdate/Learn");
        Desk.Until("the skill is learned", static () => Skills.IsSkillLearn(Whirl));
        Desk.Wait(0.3);
        Desk.Shoot("skills");
        Desk.Tap("SkillUpdate/Close");

        var foe = Meet();
        var full = foe.hitPoint;
        var attack = Desk.PlaceOf(Desk.Seen(Hand + "/AttackButton")!);
        // The hold also ends as soon as the health drops, so that the picture shows the moment of
        // the hit.
        Desk.Until("a hit", () => foe.hitPoint < full, () => Desk.Hold(attack, attack, 0.5, () => foe.hitPoint < full));
        Desk.Shoot("hit");
        Desk.Until("a full combo", () => foe.hitPoint <= full / 3 || foe.IsDie(), () => Desk.Hold(attack, attack, 2, () => foe.hitPoint <= full / 3));
        Desk.Shoot("combo");
        Desk.Until("the kill", () => foe.IsDie(), () => Desk.Hold(attack, attack, 2, () => foe.IsDie()));
        Desk.Wait(0.3);
        Desk.Shoot("kill");
        Desk.Until("the next level", static () => Self!.chaLevel == 11);
        Desk.Wait(0.4);
        Desk.Shoot("level-up");

        Meet();
        // Either sign is enough: the skill is cooling down or is being performed. The key is
        // pressed again until one of them appears.
        Desk.Until("a skill by its key", static () => Skills.GetCoolDown(Whirl) > 0f || Self!.currMethod?.ownerGroup?.methodGroupModel?.methodGroupID == Whirl, () =>
        {
            Desk.Press('1');
            Desk.Wait(0.3);
        });
        Desk.Shoot("skill");
        Assert.False(Self!.IsDie());
    }

    /// <summary>Approaches the nearest Mossback. Mossbacks also attack nearby players of their own accord.</summary>
    ClientCha Meet()
    {
        Desk.Until("a Mossback lives", static () => Nearest() != null);
        // The goal is where the enemy stood at the start, but enemies move. The walk therefore
        // also ends when any of them comes within 3, and the one returned may be another than the
        // one first chosen.
        WalkTo(Nearest()!.Transform.Position, near: 3f, static () => Nearest().Lives(out var near) && Distance(near) < 3f);
        return Nearest()!;
    }

    static float Distance(ClientCha cha) => Vector3.Distance(cha.Transform.Position, Self!.Transform.Position);

    /// <summary>
    /// MinBy returns null for an empty sequence of objects, so the result is null when no enemy is
    /// alive.
    /// </summary>
    static ClientCha? Nearest() =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha)).MinBy(Distance);
}
