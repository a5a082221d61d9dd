/*
 * Keeps the window layers in one array, indexed by the UIType value. InitLayers fills it when the
 * manager wakes, and the lookups go through GetLayer, which gives null for a type without a layer,
 * so that queries answer false or null and operations skip it. HandleLayerFunction passes an
 * operation on to each layer, but shows or hides TYPE_KITUI through the culling mask of the window
 * camera.
 */
using Engine;

/// <summary>The operations that can be applied to whole layers.</summary>
public enum LayerFunctionType { ShowLayer = 0, HideLayer = 1, ShowUI = 2, CloseUI = 3, CloseAllUI = 4, CloseStoryAllUI = 5 }

public partial class UIManager
{
    public void InitLayers(SceneObject root)
    {
        // TYPE_BASE to TYPE_DEATH must stay consecutive, 14 to 20, for this loop to cover them.
        // TYPE_BG is 13, so it is created separately.
        for (var type = UIPathData.UIType.TYPE_BASE; type <= UIPathData.UIType.TYPE_DEATH; type++)
            m_UILayers[(int)type] = LayerFactory.CreateUILayer(type, root);
        m_UILayers[(int)UIPathData.UIType.TYPE_BG] = LayerFactory.CreateUILayer(UIPathData.UIType.TYPE_BG, root);
        pop_Layer = GetLayer(UIPathData.UIType.TYPE_POP);
    }

    /// <summary>
    /// The range test comes before the indexing, so TYPE_MAX (25) gives null instead of an
    /// exception. TYPE_UI (5) also gives null, because InitLayers leaves its slot empty.
    /// </summary>
    public UILayer? GetLayer(UIPathData.UIType layer) => (int)layer is >= 0 and < (int)UIPathData.UIType.TYPE_MAX and var i ? m_UILayers[i] : null;
    public UILayer?[] AllUILayers() => m_UILayers;

    public void HandleLayerFunction(LayerFunctionType function, params UIPathData.UIType[] layers)
    {
        foreach (var number in layers)
        {
            if (GetLayer(number) is { } layer) Apply(function, layer);
            else if (number == UIPathData.UIType.TYPE_KITUI && UICamera.Lives(out var camera))
                ShowOn(camera.Camera, LayerEnum2LayerValue[(int)number], function);
        }
    }

    void Apply(LayerFunctionType function, UILayer layer)
    {
        switch (function)
        {
            case LayerFunctionType.ShowLayer:
                layer.ShowLayer();
                break;
            case LayerFunctionType.HideLayer:
                layer.HideLayer();
                break;
            case LayerFunctionType.CloseAllUI:
                layer.CloseAllUI();
                // The module stack is shared by all layers, so closing a single layer this way
                // empties it. CloseStoryAllUI leaves it alone.
                moduleStack.ClearModule(true);
                break;
            case LayerFunctionType.CloseStoryAllUI when layer.layerType == UIPathData.UIType.TYPE_STORY:
                layer.CloseAllUI();
                break;
            case LayerFunctionType.CloseStoryAllUI:
                DebugLogger.Log("only story can use !!!!!!!!!!");
                break;
        }
    }

    static void ShowOn(Camera camera, int mask, LayerFunctionType function)
    {
        // With a culling mask of 0101 and a layer mask of 0100, hiding gives 0001 and showing
        // gives 0101 again. Other functions change nothing.
        if (function == LayerFunctionType.ShowLayer) camera.CullingMask |= mask;
        else if (function == LayerFunctionType.HideLayer) camera.CullingMask &= ~mask;
    }

    /// <summary>
    /// Covers the eight layers that InitLayers creates. TYPE_KITUI is not in the list, so its
    /// visibility stays as it is.
    /// </summary>
    public void SetUIActive(bool active) => HandleLayerFunction(active ? LayerFunctionType.ShowLayer : LayerFunctionType.HideLayer,
        UIPathData.UIType.TYPE_BASE, UIPathData.UIType.TYPE_POP, UIPathData.UIType.TYPE_BG, UIPathData.UIType.TYPE_MESSAGE,
        UIPathData.UIType.TYPE_STORY, UIPathData.UIType.TYPE_TIP, UIPathData.UIType.TYPE_MENUPOP, UIPathData.UIType.TYPE_DEATH);

    public bool IsHideLayer(UIPathData.UIType layer) => GetLayer(layer) is { } found && found.IsHideLayer();

    bool IsAnyShown(UIPathData.UIType layer) => GetLayer(layer) is { } found && found.ActiveUICount() > 0;

    public bool IsPopUIShow() => IsAnyShown(UIPathData.UIType.TYPE_POP);
    public bool IsStoryUIShow() => IsAnyShown(UIPathData.UIType.TYPE_STORY);
    public bool IsTipsUIShow() => IsAnyShown(UIPathData.UIType.TYPE_TIP);
    public bool IsMenuPopUIShow() => IsAnyShown(UIPathData.UIType.TYPE_MENUPOP);
    public bool IsMessageUIShow() => IsAnyShown(UIPathData.UIType.TYPE_MESSAGE);
    public bool IsDeathUIShow() => IsAnyShown(UIPathData.UIType.TYPE_DEATH);
    public bool SubUIShow() => IsPopUIShow() || IsStoryUIShow() || IsTipsUIShow() || IsMenuPopUIShow();
    public static bool IsSubUIShow() => m_instance != null && m_instance.SubUIShow();

    /// <summary>
    /// Looks in the layer asked for, whatever pathData.uiType says. Unlike IsUIShow, it does not
    /// ask whether the window is active.
    /// </summary>
    bool Holds(UIPathData.UIType layer, UIPathData pathData) => GetLayer(layer)?.Find(pathData.name) != null;

    public bool IsPopLayer(UIPathData pathData) => Holds(UIPathData.UIType.TYPE_POP, pathData);
    public bool IsMenuPopLayer(UIPathData pathData) => Holds(UIPathData.UIType.TYPE_MENUPOP, pathData);
    public bool IsDeathLayer(UIPathData pathData) => Holds(UIPathData.UIType.TYPE_DEATH, pathData);
    public UIPathData? GetUIPathDataByLayer(UIPathData.UIType layer) => GetLayer(layer)?.GetActiveUIPathData();

    /// <summary>Whether the window has a background, according to its first row in the UI settings table.</summary>
    public bool IsHaveBakcGround(UIPathData pathData)
    {
        // While uiDataList is empty, as it is until the table is loaded, the answer is false.
        foreach (var rows in uiDataList.Values)
            if (rows.Count > 0 && rows[0].PrefabName == pathData.name) return rows[0].IsBackGroundShow == 1;
        return false;
    }

    public void CloseAllScreenUI()
    {
        // CloseUI would also take back a pending request, so the IsUIShow test lets a window that
        // is still loading finish.
        foreach (var window in (UIPathData[])[UIInfo.ArenaUI, UIInfo.CameraUI, UIInfo.Beauty, UIInfo.ExpElixirUI, UIInfo.BeautyPreview, UIInfo.SkillGuideSuccess])
            if (IsUIShow(window)) CloseUI(window);
    }
}
