using System.Reflection;
using System.Runtime.CompilerServices;

/// <summary>
/// The entry point of this assembly. The assembly is separate from the game because its large generated code then only has to be recompiled when a
/// public member changes.
/// </summary>
public static class GameBindings
{
    /// <summary>Binds the game's classes to scripts. Call this before starting the game. Further calls do nothing.</summary>
    public static void Load() => RuntimeHelpers.RunModuleConstructor(typeof(GameBindings).Module.ModuleHandle);

    /// <summary>Gets the assemblies of the game and everything it is built on.</summary>
    public static Assembly[] Assemblies =>
        [typeof(GameManager).Assembly, typeof(WidgetKit.Widget).Assembly, typeof(Engine.Clock).Assembly, typeof(Scripting.ScriptState).Assembly, typeof(GameBindings).Assembly];
}
