/*
 * Connects a Cutscene to the rest of the game. Init has to run first: it finds the Cutscene, hands
 * over the main camera and registers the callbacks. Play only starts the player; the view, sound
 * and network type change in PlayCallBack. StopCallBack undoes this through Restore and then
 * informs the handler. The main camera is held statically, so all instances share it.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>Prepares the camera, layers, sound and windows for a cutscene, restores them afterwards, and reports the end.</summary>
public class CutsceneInit : Component
{
    public delegate void CutSceneStopDelegate();

    const string Actors = "DramaActor";
    static readonly string[] figures = ["CityCha", "BackLayer"];
    static Camera? m_MainCamera;

    public SCENE_DEFINE CurrentScene;
    /// <summary>
    /// -1 means not set, in which case GetCurrentSceneID falls back to CurrentScene.
    /// </summary>
    public int SceneID = -1;
    public bool stopSceneBGM, stopSoundEffect;
    public CutSceneStopDelegate? CutSceneDelegateHandler;
    Cutscene? m_Cutscene;
    ActorTrackGroup? m_MainCameraTrackGroup;
    bool m_bInitialized, m_StopPlay;

    /// <summary>
    /// Drops the static camera when the game ends, as it would otherwise outlive the scene it
    /// belongs to.
    /// </summary>
    static CutsceneInit() => GameStatics.EndWithGame(static () => m_MainCamera = null);

    /// <summary>The camera that all cutscenes use.</summary>
    public static Camera? MainCamera
    {
        get
        {
            // Tries the active scene's camera, then Camera.Main, then an object named "Main
            // Camera". The result is kept until it is null again; if all three fail, the getter
            // returns null and the next read searches anew.
            if (m_MainCamera == null) m_MainCamera = GameManager.gameManager.Lives(out var game) && game.ActiveScene is { } scene ? scene.MainCamera : null;
            if (m_MainCamera == null) m_MainCamera = Camera.Main;
            if (m_MainCamera == null && SceneObject.Find("Main Camera").Lives(out var eye)) m_MainCamera = eye.Get<Camera>();
            return m_MainCamera;
        }
        set => m_MainCamera = value;
    }

    public int GetCurrentSceneID() => SceneID != -1 ? SceneID : (int)CurrentScene;

    public void Init()
    {
        // Makes a second call harmless. The flag is set only at the end, so a call that found no
        // Cutscene can be repeated.
        if (m_bInitialized) return;
        if (!Get<Cutscene>().Lives(out var player))
        {
            // Without a Cutscene there is nothing to control, so the object is switched off and
            // the callbacks stay unset.
            Object.Active = false;
            return;
        }
        m_Cutscene = player;
        // The group's stored actor is cleared, because GiveCamera fills it only when it is null.
        // This replaces whatever the group was saved with by the camera in use.
        if (Transform.Find("Main Camera Track Group").Lives(out var group) && group.Object.Get<ActorTrackGroup>().Lives(out var tracks)) (m_MainCameraTrackGroup, tracks.actor) = (tracks, null);
        GiveCamera();
        (player.playCallBack, player.pauseCallBack, player.stopCallBack, player.setTimeCallBack) = (PlayCallBack, PauseCallBack, StopCallBack, SetTimeCallBack);
        Scripts.Call("StoryDialogLogic.SetNoCameraMove", true);
        m_bInitialized = true;
    }

    void GiveCamera()
    {
        if (m_MainCameraTrackGroup != null && m_MainCameraTrackGroup.actor == null && MainCamera != null) m_MainCameraTrackGroup.actor = MainCamera.Transform;
    }

    /// <summary>
    /// Repeated each frame, because the camera may not exist yet during Init, or may be replaced
    /// later.
    /// </summary>
    public override void OnFrame() => GiveCamera();

    public override void OnDestroyed()
    {
        // Clears the shared camera, so the next reader looks it up again, whichever instance that
        // is.
        m_MainCamera = null;
        Scripts.Call("StoryDialogLogic.SetNoCameraMove", false);
    }

    public void Play()
    {
        if (m_Cutscene == null) return;
        m_Cutscene.Play();
        // Lets PlayCallBack do its work. StopCallBack clears it, so a play callback that comes
        // after a stop changes nothing.
        m_StopPlay = true;
    }

    public void Pause()
    {
        if (m_Cutscene != null) m_Cutscene.Pause();
    }

    public void Stop()
    {
        if (m_Cutscene != null) m_Cutscene.Stop();
    }

    public void PauseCallBack() { }
    public void SetTimeCallBack(float rate) { }
    public void SetMapData() { }

    /// <summary>Shows the actors of the cutscene and hides all other characters, or the other way round.</summary>
    static void ShowActors(bool areShown)
    {
        if (MainCamera == null) return;
        int others = Layers.Mask(figures), actors = Layers.Mask(Actors);
        // Removes one set of layers and adds the other, leaving all other bits alone. With others
        // = 0b011, actors = 0b100 and a mask of 0b1011, showing gives 0b1100 and hiding again
        // gives 0b1011.
        MainCamera.CullingMask = areShown ? MainCamera.CullingMask & ~others | actors : MainCamera.CullingMask & ~actors | others;
        // The main light must include the actors' layer to light them. The bit is only added here
        // and is not taken away when the actors are hidden.
        if (areShown && EngineEffectsInterface.m_SceneMainLight.Lives(out var sun)) sun.CullingMask |= actors;
    }

    static void ShowPeople(bool areShown)
    {
        GameManager.gameManager.SceneNpcRoot.SetShown(areShown);
    }

    static void SeeThrough(bool enable)
    {
        if (MainCamera != null && MainCamera.Get<OccTransparent>().Lives(out var walls)) walls.Enabled = enable;
    }

    void PlayCallBack()
    {
        // Acts only between Play and the stop callback.
        if (!m_StopPlay) return;
        ShowActors(true);
        GameManager.gameManager.ClientNetType = ClientNetConnectType.Client_Local;
        ShowPeople(false);
        SeeThrough(false);
        var sounds = GameManager.gameManager.SoundManager;
        // Only switched off here; Restore decides from the player's preference whether it comes
        // back on.
        if (stopSceneBGM && sounds != null) sounds.EnableBGM = false;
        if (stopSoundEffect && SceneSoundsMng.Instance.Lives(out var voices)) voices.EnablePlaySounds = false;
        if (MainCameraControl.Instance().Lives(out var control))
        {
            DramaAnimManager.isPlayingCutscene = true;
            control.SetCameraTransformFree();
        }
        // Ends effects that are already sounding, whatever stopSoundEffect says.
        if (sounds != null) sounds.StopAllSoundEffect();
        // Leaves early if there is no drama manager or if the row's ShowSkipUI is not 1. A
        // cutscene without a table row still gets the skip window.
        if (!DramaAnimManager.Instance.Lives(out var drama) || TableManager.GetCutScenePathByID(drama.GetCutSceneID(), 0) is not (null or { ShowSkipUI: 1 })) return;
        UIManager.ShowUI(UIInfo.CutSceneSkip);
        Scripts.Call("CutSceneSkipLogic.SetSkipBtnShow", false);
    }

    void StopCallBack()
    {
        // Cleared first, so a late play callback cannot hide the characters again.
        m_StopPlay = false;
        // Read these first, because the handler destroys this cutscene.
        var scene = GetCurrentSceneID();
        var ended = CutSceneDelegateHandler;
        // Everything is restored before the handler runs, so the handler finds the normal view and
        // may start something new.
        Restore(scene);
        ended?.Invoke();
    }

    /// <summary>Restores the camera, the characters and the sound after a cutscene.</summary>
    internal static void Restore(int scene)
    {
        ShowActors(false);
        if (MainCamera != null)
        {
            // The field of view is reset only for a row with a positive FOV; otherwise the camera
            // keeps what the cutscene left.
            if (TableManager.GetSceneInfoByID(scene, 0) is { FOV: > 0 } row) MainCamera.FieldOfView = row.FOV;
            MainCamera.Object.Active = true;
        }
        SeeThrough(true);
        GameManager.gameManager.ValidClientNetType();
        ShowPeople(true);
        if (MainCameraControl.Instance().Lives(out var control))
        {
            // The flag is cleared before the camera control is told to recompute and look at its
            // target.
            DramaAnimManager.isPlayingCutscene = false;
            control.InvalidMainCameraParam();
            control.ForceCameraToLookAtTarget();
        }
        // Uses the script version of the story dialog when Lua is running, otherwise the C# one.
        if (LuaManager.IsValid()) Scripts.Call("StoryDialogLogic.StopStory", LuaManager.GetInstance().GetLuaTable("StoryDialogLogic"));
        else StoryDialogLogic.StopStory();
        if (FakeModelObj.GetFakeModelCamera().Lives(out var models)) models.Object.Active = true;
        // Only set EnableBGM if its value changes. Otherwise, music that has just ended would start again.
        if (GameManager.gameManager.SoundManager.Lives(out var sounds) && !PlayerPreferenceData.CloseBGMSound is var isOn && sounds.EnableBGM != isOn) sounds.EnableBGM = isOn;
        // Taken from the preference, not from the value before the cutscene, so a setting changed
        // meanwhile is respected.
        if (SceneSoundsMng.Instance.Lives(out var voices)) voices.EnablePlaySounds = !PlayerPreferenceData.CloseEffectSound;
    }
}
