using System.Runtime.CompilerServices;

/// <summary>Registers names and script bindings, as the program does before it starts the game.</summary>
static class ProgramStart
{
    [ModuleInitializer]
    internal static void Run()
    {
        GameNames.Register();
        GameBindings.Load();
    }
}
