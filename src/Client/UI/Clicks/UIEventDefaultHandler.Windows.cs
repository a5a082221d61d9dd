using Engine;

// Windows that close when the player clicks outside them.
public partial class UIEventDefaultHandler
{
    public enum ClickEmptyAreaToCloseUIType
    {
        ClickUIEmptyArea = 0, ClickUIEmptyAreaAndLetMeHandleCloseUI = 1, ClickUIEmptyAreaAndNotHitClientCha = 2, ClickOtherUIOrUIEmptyArea = 3,
        ClickOtherUIOrUIEmptyAreaAndNotHitClientCha = 4, ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI = 5,
    }

    const string handleCloseUIFunctionName = "HandleCloseUI";

    /// <summary>The registered windows by type. A list is kept when it becomes empty.</summary>
    public static readonly Dictionary<ClickEmptyAreaToCloseUIType, List<UIPathData>> allNeedClickEmptyAreaToCloseUI = [];

    public static void RegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType type, UIPathData pathData)
    {
        if (!allNeedClickEmptyAreaToCloseUI.TryGetValue(type, out var windows)) allNeedClickEmptyAreaToCloseUI.Add(type, windows = []);
        if (!windows.Contains(pathData)) windows.Add(pathData);
    }

    public static void UnRegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType type, UIPathData pathData) =>
        allNeedClickEmptyAreaToCloseUI.GetValueOrDefault(type)?.Remove(pathData);

    /// <summary>
    /// Whether a registered window is open. Only the first type in the enum for which a window was ever registered is checked. Tooltips stay
    /// registered after they close, so the window must also exist.
    /// </summary>
    static bool IsRegistUIOpenClickEvent()
    {
        for (ClickEmptyAreaToCloseUIType kind = 0; kind <= ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI; kind++)
            if (allNeedClickEmptyAreaToCloseUI.TryGetValue(kind, out var windows))
                return UIManager.Instance.Lives(out var manager) && windows.Exists(window => manager.GetUIGameObject(window) != null);
        return false;
    }

    /// <summary>
    /// Handles a click that hit nothing in the world. It closes some windows and, except during a conversation, clears the player's target. Returns
    /// true if it closed a window.
    /// </summary>
    static bool HitNothing()
    {
        // Check this first, because closing a window may end the conversation.
        var talks = ClientCha_NPC.IsCloseUp;
        var closed = CloseWindows(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndNotHitClientCha)
            | CloseWindows(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndNotHitClientCha);
        var player = ObjManager.Instance.PlayerCha;
        if (player != null && !talks) player.SendTargetChaID(0);
        return closed;
    }

    /// <summary>
    /// Closes the windows that are registered for a click on a widget, or on an empty area if <paramref name="clicked"/> is null. The most recently
    /// registered one is closed first. Returns true if there were any.
    /// </summary>
    static bool CloseWindows(ClickEmptyAreaToCloseUIType kind, SceneObject? clicked = null)
    {
        if (!allNeedClickEmptyAreaToCloseUI.TryGetValue(kind, out var windows) || !UIManager.Instance.Lives(out var manager)) return false;
        var closed = false;
        for (var i = windows.Count - 1; i >= 0; i--)
        {
            // Closing a window may close others, which removes them from the list.
            if (i >= windows.Count) continue;
            var window = windows[i];
            if (window.uiType < manager.CurrentEventLayer || clicked != null && !IsElsewhere(kind, clicked, window, manager)) continue;
            windows.RemoveAt(i);
            closed = true;
            if (!ClosesItself(kind)) UIManager.CloseUI(window);
            else if (manager.GetUIGameObject(window).Lives(out var root)) root.Send(handleCloseUIFunctionName, needReceiver: false);
        }
        return closed;
    }

    static bool ClosesItself(ClickEmptyAreaToCloseUIType kind) =>
        kind is ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndLetMeHandleCloseUI or ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI;

    /// <summary>
    /// Whether a clicked widget is outside an open window and not in front of it. Models in windows have their own layer, which does not count as in
    /// front.
    /// </summary>
    static bool IsElsewhere(ClickEmptyAreaToCloseUIType kind, SceneObject clicked, UIPathData window, UIManager manager)
    {
        var onModel = kind != ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndNotHitClientCha && clicked.Layer == Layers.Number("FakeModel");
        if ((int)window.uiType < clicked.Layer && !onModel || !manager.GetUIGameObject(window).Lives(out var root)) return false;
        for (var at = clicked.Transform; at != null; at = at.Parent)
            if (at.Object == root) return false;
        return true;
    }
}
