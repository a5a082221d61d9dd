/*
 * Loads the saved position, size and scale of the debugger window, lets a developer change them
 * and saves the changes. Initialize reads and limits the stored values and hands them to the
 * DebuggerManager, whose WindowRect and WindowScale hold the current state from then on. Drawing
 * changes only those two properties. OnUpdate compares them with the last known values and stores
 * the differences, so moves made elsewhere are saved in the same way.
 */
using Engine;

namespace KRCommon;

public partial class DebuggerManager
{
    /// <summary>Changes and saves the position, size and scale of the debugger window.</summary>
    public sealed class GeneralSettingsWindow : ScrollableDebuggerWindowBase
    {
        const string Setting = "Debugger.Window.";
        const float LabelWidth = 60f, StepWidth = 30f, Margin = 20f;

        DebuggerManager m_DebuggerManager = null!;
        /// <summary>
        /// What was last loaded or saved. OnUpdate writes a preference only when the manager's
        /// value differs from these.
        /// </summary>
        float m_LastWindowX, m_LastWindowY, m_LastWindowWidth, m_LastWindowHeight, m_LastWindowScale;

        public override void Initialize(params object?[] args)
        {
            m_DebuggerManager = GameManager.Debugger;
            if (m_DebuggerManager == null) throw new NullReferenceException("You don't have a debugger component along with the game manager.");
            var defaults = DefaultWindowRect;
            m_LastWindowX = Read("X", defaults.x);
            m_LastWindowY = Read("Y", defaults.y);
            // Sizes are raised to the smallest allowed side and the scale is clamped on both ends.
            // The position only has to be finite.
            m_LastWindowWidth = MathF.Max(SmallestSide, Read("Width", defaults.width));
            m_LastWindowHeight = MathF.Max(SmallestSide, Read("Height", defaults.height));
            m_LastWindowScale = Maths.Clamp(Read("Scale", DefaultWindowScale), SmallestScale, LargestScale);
            m_DebuggerManager.WindowScale = m_LastWindowScale;
            m_DebuggerManager.WindowRect = new Rect(m_LastWindowX, m_LastWindowY, m_LastWindowWidth, m_LastWindowHeight);
        }

        /// <summary>
        /// A stored NaN or infinity is replaced by the default, since it would spoil the window
        /// rectangle and pass through later arithmetic.
        /// </summary>
        static float Read(string name, float otherwise) => Preferences.GetFloat(Setting + name, otherwise) is var value && float.IsFinite(value) ? value : otherwise;

        public override void OnUpdate(float elapseSeconds, float realElapseSeconds)
        {
            // The field is null until Initialize has run.
            if (m_DebuggerManager == null) return;
            var rect = m_DebuggerManager.WindowRect;
            Write("X", rect.x, ref m_LastWindowX);
            Write("Y", rect.y, ref m_LastWindowY);
            Write("Width", rect.width, ref m_LastWindowWidth);
            Write("Height", rect.height, ref m_LastWindowHeight);
            Write("Scale", m_DebuggerManager.WindowScale, ref m_LastWindowScale);
        }

        static void Write(string name, float value, ref float last)
        {
            if (value == last) return;
            last = value;
            Preferences.Set(Setting + name, value);
        }

        protected override void OnDrawScrollableWindow()
        {
            Gui.Label("<b>Window Settings</b>");
            Gui.BeginVertical("box");
            Gui.BeginHorizontal();
            Gui.Label("Position:", LabelWidth);
            Gui.Label("Drag window caption to move position.");
            Gui.EndHorizontal();
            var rect = m_DebuggerManager.WindowRect;
            if (Draw("Width:", rect.width, 1f, SmallestSide, GameWindow.Width - Margin) is { } width) m_DebuggerManager.WindowRect = rect with { width = width };
            // Read again because the width may just have been replaced. With the older copy,
            // changing the height would put the previous width back.
            rect = m_DebuggerManager.WindowRect;
            if (Draw("Height:", rect.height, 1f, SmallestSide, GameWindow.Height - Margin) is { } height) m_DebuggerManager.WindowRect = rect with { height = height };
            if (Draw("Scale:", m_DebuggerManager.WindowScale, 0.01f, SmallestScale, LargestScale) is { } scale) m_DebuggerManager.WindowScale = scale;
            if (Gui.Button("Reset Window Settings", height: 30f))
            {
                // Changes the manager only; the next OnUpdate saves the defaults like any other
                // change.
                m_DebuggerManager.WindowRect = DefaultWindowRect;
                m_DebuggerManager.WindowScale = DefaultWindowScale;
            }
            Gui.EndVertical();
        }

        /// <summary>Returns the new value, or null if it has not changed.</summary>
        static float? Draw(string title, float value, float step, float min, float max)
        {
            Gui.BeginHorizontal();
            Gui.Label(title, LabelWidth);
            var changed = value;
            // Applied before the slider, so the slider already shows the lower value. The plus
            // button comes after it and shows on the next draw.
            if (Gui.RepeatButton("-", StepWidth)) changed -= step;
            // Reserves the plus button's 30 and a gap of 4: with 300 free, the slider is 266 wide.
            changed = Gui.Slider(changed, min, max, Gui.FreeWidth - StepWidth - 4f);
            if (Gui.RepeatButton("+", StepWidth)) changed += step;
            Gui.EndHorizontal();
            // Also corrects a value that was out of range before any input. A window 1000 wide in
            // a game window of 800 is reduced to at most 780.
            changed = Maths.Clamp(changed, min, max);
            return changed != value ? changed : null;
        }
    }
}
