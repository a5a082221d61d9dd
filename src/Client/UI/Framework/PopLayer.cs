using Engine;

/// <summary>The layer for full-screen windows. Only one is shown at a time, with the top bar and the shared background.</summary>
public class PopLayer : UILayer
{
    /// <summary>Set to true to show the main screen again on the next tick.</summary>
    public static bool isCanShowUIBase;

    public PopLayer() => layerType = UIPathData.UIType.TYPE_POP;

    public override ShowUIResult ShowUI(UIPathData uiData, EngineObject window)
    {
        var result = base.ShowUI(uiData, window);
        isCanShowUIBase = false;
        OnLoadNewPopUI(uiData.name);
        var key = GetUIIDByUIPath(uiData);
        if (GameManager.gameManager != null && GameManager.gameManager.RunningScene > 0)
        {
            UIManager.CloseUI(UIInfo.TopBarUILogic);
            UIManager.ShowUI(UIInfo.TopBarUILogic, OpenTopbarHandler, key);
        }
        SetBackground(UIPathData.UIType.TYPE_POP, key);
        return result;
    }

    public override DestroyUIResult CloseUI(string name)
    {
        var result = TryDestroyUI(name);
        if (!HasClosed(result)) return result;
        isCanShowUIBase = ActiveUICount() == 0;
        if (isCanShowUIBase)
        {
            UIManager.CloseUI(UIInfo.TopBarUILogic);
            SetBackground(UIPathData.UIType.TYPE_BASE, 0);
        }
        return result;
    }

    public override void CloseAllUI()
    {
        base.CloseAllUI();
        UtilsForLua.IsHideBaseLayer(false);
    }

    /// <summary>Hides the other windows of the layer. Those that the player may return to are kept, the others are closed.</summary>
    void OnLoadNewPopUI(string newName)
    {
        var doomed = new List<string>();
        foreach (var (name, window) in addedUIs.ToArray())
        {
            if (ActiveUICount() <= 1) CallPlayerFrame("HideAll");
            if (name == newName || window == null) continue;
            window.Active = false;
            if (BackGroundLogic.Instance.Lives(out var shared) && shared.background is { ActiveInTree: true })
                SetBackground(UIPathData.UIType.TYPE_BASE, 0);
            if (CanDestroy(name, newName)) doomed.Add(name);
            else Manager.CacheUI(name, window);
        }
        foreach (var name in doomed) TryDestroyUI(name);
    }

    static bool CanDestroy(string name, string newName) =>
        !UIManager.moduleStack.GetBottomState(newName) && UIManager.moduleStack.GetModuleDesState(name)
        && UIPathData.GetUIPathDataByPrefabStr(name) is { isDestroyOnUnload: not UIPathData.DestoryAndGCType.DontDestory };

    /// <summary>Returns the ID of the window's last row in the UI settings table, or 0 if it has none.</summary>
    public static int GetUIIDByUIPath(UIPathData uiData)
    {
        var key = 0;
        foreach (var rows in Manager.uiDataList.Values)
            if (rows.Count > 0 && rows[0].PrefabName == uiData.name) key = rows[0].Id;
        return key;
    }

    public static void OpenTopbarHandler(bool bSuccess, object? param)
    {
        Scripts.Call("TopBarUILogic.SetUIDataID", param);
    }

    public static void JudgePlayTween()
    {
        if (!isCanShowUIBase) return;
        isCanShowUIBase = false;
        CallPlayerFrame("HandleCloseUI");
    }

    internal static void SetBackground(UIPathData.UIType layer, int key)
    {
        if (BackGroundLogic.Instance.Lives(out var shared)) shared.SetBackground((int)layer, "ditu", key);
    }

    static void CallPlayerFrame(string function) => Scripts.CallModule("PlayerFrameLogic", function);
}
