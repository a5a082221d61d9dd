/*
 * Sends log messages to the registered listeners and then to the console. The static shortcuts go
 * through the shared instance to Log, which drops messages of disabled channels. TAIToolkit starts
 * and stops that same instance, and listeners and channel settings are only accepted while it is
 * initialised.
 */
using System.Globalization;

namespace Quorvel;

public interface TILoggerListener
{
    void log(string msg);
}

/// <summary>The log of the behaviour trees. It does nothing until it has been initialised.</summary>
public class TLogger : TStaticHelperBase<TLogger>
{
    public enum LOGGER_CHANNEL { DEFAULT = 0, WARNING = 1, INFO = 2, TODO = 3, ERROR = 4, DEBUG = 5, PROFILE = 6, NUM = 7 }
    public enum LOGGER_REDIRECTION { CONSOLE = 0, STRING = 1, FILE = 2 }

    readonly bool[] _enabledChannel = new bool[(int)LOGGER_CHANNEL.NUM];
    readonly List<TILoggerListener> _listeners = [];

    protected override void onInit()
    {
        // Turns the channels back on and forgets the listeners, so both must be set up again
        // afterwards.
        Array.Fill(_enabledChannel, true);
        _listeners.Clear();
    }

    public void EnableChannel(LOGGER_CHANNEL channel, bool isEnabled)
    {
        if (hasInited && channel is >= LOGGER_CHANNEL.DEFAULT and < LOGGER_CHANNEL.NUM) _enabledChannel[(int)channel] = isEnabled;
    }

    public void AddLogListener(TILoggerListener listener)
    {
        if (hasInited) _listeners.Add(listener);
    }

    public void Log(string msg, LOGGER_CHANNEL channel, bool simpleMode)
    {
        // The range check precedes the array access. NUM is the array's length, so a channel cast
        // from 7 is rejected instead of causing an index error.
        if (!hasInited || channel is < LOGGER_CHANNEL.DEFAULT or >= LOGGER_CHANNEL.NUM || !_enabledChannel[(int)channel]) return;
        if (!simpleMode) msg = string.Create(CultureInfo.CurrentCulture, $"(at {DateTime.Now})[{channel}]{msg}");
        // A listener must not add another one from its log method, because changing the list
        // during this loop throws.
        foreach (var listener in _listeners) listener.log(msg);
        Console.WriteLine(msg);
    }

    public static void DEBUG(string msg) => instance.Log(msg, LOGGER_CHANNEL.DEBUG, false);
    public static void INFO(string msg) => instance.Log(msg, LOGGER_CHANNEL.INFO, false);
    public static void WARNING(string msg) => instance.Log(msg, LOGGER_CHANNEL.WARNING, false);
    public static void TODO(string msg) => instance.Log(msg, LOGGER_CHANNEL.TODO, false);
    public static void ERROR(string msg) => instance.Log(msg, LOGGER_CHANNEL.ERROR, false);
    public static void PROFILE(string msg) => instance.Log(msg, LOGGER_CHANNEL.PROFILE, false);
}

public static class TAIToolkit
{
    public static void Init() => TLogger.instance.Init();
    public static void Uninit() => TLogger.instance.Uninit();
}
