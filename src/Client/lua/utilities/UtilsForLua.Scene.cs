/*
 * Lets scripts choose which windows close on a click elsewhere, reset the click handling and place
 * the camera. Windows are looked up in UIPathData by their prefab string, and one that isn't found
 * is passed over. For a portal, its position is fetched first and then handed to
 * SetCameraPosition, which goes through the cache used on entering a scene.
 */
using Engine;
using WidgetKit;

// The scene: its camera and portals, and the clicks that close windows.
public static partial class UtilsForLua
{
    public static void RegisterClickEmptyAreaToCloseUI(UIEventDefaultHandler.ClickEmptyAreaToCloseUIType type, string pathData)
    {
        if (UIPathData.GetUIPathDataByPrefabStr(pathData) is { } window) UIEventDefaultHandler.RegisterClickEmptyAreaToCloseUI(type, window);
    }

    public static void UnRegisterClickEmptyAreaToCloseUI(UIEventDefaultHandler.ClickEmptyAreaToCloseUIType type, string pathData)
    {
        if (UIPathData.GetUIPathDataByPrefabStr(pathData) is { } window) UIEventDefaultHandler.UnRegisterClickEmptyAreaToCloseUI(type, window);
    }

    /// <summary>Leaves only the game's own handler of clicks.</summary>
    public static void ClearCameraOnClickEvent()
    {
        UIEventDefaultHandler? handler = UIEventDefaultHandler.Instance;
        // The assignment replaces the whole chain of listeners, so those that scripts added are
        // dropped too.
        KitCamera.OnClick = handler != null ? handler.HandlerUICameraOnClickCallBack : null;
    }

    /// <summary>Looks at a place of the map as on entering the scene there.</summary>
    public static void SetCameraPosition(float x, float z)
    {
        GameManager game = GameManager.gameManager;
        if (game == null) return;
        // The camera call below takes no position, so the place must be stored before it.
        game.PlayerDataPool.EnterSceneCache.EnterScenePos = new Vector3(x, 0f, z);
        if (game.SceneLogic != null) game.SceneLogic.InitMainCameraPositionForEnterScene();
    }

    public static void SetCameraPositionToPortalPosition(int portalIndex)
    {
        // The portal's second coordinate becomes the world's z: a portal at (12, 30) puts (12, 0,
        // 30) into the cache.
        Vector2 place = GetScenePortalPosition(portalIndex);
        SetCameraPosition(place.x, place.y);
    }

    public static Vector2 GetScenePortalPosition(int portalIndex)
    {
        IReadOnlyList<SPortalUnit> portals = SceneMng.Instance.portalList;
        // An index out of range gives (0, 0): with 3 portals, both -1 and 3 do.
        return portalIndex >= 0 && portalIndex < portals.Count ? new Vector2(portals[portalIndex].gpPos.x, portals[portalIndex].gpPos.y) : Vector2.Zero;
    }
}
