using System.Diagnostics.CodeAnalysis;

namespace Engine;

public static class Living
{
    /// <summary>Tests and names in one step: <c>if (Find(name).Lives(out var window)) …</c></summary>
    public static bool Lives<T>([NotNullWhen(true)] this T? x, [NotNullWhen(true)] out T? living) where T : EngineObject
    {
        living = x != null ? x : null;
        return x != null;
    }
}
