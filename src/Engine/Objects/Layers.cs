namespace Engine;

/// <summary>The 32 object layers. In masks, layer n is the bit 1 &lt;&lt; n. The game sets their names, which content and scripts use.</summary>
public static class Layers
{
    static readonly string[] names = ["Default", .. Enumerable.Repeat("", 31)];

    /// <summary>Gets the mask of the layers whose objects cast no shadow.</summary>
    internal static int Shadowless { get; private set; }

    /// <summary>Names a layer. Must be called before the name is used.</summary>
    public static void Register(int number, string name, bool castsShadow = true)
    {
        names[number] = name;
        if (castsShadow) Shadowless &= ~(1 << number);
        else Shadowless |= 1 << number;
    }

    /// <summary>Returns the number of a layer, or -1 if the name is unknown.</summary>
    public static int Number(string name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(names, name);

    public static string Name(int number) => number is >= 0 and < 32 ? names[number] : "";

    /// <summary>Returns the mask of several layers. Unknown names are ignored.</summary>
    public static int Mask(params ReadOnlySpan<string> layerNames)
    {
        var mask = 0;
        foreach (var name in layerNames)
            if (Number(name) is >= 0 and var n) mask |= 1 << n;
        return mask;
    }
}
