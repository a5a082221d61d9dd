/*
 * Builds paths of packaged files and answers requests for window templates without a template.
 * LoadUI hands the caller's two parameters to its callback unchanged, so that the callback can
 * tell which request it answers.
 */
using System.Collections;
using Engine;

// Stand-in: packaged files only, without patches, queue and cache; window templates never arrive.
public class BundleManager
{
    public delegate void LoadBundleFinish(UIPathData uiData, SceneObject? uiWindow, UIManager.OnOpenUIDelegate? param1, object? param2);

    public const string PathLuaBundle = "/LuaBundle";

    public static void UpateTick(Component host) { }

    /// <summary>
    /// Puts no separator before subFolder or fileExt, so they must bring their own, as
    /// PathLuaBundle does with its slash.
    /// </summary>
    public static string GetLoadFromFileUrl(string subFolder, string localName, string fileExt) =>
        $"{Folders.StreamingAssets}{subFolder}/{localName}{fileExt}";

    public static IEnumerator LoadUI(UIPathData uiData, LoadBundleFinish delFinish, UIManager.OnOpenUIDelegate? param1, object? param2, bool IsLoadItem)
    {
        yield return Wait.Frame;
        // The window is null on each call, so delFinish must cope with that; delFinish itself must
        // not be null.
        delFinish(uiData, null, param1, param2);
    }

    public static void IncreaseUIItemBundleRef(UIPathData uiData) { }

    public static IEnumerator OnUIDestroy(string uiName, UIPathData.DestoryAndGCType destroyType, bool isItem)
    {
        yield break;
    }
}
