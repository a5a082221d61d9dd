namespace Engine;

/// <summary>The 32 layers. Masks have bit 1 &lt;&lt; number; both numbers and names are used by content and scripts.</summary>
public static class Layers
{
    static readonly string[] names = new string[32];

    static Layers()
    {
        Array.Fill(names, "");
        (int, string)[] known =
        [
            (0, "Default"), (4, "Water"), (8, "UIKit"), (9, "NoShadow"), (10, "ArenaLayer"), (14, "UIBase"), (15, "UIPop"), (16, "UIStory"),
            (17, "UITip"), (18, "UIMenuPop"), (19, "UIMessage"), (20, "UIDeath"), (22, "HideLayer"), (23, "FakeModel"), (24, "DramaActor"),
            (25, "CityCha"), (26, "BackLayer"), (27, "CollisionCha"), (28, "Terrain"), (29, "Ground"), (30, "LogicObj"), (31, "SmallObject"),
        ];
        foreach (var (number, name) in known) names[number] = name;
    }

    /// <summary>-1 for an unknown name.</summary>
    public static int Number(string name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(names, name);

    public static string Name(int number) => number is >= 0 and < 32 ? names[number] : "";

    /// <summary>Unknown names are left out.</summary>
    public static int Mask(params ReadOnlySpan<string> layerNames)
    {
        var mask = 0;
        foreach (var name in layerNames)
            if (Number(name) is >= 0 and var n) mask |= 1 << n;
        return mask;
    }
}
