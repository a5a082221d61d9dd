using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Compiles methods before their first call. Compiling hundreds of them at once during the game would delay a frame.</summary>
public static class EarlyCompiler
{
    /// <summary>The delay before compiling begins. Compiling during start-up would make it a quarter slower.</summary>
    const int StartsAfterMilliseconds = 2000;

    /// <summary>Compiles all methods on a background thread.</summary>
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
            // Some methods have no code that can be compiled. Errors will appear when the method is called.
        }
    }
}
