using Engine;

namespace TvSdk;

/// <summary>Handles a reply from the account platform, which is a JSON string.</summary>
public delegate void OnResultCallback(string jsonParam);

/// <summary>Access to the account platform.</summary>
public class PlatformGame
{
    static GameInterface? _gameInterface;
    static ConfigInterface? _configInterface;

    /// <summary>Only used by scripts.</summary>
    public static bool isSdkVersion3;

    public static GameInterface game() => _gameInterface ??= new GameInterfaceImplPlatform();
    public static ConfigInterface config() => _configInterface ??= new ConfigInterfaceImplPlatform();

    static PlatformGame() => GameStatics.EndWithGame(static () => (_gameInterface, _configInterface, isSdkVersion3) = (null, null, false));

}

/// <summary>Receives the platform's replies, which are sent to this scene object by name.</summary>
public class ResultCallback : Component
{
    public const string CB_OBJ = "tvsdk_cb_obj";

    static ResultCallback? _instance;
    static readonly Lock _lock = new();

    public static ResultCallback? Instance
    {
        get
        {
            if (_instance == null) InitCallback();
            return _instance;
        }
    }

    public static void InitCallback()
    {
        lock (_lock)
        {
            if (_instance != null) return;
            if (SceneObject.Find(CB_OBJ).Lives(out var standing))
            {
                _instance = standing.Get<ResultCallback>();
                return;
            }
            var receiver = new SceneObject(CB_OBJ);
            receiver.Survive();
            _instance = receiver.Add<ResultCallback>();
        }
    }

    public void onCommonResult(string jsonParam)
    {
        if (PlatformGame.game().callback is not { } callback) throw new InvalidOperationException("error code");
        callback(jsonParam);
    }
}
