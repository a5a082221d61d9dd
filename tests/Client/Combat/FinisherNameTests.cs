using Engine;
using WidgetKit;

/// <summary>The window that calls out what the player's finisher is named.</summary>
public class FinisherNameTests
{
    [Fact]
    public void It_shows_whole_each_time_and_goes_by_itself()
    {
        using var stage = new ContentStage();
        UIManager.ShowUI(UIInfo.DaBiShaRoot);
        Assert.True(stage.Run.StepUntil(static () => DaBiShaLogic.Instance() != null));
        stage.Run.Step(3);
        var banner = DaBiShaLogic.Instance()!;
        Assert.False(banner.Object.Active);
        var name = banner.Object.GetAllInTree<Label>(true)[0];
        name.Text = "Seven Lanterns";
        for (var time = 0; time < 2; time++)
        {
            banner.SetShow();
            stage.Run.Step(21);
            if (time == 0) stage.Shoot("finisher-name");
            Assert.Equal((true, 1f, 1f, 1f), (banner.Object.Active, banner.backGroudSpr.FillAmount, banner.alpha.Value, name.Transform.LocalScale.x));
            Assert.True(stage.Run.StepUntil(() => !banner.Object.Active, 60));
        }
        // Once more before it is over: all of its time again.
        banner.SetShow();
        stage.Run.Step(20);
        banner.SetShow();
        stage.Run.Step(30);
        Assert.True(banner.Object.Active);
    }
}
