/*
 * Schedules and cancels reminders through static calls to a Java class. The overloads convert time
 * spans to milliseconds or draw a random ID, and all end in the two methods with long delays,
 * which make the native call. The returned ID is what CancelNotification needs later, so callers
 * who want to cancel must keep it.
 */
using Engine;

/// <summary>Reminders scheduled with the phone's operating system, which shows them even when the game is not running.</summary>
public static class LocalNotificationAndroid
{
    /// <summary>
    /// The Java class is found by this text, so both must be renamed together.
    /// </summary>
    public static readonly string fullClassName = "com.tarvolin.holta.OrvaneNotificationManager";
    const string SmallIcon = "icon";

    public static int SendNotification(int id, TimeSpan delay, string title, string message, Colour bgColor, bool sound = true, bool vibrate = true, bool lights = true,
        string bigIcon = "") => SendNotification(id, Milliseconds(delay), title, message, bgColor, sound, vibrate, lights, bigIcon);

    /// <summary>
    /// The ID is drawn from 0 to int.MaxValue - 1, and the caller learns it only from the return
    /// value.
    /// </summary>
    public static int SendNotification(TimeSpan delay, string title, string message, Colour bgColor, bool sound = true, bool vibrate = true, bool lights = true,
        string bigIcon = "") => SendNotification(Random.Shared.Next(), delay, title, message, bgColor, sound, vibrate, lights, bigIcon);

    public static int SendNotification(int id, long delayMs, string title, string message, Colour bgColor, bool sound = true, bool vibrate = true, bool lights = true,
        string bigIcon = "")
    {
        // The Java method receives its arguments by position, so their order and types must stay
        // as they are. The message is passed twice, and the switches go as 0 or 1.
        PhoneCalls.Static(fullClassName, "SetNotification", id, delayMs, title, message, message, Flag(sound), Flag(vibrate), Flag(lights), bigIcon, SmallIcon, Packed(bgColor),
            App.Identifier);
        return id;
    }

    public static int SendRepeatingNotification(int id, TimeSpan delay, TimeSpan timeout, string title, string message, Colour bgColor, bool sound = true, bool vibrate = true,
        bool lights = true, string bigIcon = "") =>
        SendRepeatingNotification(id, Milliseconds(delay), Milliseconds(timeout), title, message, bgColor, sound, vibrate, lights, bigIcon);

    public static int SendRepeatingNotification(TimeSpan delay, TimeSpan timeout, string title, string message, Colour bgColor, bool sound = true, bool vibrate = true,
        bool lights = true, string bigIcon = "") =>
        SendRepeatingNotification(Random.Shared.Next(), delay, timeout, title, message, bgColor, sound, vibrate, lights, bigIcon);

    public static int SendRepeatingNotification(int id, long delayMs, long timeoutMs, string title, string message, Colour bgColor, bool sound = true, bool vibrate = true,
        bool lights = true, string bigIcon = "")
    {
        // Here the interval follows the texts, although it comes right after the delay in the C#
        // parameters.
        PhoneCalls.Static(fullClassName, "SetRepeatingNotification", id, delayMs, title, message, message, timeoutMs, Flag(sound), Flag(vibrate), Flag(lights), bigIcon, SmallIcon,
            Packed(bgColor), App.Identifier);
        return id;
    }

    /// <summary>
    /// Stops a reminder that is still pending, whereas ClearNotifications removes those already
    /// showing.
    /// </summary>
    public static void CancelNotification(int id) => PhoneCalls.Static(fullClassName, "CancelPendingNotification", id);
    public static void ClearNotifications() => PhoneCalls.Static(fullClassName, "ClearShowingNotifications");

    static int Flag(bool value) => value ? 1 : 0;
    /// <summary>
    /// The cast applies before the multiplication, so fractions of a second are cut: 1.9 seconds
    /// give 1000, and 0.9 give 0. Callers who need finer delays can use the overloads with
    /// milliseconds.
    /// </summary>
    static long Milliseconds(TimeSpan time) => (long)time.TotalSeconds * 1000;

    /// <summary>
    /// Packs the colour as 0xRRGGBB and leaves out its opacity. Red 255, green 68 and blue 68 give
    /// 0xFF4444. The parts must lie between 0 and 1, because a larger one would spill into the
    /// neighbouring byte.
    /// </summary>
    static int Packed(Colour colour)
    {
        static int Byte(float part) => (int)MathF.Round(part * 255f);
        return Byte(colour.r) << 16 | Byte(colour.g) << 8 | Byte(colour.b);
    }
}
