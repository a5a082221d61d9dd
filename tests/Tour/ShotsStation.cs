namespace Tour;

/// <summary>Screenshots of the test cutscene at several points in time.</summary>
public sealed class ShotsStation() : Station(Village, x: 107, z: 50)
{
    const int Shots = 103;

    [Fact]
    public void A_cutscene_can_be_shown_at_any_time()
    {
        DramaAnimManager.Instance!.StartPlayCutScene(Shots, -1);
        foreach (var second in (ReadOnlySpan<float>)[2f, 4f, 6f, 9f, 12f]) JumpTo(second);
        SkipCutscene();
        Desk.Until("the village again", static () => IsIn(Village));
    }
}
