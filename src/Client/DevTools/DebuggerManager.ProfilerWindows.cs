/*
 * Provides two kinds of memory page. The first reads the garbage collector's and the process's
 * figures anew at each draw. The second works on demand: its button calls TakeSample, which copies
 * names, types and sizes, sorts them, marks repeated entries and adds up the totals. Later draws
 * only read that stored result, so the list stays as it was until the next click.
 */
using System.Diagnostics;
using System.Globalization;
using Engine;
using static GCGame.Utils;

namespace KRCommon;

public partial class DebuggerManager
{
    public sealed class ProfilerInformationWindow : ScrollableDebuggerWindowBase
    {
        /// <summary>
        /// Bytes in a megabyte, 1024 * 1024.
        /// </summary>
        const int MBSize = 1048576;

        protected override void OnDrawScrollableWindow()
        {
            // Describes the state at the latest garbage collection, not at this moment, so its
            // figures can lag behind the used size read below.
            var memory = GC.GetGCMemoryInfo();
            // Process holds system resources, and this method runs at each draw, so the object is
            // disposed as soon as the section is drawn.
            using var process = Process.GetCurrentProcess();
            // Passing false reads the current estimate without waiting for a collection, which
            // would stall the game at every draw. As this number is newer than the committed size,
            // the subtraction below can go under zero and is therefore clamped to 0.
            var used = GC.GetTotalMemory(false);
            DrawSection("Profiler Information",
                ("Supported:", $"{false}"),
                ("Enabled:", $"{false}"),
                ("Enable Binary Log:", $"{false}"),
                (".NET Used Size:", Size(used)),
                (".NET Heap Size:", Size(memory.TotalCommittedBytes)),
                ("Used Heap Size:", Size(memory.HeapSizeBytes)),
                ("Total Allocated Memory:", Size(process.WorkingSet64)),
                ("Total Reserved Memory:", Size(process.PrivateMemorySize64)),
                ("Total Unused Reserved Memory:", Size(Math.Max(0, memory.TotalCommittedBytes - used))),
                ("Temp Allocator Size:", Size(0)));
        }

        /// <summary>
        /// 1572864 bytes give 1572864 / 1048576 = "1.500 MB". The invariant culture keeps the
        /// decimal point the same on every system.
        /// </summary>
        static string Size(long bytes) => string.Create(CultureInfo.InvariantCulture, $"{(float)bytes / MBSize:F3} MB");
    }

    /// <summary>Lists the largest objects of a type, and highlights possible duplicates.</summary>
    public sealed class RuntimeMemoryInformationWindow<T> : ScrollableDebuggerWindowBase where T : EngineObject
    {
        public sealed class Sample(string name, string type, long size)
        {
            readonly string m_Name = name, m_Type = type;
            readonly long m_Size = size;

            public string Name => m_Name;
            public string Type => m_Type;
            public long Size => m_Size;
            public bool Highlight { get; set; }
        }

        /// <summary>
        /// Limits the rows drawn, not the sample: the totals and the duplicate search cover all
        /// objects. Because the list is sorted by size, the rows left out are the smallest.
        /// </summary>
        const int ShowSampleCount = 300;
        const float TypeWidth = 240f, SizeWidth = 80f;

        /// <summary>
        /// MinValue means that no sample was taken yet. This tells that state apart from a sample
        /// that found no objects.
        /// </summary>
        DateTime m_SampleTime = DateTime.MinValue;
        /// <summary>
        /// The duplicate size is a part of the sample size, not an addition to it.
        /// </summary>
        long m_SampleSize, m_DuplicateSampleSize;
        int m_DuplicateSimpleCount;
        readonly List<Sample> m_Samples = [];

        public IReadOnlyList<Sample> Samples => m_Samples;
        public long DuplicateSize => m_DuplicateSampleSize;
        public int DuplicateCount => m_DuplicateSimpleCount;

        /// <summary>Takes a new sample. It contains names and sizes but no references, which would keep the objects alive.</summary>
        public void TakeSample() => TakeSample(MemoryUse.Sample(typeof(T)));

        /// <summary>
        /// Does the work of the public overload on a given list. It resets the totals and the list
        /// first, so samples replace each other and never add up.
        /// </summary>
        internal void TakeSample(List<(string Name, string Type, long Bytes)> living)
        {
            m_SampleTime = DateTime.Now;
            m_SampleSize = m_DuplicateSampleSize = 0;
            m_DuplicateSimpleCount = 0;
            m_Samples.Clear();
            foreach (var (name, type, bytes) in living)
            {
                m_SampleSize += bytes;
                m_Samples.Add(new Sample(name, type, bytes));
            }
            // The loop below compares neighbours only, so equal samples must stand side by side
            // before it runs.
            m_Samples.Sort(SampleComparer);
            // The first of a group of equals is neither marked nor counted. Three equal samples of
            // 2048 bytes give two highlighted rows, a count of 2 and a duplicate size of 4096.
            for (var i = 1; i < m_Samples.Count; i++)
            {
                var (one, before) = (m_Samples[i], m_Samples[i - 1]);
                if (one.Name != before.Name || one.Type != before.Type || one.Size != before.Size) continue;
                one.Highlight = true;
                m_DuplicateSampleSize += one.Size;
                m_DuplicateSimpleCount++;
            }
        }

        /// <summary>
        /// Comparing b with a puts the largest size first. Ties are ordered by type and then by
        /// name, both ascending, which also brings duplicates together.
        /// </summary>
        public static int SampleComparer(Sample a, Sample b)
        {
            var order = b.Size.CompareTo(a.Size);
            if (order == 0) order = string.Compare(a.Type, b.Type, StringComparison.CurrentCulture);
            return order != 0 ? order : string.Compare(a.Name, b.Name, StringComparison.CurrentCulture);
        }

        /// <summary>
        /// Sizes below 1024 stay in bytes. 1536 passes the loop once and becomes 1.50 KB; 1048576
        /// passes twice and becomes 1.00 MB. The loop stops at TB, so larger sizes just show a
        /// bigger number.
        /// </summary>
        public static string GetSizeString(long size)
        {
            if (size < 1024) return Text.Format("{0} Bytes", size);
            var (left, units) = ((float)size, (string[])["KB", "MB", "GB", "TB"]);
            var unit = -1;
            do
            {
                left /= 1024f;
                unit++;
            }
            while (size >= 1L << (10 * (unit + 2)) && unit < units.Length - 1);
            return Text.Format("{0:F2} {1}", left, units[unit]);
        }

        protected override void OnDrawScrollableWindow()
        {
            var type = typeof(T).Name;
            Gui.Label(Text.Format("<b>{0} Runtime Memory Information</b>", type));
            Gui.BeginVertical("box");
            // The click is handled before the rows are drawn, so the new sample shows up in the
            // same pass.
            if (Gui.Button(Text.Format("Take Sample for {0}", type), height: 30f)) TakeSample();
            Gui.Label(m_SampleTime == DateTime.MinValue ? Text.Format("<b>Please take sample for {0} first.</b>", type) : Summary(type));
            if (m_Samples.Count > 0) DrawRow(Text.Format("<b>{0} Name</b>", type), "<b>Type</b>", "<b>Size</b>");
            for (var i = 0; i < Math.Min(m_Samples.Count, ShowSampleCount); i++)
            {
                var sample = m_Samples[i];
                if (sample.Highlight) DrawRow(Yellow(sample.Name), Yellow(sample.Type), Yellow(GetSizeString(sample.Size)));
                else DrawRow(sample.Name, sample.Type, GetSizeString(sample.Size));
            }
            Gui.EndVertical();
        }

        string Summary(string type)
        {
            var known = Text.Format("{0} {1}s ({2}) obtained at {3:yyyy-MM-dd HH:mm:ss}", m_Samples.Count, type, GetSizeString(m_SampleSize), m_SampleTime);
            return m_DuplicateSimpleCount == 0 ? Text.Format("<b>{0}.</b>", known)
                : Text.Format("<b>{0}, while {1} {2}s ({3}) might be duplicated.</b>", known, m_DuplicateSimpleCount, type, GetSizeString(m_DuplicateSampleSize));
        }

        static string Yellow(string text) => Text.Format("<color=yellow>{0}</color>", text);

        static void DrawRow(string name, string type, string size)
        {
            Gui.BeginHorizontal();
            // The name column takes what the two fixed columns leave of the free width, so it
            // grows and shrinks with the window.
            Gui.Label(name, Gui.FreeWidth - TypeWidth - SizeWidth - 8f);
            Gui.Label(type, TypeWidth);
            Gui.Label(size, SizeWidth);
            Gui.EndHorizontal();
        }
    }
}
