/*
 * Plays a camera clip on a separate scene camera while the main camera draws nothing.
 * SetDramaAnimData checks the data, saves the main camera's mask and starts the clip; UpdateDrama
 * counts down and ends it. Timer, clip event and StopCurAnimition all end in OnDramaCameraEnded,
 * which restores the view and calls the end handler. cutSceneType guards these steps, so they act
 * only while a camera animation is running.
 */
using Engine;
using GCGame.Table;

// Camera animations that are played without a cutscene, by a separate camera in the scene.
public partial class DramaAnimManager
{
    const string Behind = "BackLayer";

    /// <summary>The camera in the scene that plays the animations. Its <see cref="ClipPlayer"/> contains the clips.</summary>
    public Camera? DramaCamera;
    /// <summary>
    /// OldCullMask is the main camera's mask from before the animation and is meaningful only while
    /// one is running.
    /// </summary>
    int m_iCurDramaAnimID, OldCullMask;
    /// <summary>
    /// endsIn counts down the clip's own length, m_fAnimTotalTime the caller's optional limit.
    /// </summary>
    float m_fAnimTotalTime, endsIn;
    SceneObject? modelObj;

    /// <summary>
    /// Looked up on each read, so it follows a change of DramaCamera and is null without one.
    /// </summary>
    ClipPlayer? m_animation => DramaCamera != null ? DramaCamera.Get<ClipPlayer>() : null;

    /// <summary>
    /// Both ends belong to the range: 6 and 13 count, 5 and 14 do not.
    /// </summary>
    public static bool IsDuelSceneAnim(int iAnimID) => iAnimID is >= 6 and <= 13;

    public void SetDramaAnimData(int m_DramaAnimID, float totalAnimTime)
    {
        if (UIManager.Instance.Lives(out var windows)) windows.CloseAllScreenUI();
        var row = TableManager.GetDramaAnimationByID(m_DramaAnimID, 0);
        var name = row?.CameraAnimation ?? "";
        // Only use the part after the last slash. A single slash at the start belongs to the name.
        if (name.LastIndexOf('/') is > 0 and var slash) name = name[(slash + 1)..];
        // Everything is checked before any state changes, so a failed start leaves camera and
        // masks untouched.
        if (row == null || name.Length == 0 || !DramaCamera.Lives(out var eye) || !m_animation.Lives(out var flight) || flight[name] is not { } clip)
        {
            DebugLogger.LogError($"Cannot play the camera animation {m_DramaAnimID} ('{name}'), because its table row, its clip or the camera is missing.");
            // With nothing playing, StopCurAnimition would return at once, so the script is told
            // directly that playback is over.
            if (cutSceneType == DramaType.None && name.Length > 0) Scripts.Call("CutSceneSkipLogic.SetStopPlayingCutscene");
            else StopCurAnimition();
            // Failure still raises the end handler, or a caller waiting for it would hang. It
            // comes a frame later, after this method has returned.
            CallInNextFrame(() => CallOnce(ref OnSetDramaAnimEnded));
            return;
        }
        // Whatever is playing has to end before the fields below are overwritten.
        EndCurrent();
        UIEventDefaultHandler.IsClickEventGotoWorldObj = false;
        (isPlayingCutscene, cutSceneType, m_iCurDramaAnimID, m_fAnimTotalTime, endsIn) = (true, DramaType.Camera, m_DramaAnimID, totalAnimTime, clip.Length);
        StopCamera();
        eye.Object.Active = true;
        if (IsDuelSceneAnim(m_DramaAnimID) || m_DramaAnimID == 14 || row.NeedShowNameBoard != 0) eye.CullingMask |= Layers.Mask(Behind);
        if (MainCameraControl.Instance().Lives(out var control)) control.IsCameraZoomIn = true;
        // The mask must be saved before it is set to 0, which makes the main camera draw nothing.
        // Saving it twice without restoring would store 0 and lose the real mask.
        if (CutsceneInit.MainCamera.Lives(out var main)) (OldCullMask, main.CullingMask) = (main.CullingMask, 0);
        if (row.NeedShowNameBoard != 0 && HeadInfoManager.Instance.Lives(out var plates)) plates.ChangeShowModelToDramaAnimation(eye);
        else HeadInfoManager.ShowOrHideNameBoard(false);
        ShowModelCamera(false);
        flight.Play(name);
        // Duel animations, 6 to 13, get no skip window.
        if (!IsDuelSceneAnim(m_DramaAnimID))
        {
            UIManager.ShowUI(UIInfo.CutSceneSkip);
            Scripts.Call("CutSceneSkipLogic.SetSkipBtnShow", false);
        }
        ShowModel(row);
    }

    void ShowModel(Tab_DramaAnimation row)
    {
        // Cleared first, so the end of this animation cannot hide a model left from an earlier
        // one.
        modelObj = null;
        // The model is searched for below the root object named after the scene. If any step
        // fails, the animation runs without it.
        if (string.IsNullOrEmpty(row.Model1) || TableManager.GetSceneInfoByID(row.SceneID, 0) is not { } scene || !SceneObject.Find(scene.ScnName).Lives(out var root)
            || !root.Transform.Find(row.Model1).Lives(out var model)) return;
        modelObj = model.Object;
        modelObj.Active = true;
        if (modelObj.Get<ClipPlayer>().Lives(out var player)) player.Play();
    }

    void UpdateDrama()
    {
        if (cutSceneType != DramaType.Camera) return;
        // Stopped every frame, so a search begun during the animation cannot walk the player away.
        if (PlayerCha != null && AutoSearchManager.instance.Lives(out var search)) search.StopSearch();
        endsIn -= Clock.Delta;
        var isOver = endsIn <= 0f;
        // A limit of zero or less means none. An 8 second clip with a limit of 5 ends after 5
        // seconds; with a limit of 0, or of 12, it ends after 8.
        if (m_fAnimTotalTime > 0f)
        {
            m_fAnimTotalTime -= Clock.Delta;
            isOver |= m_fAnimTotalTime <= 0f;
        }
        if (isOver) StopCurAnimition();
    }

    public void StopCurAnimition()
    {
        // Does nothing for other kinds of drama, which have their own way of ending.
        if (cutSceneType != DramaType.Camera) return;
        m_fAnimTotalTime = 0f;
        if (m_animation.Lives(out var flight)) flight.Stop();
        OnDramaCameraEnded();
    }

    public void OnDramaCameraEnded()
    {
        // Timer, clip event and manual stop can all arrive for one animation. The first resets
        // cutSceneType, so later ones return here and nothing is restored or reported twice.
        if (cutSceneType != DramaType.Camera) return;
        UIEventDefaultHandler.IsClickEventGotoWorldObj = true;
        (isPlayingCutscene, cutSceneType) = (false, DramaType.None);
        Scripts.Call("CutSceneSkipLogic.SetStopPlayingCutscene");
        if (MainCameraControl.Instance().Lives(out var control)) control.IsCameraZoomIn = false;
        if (CutsceneInit.MainCamera.Lives(out var main)) main.CullingMask = OldCullMask;
        HeadInfoManager.ShowOrHideNameBoard(true);
        if (HeadInfoManager.Instance.Lives(out var plates)) plates.ChangeShowModelToNormalState();
        if (DramaCamera != null)
        {
            DramaCamera.Object.Active = false;
            // Takes back the layer that the start may have added, so the next animation begins
            // without it.
            DramaCamera.CullingMask &= ~Layers.Mask(Behind);
        }
        ShowModelCamera(true);
        modelObj.SetShown(false);
        if (PlayerCha != null) SendFinished();
        UIManager.CloseUI(UIInfo.CutSceneSkip);
        // Comes last, so the handler sees the view restored and can start another animation.
        CallOnce(ref OnSetDramaAnimEnded);
    }
}

/// <summary>Attached to the drama camera. Animation clips call it when they end.</summary>
public class DramaCameraAnimEnded : Component
{
    /// <summary>
    /// The argument passed by the clip is not used. If the timer has already ended the animation,
    /// the manager ignores this call.
    /// </summary>
    public void OnDramaCameraEnded(int arg)
    {
        if (DramaAnimManager.Instance.Lives(out var drama)) drama.OnDramaCameraEnded();
    }
}

/// <summary>
/// Hides city characters and the back layer for a drama and destroys objects on request, using one
/// camera shared by all instances and released when the game ends.
/// </summary>
public class DramaAnimBase : Component
{
    static Camera? mainCamera;

    static DramaAnimBase() => GameStatics.EndWithGame(static () => mainCamera = null);

    public void StartDrama()
    {
        if (mainCamera == null) mainCamera = Camera.Main;
        // Clears just these two layer bits, so calling it again changes nothing more.
        if (mainCamera != null) mainCamera.CullingMask &= ~Layers.Mask("CityCha", "BackLayer");
    }

    public void DestroyObj(EngineObject? obj)
    {
        // Null is accepted and ignored.
        if (obj != null) Destroy(obj);
    }
}

public class CGPlay : Component;
