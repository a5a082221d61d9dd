using Engine;

namespace KRCommon;

// Stand-in: there is no debugger window.
public class DebuggerManager : Component
{
    public class ScrollableDebuggerWindowBase
    {
        protected virtual void OnDrawScrollableWindow() { }
    }
}
