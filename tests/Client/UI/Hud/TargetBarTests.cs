/*
 * Checks that a layered health bar turns health into a fill, a layer count and a picture, and that
 * an older window leaves the registered instance of a newer one alone. The first test reads the
 * bar's sprites and labels right after each change. The second needs no window, only two
 * components of one class.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for the target's health bars, which are drawn by scripts.</summary>
public class TargetBarTests
{
    [Fact]
    public void The_health_bar_of_a_strong_enemy_has_several_layers()
    {
        using var stage = new ContentStage();
        var window = stage.Open(UIInfo.MultiBloodBar);
        var bar = MultiBloodBarLogic.Instance()!;
        Sprite health = bar.List_Sprite[0], lost = bar.List_Sprite[1], next = bar.List_Sprite[3];
        // With a maximum of 1000, each of the four layers holds 250. Health of 900 leaves 150 in
        // the top layer, so the fill is 150 / 250 = 0.6. Exactly 750 is a full third layer, not an
        // empty fourth.
        foreach (var (current, most, full, layers, picture) in ((int, int, float, string, string)[])
        [
            (1000, 1000, 1f, "x4", "fill_purple"), (900, 1000, 0.6f, "x4", "fill_purple"), (750, 1000, 1f, "x3", "fill_jade"), (125, 1000, 0.5f, "", "fill_red"),
            (0, 1000, 0f, "", "fill_red"), (-50, 1000, 0f, "", "fill_red"), (5, 0, 0f, "", "fill_red"), (5000, 1000, 1f, "x4", "fill_purple"),
            (int.MinValue, int.MinValue, 0f, "", "fill_red"),
        ])
        {
            bar.ChangeHP(current, most);
            Assert.Equal((full, layers, picture), (MathF.Round(health.FillAmount, 3), bar.List_Label[3].Text, health.SpriteName));
            // The last layer has no count and nothing beneath it, so the sprite for the next layer
            // must be empty.
            Assert.Equal(layers == "" ? 0f : 1f, next.FillAmount);
            Assert.DoesNotContain("nan", bar.List_Label[2].Text.ToLowerInvariant());
        }
        // The lost part of the bar stays visible for a moment.
        bar.ChangeHP(1000, 1000);
        bar.ChangeHP(950, 1000);
        Assert.Equal(1f, lost.FillAmount);
        stage.Run.Step(40);
        Assert.Equal(health.FillAmount, lost.FillAmount, 0.001f);
        bar.ChangePZ(1, 0);
        // A maximum of zero must give an empty bar, not a division by zero.
        Assert.Equal(0f, bar.List_Sprite[2].FillAmount);
        Assert.NotNull(window);
    }

    [Fact]
    public void Closing_a_window_does_not_clear_the_instance_of_its_successor()
    {
        using var game = new GameFixture();
        var first = new SceneObject("first").Add<OneBloodBarLogic>();
        var second = new SceneObject("second").Add<OneBloodBarLogic>();
        // The second component has already replaced the first as the instance.
        EngineObject.DestroyNow(first.Object);
        Assert.Same(second, OneBloodBarLogic.Instance());
        EngineObject.DestroyNow(second.Object);
        Assert.Null(OneBloodBarLogic.Instance());
        game.TakeErrors();
    }
}
