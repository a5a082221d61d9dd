using System.Runtime.CompilerServices;
using Engine;

namespace EngineTests;

/// <summary>Stand-ins for component types that only exist in the game.</summary>
public sealed class ClothInterface : Component;
public sealed class DynamicBoneWindController : Component;

/// <summary>Registers some layer names, as a game does.</summary>
static class LayerNames
{
    [ModuleInitializer]
    internal static void Register()
    {
        foreach (var (number, name) in ((int, string)[])[(4, "Water"), (14, "UIBase"), (15, "UIPop"), (31, "SmallObject")]) Layers.Register(number, name);
        ComponentTypes.Offer(typeof(LayerNames).Assembly);
    }
}
