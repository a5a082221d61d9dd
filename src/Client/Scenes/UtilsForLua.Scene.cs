/*
 * Offers windows, the camera, portals, cutscenes and lighting as static calls that take simple
 * values such as numbers, flags and path strings. The objects behind them are looked up at the
 * time of the call, because they may not exist in the current scene, and a missing one usually
 * means that the call does nothing. Moving the camera to a portal combines two of these calls,
 * with the portal's position read from SceneMng.
 */
using Engine;
using WidgetKit;

public static partial class UtilsForLua
{
    public static void RegisterClickEmptyAreaToCloseUI(UIEventDefaultHandler.ClickEmptyAreaToCloseUIType type, string pathData)
    {
        // The window is found by its path string. If there is none, nothing is registered.
        if (UIPathData.GetUIPathDataByPrefabStr(pathData) is { } window) UIEventDefaultHandler.RegisterClickEmptyAreaToCloseUI(type, window);
    }

    public static void UnRegisterClickEmptyAreaToCloseUI(UIEventDefaultHandler.ClickEmptyAreaToCloseUIType type, string pathData)
    {
        if (UIPathData.GetUIPathDataByPrefabStr(pathData) is { } window) UIEventDefaultHandler.UnRegisterClickEmptyAreaToCloseUI(type, window);
    }

    /// <summary>Removes all click handlers except the game's own.</summary>
    public static void ClearCameraOnClickEvent()
    {
        var handler = UIEventDefaultHandler.Instance;
        // This assigns the callback instead of adding to it, which is what drops the other
        // handlers. Without a handler instance, no callback remains.
        KitCamera.OnClick = handler != null ? handler.HandlerUICameraOnClickCallBack : null;
    }

    /// <summary>Places the camera as if the player had entered the scene at this position.</summary>
    public static void SetCameraPosition(float x, float z)
    {
        var game = GameManager.gameManager;
        if (game == null) return;
        // The position must be stored before the camera is initialised, as that call takes no
        // arguments. Without scene logic it is stored all the same.
        game.PlayerDataPool.EnterSceneCache.EnterScenePos = new Vector3(x, 0f, z);
        if (game.SceneLogic != null) game.SceneLogic.InitMainCameraPositionForEnterScene();
    }

    public static void SetCameraPositionToPortalPosition(int portalIndex)
    {
        var place = GetScenePortalPosition(portalIndex);
        // The y of the portal's position is passed on as z. An unknown index gives (0, 0), and the
        // camera is then placed there.
        SetCameraPosition(place.x, place.y);
    }

    public static Vector2 GetScenePortalPosition(int portalIndex)
    {
        var portals = SceneMng.Instance.portalList;
        // With 3 portals, 0 to 2 are valid, and -1 or 3 gives zero. A portal that really lies at
        // zero cannot be told apart from a missing one.
        return portalIndex >= 0 && portalIndex < portals.Count ? new Vector2(portals[portalIndex].gpPos.x, portals[portalIndex].gpPos.y) : Vector2.Zero;
    }

    public static void ShowMoveToTargetEffect(float x, float y)
    {
        // Has an effect only while the NewBieCopySceneLogic instance is alive.
        if (NewBieCopySceneLogic.Instance.Lives(out var tutorial)) tutorial.SetMoveEffectPos(x, y);
    }

    public static void HideMoveToTargetEffect()
    {
        if (NewBieCopySceneLogic.Instance.Lives(out var tutorial)) tutorial.HideMoveEffectPos();
    }

    public static void PlayDramaAnim(int cutSceneId)
    {
        const int noMission = -1;
        // The cutscene is started with -1 in place of a mission ID, so it is not tied to a
        // mission.
        if (DramaAnimManager.Instance.Lives(out var player)) player.StartPlayCutScene(cutSceneId, noMission);
    }

    /// <summary>Plays a cutscene. The other arguments are ignored.</summary>
    public static void PlayDramaAnimForNewbieCopySceneLastCutScene(int cutSceneId, float time, bool triggerAnyWay) => PlayDramaAnim(cutSceneId);

    /// <summary>Enables or disables the lighting and fog that depend on the area and time of day.</summary>
    public static void SwitchTOD(bool enable)
    {
        // The two systems are checked separately, so one is still switched if the other is
        // missing.
        if (EngineEffectsInterface.GetAreaTODManager().Lives(out var areas)) areas.switchTOD(enable);
        if (EngineEffectsInterface.GetDLSSystem().Lives(out var lights)) lights.switchDLS(enable);
    }

    public static void SetMainLightState(bool bOpen)
    {
        if (EngineEffectsInterface.GetAreaTODManager().Lives(out var areas) && areas.MainLight.Lives(out var sun)) sun.Enabled = bOpen;
    }

    public static void SetBoneBlendWeights(int weights)
    {
        // Other values, such as 0 or 4, leave the current setting unchanged.
        if (weights is 1 or 2) RenderSettings.SkinBones = weights;
    }

    public static int GetBoneBlendWeights() => RenderSettings.SkinBones;

    public static bool IsMemoryLow() => EngineEffectsInterface.GetMemoryLevel() == MemoryLevel.Low;
}
