/*
 * Opens the banner through the UI manager and checks that it starts hidden, is complete 21 steps
 * after SetShow and hides itself within 60 more.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for the banner that shows the name of the player's finishing move.</summary>
public class FinisherNameTests
{
    [Fact]
    public void The_banner_appears_in_full_each_time_and_closes_by_itself()
    {
        using var stage = new ContentStage();
        UIManager.ShowUI(UIInfo.DaBiShaRoot);
        Assert.True(stage.Run.StepUntil(static () => DaBiShaLogic.Instance() != null));
        stage.Run.Step(3);
        var banner = DaBiShaLogic.Instance()!;
        Assert.False(banner.Object.Active);
        var name = banner.Object.GetAllInTree<Label>(true)[0];
        name.Text = "Seven Lanterns";
        // The second round shows that SetShow starts the animation afresh and does not depend on
        // values left by the first.
        for (var time = 0; time < 2; time++)
        {
            banner.SetShow();
            stage.Run.Step(21);
            if (time == 0) stage.Shoot("finisher-name");
            Assert.Equal((true, 1f, 1f, 1f), (banner.Object.Active, banner.backGroudSpr.FillAmount, banner.alpha.Value, name.Transform.LocalScale.x));
            Assert.True(stage.Run.StepUntil(() => !banner.Object.Active, 60));
        }
        // Showing the banner again before it closes restarts its timer.
        banner.SetShow();
        stage.Run.Step(20);
        banner.SetShow();
        // By now 50 steps have passed since the first of these two calls, but only 30 since the
        // second, and the banner must still be open.
        stage.Run.Step(30);
        Assert.True(banner.Object.Active);
    }
}
