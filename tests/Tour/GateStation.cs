using Engine;

namespace Tour;

/// <summary>A walk through the gate from one scene to the next.</summary>
public sealed class GateStation() : Station(Village, x: 108, z: 130)
{
    [Fact]
    public void The_gate_leads_to_the_mountain_pass()
    {
        Desk.Shoot("gate");
        WalkTo(new Vector3(108f, 0f, 145f), near: 1f, static () => GameManager.gameManager.RunningScene != Village);
        Desk.Until("the pass", static () => IsIn(Pass));
        Desk.Wait(2);
        Desk.Shoot("pass");
    }
}
