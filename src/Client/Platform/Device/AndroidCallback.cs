/*
 * Passes callbacks from the phone on to the game: results go to KRSDKLibs, memory warnings to the
 * game manager. Both the Android and the iOS component send the warning level as text through
 * Warn, which drops text that is not an integer. A parsed level is dropped too while no game
 * manager exists.
 */
using System.Globalization;
using Engine;

/// <summary>Receives callbacks from the phone's operating system.</summary>
public class AndroidCallback : Component
{
    public const int TRIM_MEMORY_RUNNING_MODERATE = 5, TRIM_MEMORY_RUNNING_LOW = 10, TRIM_MEMORY_RUNNING_CRITICAL = 15, TRIM_MEMORY_UI_HIDDEN = 20,
        TRIM_MEMORY_BACKGROUND = 40, TRIM_MEMORY_MODERATE = 60, TRIM_MEMORY_COMPLETE = 80;

    static AndroidCallback? m_instance;
    public static AndroidCallback? Instance => m_instance.Lives(out var callback) ? callback : null;

    public override void OnWake()
    {
        // The first component stays for the whole game. A later one destroys its own object, so
        // m_instance keeps pointing to the survivor.
        if (m_instance != null)
        {
            Destroy(Object);
            return;
        }
        m_instance = this;
        Object.Survive();
    }

    public void RecvMsgResult(string msg) => KRSDKLibs.RecvResult(msg);
    /// <summary>
    /// This callback brings no usable level, so it counts as the highest trim level, 80.
    /// </summary>
    public void OnLowMemory(string param) => Warn(TRIM_MEMORY_COMPLETE);
    public void OnTrimMemory(string param) => Warn(param);
    public void CollectorCallbackResult(string str) => Log.Info("CollectorCallbackResult:" + str);

    static void Warn(int level)
    {
        if (GameManager.gameManager != null) GameManager.gameManager.OnLowMemoryWarning(level);
    }

    internal static void Warn(string level)
    {
        if (int.TryParse(level, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)) Warn(number);
    }
}

/// <summary>Like <see cref="AndroidCallback"/>, but for iOS.</summary>
public class IOSCallbackHelper : Component
{
    public override void OnWake() => Object.Survive();
    public void RecvMsgResult(string msg) => KRSDKLibs.RecvResult(msg);
    public void OnIOSLowMemoryWarning(string levelInfo) => AndroidCallback.Warn(levelInfo);
}
