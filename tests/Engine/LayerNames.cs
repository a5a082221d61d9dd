using System.Runtime.CompilerServices;
using Engine;

namespace EngineTests;

/// <summary>What only the game knows of its figures.</summary>
public sealed class ClothInterface : Component;
public sealed class DynamicBoneWindController : Component;

/// <summary>Layers as a game would name them.</summary>
static class LayerNames
{
    [ModuleInitializer]
    internal static void Register()
    {
        foreach (var (number, name) in ((int, string)[])[(4, "Water"), (14, "UIBase"), (15, "UIPop"), (31, "SmallObject")]) Layers.Register(number, name);
        ComponentTypes.Offer(typeof(LayerNames).Assembly);
    }
}
