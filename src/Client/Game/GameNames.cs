using Engine;

/// <summary>What the engine calls by the game's names.</summary>
public static class GameNames
{
    /// <summary>Numbers and names are given: content, scripts and code use both.</summary>
    static readonly (int Number, string Name)[] layers =
    [
        (0, "Default"), (4, "Water"), (8, "UIKit"), (9, "NoShadow"), (10, "ArenaLayer"), (14, "UIBase"), (15, "UIPop"), (16, "UIStory"),
        (17, "UITip"), (18, "UIMenuPop"), (19, "UIMessage"), (20, "UIDeath"), (22, "HideLayer"), (23, "FakeModel"), (24, "DramaActor"),
        (25, "CityCha"), (26, "BackLayer"), (27, "CollisionCha"), (28, "Terrain"), (29, "Ground"), (30, "LogicObj"), (31, "SmallObject"),
    ];

    /// <summary>Comes first of all: the window and its folders carry the title, and many classes keep the numbers of layers.</summary>
    public static void Register()
    {
        App.Title = "Lanternlake";
        App.Identifier = "lanternlake";
        foreach (var (number, name) in layers)
            Layers.Register(number, name, castsShadow: name is not ("NoShadow" or "HideLayer" or "FakeModel"));
    }
}
