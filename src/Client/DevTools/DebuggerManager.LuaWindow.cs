/*
 * Gives developers a page to type or download script code, run it in the game's script state and
 * read what it printed and returned. ExecuteLuaString wraps the input in ScriptFormat, records it
 * in the history and passes it to Run, which limits the time and restores the global print
 * function. Downloads take a separate path: StartDownload sends a request, OnUpdate polls it
 * through UpdateDownload, and the reply replaces the input text without being run. Initialize must
 * come before a run, because it prepares the colour texts used in the output.
 */
using System.Text.RegularExpressions;
using Engine;
using GCGame;
using Scripting;

namespace KRCommon;

public partial class DebuggerManager
{
    /// <summary>Runs code entered by a developer in the game's script state, and shows its output and result.</summary>
    public sealed partial class LuaWindow : IDebuggerWindow
    {
        const float ButtonHeight = 25f, ButtonWidth = 100f;
        /// <summary>The maximum duration of a run. It is needed because the code can remove the debug hook that detects infinite loops.</summary>
        static readonly TimeSpan longestRun = TimeSpan.FromSeconds(0.3);

        // A debug hook stops code that runs for too long. After its first error, it raises another each time it is called, because a protected call
        // in a loop could catch a single error and continue. The code of this wrapper itself is not affected.
        const string ScriptFormat = """
            local print_backup, xpcall, tostring, concat, sethook, getinfo, error = print, xpcall, tostring, table.concat, debug.sethook, debug.getinfo, error
            local load, traceback = loadstring, debug.traceback
            local pieces, length, max_length, too_long = {{}}, 0, {0}, false
            local input = [{4}[
            {1}
            ]{4}]
            local function append(new_str)
              if too_long then return end
              pieces[#pieces + 1] = new_str
              length = length + #new_str
              too_long = length > max_length
            end
            function print(...)
              args = {{...}}
              for i, value in ipairs(args) do
                if i > 1 then append("\t") end
                append(tostring(value))
              end
              append("\n")
            end
            local wrapper, ended = getinfo(1, "f").func, false
            local function strike()
              local running = getinfo(2, "f")
              if ended or running and running.func == wrapper then return end
              sethook(strike, "", 1)
              error("Infinite loop!?")
            end
            sethook(strike, "", 1e5)
            local _, result = xpcall(function()
              local chunk, message = load(input)
              if not chunk then error(message, 0) end
              return (chunk())
            end, traceback)
            ended = true
            sethook()
            print = print_backup
            if too_long then pieces[#pieces + 1] = "\nToo much output.\n" end
            if #pieces > 0 then pieces[#pieces + 1] = "\n" end
            pieces[#pieces + 1] = "<color=#{3}>" .. (result == nil and "" or tostring(result)) .. "</color>"
            return "<color=#{2}>" .. concat(pieces) .. "</color>"
            """;

        /// <summary>
        /// The output limit counts bytes of printed text. The piece that crosses it is kept whole
        /// and later ones are dropped: at 4000 of 4096, a piece of 200 is still added. The returned
        /// value is appended without being counted.
        /// </summary>
        public int m_OutputMaxLen = 4096, m_HistoryMaxCount = 50;
        /// <summary>
        /// Turned into text once in Initialize, so a later change has no effect on the output until
        /// that runs again.
        /// </summary>
        public Colour m_NormalOuputColor = Colour.White, m_ErrorOutputColor = Colour.Red;
        public string m_UrlStr = "127.0.0.1:8000/test.lua";
        string m_InputText = "", m_OutputText = "";
        Vector2 m_OutputScrollPos;
        string m_NormalOutputColorString = "", m_ErrorOutputColorString = "";
        LinkedList<string> m_History = new();
        /// <summary>
        /// The entry that Prev and Next start from, or null if none has been chosen.
        /// </summary>
        LinkedListNode<string>? m_SelectedHistory;
        bool m_ShowDownloadView;
        /// <summary>
        /// Not null exactly while a download is in progress. This blocks a second one and tells
        /// UpdateDownload whether there is anything to poll.
        /// </summary>
        WebRequest? m_DownloadRequest;

        public string Input { get => m_InputText; set => m_InputText = value; }
        public string Output => m_OutputText;
        internal bool IsDownloading => m_DownloadRequest is not null;

        public void Initialize(params object?[] args)
        {
            m_NormalOutputColorString = Utils.Converter.Color2Str(m_NormalOuputColor, false);
            m_ErrorOutputColorString = Utils.Converter.Color2Str(m_ErrorOutputColor, false);
            m_History = new LinkedList<string>();
        }

        public void Shutdown() { }
        public void OnEnter() { }
        public void OnLeave() { }
        public void OnUpdate(float elapseSeconds, float realElapseSeconds) => UpdateDownload();

        /// <summary>
        /// Returns the total number of equals signs. The delimiter of the script string uses one more so that the entered code cannot end the string
        /// early.
        /// </summary>
        public static int GetMaxConsecutiveEqualCount(string? str) => str?.Count(static c => c == '=') ?? 0;

        public void ExecuteLuaString()
        {
            if (string.IsNullOrEmpty(m_InputText)) return;
            // For an input with three equals signs the level is four of them, so the script string
            // opens with [====[ and only ]====] can close it.
            var level = new string('=', GetMaxConsecutiveEqualCount(m_InputText) + 1);
            // The format's line breaks are unified first, so the script does not depend on how
            // this source was saved. The wrapper compiles the input inside its protected call, so
            // syntax errors and runtime errors come back as ordinary text. That text, or the value
            // returned, is shown in the second colour after the printed output.
            var script = Utils.Text.Format(ScriptFormat.ReplaceLineEndings("\r\n"), m_OutputMaxLen, m_InputText, m_NormalOutputColorString, m_ErrorOutputColorString, level);
            // Recorded before the run, so code that fails can be recalled and corrected. Repeated
            // inputs are stored again.
            m_History.AddLast(m_InputText);
            while (m_History.Count > m_HistoryMaxCount) m_History.RemoveFirst();
            // Points at the code being run, so Prev goes to the one before it.
            m_SelectedHistory = m_History.Last;
            // Emptied first because the handler below appends, and an error must not follow the
            // output of an earlier run.
            m_OutputText = "";
            try
            {
                m_OutputText = Run(script) ?? "";
            }
            catch (ScriptException e)
            {
                // Reached by errors that escape the wrapper's own protected call, such as a run
                // that is cut off from outside.
                m_OutputText += Utils.Text.Format("\n<color=#{0}>{1}\n{2}</color>", m_ErrorOutputColorString, e.Message, e.StackTrace);
            }
        }

        /// <summary>Runs a script, then restores the global print function, even after an error.</summary>
        static string? Run(string script)
        {
            var lua = LuaManager.GetInstance();
            // Without a valid manager the script runs directly, with no time limit and no
            // restoring of print.
            if (!LuaManager.IsValid()) return lua.DoString<string>(script);
            // Fetched before the run. The wrapper puts print back only if it reaches its end, so
            // this reference covers a run that is stopped halfway. Both objects are disposed after
            // the finally block and can still be used there.
            using var globals = lua.GetLuaTable("_G");
            using var print = globals?.Get<ScriptFunction>("print");
            // Set just before the script starts and lifted in the finally block, so that later
            // calls made by the game are not limited.
            lua.LimitCalls(longestRun);
            try
            {
                return lua.DoString<string>(script);
            }
            finally
            {
                // If the script has ended the game, there is nothing to restore.
                if (LuaManager.IsValid())
                {
                    lua.LimitCalls(null);
                    globals?.Set("print", print);
                }
            }
        }

        /// <summary>
        /// Drops the selection together with its list. The input and output texts stay as they are.
        /// </summary>
        public void ClearHistory()
        {
            m_SelectedHistory = null;
            m_History.Clear();
        }

        /// <summary>
        /// Steps towards older entries and wraps around. With A, B and C stored and C selected,
        /// repeated calls give B, A and C again. With nothing selected it starts at the newest.
        /// </summary>
        public void UsePreviousInput() => Select(m_SelectedHistory?.Previous ?? m_History.Last);
        public void UseNextInput() => Select(m_SelectedHistory?.Next ?? m_History.First);

        /// <summary>
        /// The entry is null only if the history is empty, and then the typed text is kept.
        /// Otherwise the entry replaces the input but is not run.
        /// </summary>
        void Select(LinkedListNode<string>? entry)
        {
            if (entry is null) return;
            m_SelectedHistory = entry;
            m_InputText = entry.Value;
        }

        /// <summary>
        /// The scheme has to stand at the very start and consist of word characters, so "://"
        /// further along in an address does not count as one.
        /// </summary>
        [GeneratedRegex(@"^\w+://")]
        private static partial Regex Scheme();

        public void StartDownload()
        {
            if (m_DownloadRequest is not null || string.IsNullOrEmpty(m_UrlStr)) return;
            // Stored back in the field, so the text box shows the address that is really
            // requested.
            if (!Scheme().IsMatch(m_UrlStr)) m_UrlStr = "http://" + m_UrlStr;
            try
            {
                // Assigned before sending, so if Send throws, the handler can dispose of the
                // request. If the constructor throws, the field is still null and EndDownload does
                // nothing.
                m_DownloadRequest = new WebRequest("GET", m_UrlStr);
                m_DownloadRequest.Send();
            }
            catch (Exception e)
            {
                EndDownload();
                m_OutputText = Utils.Text.Format("<color=#{0}>{1}\n{2}</color>", m_ErrorOutputColorString, e.Message, e.StackTrace);
            }
        }

        public void UpdateDownload()
        {
            // Returns at once if there is no request or it is still running, which makes it cheap
            // to call on every update.
            if (m_DownloadRequest is not { Done: true } request) return;
            // The reply may be an error page rather than a script.
            if (request.HttpError) m_OutputText = Utils.Text.Format("<color=#{0}>{1}: {2}</color>", m_ErrorOutputColorString, m_UrlStr, request.Error);
            else if (!request.NetworkError) m_InputText = request.Text;
            // Comes last because the reply is read from the request above. It runs after success
            // and failure alike, so another download can start.
            EndDownload();
        }

        void EndDownload()
        {
            m_DownloadRequest?.Dispose();
            m_DownloadRequest = null;
        }

        public void OnDraw()
        {
            // Nothing else is drawn without a script manager, so the Run button cannot be reached.
            if (LuaManager.GetInstance() == null)
            {
                Gui.BeginVertical("box");
                Gui.Label("<color=yellow><b>You cannot use this page until lua manager is initialized.</b></color>");
                Gui.EndVertical();
                return;
            }
            Gui.BeginVertical("box");
            // Drawn before the text boxes, so a run or a recalled entry is already visible in this
            // draw. Run uses the input as the text area last returned it.
            DrawButtons();
            // Hiding these controls does not stop a download, since OnUpdate polls it whether or
            // not they are shown.
            if (m_ShowDownloadView)
            {
                Gui.BeginHorizontal();
                m_UrlStr = Gui.TextField(m_UrlStr, width: Gui.FreeWidth - ButtonWidth - 4f);
                if (Gui.Button("Download", ButtonWidth)) StartDownload();
                Gui.EndHorizontal();
            }
            // The returned text is kept as the input, so edits made here replace what a download
            // or the history put there.
            m_InputText = Gui.TextArea(m_InputText, 100f);
            Gui.EndVertical();
            Gui.BeginVertical("box");
            m_OutputScrollPos = Gui.BeginScroll(m_OutputScrollPos, height: 150f, id: GetHashCode());
            Gui.Label(m_OutputText);
            Gui.EndScroll();
            Gui.EndVertical();
            Gui.Label("<color=grey>Code that runs too long is stopped. Calls into the game cannot be interrupted and finish first.</color>");
        }

        void DrawButtons()
        {
            Gui.BeginHorizontal();
            if (Gui.Button("Run", ButtonWidth, ButtonHeight)) ExecuteLuaString();
            if (Gui.Button("Clear Input", ButtonWidth, ButtonHeight)) m_InputText = "";
            if (Gui.Button("Clear History", ButtonWidth, ButtonHeight)) ClearHistory();
            if (Gui.Button("Prev", ButtonWidth, ButtonHeight)) UsePreviousInput();
            if (Gui.Button("Next", ButtonWidth, ButtonHeight)) UseNextInput();
            if (Gui.Button(m_ShowDownloadView ? "Hide Download" : "Show Download", ButtonWidth, ButtonHeight)) m_ShowDownloadView = !m_ShowDownloadView;
            Gui.EndHorizontal();
        }
    }
}
