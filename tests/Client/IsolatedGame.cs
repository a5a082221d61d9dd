using System.Reflection;
using System.Runtime.InteropServices;
using System.Runtime.Loader;

/// <summary>A second copy of the game in the same process. It has its own static fields, so a test can have two players.</summary>
sealed class IsolatedGame() : AssemblyLoadContext(nameof(IsolatedGame))
{
    /// <summary>The assemblies shared by both games, in addition to those of the runtime.</summary>
    static readonly string[] shared = ["Server", "Connection", "Rules"];

    nint scripts;

    /// <summary>Creates an object in the second game. Arguments must be of types that both games share.</summary>
    public dynamic Create(Type type, params object?[] arguments) =>
        Activator.CreateInstance(LoadFromAssemblyName(type.Assembly.GetName()).GetType(type.FullName!)!, arguments)!;

    protected override Assembly? Load(AssemblyName name)
    {
        var file = Path.Combine(AppContext.BaseDirectory, name.Name + ".dll");
        return shared.Contains(name.Name) || name.Name!.StartsWith("xunit", StringComparison.Ordinal) || !File.Exists(file) ? null : LoadFromAssemblyPath(file);
    }

    /// <summary>Loads a separate copy of the script library, because the library can only call back into one game.</summary>
    protected override nint LoadUnmanagedDll(string name)
    {
        if (name != "gamelua" || scripts != 0) return name == "gamelua" ? scripts : 0;
        var copy = Path.Combine(Directory.CreateTempSubdirectory("isolated-game-").FullName, "libisolated.so");
        File.Copy(Path.Combine(AppContext.BaseDirectory, "libgamelua.so"), copy);
        scripts = NativeLibrary.Load(copy);
        Directory.Delete(Path.GetDirectoryName(copy)!, true);
        return scripts;
    }
}
