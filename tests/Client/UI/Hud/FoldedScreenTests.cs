using Engine;
using WidgetKit;

public class FoldedScreenTests
{
    /// <summary>The screen has an aspect ratio of 4:3, which leaves more space below the centre than a wide screen does.</summary>
    [Fact]
    public void The_bar_at_the_lower_edge_can_be_hidden_and_shown_again()
    {
        using var stage = new ContentStage(1024, 768);
        stage.Open(UIInfo.ExpRoot);
        var strip = ExpLogic.Instance()!;
        var edge = -UIRootAdapter.GetLogicHeight() / 2f;
        var stood = Top();
        Assert.InRange(stood, edge + 20f, edge + 40f);
        strip.Hide();
        stage.Run.Step(20);
        Assert.True(Top() < edge, $"{Top() - edge} units of the bar are still visible.");
        strip.Show();
        stage.Run.Step(20);
        Assert.Equal(stood, Top(), 0.1f);

        float Top() => strip.Transform.ToLocal(strip.lb_Time!.Transform.Position).y + strip.lb_Time.Height / 2f;
    }
}
