using Engine;
using Quorvel;

namespace AIToolkit;

/// <summary>The AI-controlled characters of the scene.</summary>
public class AIEnityManager : TSingleton<AIEnityManager>
{
    public delegate int AIEntityUpdater(AIEntity entity, float gameTime, float deltaTime);

    readonly List<AIEntity> _entites = [];

    static AIEnityManager() => GameStatics.EndWithGame(static () => instance._entites.Clear());

    public void AddEntity(AIEntity entity) => _entites.Add(entity);
    public void RemoveEntity(AIEntity entity) => _entites.Remove(entity);

    /// <summary>Updates all characters that are due.</summary>
    public void IteratorDo(AIEntityUpdater updater, float gameTime, float deltaTime)
    {
        // Use an index, because an update may remove characters from the list.
        for (var i = 0; i < _entites.Count; i++)
        {
            var entity = _entites[i];
            if (entity == null || !entity.HasTree || entity.clientCha is not { IsDoingAI: true } || gameTime <= entity.updateIntenal) continue;
            updater(entity, gameTime, deltaTime);
            if (i < _entites.Count && !ReferenceEquals(_entites[i], entity)) i--;
        }
    }
}

/// <summary>Advances the game timer and updates the characters, each at its own random interval.</summary>
public class GameUpdater : Component
{
    const float ShortestPause = 0.03f, LongestPause = 0.09f;

    static readonly AIEnityManager.AIEntityUpdater _aiUpdater = static (_, _, _) => 0;
    static readonly AIEnityManager.AIEntityUpdater _requestUpdater = static (entity, gameTime, deltaTime) => entity.UpdateReqeust(gameTime, deltaTime);
    static readonly AIEnityManager.AIEntityUpdater _behaviorUpdater = static (entity, gameTime, deltaTime) =>
    {
        entity.UpdateBehavior(gameTime, deltaTime);
        entity.updateInterval = Dice.Range(ShortestPause, LongestPause);
        entity.updateIntenal = gameTime + entity.updateInterval;
        return 0;
    };

    public override void OnFrame()
    {
        var timer = GameTimer.instance;
        timer.UpdateTime();
        foreach (var updater in (ReadOnlySpan<AIEnityManager.AIEntityUpdater>)[_aiUpdater, _requestUpdater, _behaviorUpdater])
            AIEnityManager.instance.IteratorDo(updater, timer.gameTime, timer.deltaTime);
    }
}

/// <summary>
/// Starts the behaviour trees together with their log. Normal scenes use <see cref="Games.Scene.SceneLogic"/> instead, which starts the trees without
/// the log.
/// </summary>
public class GameStarter : Component
{
    public override void OnWake() => AIToolkitBootstrap.Init();

    public override void OnStart()
    {
        GameTimer.instance.Init();
        Object.Add<GameUpdater>();
    }

    public void Destroy() => AIToolkitBootstrap.Uninit();
}

public static class AIToolkitBootstrap
{
    public static void Init()
    {
        TAIToolkit.Init();
        TLogger.instance.AddLogListener(new EngineLogListener());
        TLogger.INFO("Behaviour trees started.");
    }

    public static void Uninit()
    {
        TLogger.INFO("Behaviour trees stopped.");
        TAIToolkit.Uninit();
    }
}

/// <summary>Creates copies of built-in templates, which are loaded once.</summary>
public class GameResourceManager : TSingleton<GameResourceManager>
{
    readonly Dictionary<string, EngineObject?> _resourceDict = [];

    static GameResourceManager() => GameStatics.EndWithGame(static () => instance._resourceDict.Clear());

    public SceneObject? LoadResource(string path)
    {
        if (!_resourceDict.TryGetValue(path, out var template)) _resourceDict.Add(path, template = ResourceManager.LoadResource(path));
        return template != null ? SceneObject.Copy(template) : null;
    }
}
