using Engine;
using WidgetKit;

/// <summary>Manages the windows of a layer.</summary>
public class UILayer
{
    public enum ShowUIResult { ShowedFromNotExist = 0, ShowedFromDeactive = 1, ShowedDuplicate = 2, ErrorNotShowed = 3 }
    public enum DestroyUIResult { NotHaveUI = 0, SetActiveFromTrue2False = 1, SetActiveFalseStateStay = 2, DestroyObj = 3 }

    /// <summary>The windows, keyed by name, in the order in which they were opened.</summary>
    public OrderedDictionary<string, SceneObject> addedUIs = [];
    public SceneObject attachedParent = null!;
    public UIPathData.UIType layerType;
    protected Camera? uicamera, uiMessageCamera;

    protected static UIManager Manager => UIManager.Instance!;

    /// <summary>Returns the camera that draws the layer, or null if it is missing.</summary>
    Camera? DrawingCamera()
    {
        uicamera = Manager.UICamera.Lives(out var windows) ? windows.Camera : null;
        uiMessageCamera = Manager.UIMsgCamera.Lives(out var messages) ? messages.Camera : null;
        return layerType is UIPathData.UIType.TYPE_TIP or UIPathData.UIType.TYPE_MESSAGE ? uiMessageCamera : uicamera;
    }

    int Mask => UIManager.LayerEnum2LayerValue[(int)layerType];

    public virtual void ShowLayer()
    {
        if (DrawingCamera().Lives(out var camera)) camera.CullingMask |= Mask;
    }

    public virtual void HideLayer()
    {
        if (DrawingCamera().Lives(out var camera)) camera.CullingMask &= ~Mask;
    }

    public virtual bool IsHideLayer() => DrawingCamera().Lives(out var camera) && (camera.CullingMask & Mask) == 0;

    /// <summary>Returns the window with this name, or null if it has been destroyed or is about to be.</summary>
    public SceneObject? Find(string name) => addedUIs.TryGetValue(name, out var window) && window != null && !window.IsDoomed ? window : null;

    public virtual ShowUIResult ShowUI(UIPathData uiData, EngineObject window)
    {
        if (Find(uiData.name).Lives(out var present))
        {
            if (present.Active) return ShowUIResult.ShowedDuplicate;
            present.Active = true;
            return ShowUIResult.ShowedFromDeactive;
        }
        var copy = SceneObject.Copy(window, attachedParent.Transform, Vector3.Zero);
        if (copy == null) return ShowUIResult.ErrorNotShowed;
        copy.Transform.LocalPosition = Vector3.Zero;
        copy.Transform.LocalRotation = Quaternion.Identity;
        copy.Transform.LocalScale = Vector3.One;
        KitRoot.Place(copy);
        addedUIs[uiData.name] = copy;
        if (uiData.uiType != UIPathData.UIType.TYPE_POP) AddBackdrop(uiData, copy);
        return ShowUIResult.ShowedFromNotExist;
    }

    /// <summary>Adds a background to a window outside the full-screen layer, if its row in the UI settings table has one.</summary>
    static void AddBackdrop(UIPathData uiData, SceneObject window)
    {
        if (!Manager.IsHaveBakcGround(uiData) || !BackGroundLogic.Instance.Lives(out var shared) || shared.background == null) return;
        var backdrop = SceneObject.Copy(shared.background, window.Transform, Vector3.Zero);
        if (backdrop == null) return;
        backdrop.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
        backdrop.Active = true;
        backdrop.SetLayer((int)uiData.uiType, false);
    }

    public virtual DestroyUIResult CloseUI(string name) => TryDestroyUI(name);

    public virtual void CloseAllUI()
    {
        foreach (var name in addedUIs.Keys.ToArray()) CloseUI(name);
    }

    public int UICountWithActiveAndDeActive() => addedUIs.Count;
    public int ActiveUICount() => Count(active: true);
    public int DeActiveUICount() => Count(active: false);

    /// <summary>Counts the visible or the hidden windows. Uses a loop to avoid allocations, because this is called every frame.</summary>
    int Count(bool active)
    {
        var count = 0;
        foreach (var window in addedUIs.Values)
            if (window != null && !window.IsDoomed && window.Active == active) count++;
        return count;
    }

    public UIPathData? GetActiveUIPathData()
    {
        foreach (var (name, window) in addedUIs)
            if (window != null && !window.IsDoomed && window.Active) return UIPathData.GetUIPathDataByPrefabStr(name);
        return null;
    }

    /// <summary>Hides, pools or destroys a window, depending on its description.</summary>
    public DestroyUIResult TryDestroyUI(string name)
    {
        if (!addedUIs.TryGetValue(name, out var window) || UIPathData.GetUIPathDataByPrefabStr(name) is not { } uiData) return DestroyUIResult.NotHaveUI;
        // A window that was destroyed elsewhere cannot be hidden, but its resources are released below.
        if (window != null)
        {
            if (layerType == UIPathData.UIType.TYPE_BASE && !uiData.isBaseDestroyOnClose) return Hide(window, window.Active);
            if (uiData.isDestroyOnUnload == UIPathData.DestoryAndGCType.DontDestory) return Hide(window, window.ActiveInTree);
            if (uiData.isDestroyOnUnload == UIPathData.DestoryAndGCType.Destroy_UsePool && GameManager.gameManager.RunningScene > 0)
            {
                Hide(window, window.ActiveInTree);
                Manager.AddCacheUI(name);
                return DestroyUIResult.SetActiveFromTrue2False;
            }
        }
        Manager.DestroyUI(name, window, uiData.isDestroyOnUnload);
        addedUIs.Remove(name);
        Manager.UnCacheUI(name);
        return DestroyUIResult.DestroyObj;
    }

    static DestroyUIResult Hide(SceneObject window, bool wasActive)
    {
        if (!wasActive) return DestroyUIResult.SetActiveFalseStateStay;
        window.Active = false;
        return DestroyUIResult.SetActiveFromTrue2False;
    }

    protected static bool HasClosed(DestroyUIResult result) => result is DestroyUIResult.SetActiveFromTrue2False or DestroyUIResult.DestroyObj;
    protected static bool HasOpened(ShowUIResult result) => result is ShowUIResult.ShowedFromNotExist or ShowUIResult.ShowedFromDeactive;
}
