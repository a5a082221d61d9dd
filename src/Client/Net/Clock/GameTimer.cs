using Engine;
using Quorvel;

namespace AIToolkit;

/// <summary>The client's estimate of the server's time, and the scaled game time.</summary>
public class GameTimer : TSingleton<GameTimer>
{
    const float LagCallDelay = 5f;
    const int LagStep = 10_000;
    const double DefaultTimeZone = 28_800;

    public TimeSync timesync = new();

    /// <summary>The server's calendar time in seconds since 1970. The running scene advances it between updates from the server.</summary>
    public double ServerTimeStamp;

    public bool bInited;

    /// <summary>The server's time zone in seconds east of UTC. The server sends it with the player's data.</summary>
    public static double ServerTimeZone = DefaultTimeZone;

    public float gameTime;
    public float deltaTime;

    static GameTimer() => GameStatics.EndWithGame(static () => ServerTimeZone = DefaultTimeZone);

    public float timeScale => Clock.Scale;

    /// <summary>Resets the game time. The local clock and the estimate of the server's clock are only initialised once per process.</summary>
    public void Init()
    {
        if (!bInited)
        {
            bInited = true;
            timesync.start_time = GetTimeMS();
            timesync.time_elapse = -1;
        }
        gameTime = deltaTime = 0f;
    }

    public float GetTimeMS() => Clock.Now * 1000f;

    /// <summary>Returns the local time that is sent with pings, in milliseconds.</summary>
    public float LocalTime() => GetTimeMS() - timesync.start_time;

    public void UpdateTime()
    {
        deltaTime = Clock.Delta;
        gameTime += deltaTime;
    }

    public void ReqTimeSync(bool bReqServerBaseTime)
    {
        var ping = CG_PING.Take();
        if (bReqServerBaseTime) ping.SetNoparam(1);
        ping.SetLocaltime((uint)(int)LocalTime());
        ping.SendPacket();
        if (GameManager.gameManager != null) GameManager.gameManager.CallLater("SetHaveLag", LagCallDelay);
    }

    /// <summary>
    /// The round-trip time of the last ping in milliseconds, or a negative value before the first answer. If a ping has not been answered, the value
    /// is 10,000.
    /// </summary>
    public float AnswerTime { get; private set; } = -1f;

    /// <summary>Called when a ping has not been answered. Increases the upper limit of the estimate, because the server's clock may be well ahead.</summary>
    public void SetHaveLag()
    {
        timesync.estimate_to += LagStep;
        AnswerTime = LagStep;
    }

    public double SyncTime(int request_time, int global_time)
    {
        if (GameManager.gameManager != null) GameManager.gameManager.CancelCalls("SetHaveLag");
        var answerTime = timesync.Sample(LocalTime(), request_time, global_time);
        AnswerTime = (float)answerTime;
        return answerTime;
    }

    /// <summary>Returns the lag in milliseconds.</summary>
    public int GetLag() => (timesync.estimate_to - timesync.estimate_from) / 2;
}
