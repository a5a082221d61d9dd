/*
 * Offers two measurements on one page. Each button of the upper box asks the platform for a number
 * through PhoneCalls and keeps the answer as text until the next click. The lower box belongs to
 * FpsSampler, which OnUpdate feeds once per update and which counts frames only between its start
 * and stop. Initialize has to run before the page is drawn, because it creates the sampler and the
 * buttons.
 */
using System.Globalization;
using Engine;
using static GCGame.Utils;

namespace KRCommon;

public partial class DebuggerManager
{
    const string NotSampledText = "<Not sampled>";

    /// <summary>Shows the processor and memory usage reported by the platform, and counts slow frames between two clicks.</summary>
    public sealed class SimpleProfilerSampleWindow : ScrollableDebuggerWindowBase
    {
        /// <summary>The activity that runs the game on phones. On computers, it is simulated.</summary>
        const string Activity = "currentActivity";

        /// <summary>
        /// Set between Initialize and Shutdown. While it is null, Ask returns 0 without calling the
        /// platform.
        /// </summary>
        string? m_AndroidActivity;
        readonly List<AndroidProfilerSampleView> m_AndroidProfilerSampleViews = [];
        FpsSampler m_FpsSampler = null!;
        /// <summary>
        /// Read by Initialize, which sizes the sampler's counters to it. Assigning another array
        /// later has no effect until Initialize runs again.
        /// </summary>
        public int[] m_FpsSteps = [20, 30, 60];

        public override void Initialize(params object?[] args)
        {
            m_FpsSampler = new FpsSampler(m_FpsSteps, DrawItem);
            m_AndroidActivity = Activity;
            // Without this, a second Initialize would show each button twice.
            m_AndroidProfilerSampleViews.Clear();
            m_AndroidProfilerSampleViews.Add(new AndroidProfilerSampleView { ButtonText = "Sample CPU Rate", TitleText = "CPU Rate:", OnButtonClick = SampleCPURate });
            m_AndroidProfilerSampleViews.Add(new AndroidProfilerSampleView { ButtonText = "Sample Memory Size", TitleText = "Memory Size:", OnButtonClick = SampleMemorySize });
        }

        public override void Shutdown()
        {
            m_AndroidActivity = null;
            m_AndroidProfilerSampleViews.Clear();
        }

        /// <summary>
        /// The cast drops the fraction, so 12.9 is shown as "12 %". The result goes into the view
        /// that was clicked.
        /// </summary>
        public void SampleCPURate(AndroidProfilerSampleView view) => view.ContentText = Text.Format("{0} %", (int)Ask("getGameCpuRate"));
        public void SampleMemorySize(AndroidProfilerSampleView view) => view.ContentText = Text.Format("{0} M", (int)Ask("getGameMemorySize"));

        float Ask(string method) => m_AndroidActivity is { } activity ? PhoneCalls.Static<float>(activity, method) : 0f;

        public override void OnUpdate(float elapseSeconds, float realElapseSeconds) => m_FpsSampler?.Update(elapseSeconds, realElapseSeconds);

        protected override void OnDrawScrollableWindow()
        {
            Gui.Label("<b>Android Native Functionalities</b>");
            Gui.BeginVertical("box");
            foreach (var view in m_AndroidProfilerSampleViews) view.Draw();
            Gui.EndVertical();
            Gui.Label("<b>FPS Sampler</b>");
            Gui.BeginVertical("box");
            m_FpsSampler.Draw();
            Gui.EndVertical();
        }
    }

    /// <summary>A button and the value that it measures.</summary>
    public sealed class AndroidProfilerSampleView
    {
        const int ButtonWidth = 150, TitleWidth = 150, ContentWidth = 200;

        /// <summary>
        /// Holds the last answer, so the value stays visible until the button is pressed again.
        /// </summary>
        public string ButtonText = "", TitleText = "", ContentText = NotSampledText;
        public Action<AndroidProfilerSampleView>? OnButtonClick;

        public void Draw()
        {
            Gui.BeginHorizontal();
            // The click runs before the labels are drawn, so a new value is visible at once.
            if (Gui.Button(ButtonText, ButtonWidth)) CallOnButtonClick();
            Gui.Label(TitleText, TitleWidth);
            Gui.Label(ContentText, ContentWidth);
            Gui.EndHorizontal();
        }

        public void CallOnButtonClick() => OnButtonClick?.Invoke(this);
    }

    /// <summary>Counts frames, and how many of them were slower than each of the given frame rates.</summary>
    public sealed class FpsSampler(int[] fpsSteps, Action<string, string>? drawItemDelegate)
    {
        readonly Action<string, string>? m_DrawItemDelegate = drawItemDelegate;
        readonly int[] m_FpsSteps = fpsSteps;
        /// <summary>
        /// This list and the display texts run parallel to m_FpsSteps: index i refers to the same
        /// frame rate in all three.
        /// </summary>
        readonly List<int> m_FrameCountAtSteps = [.. fpsSteps.Select(static _ => 0)];
        readonly List<string> m_DisplayFrameCountAtSteps = [.. fpsSteps.Select(static _ => NotSampledText)];
        bool m_Sampling;
        DateTime m_StartTime, m_StopTime;
        int m_FrameCount;
        /// <summary>
        /// Texts of the last finished run. They are separate from the live counters, so the rows
        /// keep still while a new run is counting.
        /// </summary>
        string m_DisplayDuration = NotSampledText, m_DisplayFrameCount = NotSampledText, m_DisplayStartTime = NotSampledText, m_DisplayStopTime = NotSampledText;

        /// <summary>
        /// Does nothing during a run, so a repeated call cannot reset the start time or the
        /// counters.
        /// </summary>
        public void StartSampling()
        {
            if (m_Sampling) return;
            (m_FrameCount, m_Sampling, m_StartTime) = (0, true, DateTime.Now);
            for (var i = 0; i < m_FrameCountAtSteps.Count; i++) m_FrameCountAtSteps[i] = 0;
        }

        /// <summary>
        /// The stop time must be set before RefreshDisplayData, which computes the duration from
        /// it.
        /// </summary>
        public void StopSampling()
        {
            if (!m_Sampling) return;
            (m_Sampling, m_StopTime) = (false, DateTime.Now);
            RefreshDisplayData();
        }

        public void Update(float elapseSeconds, float realElapseSeconds)
        {
            // A frame with no real time has no meaningful rate, so it is left out of the total as
            // well.
            if (!m_Sampling || realElapseSeconds == 0f) return;
            m_FrameCount++;
            // A frame of 0.04 real seconds runs at 25 FPS, so with steps 20, 30 and 60 it counts
            // for 30 and 60 but not for 20. One frame can count for several steps, so the
            // percentages may add up to more than 100.
            for (var i = 0; i < m_FpsSteps.Length; i++)
                if (m_FpsSteps[i] > 1f / realElapseSeconds) m_FrameCountAtSteps[i]++;
        }

        public void RefreshDisplayData()
        {
            // A run without frames leaves the earlier texts in place, and the share below is never
            // divided by zero.
            if (m_FrameCount < 1) return;
            m_DisplayStartTime = m_StartTime.ToString(CultureInfo.InvariantCulture);
            m_DisplayStopTime = m_StopTime.ToString(CultureInfo.InvariantCulture);
            m_DisplayDuration = (m_StopTime - m_StartTime).ToString();
            m_DisplayFrameCount = Text.Format("{0:N0}", m_FrameCount);
            // With 120 frames, 30 of them below a step, that row shows 30 and a share of 25
            // percent.
            for (var i = 0; i < m_FpsSteps.Length; i++)
                m_DisplayFrameCountAtSteps[i] = Text.Format("{0:#,##0} ({1:P1})", m_FrameCountAtSteps[i], (float)m_FrameCountAtSteps[i] / m_FrameCount);
        }

        public void Draw()
        {
            // One button both starts and stops: its caption and its action depend on m_Sampling.
            if (Gui.Button(m_Sampling ? "Stop Sampling" : "Start Sampling", height: 30f))
            {
                if (m_Sampling) StopSampling();
                else StartSampling();
            }
            DrawItem("Start Time:", m_DisplayStartTime);
            DrawItem("Stop Time:", m_DisplayStopTime);
            DrawItem("Duration:", m_DisplayDuration);
            DrawItem("Total Frame Count:", m_DisplayFrameCount);
            for (var i = 0; i < m_FpsSteps.Length; i++) DrawItem(Text.Format("< {0} FPS:", m_FpsSteps[i]), m_DisplayFrameCountAtSteps[i]);
        }

        /// <summary>
        /// Without a delegate, sampling still works but no rows are drawn.
        /// </summary>
        public void DrawItem(string title, string content) => m_DrawItemDelegate?.Invoke(title, content);
    }
}
