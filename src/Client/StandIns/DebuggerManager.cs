using Engine;

namespace KRCommon;

// Stand-in: there is no debugger window.
public class DebuggerManager : Component;
