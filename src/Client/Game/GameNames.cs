using Engine;

/// <summary>The title and the layer names of the game, which are registered with the engine.</summary>
public static class GameNames
{
    /// <summary>Content, scripts and code refer to both the numbers and the names, so neither may change.</summary>
    static readonly (int Number, string Name)[] layers =
    [
        (0, "Default"), (4, "Water"), (8, "UIKit"), (9, "NoShadow"), (10, "ArenaLayer"), (14, "UIBase"), (15, "UIPop"), (16, "UIStory"),
        (17, "UITip"), (18, "UIMenuPop"), (19, "UIMessage"), (20, "UIDeath"), (22, "HideLayer"), (23, "FakeModel"), (24, "DramaActor"),
        (25, "CityCha"), (26, "BackLayer"), (27, "CollisionCha"), (28, "Terrain"), (29, "Ground"), (30, "LogicObj"), (31, "SmallObject"),
    ];

    /// <summary>
    /// Must be called before anything else, because the title determines the names of the game's folders, and many classes cache layer numbers.
    /// </summary>
    public static void Register()
    {
        App.Title = "Lanternlake";
        App.Identifier = "lanternlake";
        foreach (var (number, name) in layers)
            Layers.Register(number, name, castsShadow: name is not ("NoShadow" or "HideLayer" or "FakeModel"));
    }
}
