using Engine;
using WidgetKit;

public class FoldedScreenTests
{
    /// <summary>Screens of this height have more space below the centre than others.</summary>
    [Fact]
    public void The_strip_along_the_lower_edge_leaves_the_screen_and_comes_back()
    {
        using var stage = new ContentStage(1024, 768);
        stage.Open(UIInfo.ExpRoot);
        var strip = ExpLogic.Instance()!;
        var edge = -UIRootAdapter.GetLogicHeight() / 2f;
        var stood = Top();
        Assert.InRange(stood, edge + 20f, edge + 40f);
        strip.Hide();
        stage.Run.Step(20);
        Assert.True(Top() < edge, $"It still shows {Top() - edge} units.");
        strip.Show();
        stage.Run.Step(20);
        Assert.Equal(stood, Top(), 0.1f);

        float Top() => strip.Transform.ToLocal(strip.lb_Time!.Transform.Position).y + strip.lb_Time.Height / 2f;
    }
}
