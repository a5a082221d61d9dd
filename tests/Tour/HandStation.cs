/*
 * Fights for 30 seconds, once by touch and once by keys, and demands that the player survives and
 * that enough different slots had an effect. Both tests pass their input as three actions to the
 * same loop, which approaches a foe, asks Ready for a slot and falls back on the plain attack. The
 * set of used slots starts empty for each test, because xUnit creates a new instance every time.
 */
using Engine;

namespace Tour;

/// <summary>Whoever fights uses only what the screen offers, or only the keys.</summary>
public sealed class HandStation() : Station(Village, x: 108, z: 96, level: 40, isSkilled: true)
{
    const string Hand = "SkillBarRoot/Corner/FirstChild";
    const double Seconds = 30;
    const int Finisher = 10;

    readonly HashSet<int> used = [];

    static SkillBarLogic Bar => SkillBarLogic.Instance()!;

    [Fact]
    public void A_fight_with_nothing_but_touches()
    {
        Desk.TapAt(Desk.PlaceOf(Desk.Seen(Hand + "/TurnButton")!));
        Desk.Wait(0.1);
        Desk.Shoot("turning");
        Desk.Until("the other skills", static () => !Bar.m_Turntable.Turning);
        // The attack button's place is taken once, while slots are located at every tap, since the
        // fight keeps turning the table.
        var attack = Desk.PlaceOf(Desk.Seen(Hand + "/AttackButton")!);
        Fight(slot => Desk.TapAt(Desk.PlaceOf(Bar.MySkillBarInfo[slot].buttonInfo!)), () => Desk.Hold(attack, attack, 0.6),
            () => Desk.TapAt(Desk.PlaceOf(Desk.Seen(Hand + "/TurnButton")!)));
    }

    /// <summary>
    /// Adding the slot to the character '1' gives the key, so slot 0 is '1' and slot 7 is '8'.
    /// </summary>
    [Fact]
    public void A_fight_with_nothing_but_keys() =>
        Fight(static slot => slot == Finisher ? 'k' : '1' + slot, 'j', Keys.Tab);

    void Fight(Func<int, int> keyOf, int attack, int turn) => Fight(slot => Desk.Press(keyOf(slot)), () => Desk.Press(attack), () => Desk.Press(turn));

    /// <summary>Goes to the nearest foe and uses whatever is ready.</summary>
    void Fight(Action<int> use, Action attack, Action turn)
    {
        var start = Desk.Time;
        for (var round = 0; Desk.Time < start + Seconds; round++)
        {
            // The foe can die or vanish during the walk, so both are tested before its distance is
            // measured.
            if (Nearest() is { } foe && Distance(foe) > 3f) WalkTo(foe.Transform.Position, near: 2.5f, () => foe == null || foe.IsDie() || Distance(foe) < 2.5f);
            if (Ready() is { } slot)
            {
                use(slot);
                Desk.Wait(0.2);
                // A slot counts only if it is no longer ready 0.2 seconds after the input, so
                // input without effect is not counted.
                if (!IsReady(slot)) used.Add(slot);
            }
            else attack();
            if (round % 8 == 7) turn();
            if (round == 4) Desk.Shoot("fight");
        }
        Assert.False(Self!.IsDie());
        // Only slots 0 to 7 and 10 can be used, nine in all, so one may be missing.
        Assert.True(used.Count >= 8, $"Only the slots {string.Join(", ", used)} were of use.");
    }

    /// <summary>What shines and lies under the thumb.</summary>
    static int? Ready()
    {
        // The check for readiness applies to the whole pattern: 8 and 9 are skipped, and the
        // lowest ready slot wins.
        for (var slot = 0; slot <= Finisher; slot++)
            if (slot is < 8 or Finisher && IsReady(slot)) return slot;
        return null;
    }

    static bool IsReady(int slot)
    {
        var info = Bar.MySkillBarInfo[slot];
        return info.buttonInfo!.ActiveInTree && info.SkillIndex > 0 && !info.grayPicInfo!.Active && (info.CDPicInfo == null || !info.CDPicInfo.Object.Active);
    }

    static float Distance(ClientCha cha) => Vector3.Distance(cha.Transform.Position, Self!.Transform.Position);

    static ClientCha? Nearest() =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null && !cha.IsDie() && Self!.IsMyEnemy(cha)).MinBy(Distance);
}
