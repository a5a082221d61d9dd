/*
 * Checks how windows are pushed onto the stack, hidden by later ones and brought back when those
 * are left. The stack is static, while each test creates its own window world with three packed
 * windows. PushModule takes a window, the name of a script function or nothing, whether the
 * windows below stay visible, and whether to open the window anew on return.
 */
using static UIPathData;

/// <summary>Tests for the stack that leads back through previously opened windows.</summary>
public sealed class ModuleStackTests : IDisposable
{
    readonly WindowWorld world = new();
    static readonly UIPathData first = UIInfo.ReName, second = UIInfo.Debate, third = UIInfo.TongSign;

    public ModuleStackTests() => world.Pack(first, second, third);
    public void Dispose() => world.Dispose();

    static ModuleStack Stack => UIManager.moduleStack;

    void Open(UIPathData window)
    {
        UIManager.ShowUI(window);
        world.Step();
        Assert.True(world.Manager.IsUIShow(window));
    }

    /// <summary>
    /// Returning must work both for a window that was only hidden and for one that is opened anew.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Leaving_a_window_reopens_the_previous_one(bool anew)
    {
        Open(first);
        Stack.PushModule(first, null, false, anew);
        Stack.PushModule(third, "", false, false);
        // The third window was only pushed, never opened. The entry alone hides the windows below
        // it.
        Assert.False(world.Manager.IsUIShow(first));
        Assert.Equal(UIType.TYPE_BASE, world.Manager.CurrentEventLayer);
        // PopModule removes the top entry and returns the one that is now on top, so the second
        // call finds nothing and returns null.
        Assert.Same(first, Stack.PopModule()!.uiPath);
        Assert.True(world.Manager.IsUIShow(first));
        Assert.Equal(UIType.TYPE_MENUPOP, world.Manager.CurrentEventLayer);
        Assert.Null(Stack.PopModule(false));
    }

    [Fact]
    public void A_script_can_reopen_the_previous_window()
    {
        LuaManager.GetInstance().DoString("function OpenAgain() UIManager.ShowUI(UIInfo.ReName) end");
        Stack.PushModule(first, "OpenAgain", false, true);
        // A second entry without a function keeps the function of the first.
        Stack.PushModule(first, "", false, true);
        Stack.PushModule(third, "", true, true);
        // Nothing has opened the first window so far. Removing the entry above it must do so, and
        // the step lets it load.
        Stack.PopModuleByUIPathData(third);
        world.Step();
        Assert.True(world.Manager.IsUIShow(first));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Clearing_closes_windows_down_to_the_first_that_hid_the_others(bool all)
    {
        foreach (var window in (UIPathData[])[first, second, third])
        {
            Open(window);
            // Only the third entry leaves the windows below visible, so the second is the topmost
            // one that hid the others.
            Stack.PushModule(window, "", window == third, false);
        }
        Stack.ClearModule(all);
        Assert.Null(Stack.PeekModule());
        // Without "all", clearing goes from the third to the second window and stops there, so the
        // first survives. The stack is empty in both cases.
        Assert.Equal((all, true, true), (IsGone(first), IsGone(second), IsGone(third)));
    }

    bool IsGone(UIPathData window) => world.Manager.GetUIGameObject(window) == null;

    /// <summary>The entries from bottom to top. "+" keeps the windows below visible, and "*" reopens the window instead of showing it again.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("third", true)]
    [InlineData("first", false)]
    [InlineData("first*", true)]
    [InlineData("first*+", false)]
    [InlineData("first* third*", true)]
    [InlineData("first* third", false)]
    [InlineData("first* third*+", false)]
    public void Windows_that_the_player_returns_to_are_kept(string entries, bool mayGo)
    {
        foreach (var entry in entries.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Stack.PushModule(entry.StartsWith("first", StringComparison.Ordinal) ? first : third, "", entry.Contains('+'), entry.Contains('*'));
        Assert.Equal(mayGo, Stack.GetModuleDesState(first.name));
    }
}
