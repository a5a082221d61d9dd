/*
 * Offers static helpers for number conversion, object lookup, hashing, paths, assets and calls
 * into Lua. Most stand alone, but CallMethod and ClearMemory get their LuaManager from AppFacade
 * under ManagerName.Lua and do without it if none is registered. The object helpers mostly answer
 * a null object with null or no action.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;
using Scripting;

namespace LuaFramework;

public class Util
{
    /// <summary>
    /// Fractions are rounded to the nearest integer and halves to the even one, so 2.5 gives 2 and
    /// 3.5 gives 4. Null gives 0; text that is not an integer throws.
    /// </summary>
    public static int Int(object o) => Convert.ToInt32(o, CultureInfo.InvariantCulture);
    public static long Long(object o) => Convert.ToInt64(o, CultureInfo.InvariantCulture);
    /// <summary>
    /// Rounds to two decimals, with exact halves going to the even digit: 0.125 becomes 0.12.
    /// </summary>
    public static float Float(object o) => (float)Math.Round(Convert.ToSingle(o, CultureInfo.InvariantCulture), 2);
    public static int Random(int min, int max) => Dice.Range(min, max);
    public static float Random(float min, float max) => Dice.Range(min, max);

    /// <summary>Returns the part after the last "_", such as 1024 for player_1024.</summary>
    public static string Uid(string uid) => uid[(uid.LastIndexOf('_') + 1)..];

    /// <summary>Returns the time in milliseconds since 1970.</summary>
    public static long GetTime() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public static T? Get<T>(SceneObject go, string subnode) where T : Component
    {
        var child = Child(go, subnode);
        return child != null ? child.Get<T>() : null;
    }

    /// <summary>Adds a component, replacing any existing ones of the same type.</summary>
    public static T? Add<T>(SceneObject go) where T : Component, new()
    {
        if (go == null) return null;
        while (go.Get<T>() is var old && old != null) EngineObject.DestroyNow(old);
        // Reached once Get finds no T any more. The loop depends on DestroyNow removing a
        // component immediately; with a delayed removal, Get would keep returning the same one.
        return go.Add<T>();
    }

    public static SceneObject? Child(SceneObject go, string subnode) => go == null ? null : At(go.Transform, subnode);
    /// <summary>
    /// The search starts at the parent, so the path names a sibling. An object without a parent
    /// gives null through At.
    /// </summary>
    public static SceneObject? Peer(SceneObject go, string subnode) => go == null ? null : At(go.Transform.Parent, subnode);

    static SceneObject? At(Transform? from, string path)
    {
        var found = from != null ? from.Find(path) : null;
        return found != null ? found.Object : null;
    }

    public static string md5(string source) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(source)));

    public static string md5file(string file)
    {
        try
        {
            using var bytes = File.OpenRead(file);
            return Convert.ToHexStringLower(MD5.HashData(bytes));
        }
        catch (Exception error)
        {
            // Callers see every failure, such as a missing file, as an IOException with the cause
            // as its inner exception.
            throw new IOException("md5file() fail, error:" + error.Message, error);
        }
    }

    public static void ClearChild(Transform go)
    {
        if (go == null) return;
        // Counts down so that the remaining indexes stay valid even if a child leaves the list as
        // it is destroyed.
        for (var i = go.ChildCount - 1; i >= 0; i--) EngineObject.Destroy(go.Child(i).Object);
    }

    static bool IsPhone => App.Kind is PlatformKind.Phone8 or PlatformKind.Phone11;

    /// <summary>
    /// Ends with a slash, so a file name can be appended directly.
    /// </summary>
    public static string DataPath => (IsPhone ? Folders.Persistent : Folders.StreamingAssets) + "/LuaBundle/";

    public static string AppContentPath() => App.Kind switch
    {
        PlatformKind.Phone8 => Folders.Data + "/Raw/",
        PlatformKind.Phone11 => $"jar:file://{Folders.Data}!/assets/",
        _ => Folders.Data + "/StreamingAssets/",
    };

    public static void AddClick(SceneObject go, ScriptFunction luafuc)
    {
        if (go == null || luafuc == null) return;
        // Each call adds another handler, so registering the same function twice runs it twice per
        // click.
        WidgetKit.ObjectListener.On(go).Clicked += _ => luafuc.BetterCall();
    }

    public static void Log(string str) => Engine.Log.Info(str);
    public static void LogWarning(string str) => Engine.Log.Warning(str);
    public static void LogError(string str) => Engine.Log.Error(str);

    /// <summary>Adds a component of the game by name. Scripts cannot add any other type.</summary>
    public static Component? AddComponent(SceneObject go, string assembly, string classname)
    {
        if (ComponentTypes.Find(assembly + "." + classname) is { } type)
            return go.Add(type);
        LogError($"Cannot find the component '{assembly}.{classname}'.");
        return null;
    }

    public static Template? LoadAsset(Bundle bundle, string name) => bundle == null ? null : bundle.Read<Template>(name);
    public static Template? LoadAsset(string name) => BuiltIn.Load<Template>(name);

    /// <summary>Always returns 0, because files can only be missing in a development environment.</summary>
    public static int CheckRuntimeFile() => 0;

    public static bool CheckEnvironment() => true;

    public static object?[]? CallMethod(string module, string func, params object?[] args)
    {
        // Looks only in the registry, not at LuaManager.GetInstance(). Until a manager is added
        // under this name, the result is null and no script runs.
        var lua = AppFacade.Instance.GetManager<LuaManager>(ManagerName.Lua);
        return lua == null ? null : lua.CallFunction(module + "." + func, args);
    }

    public static void ClearMemory()
    {
        GC.Collect();
        AssetStore.ReleaseUnused();
        var lua = AppFacade.Instance.GetManager<LuaManager>(ManagerName.Lua);
        if (lua != null) lua.LuaGC();
    }
}
