/*
 * Plays the same kind of fight twice, once by pointer and once by keyboard. Fight contains the
 * loop and receives the controls as delegates for walking, using a slot, attacking and turning the
 * wheel, so both ways must reach the same goals. Each attempt picks the nearest enemy, then either
 * walks towards it or acts once and updates the goals from the state of the game. Ready and
 * IsReady choose the slot from what the skill bar shows.
 */
using Engine;

namespace Tour;

/// <summary>A fight with only the mouse, and one with only the keyboard.</summary>
public sealed class ControlsStation() : Station(Village, x: 108, z: 96, level: 40, isSkilled: true)
{
    const string Hand = "SkillBarRoot/Corner/FirstChild";
    const int WheelSlots = 8, Finisher = 10;

    static SkillBarLogic Bar => SkillBarLogic.Instance()!;

    [Fact]
    public void A_fight_is_possible_with_only_the_mouse_or_only_the_keyboard()
    {
        var attack = Desk.PlaceOf(Desk.Seen(Hand + "/AttackButton")!);
        var turn = Desk.PlaceOf(Desk.Seen(Hand + "/TurnButton")!);
        InputFeed.KeyDown(Keys.Tab);
        Desk.Frame();
        Desk.Shoot("turning");
        InputFeed.KeyUp(Keys.Tab);
        Fight("touches", goal => WalkTo(goal, near: 2.5f), slot => Desk.TapAt(Desk.PlaceOf(Bar.MySkillBarInfo[slot].buttonInfo!)),
            () => Desk.Hold(attack, attack, 0.6), () => Desk.TapAt(turn));
        // Slots 0 to 7 become the keys 1 to 8. The finisher needs its own key, because '1' + 10
        // would be a semicolon.
        Fight("keys", WalkByKeys, slot => Desk.Press(slot == Finisher ? 'k' : '1' + slot), () => Desk.Press('j'), () => Desk.Press(Keys.Tab));
    }

    /// <summary>Walks a short distance towards the goal.</summary>
    void WalkByKeys(Vector3 goal)
    {
        var way = (new Route(goal).Ahead(Self!.Transform.Position) - Self.Transform.Position).Normalised;
        var right = Camera.Main!.Transform.Right;
        // Turning the camera's right vector by 90 degrees on the ground gives the direction ahead:
        // (1, 0, 0) becomes (0, 0, 1). With 0.8 aside and 0.6 ahead, two keys are held for a
        // diagonal; with 0.95 and 0.3, only the sideways one.
        float aside = Vector3.Dot(way, right), ahead = Vector3.Dot(way, new Vector3(-right.z, 0f, right.x));
        List<int> keys = [];
        if (MathF.Abs(ahead) > 0.4f) keys.Add(ahead > 0f ? 'w' : 's');
        if (MathF.Abs(aside) > 0.4f) keys.Add(aside > 0f ? 'd' : 'a');
        keys.ForEach(InputFeed.KeyDown);
        Desk.Wait(0.25);
        keys.ForEach(InputFeed.KeyUp);
    }

    /// <summary>
    /// Fights enemies one after another with all available skills and turns the skill wheel now and then, until three skills have been used, an enemy
    /// has been defeated and the wheel has turned.
    /// </summary>
    void Fight(string with, Action<Vector3> walk, Action<int> use, Action attack, Action turn)
    {
        // Gears is read anew for each fight, so earlier turns of the wheel don't count. As blows
        // starts at 1, the picture is taken in the third round within reach, and the wheel is
        // turned in the fifth, the eleventh and so on.
        var (blows, used, gears) = (1, new HashSet<int>(), Bar.m_Turntable.Gears);
        bool hasWon = false, hasTurned = false;
        Desk.Until($"three skills, a defeated enemy and a turn of the wheel with {with}", () => used.Count >= 3 && hasWon && hasTurned, () =>
        {
            if (!Nearest().Lives(out var foe)) Desk.Wait(0.2);
            else if (Distance(foe) > 3f) walk(foe.Transform.Position);
            else
            {
                if (Ready(used) is { } slot)
                {
                    use(slot);
                    Desk.Wait(0.2);
                    // A press can go unheeded, so a slot counts only if it is no longer ready
                    // afterwards.
                    if (!IsReady(slot)) used.Add(slot);
                }
                else attack();
                // The foe was chosen before the blow. Nearest skips the dead, so a victory has to
                // be noticed here.
                hasWon |= foe == null || foe.IsDie();
                if (++blows % 6 == 0) turn();
                hasTurned |= Bar.m_Turntable.Gears != gears;
                if (blows == 4) Desk.Shoot(with);
            }
        });
        Assert.False(Self!.IsDie());
    }

    /// <summary>Returns a skill slot that is visible and ready, preferably one that has not been used yet.</summary>
    static int? Ready(HashSet<int> used)
    {
        // Remembers the lowest ready slot that was used before. If 0 is used and both 0 and 3 are
        // ready, the result is 3; if only 0 is ready, it is 0. With null, the caller makes a plain
        // attack.
        int? again = null;
        for (var slot = 0; slot <= Finisher; slot++)
        {
            if (slot is not (< WheelSlots or Finisher) || !IsReady(slot)) continue;
            if (!used.Contains(slot)) return slot;
            again ??= slot;
        }
        return again;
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
