namespace AIToolkit;

/// <summary>
/// An estimate of the server's millisecond clock: the window of values that it can have now, narrowed by every answer to a
/// ping. Half the window's width is the lag.
/// </summary>
public class TimeSync
{
    /// <summary>Engine time when the local clock was started; its zero.</summary>
    public float start_time;

    /// <summary>The server's calendar time in seconds, as last told.</summary>
    public ulong server_begin_time;

    /// <summary>Local time between the first sample and the last; negative before the first.</summary>
    public int time_elapse;

    /// <summary>The local clock at the last sample.</summary>
    public float time_sync;

    public int estimate_from;
    public int estimate_to;

    /// <summary>
    /// Takes the answer to a ping sent at one local time and answered at one server time. Returns how long the answer took, or
    /// 0 for an answer from the future.
    /// </summary>
    public double Sample(float now, int request_time, int global_time)
    {
        if (now < request_time) return 0;
        // The clocks are 32-bit counters and wrap around.
        unchecked
        {
            int elapsed = (int)(now - time_sync), roundTrip = (int)(now - request_time);
            var isFirst = time_elapse < 0 || elapsed < 0;
            time_sync = now;
            if (isFirst)
            {
                time_elapse = 0;
                (estimate_from, estimate_to) = (global_time, global_time + roundTrip);
                return roundTrip;
            }

            estimate_from += elapsed;
            estimate_to += elapsed;
            time_elapse += elapsed;
            var middle = global_time + roundTrip / 2;
            if (middle < estimate_from || middle > estimate_to)
            {
                (estimate_from, estimate_to) = (global_time, global_time + roundTrip);
            }
            else
            {
                estimate_from = Math.Max(estimate_from, global_time);
                estimate_to = Math.Min(estimate_to, global_time + roundTrip);
            }
            return roundTrip;
        }
    }
}
