/// <summary>Tests for script functions that are called every frame.</summary>
public sealed class FrameHookTests
{
    [Fact]
    public void An_endless_callback_is_disabled_after_three_attempts_until_the_next_login()
    {
        using var game = new GameFixture();
        var scripts = LuaManager.GetInstance();
        // The endless loop ends only through this limit, so each attempt costs about 100 ms of
        // real time.
        scripts.LimitCalls(TimeSpan.FromMilliseconds(100));
        scripts.DoString("""
            tries, frames = 0, 0
            for name in pairs(MainUpdateCallbacks) do MainUpdateCallbacks[name] = nil end
            MainUpdateCallbacks.Endless = function() tries = tries + 1 while true do end end
            MainUpdateCallbacks.Other = function() frames = frames + 1 end
            """);
        game.Step(10);
        Assert.Equal(3, scripts.DoString<int>("return tries"));
        // Other may miss the frames in which Endless is broken off, at most three of ten,
        // depending on the order in which the callbacks run.
        Assert.InRange(scripts.DoString<int>("return frames"), 7, 10);
        Assert.All(game.TakeErrors(), static error => Assert.Contains("ran for too long", error));
        // The new login enables Endless again, so one more step brings the fourth attempt and a
        // single error.
        scripts.DoString("ReLogin()");
        game.Step();
        Assert.Equal(4, scripts.DoString<int>("return tries"));
        Assert.Single(game.TakeErrors());
    }
}
