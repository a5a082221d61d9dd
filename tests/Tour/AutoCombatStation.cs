/*
 * Follows auto-combat from its button through one kill to the next enemy, then takes over with the
 * joystick.
 */
using Engine;

namespace Tour;

/// <summary>Auto-combat on the road north of the village.</summary>
public sealed class AutoCombatStation() : Station(Village, x: 108, z: 96, level: 10, isSkilled: true)
{
    const string Buttons = "SceneNotice/Right/Buttons";

    static bool IsFighting => ClientCI.GetClientCI()!.isAutoFighting;

    [Fact]
    public void One_button_starts_auto_combat_and_moving_ends_it()
    {
        Desk.Tap(Buttons + "/On");
        Desk.Until("auto-combat starts", static () => IsFighting && Self!.currMethod != null);
        Desk.Shoot("fight");
        var foe = ObjManager.Instance.GetObj(Self!.aiEntity!.AITargetObjID)!;
        // A dead enemy may already be gone when this looks, so null counts as a kill too.
        Desk.Until("the kill", () => foe == null || foe.IsDie());
        Desk.Shoot("kill");
        // Compares the objects themselves, so the old enemy isn't mistaken for the next.
        Desk.Until("the next enemy", () => Self!.aiEntity!.AITarget.Lives(out var next) && !ReferenceEquals(next, foe) && Self.currMethod != null);
        Desk.Shoot("next");

        var stick = Desk.PlaceOf(Desk.Seen("JoyStickRoot/Corner/FirstChild/Ring/Stick")!);
        var start = Self!.Transform.Position;
        // Pulls the stick left until both effects have occurred. The separate checks below show
        // which one is missing.
        Desk.Hold(stick, stick + new Vector2(-50f, 0f), 3, () => !IsFighting && Vector3.Distance(start, Self.Transform.Position) > 1f);
        Assert.False(IsFighting);
        Assert.True(Vector3.Distance(start, Self.Transform.Position) > 1f);
        Desk.Shoot("own-way");
    }
}
