/*
 * Checks how completed guides are stored in the player's preferences, and how screens register
 * with NewBieGuideManager under a type number. Screen stands in for a window with a single button,
 * and a Lua stub keeps the object that scripts receive.
 */
using Engine;

public sealed class GuideTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    sealed class Screen : INewBieGuide
    {
        public readonly SceneObject Button = new("button");
        public SceneObject? GetGuideObj(int nIndex) => Button;
        public void SkipPlayerGuide(object? guide) { }
    }

    /// <summary>
    /// Guide 1 must not count as completed just because "14" contains that digit, so entries are
    /// compared whole. A trailing separator is not doubled, and a guide already listed is not added
    /// again.
    /// </summary>
    [Theory]
    [InlineData("", "&20", 20)]
    [InlineData("14&16", "14&16&20", 14)]
    [InlineData("&14&", "&14&20", 14)]
    [InlineData("&x&14&20", "&x&14&20", 14)]
    public void Completed_guides_are_remembered(string before, string after, int seen)
    {
        PlayerPreferenceData.GuideFlag = before;
        NewBieGuideManager.Instance.SetHasGuided(20);
        Assert.Equal(after, PlayerPreferenceData.GuideFlag);
        Assert.True(NewBieGuideManager.Instance.HasGuided(seen));
        Assert.False(NewBieGuideManager.Instance.HasGuided(1));
    }

    [Fact]
    public void Each_character_has_its_own_guides()
    {
        NewBieGuideManager.Instance.SetHasGuided(14);
        PlayerPreferenceData.LastRoleGUID = 77;
        Assert.False(NewBieGuideManager.Instance.HasGuided(14));
    }

    [Fact]
    public void Only_one_screen_can_be_registered_per_type()
    {
        var guides = NewBieGuideManager.Instance;
        LuaManager.GetInstance().DoString("functionGroupType = { RegisterFunctionGroup = function(self, kind, screen) shown = screen end }  function Shown() return shown end");
        Screen first = new(), second = new();
        guides.RegisterFunctionType(60, first);
        guides.RegisterFunctionType(60, second);
        // The second screen is refused with one error, and the first keeps its place.
        Assert.Single(game.TakeErrors());
        var shown = (NewbieGuideLogicForLua)LuaManager.GetInstance().CallFunction("Shown", [])![0]!;
        Assert.Same(first.Button, shown.GetGuideObj(1));
        guides.UnRegisterFunctionType(60);
        // Scripts may hold on to the object after the screen is gone, so it must then return null.
        // The type is free again afterwards.
        Assert.Null(shown.GetGuideObj(1));
        guides.RegisterFunctionType(60, second);
        Assert.Empty(game.TakeErrors());
    }
}
