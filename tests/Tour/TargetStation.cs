using Engine;

namespace Tour;

/// <summary>A villager seen from close up.</summary>
public sealed class TargetStation() : Station(Village, x: 108, z: 50)
{
    [Fact]
    public void Touching_a_character_selects_it_as_the_target()
    {
        var oda = Find("Lamplighter Oda")!;
        WalkTo(oda.Transform.Position, near: 3f);
        // The villager walks around, so the click may have to be repeated.
        Desk.Until("Oda is the target", () => Self!.GetTargetCha() == oda, () =>
        {
            Desk.TapAt(Camera.Main!.WorldToScreen(oda.Transform.Position + Vector3.Up));
            Desk.Wait(0.5);
        });
        Desk.Until("the target frame", static () => Desk.Seen("TargetFrameRoot") != null);
        Desk.Wait(0.5);
        Desk.Shoot("figure");
    }
}
