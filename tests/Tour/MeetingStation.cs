namespace Tour;

/// <summary>Two players in the same scene.</summary>
public sealed class MeetingStation() : Station(Village, x: 106, z: 52)
{
    const int Everyone = 3;

    /// <summary>The maximum time in seconds until a change appears. It only takes two frames, but frames are long on a busy machine.</summary>
    const double AtOnce = 15;

    [Fact]
    public void Another_player_appears_and_walks()
    {
        var bea = new SecondPlayer(Address, "bea").Enter();
        Desk.Until("bea appears", static () => Find("bea") != null);
        var her = Find("bea")!.Transform.Position;
        for (var i = 1; i <= 8; i++)
        {
            bea.Walk(her.x - i * 0.8f, her.z, 270, i == 8);
            Desk.Wait(0.3);
        }
        Desk.Until("bea has walked", () => MathF.Abs(Find("bea")!.Transform.Position.x - her.x + 6.4f) < 0.2f);
        WalkTo(Find("bea")!.Transform.Position, near: 3f);
        Desk.Shoot("second-player");

        GameManager.gameManager.ActiveScene!.TargetFrameLogic.ChangeTarget(Find("bea")!);
        var full = $"{Find("bea")!.maxHitPoint}/{Find("bea")!.maxHitPoint}";
        Desk.Until("bea's health is shown", () => OneBloodBarLogic.Instance() != null && HealthSeen == full);
        Fighter("bea")[Rules.Atb.Health] = 100;
        // Her health immediately starts to regenerate, so the exact value is not checked.
        Desk.Until("bea's health drops", () => HealthSeen != full, AtOnce);
        bea.Choose(Everyone);
        Desk.Until("bea changes her combat mode", static () => Find("bea")!.GetPKMode == Everyone, AtOnce);
        Desk.Shoot("hurt-and-angry");
    }

    static string HealthSeen => OneBloodBarLogic.Instance()!.List_Label[2].Text;
}
