using System.Reflection;
using System.Runtime.InteropServices;
using System.Runtime.Loader;

/// <summary>The game once more in the same process, with statics of its own: a second player has his place there.</summary>
sealed class GameBeside() : AssemblyLoadContext(nameof(GameBeside))
{
    /// <summary>What both players have in common, beside the system itself.</summary>
    static readonly string[] shared = ["Server", "Connection", "Rules"];

    nint scripts;

    /// <summary>Makes an object there. Only what both games share can be passed on.</summary>
    public dynamic Create(Type type, params object?[] arguments) =>
        Activator.CreateInstance(LoadFromAssemblyName(type.Assembly.GetName()).GetType(type.FullName!)!, arguments)!;

    protected override Assembly? Load(AssemblyName name)
    {
        var file = Path.Combine(AppContext.BaseDirectory, name.Name + ".dll");
        return shared.Contains(name.Name) || name.Name!.StartsWith("xunit", StringComparison.Ordinal) || !File.Exists(file) ? null : LoadFromAssemblyPath(file);
    }

    /// <summary>The scripts' library knows one way back into the game. A copy of the file is another library.</summary>
    protected override nint LoadUnmanagedDll(string name)
    {
        if (name != "gamelua" || scripts != 0) return name == "gamelua" ? scripts : 0;
        var copy = Path.Combine(Directory.CreateTempSubdirectory("game-beside-").FullName, "libbeside.so");
        File.Copy(Path.Combine(AppContext.BaseDirectory, "libgamelua.so"), copy);
        scripts = NativeLibrary.Load(copy);
        Directory.Delete(Path.GetDirectoryName(copy)!, true);
        return scripts;
    }
}
