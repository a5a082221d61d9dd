using Engine;
using Quorvel;

namespace AIToolkit;

/// <summary>What the client knows of the server's time, and the scaled time of the game.</summary>
public class GameTimer : TSingleton<GameTimer>
{
    const float LagCallDelay = 5f;
    const int LagStep = 10_000;
    const double DefaultTimeZone = 28_800;

    public TimeSync timesync = new();

    /// <summary>Seconds since 1970 by the server's calendar. The running scene counts it on between answers.</summary>
    public double ServerTimeStamp;

    public bool bInited;

    /// <summary>Seconds east of UTC; the server tells its own when the player's data arrive.</summary>
    public static double ServerTimeZone = DefaultTimeZone;

    public float gameTime;
    public float deltaTime;

    static GameTimer() => GameStatics.EndWithGame(static () => ServerTimeZone = DefaultTimeZone);

    public float timeScale => Clock.Scale;

    /// <summary>Starts the game's time anew. The local clock and the estimate begin once and last as long as the process.</summary>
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

    /// <summary>The clock whose times pings carry, in milliseconds.</summary>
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

    /// <summary>Milliseconds that the last answer took; negative before the first.</summary>
    public float AnswerTime { get; private set; } = -1f;

    /// <summary>A ping got no answer: the server's clock may be anywhere further on.</summary>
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

    /// <summary>Milliseconds.</summary>
    public int GetLag() => (timesync.estimate_to - timesync.estimate_from) / 2;
}
