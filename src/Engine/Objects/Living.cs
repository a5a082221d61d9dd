using System.Diagnostics.CodeAnalysis;

namespace Engine;

public static class Living
{
    /// <summary>Checks that an object is not destroyed, and assigns it to a variable: <c>if (Find(name).Lives(out var window)) …</c></summary>
    public static bool Lives<T>([NotNullWhen(true)] this T? x, [NotNullWhen(true)] out T? living) where T : EngineObject
    {
        living = x != null ? x : null;
        return x != null;
    }
}
