/*
 * Remembers the windows the player came through and restores them on the way back. PushModule
 * hides what the new window covers and then adds its entry; the two pop methods remove the top
 * entry and let PopModuleLogic show what lies below. In both directions, needBottom decides how
 * far down the work goes. Popping does not close the removed window, whereas ClearModule closes
 * the windows it passes.
 */
using Engine;

/// <summary>A window in the navigation history.</summary>
public class ModuleStackData(UIPathData uiPath, string? luaFunction, bool needBottom, bool needDes)
{
    public UIPathData uiPath = uiPath;
    /// <summary>The global script function that reopens the window. Null or empty if there is none.</summary>
    public string? luaFunction = luaFunction;
    /// <summary>Whether the window below stays visible.</summary>
    public bool needBottom = needBottom;
    /// <summary>Whether the window is closed instead of hidden, and has to be opened again.</summary>
    public bool needDes = needDes;

    internal bool HasFunction => !string.IsNullOrEmpty(luaFunction);
}

/// <summary>The navigation history of windows. Closing the top one brings back the one below.</summary>
public class ModuleStack
{
    public Stack<ModuleStackData> moduleStack_ = new();
    public ModuleStackData? cachedPopModule;

    public void PushModule(UIPathData uiPath, string? luaFunction, bool needBottom, bool needDes)
    {
        var entry = new ModuleStackData(uiPath, luaFunction, needBottom, needDes);
        DebugLogger.Log("PushModule( string module )PushModule( string module ) " + entry);
        // A window that is already on top is updated in place, so it never takes up two
        // neighbouring entries here. An empty script name does not erase the stored one.
        if (moduleStack_.TryPeek(out var top) && top.uiPath == uiPath)
        {
            if (entry.HasFunction) top.luaFunction = luaFunction;
            top.needBottom = needBottom;
            top.needDes = needDes;
            return;
        }
        // Must run before the push, while index 0 is still the window about to be covered.
        if (!needBottom) CloseBottomModules(0, false);
        cachedPopModule = entry;
        moduleStack_.Push(entry);
    }

    /// <summary>Hides or closes the windows from the given index down to the first one that does not keep the window below it visible.</summary>
    public void CloseBottomModules(int index, bool isDestroy)
    {
        if (!UIManager.Instance.Lives(out var manager)) return;
        var entries = moduleStack_.ToArray();
        for (var i = index; i < entries.Length; i++)
        {
            var entry = entries[i];
            // From index 0 this only hides: the loop passes an entry only if its needBottom is
            // true, which selects Hide for the next one. CloseUI is reached only at a start index
            // above 0, for a needDes entry below one whose needBottom is false.
            if (i == 0 || !entry.needDes || entries[i - 1].needBottom) Hide(manager, entry.uiPath);
            else UIManager.CloseUI(entry.uiPath);
            if (!entry.needBottom) return;
        }
    }

    static void Hide(UIManager manager, UIPathData uiPath)
    {
        if (manager.GetUIGameObject(uiPath).Lives(out var window)) window.Active = false;
        // Setting Active directly bypasses the layer's CloseUI, which pops the input mask, so it
        // is popped here. Show pushes it again.
        if (manager.IsMenuPopLayer(uiPath)) manager.PopEventLayerMask(UIPathData.UIType.TYPE_MENUPOP);
        if (manager.IsDeathLayer(uiPath)) manager.PopEventLayerMask(UIPathData.UIType.TYPE_DEATH);
    }

    /// <summary>
    /// Returns the entry that is now on top, not the removed one, which is stored in
    /// cachedPopModule.
    /// </summary>
    public ModuleStackData? PopModule(bool bShowNext = true)
    {
        if (moduleStack_.Count == 0) return null;
        DebugLogger.Log("PopModule(bool bShowNext=true)");
        cachedPopModule = moduleStack_.Pop();
        return PopModuleLogic(bShowNext);
    }

    public ModuleStackData? PopModuleByUIPathData(UIPathData uiPath, bool bShowNext = true)
    {
        if (PeekModule()?.uiPath == uiPath) cachedPopModule = moduleStack_.Pop();
        return PopModuleLogic(bShowNext);
    }

    /// <summary>Shows the window that is now on top, and those below it that should be visible.</summary>
    public ModuleStackData? PopModuleLogic(bool bShowNext = true)
    {
        if (!bShowNext || !UIManager.Instance.Lives(out var manager) || !moduleStack_.TryPeek(out var top)) return null;
        // Copied first, because a script called by Show may change the stack. If A is on top and
        // keeps B visible, but B does not keep C, the loop below shows B and stops before C.
        var entries = moduleStack_.ToArray();
        Show(manager, top, top.uiPath.uiID);
        // The script that reopens the window may have cleared the stack.
        if (!top.needDes && moduleStack_.Count == 0) return null;
        if (!top.needDes) manager.UnCacheUI(top.uiPath.name);
        if (moduleStack_.Count > 0)
        {
            for (var i = 1; i < entries.Length && entries[i - 1].needBottom; i++)
            {
                Show(manager, entries[i], PopLayer.GetUIIDByUIPath(entries[i].uiPath));
                if (!entries[i].needDes) manager.UnCacheUI(entries[i].uiPath.name);
            }
        }
        PopLayer.isCanShowUIBase = !manager.IsPopUIShow();
        return top;
    }

    /// <summary>
    /// Opens a needDes entry without a script through ShowUI, calls the script for other needDes
    /// entries and for missing windows, and otherwise reactivates the hidden window.
    /// </summary>
    static void Show(UIManager manager, ModuleStackData entry, int key)
    {
        if (entry.needDes && !entry.HasFunction)
        {
            UIManager.ShowUI(entry.uiPath);
            return;
        }
        var window = manager.GetUIGameObject(entry.uiPath);
        if (entry.needDes || window == null && entry.HasFunction)
        {
            if (LuaManager.GetInstance().Lives(out var lua)) lua.CallFunction(entry.luaFunction!);
        }
        else if (window != null)
        {
            window.Active = true;
            if (manager.IsMenuPopLayer(entry.uiPath)) manager.PushEventLayerMask(UIPathData.UIType.TYPE_MENUPOP);
            if (manager.IsDeathLayer(entry.uiPath)) manager.PushEventLayerMask(UIPathData.UIType.TYPE_DEATH);
        }
        if (manager.IsPopLayer(entry.uiPath)) UIManager.ShowUI(UIInfo.TopBarUILogic, PopLayer.OpenTopbarHandler, key);
        if (manager.IsPopLayer(entry.uiPath) && manager.IsHaveBakcGround(entry.uiPath)) PopLayer.SetBackground(UIPathData.UIType.TYPE_POP, key);
    }

    /// <summary>
    /// Also overwrites cachedPopModule, with null if the stack is empty, so read the entry stored
    /// by a pop before calling this.
    /// </summary>
    public ModuleStackData? PeekModule() => cachedPopModule = moduleStack_.TryPeek(out var top) ? top : null;

    /// <summary>
    /// Closes windows from the top through the first one whose needBottom is false, or all of them
    /// if bForceClear is true. Entries further down are dropped without closing their windows.
    /// </summary>
    public void ClearModule(bool bForceClear)
    {
        while (moduleStack_.TryPop(out var top))
        {
            cachedPopModule = top;
            UIManager.CloseUI(top.uiPath);
            if (UIManager.Instance.Lives(out var manager)) manager.UnCacheUI(top.uiPath.name);
            if (!bForceClear && !top.needBottom) break;
        }
        moduleStack_.Clear();
    }

    public bool GetBottomState(string name) => moduleStack_.FirstOrDefault(e => e.uiPath.name == name)?.needBottom ?? false;

    /// <summary>Whether the full-screen layer may destroy this hidden window. If not, it is still needed when the player goes back.</summary>
    public bool GetModuleDesState(string name)
    {
        var uiPath = UIPathData.GetUIPathDataByPrefabStr(name);
        if (!moduleStack_.Any(e => e.uiPath == uiPath)) return true;
        foreach (var entry in moduleStack_)
        {
            // The walk starts at the top, so an entry above the window can already settle the
            // answer.
            if (!entry.needDes || entry.needBottom) return false;
            if (entry.uiPath.name != name) continue;
            return !UIManager.Instance!.GetUIGameObject(entry.uiPath).Lives(out var window) || window.ActiveInTree;
        }
        return true;
    }

    public bool IsInModule(UIPathData uiPath, string? luaFunction = null) => moduleStack_.Any(e => e.uiPath == uiPath);
    public ModuleStackData? SecondModule() => moduleStack_.Skip(1).FirstOrDefault();

    public bool PopStack(UIPathData uiPath, string? luaFunction)
    {
        if (!moduleStack_.TryPeek(out var top) || top.uiPath != uiPath || top.luaFunction != luaFunction) return false;
        moduleStack_.Pop();
        return true;
    }

    public bool DeleteStack(UIPathData uiPath, string? luaFunction)
    {
        // Reverse keeps the order, because a stack enumerates from the top but its constructor
        // pushes in sequence: A, B, C without B is pushed as C, A, which leaves A on top.
        moduleStack_ = new Stack<ModuleStackData>(moduleStack_.Where(e => e.uiPath != uiPath || e.luaFunction != luaFunction).Reverse());
        return true;
    }
}
