/*
 * Holds the debugger's page objects and the table that gives each one its path, plus the base
 * class for pages that scroll. OnStart walks the Pages table and passes each pair to
 * RegisterDebuggerWindow, which files the page under its path and initializes it. From then on the
 * window's draw code calls OnDraw on the selected page, and the scrolling base class wraps the
 * page's own drawing in a scroll area. The page objects live in fields because other code reaches
 * some of them directly, and because their state has to last between draws.
 */
using Engine;
using WidgetKit;

namespace KRCommon;

// The list of pages, and the base class of those that scroll.
public partial class DebuggerManager
{
    /// <summary>
    /// Serves as more than a page: DrawFps refreshes this object and reads its warning, error and
    /// fatal counts and colours for the small button, even while the full window is closed.
    /// </summary>
    public ConsoleWindow m_ConsoleWindow = new();
    readonly SystemInformationWindow m_SystemInformationWindow = new();
    readonly EnvironmentInformationWindow m_EnvironmentInformationWindow = new();
    readonly ScreenInformationWindow m_ScreenInformationWindow = new();
    readonly GraphicsInformationWindow m_GraphicsInformationWindow = new();
    readonly InputSummaryInformationWindow m_InputSummaryInformationWindow = new();
    readonly InputTouchInformationWindow m_InputTouchInformationWindow = new();
    readonly InputLocationInformationWindow m_InputLocationInformationWindow = new();
    readonly InputAccelerationInformationWindow m_InputAccelerationInformationWindow = new();
    readonly InputGyroscopeInformationWindow m_InputGyroscopeInformationWindow = new();
    readonly InputCompassInformationWindow m_InputCompassInformationWindow = new();
    readonly PathInformationWindow m_PathInformationWindow = new();
    readonly SceneInformationWindow m_SceneInformationWindow = new();
    readonly TimeInformationWindow m_TimeInformationWindow = new();
    readonly QualityInformationWindow m_QualityInformationWindow = new();
    readonly ProfilerInformationWindow m_ProfilerInformationWindow = new();
    /// <summary>
    /// Each type argument gives a separate page with its own sample, so a sample taken on one
    /// memory page leaves the others unchanged. EngineObject is the constraint on the type
    /// parameter, which makes this the widest of these lists.
    /// </summary>
    readonly RuntimeMemoryInformationWindow<EngineObject> m_RuntimeMemoryAllInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<Texture> m_RuntimeMemoryTextureInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<Mesh> m_RuntimeMemoryMeshInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<Material> m_RuntimeMemoryMaterialInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<Clip> m_RuntimeMemoryAnimationClipInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<AudioClip> m_RuntimeMemoryAudioClipInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<KitFont> m_RuntimeMemoryFontInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<SceneObject> m_RuntimeMemorySceneObjectInformationWindow = new();
    readonly RuntimeMemoryInformationWindow<Component> m_RuntimeMemoryComponentInformationWindow = new();
    public SimpleProfilerSampleWindow m_SimpleProfilerSampleWindow = new();
    public LuaWindow m_LuaWindow = new();
    /// <summary>
    /// SavePosition calls OnUpdate on this object directly to store the window's position, so it
    /// must be the same instance that the Pages table registers.
    /// </summary>
    readonly GeneralSettingsWindow m_GeneralSettingsWindow = new();

    /// <summary>The pages, in the order in which the toolbars show them.</summary>
    (string Path, IDebuggerWindow Page)[] Pages =>
    [
        ("Console", m_ConsoleWindow),
        ("Information/System", m_SystemInformationWindow),
        ("Information/Environment", m_EnvironmentInformationWindow),
        ("Information/Screen", m_ScreenInformationWindow),
        ("Information/Graphics", m_GraphicsInformationWindow),
        ("Information/Input/Summary", m_InputSummaryInformationWindow),
        ("Information/Input/Touch", m_InputTouchInformationWindow),
        ("Information/Input/Location", m_InputLocationInformationWindow),
        ("Information/Input/Acceleration", m_InputAccelerationInformationWindow),
        ("Information/Input/Gyroscope", m_InputGyroscopeInformationWindow),
        ("Information/Input/Compass", m_InputCompassInformationWindow),
        ("Information/Other/Scene", m_SceneInformationWindow),
        ("Information/Other/Path", m_PathInformationWindow),
        ("Information/Other/Time", m_TimeInformationWindow),
        ("Information/Other/Quality", m_QualityInformationWindow),
        ("Profiler/Summary", m_ProfilerInformationWindow),
        ("Profiler/Memory/All", m_RuntimeMemoryAllInformationWindow),
        ("Profiler/Memory/Texture", m_RuntimeMemoryTextureInformationWindow),
        ("Profiler/Memory/Mesh", m_RuntimeMemoryMeshInformationWindow),
        ("Profiler/Memory/Material", m_RuntimeMemoryMaterialInformationWindow),
        ("Profiler/Memory/AnimationClip", m_RuntimeMemoryAnimationClipInformationWindow),
        ("Profiler/Memory/AudioClip", m_RuntimeMemoryAudioClipInformationWindow),
        ("Profiler/Memory/Font", m_RuntimeMemoryFontInformationWindow),
        ("Profiler/Memory/" + nameof(SceneObject), m_RuntimeMemorySceneObjectInformationWindow),
        ("Profiler/Memory/Component", m_RuntimeMemoryComponentInformationWindow),
        ("Settings/General", m_GeneralSettingsWindow),
        ("Profiler/Simple Sample Tools", m_SimpleProfilerSampleWindow),
        ("Game/Lua", m_LuaWindow),
    ];

    /// <summary>
    /// To add a scrolling page, derive from this class, implement OnDrawScrollableWindow, then add
    /// a field and a row in Pages. The other hooks are empty so that a page overrides just what it
    /// needs.
    /// </summary>
    public abstract class ScrollableDebuggerWindowBase : IDebuggerWindow
    {
        /// <summary>
        /// Width of the title column. DrawItem uses it for every row, which keeps the contents
        /// aligned across sections.
        /// </summary>
        protected const float TitleWidth = 240f;

        /// <summary>
        /// Kept per page, so a page returns to its old scroll position after another one was
        /// selected.
        /// </summary>
        Vector2 m_ScrollPosition;

        /// <summary>
        /// Receives the extra arguments of RegisterDebuggerWindow. Pages registered from the table
        /// get an empty array.
        /// </summary>
        public virtual void Initialize(params object?[] args) { }
        public virtual void Shutdown() { }
        /// <summary>
        /// DrawDebuggerWindowGroup calls OnLeave on the old page and then OnEnter on the new one,
        /// and only when the selected index changes. Pressing Close triggers neither.
        /// </summary>
        public virtual void OnEnter() { }
        public virtual void OnLeave() { }
        public virtual void OnUpdate(float elapseSeconds, float realElapseSeconds) { }
        protected abstract void OnDrawScrollableWindow();

        public void OnDraw()
        {
            // The new position has to be stored back, or the page would not keep its scrolling.
            // The hash code serves as an id that belongs to this page object and stays the same
            // from draw to draw.
            m_ScrollPosition = Gui.BeginScroll(m_ScrollPosition, id: GetHashCode());
            OnDrawScrollableWindow();
            Gui.EndScroll();
        }

        /// <summary>
        /// Null content is drawn as an empty text, so callers can pass optional values unchecked.
        /// The sample page also hands this method to FpsSampler as its way to draw rows.
        /// </summary>
        protected static void DrawItem(string title, string? content)
        {
            Gui.BeginHorizontal();
            Gui.Label(title, TitleWidth);
            Gui.Label(content ?? "");
            Gui.EndHorizontal();
        }

        /// <summary>Draws a title above a box with rows.</summary>
        protected static void DrawSection(string title, params ReadOnlySpan<(string Title, string? Content)> rows)
        {
            Gui.Label($"<b>{title}</b>");
            Gui.BeginVertical("box");
            // Rows appear in argument order, each through DrawItem, so they share its column width
            // and its handling of null.
            foreach (var (label, content) in rows) DrawItem(label, content);
            Gui.EndVertical();
        }
    }
}
