/*
 * Collects log messages in a bounded linked list and draws them with filters, counts and the
 * details of one selected entry. For developers, Initialize registers OnLogMessageReceived, which
 * appends each message and drops the oldest above MaxLine. OnDraw counts the list, draws the
 * switches, then the lines, then the selected entry; DrawLines settles the selection that
 * DrawSelected reads, so this order matters. The switches are plain fields changed by the controls
 * or the properties, and OnUpdate saves those that differ from their last saved copy.
 */
using Engine;
using static GCGame.Utils;
using LogNode = KRCommon.LogManager.LogNode;

namespace KRCommon;

public partial class DebuggerManager
{
    /// <summary>Shows the latest log messages, and the stack trace of the selected one.</summary>
    public sealed class ConsoleWindow : IDebuggerWindow
    {
        /// <summary>A colour with one byte per channel.</summary>
        public readonly record struct Colour32(byte R, byte G, byte B, byte A)
        {
            /// <summary>
            /// Converts channel by channel. For example, FatalColor below has the channels 0.7, 0.2
            /// and 0.2, which become 178, 51 and 51, written b23333 by ToString.
            /// </summary>
            public static Colour32 From(Colour c) => new(Byte(c.r), Byte(c.g), Byte(c.b), Byte(c.a));
            public Colour ToColour() => Colour.FromBytes(R, G, B, A);
            /// <summary>
            /// The result goes straight into color tags. Two digits per channel keep the length at
            /// eight, so a channel of 4 becomes 04.
            /// </summary>
            public override string ToString() => $"{R:x2}{G:x2}{B:x2}{A:x2}";
            /// <summary>
            /// Clamping comes first, because a channel above 1 would not fit in a byte. The cast
            /// drops the fraction: 0.7 gives 178.5 and then 178.
            /// </summary>
            static byte Byte(float channel) => (byte)(Maths.Clamp01(channel) * 255f);
        }

        const string Setting = "Debugger.Console.";
        const float ButtonWidth = 100f, ToggleWidth = 90f, StackHeight = 100f;
        /// <summary>Longer messages are truncated here. The log file contains the full text.</summary>
        const int LongestMessage = 4000;

        /// <summary>
        /// Oldest message first. A linked list makes it cheap to drop from the front, and its nodes
        /// serve as the identity of the selected message.
        /// </summary>
        readonly LinkedList<LogNode> m_Logs = new();
        Vector2 m_LogScrollPosition, m_StackScrollPosition;
        int m_InfoCount, m_WarningCount, m_ErrorCount, m_FatalCount;
        /// <summary>
        /// Holds the node rather than its text, so two messages with equal text can still be told
        /// apart. Null means that nothing is selected.
        /// </summary>
        LinkedListNode<LogNode>? m_SelectedNode;
        /// <summary>
        /// The values last read from or written to the preferences. OnUpdate compares the current
        /// switches with them.
        /// </summary>
        bool m_LastLockScroll = true, m_LastInfoFilter = true, m_LastWarningFilter = true, m_LastErrorFilter = true, m_LastFatalFilter = true;
        bool m_LockScroll = true, m_InfoFilter = true, m_WarningFilter = true, m_ErrorFilter = true, m_FatalFilter = true;
        string m_DateTimeFormat = "[HH:mm:ss.fff] ";

        public bool LockScroll { get => m_LockScroll; set => m_LockScroll = value; }
        /// <summary>
        /// Applied when a message arrives, so a lower value trims the list at the next message. It
        /// must not be negative, because RemoveFirst throws on an empty list.
        /// </summary>
        public int MaxLine { get; set; } = 300;
        /// <summary>
        /// Null is stored as an empty string, so the field itself is never null.
        /// </summary>
        public string? DateTimeFormat { get => m_DateTimeFormat; set => m_DateTimeFormat = value ?? ""; }
        public bool InfoFilter { get => m_InfoFilter; set => m_InfoFilter = value; }
        public bool WarningFilter { get => m_WarningFilter; set => m_WarningFilter = value; }
        public bool ErrorFilter { get => m_ErrorFilter; set => m_ErrorFilter = value; }
        public bool FatalFilter { get => m_FatalFilter; set => m_FatalFilter = value; }
        /// <summary>
        /// The four counts are as old as the last RefreshCount call, which OnDraw makes before
        /// anything else.
        /// </summary>
        public int InfoCount => m_InfoCount;
        public int WarningCount => m_WarningCount;
        public int ErrorCount => m_ErrorCount;
        public int FatalCount => m_FatalCount;
        public Colour32 InfoColor { get; set; } = Colour32.From(Colour.White);
        public Colour32 WarningColor { get; set; } = Colour32.From(new Colour(1f, 0.92156863f, 0.015686275f));
        public Colour32 ErrorColor { get; set; } = Colour32.From(Colour.Red);
        public Colour32 FatalColor { get; set; } = Colour32.From(new Colour(0.7f, 0.2f, 0.2f));

        public void Initialize(params object?[] args)
        {
            // Only developers can see these messages. Do not collect them for players, because stack traces use a lot of memory.
            if (GameStart.IsForDevelopers) GameManager.Log.RegisterLogCallback(OnLogMessageReceived);
            // From here on the stored values replace whatever the properties were set to before.
            Read("LockScroll", out m_LockScroll, out m_LastLockScroll);
            Read("InfoFilter", out m_InfoFilter, out m_LastInfoFilter);
            Read("WarningFilter", out m_WarningFilter, out m_LastWarningFilter);
            Read("ErrorFilter", out m_ErrorFilter, out m_LastErrorFilter);
            Read("FatalFilter", out m_FatalFilter, out m_LastFatalFilter);

            // A missing preference counts as 1, so every switch starts on. Setting both variables
            // to the same value keeps the first OnUpdate from writing anything back.
            static void Read(string name, out bool setting, out bool last) => setting = last = Preferences.GetInt(Setting + name, 1) != 0;
        }

        public void Shutdown()
        {
            // The manager or its log may already be gone when this runs, and then there is nothing
            // to unregister from.
            if (GameManager.gameManager != null && GameManager.Log != null) GameManager.Log.UnregisterLogCallback(OnLogMessageReceived);
            Clear();
        }

        public void OnEnter() { }
        public void OnLeave() { }

        public void OnUpdate(float elapseSeconds, float realElapseSeconds)
        {
            Write("LockScroll", m_LockScroll, ref m_LastLockScroll);
            Write("InfoFilter", m_InfoFilter, ref m_LastInfoFilter);
            Write("WarningFilter", m_WarningFilter, ref m_LastWarningFilter);
            Write("ErrorFilter", m_ErrorFilter, ref m_LastErrorFilter);
            Write("FatalFilter", m_FatalFilter, ref m_LastFatalFilter);

            static void Write(string name, bool setting, ref bool last)
            {
                // Called for five switches on every update, so it touches the preferences only
                // after a real change.
                if (setting == last) return;
                last = setting;
                Preferences.Set(Setting + name, setting ? 1 : 0);
            }
        }

        public void OnLogMessageReceived(LogNode logNode)
        {
            // Adding before trimming keeps the newest message: with MaxLine 300 and a full list,
            // the count goes to 301 and back to 300.
            m_Logs.AddLast(logNode);
            while (m_Logs.Count > MaxLine) m_Logs.RemoveFirst();
        }

        /// <summary>
        /// Leaves m_SelectedNode alone. When the button calls this, DrawLines runs next, finds no
        /// line switched on and resets the selection.
        /// </summary>
        public void Clear() => m_Logs.Clear();

        /// <summary>
        /// Recounts the whole list, so adding, trimming and clearing need no bookkeeping. Filters
        /// do not affect the counts, and kinds other than these four are not counted.
        /// </summary>
        public void RefreshCount()
        {
            m_InfoCount = m_WarningCount = m_ErrorCount = m_FatalCount = 0;
            for (var node = m_Logs.First; node != null; node = node.Next)
            {
                switch (node.ValueRef.LogType)
                {
                    case LogKind.Error: m_ErrorCount++; break;
                    case LogKind.Warning: m_WarningCount++; break;
                    case LogKind.Log: m_InfoCount++; break;
                    case LogKind.Exception: m_FatalCount++; break;
                }
            }
        }

        /// <summary>
        /// LogKind.Exception is what the window calls fatal. Any other kind is white, and IsShown
        /// lets it through whatever the filters are.
        /// </summary>
        public Colour32 GetLogStringColor(LogKind logType) => logType switch
        {
            LogKind.Error => ErrorColor,
            LogKind.Warning => WarningColor,
            LogKind.Log => InfoColor,
            LogKind.Exception => FatalColor,
            _ => new Colour32(255, 255, 255, 255),
        };

        public string GetLogString(LogNode logNode)
        {
            // The invariant culture keeps the separators in the format from changing with the
            // system language.
            var time = logNode.LogTime.ToString(m_DateTimeFormat, System.Globalization.CultureInfo.InvariantCulture);
            return $"<color=#{GetLogStringColor(logNode.LogType)}>{time}{Short(logNode.LogMessage)}</color>";
        }

        public void OnDraw()
        {
            RefreshCount();
            DrawSwitches();
            Gui.BeginVertical("box");
            // Overwrites the offset before every draw while the lock is on, which asks for the end
            // of the list and overrides scrolling by hand.
            if (m_LockScroll) m_LogScrollPosition.y = float.MaxValue;
            // Leaves room for the stack trace below: 500 free gives 500 - 100 - 12 = 388, while
            // 150 free would give 38 and is raised to 100.
            m_LogScrollPosition = Gui.BeginScroll(m_LogScrollPosition, height: MathF.Max(StackHeight, Gui.FreeHeight - StackHeight - 12f), id: GetHashCode());
            DrawLines();
            Gui.EndScroll();
            Gui.EndVertical();
            DrawSelected();
        }

        void DrawSwitches()
        {
            Gui.BeginHorizontal();
            if (Gui.Button("Clear All", ButtonWidth)) Clear();
            m_LockScroll = Gui.Toggle(m_LockScroll, "Lock Scroll", ToggleWidth);
            Gui.FlexibleSpace();
            m_InfoFilter = Gui.Toggle(m_InfoFilter, Text.Format("Info ({0})", m_InfoCount), ToggleWidth);
            m_WarningFilter = Gui.Toggle(m_WarningFilter, Text.Format("Warning ({0})", m_WarningCount), ToggleWidth);
            m_ErrorFilter = Gui.Toggle(m_ErrorFilter, Text.Format("Error ({0})", m_ErrorCount), ToggleWidth);
            m_FatalFilter = Gui.Toggle(m_FatalFilter, Text.Format("Fatal ({0})", m_FatalCount), ToggleWidth);
            Gui.EndHorizontal();
        }

        /// <summary>
        /// Draws the messages. New messages can be logged while this loop runs. If the list is full, they remove the oldest ones, which can include
        /// the message that is being drawn.
        /// </summary>
        void DrawLines()
        {
            // Becomes true when a drawn line is switched on. If it stays false, the selected line
            // was switched off, hidden by a filter or removed, and the selection ends.
            var anySelected = false;
            for (var node = m_Logs.First; node != null; node = node.Next)
            {
                if (!IsShown(node.ValueRef.LogType)) continue;
                // The toggle returns its new state: true for the line that stays selected or was
                // just clicked, false for the rest.
                if (!Gui.Toggle(m_SelectedNode == node, GetLogString(node.ValueRef))) continue;
                anySelected = true;
                if (m_SelectedNode == node) continue;
                // Selecting another line moves the single selection here and sends the stack trace
                // back to its top.
                m_SelectedNode = node;
                m_StackScrollPosition = default;
            }
            if (!anySelected) m_SelectedNode = null;
        }

        bool IsShown(LogKind type) => type switch
        {
            LogKind.Error => m_ErrorFilter,
            LogKind.Warning => m_WarningFilter,
            LogKind.Log => m_InfoFilter,
            LogKind.Exception => m_FatalFilter,
            _ => true,
        };

        void DrawSelected()
        {
            Gui.BeginVertical("box");
            // The id is one higher than that of the message list, so the two scroll views of this
            // window stay distinct.
            m_StackScrollPosition = Gui.BeginScroll(m_StackScrollPosition, height: StackHeight, id: GetHashCode() + 1);
            if (m_SelectedNode is { } selected)
            {
                Gui.Label(Text.Format("<color=#{0}><b>{1}</b></color>", GetLogStringColor(selected.Value.LogType), Short(selected.Value.LogMessage)));
                Gui.Label(selected.Value.StackTrace ?? "");
            }
            Gui.EndScroll();
            Gui.EndVertical();
        }

        /// <summary>
        /// A text of 4000 characters is returned whole, and one of 4001 becomes its first 4000 plus
        /// the ellipsis. Callers shorten before adding tags, so the closing tag is not cut off.
        /// </summary>
        static string Short(string message) => message.Length <= LongestMessage ? message : message[..LongestMessage] + " …";
    }
}
