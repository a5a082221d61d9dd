namespace Engine;

/// <summary>The 32 layers. Masks have bit 1 &lt;&lt; number; whoever runs the engine names them, and content and scripts use both.</summary>
public static class Layers
{
    static readonly string[] names = ["Default", .. Enumerable.Repeat("", 31)];

    /// <summary>What stands there stays out of the sun's way.</summary>
    internal static int Shadowless { get; private set; }

    /// <summary>Before anything looks for the name.</summary>
    public static void Register(int number, string name, bool castsShadow = true)
    {
        names[number] = name;
        if (castsShadow) Shadowless &= ~(1 << number);
        else Shadowless |= 1 << number;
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
