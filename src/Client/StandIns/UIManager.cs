/*
 * Gives callers a window manager whose Instance is null until something assigns it.
 */
using Engine;

// Stand-in: there are no windows.
public class UIManager
{
    public class WindowCamera
    {
        /// <summary>
        /// Null until assigned, although the WindowCamera objects around it always exist at
        /// construction.
        /// </summary>
        public Camera Camera = null!;
    }

    public static UIManager? Instance;
    public static void CloseUI(UIPathData pathData) { }
    public WindowCamera UICamera = new();
    public WindowCamera UIMsgCamera = new();
}
