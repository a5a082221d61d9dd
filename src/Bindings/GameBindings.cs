using System.Reflection;
using System.Runtime.CompilerServices;

/// <summary>The door to this assembly. Apart from the game, its long generated code is compiled only when something public changes.</summary>
public static class GameBindings
{
    /// <summary>Binds the game's classes. Whoever starts the game does this first; a second time changes nothing.</summary>
    public static void Load() => RuntimeHelpers.RunModuleConstructor(typeof(GameBindings).Module.ModuleHandle);

    /// <summary>The game and all storeys that it stands on.</summary>
    public static Assembly[] Storeys =>
        [typeof(GameManager).Assembly, typeof(WidgetKit.Widget).Assembly, typeof(Engine.Clock).Assembly, typeof(Scripting.ScriptState).Assembly, typeof(GameBindings).Assembly];
}
