using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Compiles methods before they are needed. The first call of each does so too, and hundreds of them at once hold up a frame.</summary>
public static class EarlyCompiler
{
    /// <summary>By then the game has opened, which would take a quarter longer beside this.</summary>
    const int StartsAfterMilliseconds = 2000;

    /// <summary>Aside from the game, which goes on meanwhile.</summary>
    public static void Start(params Assembly[] assemblies)
    {
        new Thread(Work) { IsBackground = true, Priority = ThreadPriority.Lowest, Name = nameof(EarlyCompiler) }.Start();

        void Work()
        {
            Thread.Sleep(StartsAfterMilliseconds);
            Run(assemblies);
        }
    }

    public static void Run(params ReadOnlySpan<Assembly> assemblies)
    {
        const BindingFlags all = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var assembly in assemblies)
            foreach (var type in assembly.GetTypes())
            {
                if (type.ContainsGenericParameters) continue;
                foreach (var method in (IEnumerable<MethodBase>)[.. type.GetMethods(all), .. type.GetConstructors(all)]) Compile(method);
            }
    }

    static void Compile(MethodBase method)
    {
        if (method.IsAbstract || method.ContainsGenericParameters) return;
        try
        {
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
        catch (Exception)
        {
            // Some have no code of their own. Whoever calls one that is broken hears of it then.
        }
    }
}
