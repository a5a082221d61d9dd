using Engine;

// Windows that close when the player clicks elsewhere.
public partial class UIEventDefaultHandler
{
    public enum ClickEmptyAreaToCloseUIType
    {
        ClickUIEmptyArea = 0, ClickUIEmptyAreaAndLetMeHandleCloseUI = 1, ClickUIEmptyAreaAndNotHitClientCha = 2, ClickOtherUIOrUIEmptyArea = 3,
        ClickOtherUIOrUIEmptyAreaAndNotHitClientCha = 4, ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI = 5,
    }

    const string handleCloseUIFunctionName = "HandleCloseUI";

    /// <summary>A list is made with the first window of its kind and stays, empty or not.</summary>
    public static readonly Dictionary<ClickEmptyAreaToCloseUIType, List<UIPathData>> allNeedClickEmptyAreaToCloseUI = [];

    public static void RegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType type, UIPathData pathData)
    {
        if (!allNeedClickEmptyAreaToCloseUI.TryGetValue(type, out var windows)) allNeedClickEmptyAreaToCloseUI.Add(type, windows = []);
        if (!windows.Contains(pathData)) windows.Add(pathData);
    }

    public static void UnRegisterClickEmptyAreaToCloseUI(ClickEmptyAreaToCloseUIType type, UIPathData pathData) =>
        allNeedClickEmptyAreaToCloseUI.GetValueOrDefault(type)?.Remove(pathData);

    /// <summary>Only the first kind that any window ever asked for is looked at. Tips close without taking back what they asked for.</summary>
    static bool IsRegistUIOpenClickEvent()
    {
        for (ClickEmptyAreaToCloseUIType kind = 0; kind <= ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndLetMeHandleCloseUI; kind++)
            if (allNeedClickEmptyAreaToCloseUI.TryGetValue(kind, out var windows))
                return UIManager.Instance.Lives(out var manager) && windows.Exists(window => manager.GetUIGameObject(window) != null);
        return false;
    }

    /// <summary>Nothing in the world was hit: some windows close, and the player has no target any more, unless he talks to it. True when one closed.</summary>
    static bool HitNothing()
    {
        // A window that closes may end the talk.
        var talks = ClientCha_NPC.IsCloseUp;
        var closed = CloseWindows(ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndNotHitClientCha)
            | CloseWindows(ClickEmptyAreaToCloseUIType.ClickUIEmptyAreaAndNotHitClientCha);
        var player = ObjManager.Instance.PlayerCha;
        if (player != null && !talks) player.SendTargetChaID(0);
        return closed;
    }

    /// <summary>Closes what a click on this widget, or on none, is meant to close, from the last window to the first. True when there was one.</summary>
    static bool CloseWindows(ClickEmptyAreaToCloseUIType kind, SceneObject? clicked = null)
    {
        if (!allNeedClickEmptyAreaToCloseUI.TryGetValue(kind, out var windows) || !UIManager.Instance.Lives(out var manager)) return false;
        var closed = false;
        for (var i = windows.Count - 1; i >= 0; i--)
        {
            // A window that closes may take others with it.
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

    /// <summary>Whether a clicked widget lies outside an open window and not above it. Models in windows lie on a layer of their own.</summary>
    static bool IsElsewhere(ClickEmptyAreaToCloseUIType kind, SceneObject clicked, UIPathData window, UIManager manager)
    {
        var onModel = kind != ClickEmptyAreaToCloseUIType.ClickOtherUIOrUIEmptyAreaAndNotHitClientCha && clicked.Layer == Layers.Number("FakeModel");
        if ((int)window.uiType < clicked.Layer && !onModel || !manager.GetUIGameObject(window).Lives(out var root)) return false;
        for (var at = clicked.Transform; at != null; at = at.Parent)
            if (at.Object == root) return false;
        return true;
    }
}
