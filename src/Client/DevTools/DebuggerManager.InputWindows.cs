/*
 * Draws pages with the state of the keyboard, pointer, touches and motion sensors. The simple
 * pages hand rows of label and text to DrawSection, reading InputState at that moment. The
 * gyroscope and compass pages build their box by hand, because DrawSwitch has to place its buttons
 * between the heading and the rows. What those buttons return is stored in Sensors, which keeps
 * the state between draws; the pages themselves store nothing.
 */
using System.Globalization;
using Engine;
using static GCGame.Utils;

namespace KRCommon;

// Pages with the current state of the input devices.
public partial class DebuggerManager
{
    /// <summary>
    /// Some rows are derived. The scroll axis is multiplied by 10, so 0.1 is shown as 1. The rows
    /// for any key also count the pointer button, which InputState reports apart from the keys. An
    /// input method counts as selected while its composition text is not empty.
    /// </summary>
    public sealed class InputSummaryInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow() => DrawSection("Input Summary Information",
            ("Back Button Leaves App:", $"{false}"),
            ("Device Orientation:", Nothing),
            ("Mouse Present:", $"{true}"),
            ("Mouse Position:", $"{(Vector3)InputState.Pointer}"),
            ("Mouse Scroll Delta:", $"{new Vector2(0f, InputState.Axis("Mouse ScrollWheel") * 10f)}"),
            ("Any Key:", $"{InputState.AnyKeyHeld || InputState.Button}"),
            ("Any Key Down:", $"{InputState.AnyKeyPressed || InputState.ButtonPressed}"),
            ("Input String:", InputState.Typed),
            ("IME Is Selected:", $"{InputState.Composition.Length > 0}"),
            ("IME Composition Mode:", InputState.Typing ? "On" : "Auto"),
            ("Compensate Sensors:", $"{false}"),
            ("Composition Cursor Position:", $"{new Vector2(InputState.Caret.x, InputState.Caret.y)}"),
            ("Composition String:", InputState.Composition));
    }

    public sealed class InputTouchInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow()
        {
            // One array serves both the count and the descriptions, so the two rows always match.
            var touches = InputState.AllTouches.ToArray();
            DrawSection("Input Touch Information",
                ("Touch Supported:", $"{true}"),
                ("Touch Pressure Supported:", $"{false}"),
                ("Stylus Touch Supported:", $"{false}"),
                ("Simulate Mouse With Touches:", $"{true}"),
                ("Multi Touch Enabled:", $"{true}"),
                ("Touch Count:", $"{touches.Length}"),
                ("Touches:", GetTouchesString(touches)));
        }

        /// <summary>Describes a touch. Its pressure is always 1, because it is not measured.</summary>
        public static string GetTouchString(TouchPoint touch) =>
            Text.Format("{0}, {1}, {2}, {3}, {4}", touch.Position, touch.Delta, touch.Position, 1f, touch.Phase);

        /// <summary>
        /// Joins the descriptions in array order with a separator between them; without touches the
        /// text is empty.
        /// </summary>
        public static string GetTouchesString(TouchPoint[] touches) => string.Join("; ", touches.Select(GetTouchString));
    }

    /// <summary>
    /// Passes a heading and no rows, as there is no location data to show.
    /// </summary>
    public sealed class InputLocationInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow() => DrawSection("Input Location Information");
    }

    /// <summary>
    /// Shows a zero vector and no events. The event row still goes through the formatter, which
    /// returns an empty text for an empty array.
    /// </summary>
    public sealed class InputAccelerationInformationWindow : ScrollableDebuggerWindowBase
    {
        /// <summary>
        /// One sample for the formatters below: an acceleration and the time that belongs to it.
        /// </summary>
        public readonly record struct AccelerationEvent(Vector3 Acceleration, float DeltaTime);

        protected override void OnDrawScrollableWindow() => DrawSection("Input Acceleration Information",
            ("Acceleration:", $"{Vector3.Zero}"),
            ("Acceleration Event Count:", "0"),
            ("Acceleration Events:", GetAccelerationEventsString([])));

        public static string GetAccelerationEventString(AccelerationEvent accelerationEvent) =>
            Text.Format("{0}, {1}", accelerationEvent.Acceleration, accelerationEvent.DeltaTime);

        /// <summary>
        /// Handles the array like the touch list: original order, and a separator only between two
        /// events.
        /// </summary>
        public static string GetAccelerationEventsString(AccelerationEvent[] accelerationEvents) =>
            string.Join("; ", accelerationEvents.Select(GetAccelerationEventString));
    }

    /// <summary>
    /// The switch changes a flag in Sensors, while the measured values are constant zeros whether
    /// it is on or off.
    /// </summary>
    public sealed class InputGyroscopeInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow()
        {
            Gui.Label("<b>Input Gyroscope Information</b>");
            Gui.BeginVertical("box");
            // The pattern matches both true and false and fails only for null, so Disable is
            // applied too and a draw without a click changes nothing. Doing this before the next
            // row lets it show the new state at once.
            if (DrawSwitch() is { } on) Sensors.Gyroscope = on;
            DrawItem("Enabled:", $"{Sensors.Gyroscope}");
            DrawItem("Update Interval:", "0");
            // These five rows differ only in their label, so they share one loop and one zero
            // vector.
            foreach (var title in (string[])["Attitude:", "Gravity:", "Rotation Rate:", "Rotation Rate Unbiased:", "User Acceleration:"]) DrawItem(title, $"{Vector3.Zero}");
            Gui.EndVertical();
        }
    }

    public sealed class InputCompassInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow()
        {
            Gui.Label("<b>Input Compass Information</b>");
            Gui.BeginVertical("box");
            // Works as on the gyroscope page: null leaves the flag alone, and the row below
            // already shows a change made in this draw.
            if (DrawSwitch() is { } on) Sensors.Compass = on;
            DrawItem("Enabled:", $"{Sensors.Compass}");
            DrawItem("Heading Accuracy:", "0");
            DrawItem("Magnetic Heading:", "0");
            DrawItem("Raw Vector:", $"{Vector3.Zero}");
            DrawItem("Timestamp:", "0");
            DrawItem("True Heading:", "0");
            Gui.EndVertical();
        }
    }

    /// <summary>Draws two buttons. Returns null if neither was clicked.</summary>
    static bool? DrawSwitch()
    {
        // Three states are needed. With a plain bool, a draw without a click would look like a
        // request to disable.
        bool? wanted = null;
        // Two equal buttons with room for a gap: 400 free gives 198 each and leaves 4.
        var half = Gui.FreeWidth / 2f - 2f;
        Gui.BeginHorizontal();
        if (Gui.Button("Enable", half, 30f)) wanted = true;
        if (Gui.Button("Disable", half, 30f)) wanted = false;
        Gui.EndHorizontal();
        return wanted;
    }
}
