using Engine;
using WidgetKit;

// Window descriptions, layers and input.
public static partial class UtilsForLua
{
    /// <summary>Defines a window that only scripts use. Throws an exception if its name is in use.</summary>
    public static bool CreateUIPath(string path, UIPathData.UIType uiType, int uiID, string? groupName, bool bMainAsset,
        UIPathData.DestoryAndGCType bDestroyOnUnload)
    {
        var description = new UIPathData(path, uiType, uiID, groupName, bMainAsset, bDestroyOnUnload, true, false);
        UIPathData.definedByScripts.Add(description.name);
        return UIPathData.m_DicUIName.ContainsKey(description.name);
    }

    public static bool ChangeUIPath(string path, UIPathData.UIType uiType, int uiID, string? groupName, bool bMainAsset,
        UIPathData.DestoryAndGCType bDestroyOnUnload)
    {
        const int smallMemory = 767;
        if (GetUIPathData(path) is not { } description) return false;
        description.uiType = uiType;
        description.uiGroupName = groupName;
        description.isMainAsset = bMainAsset;
        description.isDestroyOnUnload = Device.Memory <= smallMemory
            ? UIPathData.DestoryAndGCType.Destory_UnloadUnusedAssets
            : bDestroyOnUnload;
        return true;
    }

    public static UIPathData? GetUIPathData(string path)
    {
        var slash = path.LastIndexOf('/');
        return UIPathData.GetUIPathDataByPrefabStr(slash > 0 ? path[(slash + 1)..] : path);
    }

    public static void RegisterCameraOnClickEvent(Action<SceneObject> onClick) => KitCamera.OnClick += onClick;

    /// <summary>Closes the windows above the main screen (layer 1) before a tutorial points at it.</summary>
    public static void NewbieGuideCheckLayer(int layer)
    {
        var windows = UIManager.Instance;
        if (layer != 1 || windows == null) return;
        windows.HandleLayerFunction(LayerFunctionType.CloseAllUI,
            UIPathData.UIType.TYPE_MENUPOP, UIPathData.UIType.TYPE_POP, UIPathData.UIType.TYPE_STORY);
    }

    /// <summary>Hides or shows the main screen. It stays hidden during story cutscenes and while the death window is open.</summary>
    public static void IsHideBaseLayer(bool ishide)
    {
        var windows = UIManager.Instance;
        if (windows == null || windows.UICamera == null) return;
        var bit = 1 << Layers.Number("UIBase");
        var camera = windows.UICamera.Camera;
        if (ishide)
            camera.CullingMask &= ~bit;
        else if (!IsStoryPlaying && !windows.IsDeathUIShow())
            camera.CullingMask |= bit;
    }

    static bool IsStoryPlaying =>
        DramaAnimManager.isPlayingCutscene && DramaAnimManager.Instance.Lives(out var player) && player.cutSceneType == DramaAnimManager.DramaType.Story;

    public static void ShowCastBar()
    {
        if (CastBarLogic.Instance.Lives(out var bar)) bar.Show();
    }

    public static void HideCastBar()
    {
        if (CastBarLogic.Instance.Lives(out var bar)) bar.Hide();
    }

    /// <summary>Shows a floating number for a gain of money (type 0) or experience (type 1).</summary>
    public static void ShowNoticeByBillBoard(int num, int type)
    {
        if (type == 0) GPUBillboardBuffer.DisplayMoney(num);
        else if (type == 1) GPUBillboardBuffer.DisplayExp(num);
    }

    public static void SetHasGuideLogic(bool bHasGuide) => NewBieGuideManager.Instance.bHasGuideLogic = bHasGuide;

    public static void CallReleaseTouchSkillBarAndJoyStick()
    {
        if (NewBieSkillBarLogic.Instance is var newbie && newbie != null) newbie.ReleaseTouch();
        if (SkillBarLogic.Instance().Lives(out var skills)) skills.ReleaseTouch();
        if (UIJoyStick.Instance is var stick && stick != null) stick.ResetJoyStick();
    }
}
