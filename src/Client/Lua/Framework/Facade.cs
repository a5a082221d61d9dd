/*
 * Holds managers in one static dictionary, so entries added through any Facade are also visible
 * through AppFacade.Instance. Util finds its Lua manager this way.
 */
namespace LuaFramework;

/// <summary>Managers, keyed by name. The game itself does not register any.</summary>
public class Facade
{
    static readonly Dictionary<string, object> m_Managers = [];

    static Facade() => GameStatics.EndWithGame(m_Managers.Clear);

    /// <summary>
    /// Adding a name again replaces the earlier manager without an error.
    /// </summary>
    public void AddManager(string typeName, object manager) => m_Managers[typeName] = manager;
    public void RemoveManager(string typeName) => m_Managers.Remove(typeName);

    /// <summary>
    /// An unknown name gives null, but a manager of another type than T makes the cast throw an
    /// InvalidCastException.
    /// </summary>
    public T? GetManager<T>(string typeName) where T : class => m_Managers.TryGetValue(typeName, out var manager) ? (T)manager : null;
}

public class AppFacade : Facade
{
    static AppFacade? _instance;

    static AppFacade() => GameStatics.EndWithGame(static () => _instance = null);

    /// <summary>
    /// Created on first use, and again after the callback above has cleared the field.
    /// </summary>
    public static AppFacade Instance => _instance ??= new AppFacade();
}

public static class ManagerName
{
    public const string Lua = "LuaScriptMgr";
    public const string Game = "GameManager";
    public const string Timer = "TimeManager";
    public const string Sound = "SoundManager";
    public const string Panel = "PanelManager";
    public const string Network = "NetworkManager";
    public const string Resource = "ResourceManager";
    public const string Thread = "ThreadManager";
}
