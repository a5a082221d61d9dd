namespace AIToolkit;

/// <summary>
/// Estimates the server's millisecond clock as a range of possible values. Each answer to a ping narrows the range. Half its width is the lag.
/// </summary>
public class TimeSync
{
    /// <summary>The engine time at which the local clock was started, in milliseconds.</summary>
    public float start_time;

    /// <summary>The server's calendar time in seconds, as last received.</summary>
    public ulong server_begin_time;

    /// <summary>The time that has passed between the first and the last sample, or a negative value before the first one.</summary>
    public int time_elapse;

    /// <summary>The local time of the last sample.</summary>
    public float time_sync;

    public int estimate_from;
    public int estimate_to;

    /// <summary>Processes the answer to a ping. Returns the round-trip time, or 0 if the ping appears to have been sent in the future.</summary>
    /// <param name="request_time">The local time at which the ping was sent.</param>
    /// <param name="global_time">The server's time when it answered.</param>
    public double Sample(float now, int request_time, int global_time)
    {
        if (now < request_time) return 0;
        // The clocks are 32-bit counters that wrap around.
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
