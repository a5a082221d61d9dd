using Engine;

namespace NewbieLogicScripts;

/// <summary>Forwards game events to the tutorial steps that wait for them.</summary>
public class Environment_Sensor
{
    public enum Environment_Sensor_Type
    {
        Sensor_CutSceneEnded = 0, Sensor_PlayerStartUseQingGong = 1, Sensor_StartLastQingGong = 2, Sensor_PlayerUseQingGongEnded = 3,
        Sensor_MainCameraMoveEnded = 4, Sensor_StoryDialogEnded = 5, Sensor_GuideGroupEnded = 6
    }

    public void AddEvent(Environment_Sensor_Type sensorType) => Change(sensorType, static (all, one) => all + one);
    public void RemoveEvent(Environment_Sensor_Type sensorType) => Change(sensorType, static (all, one) => all - one);

    void Change(Environment_Sensor_Type type, Func<Action?, Action, Action?> change)
    {
        switch (type)
        {
            case Environment_Sensor_Type.Sensor_CutSceneEnded when DramaAnimManager.Instance.Lives(out var drama):
                drama.OnCutSceneEnded = change(drama.OnCutSceneEnded, OnCutSceneEnded);
                break;
            case Environment_Sensor_Type.Sensor_PlayerStartUseQingGong when ObjManager.Instance.PlayerCha.Lives(out var player):
                player.OnPlayerBeginQingGong = change(player.OnPlayerBeginQingGong, OnStartPlayQingGong);
                break;
            case Environment_Sensor_Type.Sensor_StartLastQingGong when ObjManager.Instance.PlayerCha.Lives(out var player):
                player.OnPlayerBeginLastQingGong = change(player.OnPlayerBeginLastQingGong, OnPlayLastQingGongStep);
                break;
            case Environment_Sensor_Type.Sensor_PlayerUseQingGongEnded when ObjManager.Instance.PlayerCha.Lives(out var player):
                player.OnPlayerQiongGongEnded = change(player.OnPlayerQiongGongEnded, OnPlayQingGongEnded);
                break;
            case Environment_Sensor_Type.Sensor_MainCameraMoveEnded when MainCameraControl.Instance().Lives(out var camera):
                camera.OnMoveCameraEnded = change(camera.OnMoveCameraEnded, OnMainCameraMoveEnded);
                break;
            case Environment_Sensor_Type.Sensor_StoryDialogEnded:
                StoryDialogLogic.StoryDialogClosed = change(StoryDialogLogic.StoryDialogClosed, OnStoryDialogLogicEnded);
                break;
            case Environment_Sensor_Type.Sensor_GuideGroupEnded:
                var guides = NewBieGuideManager.Instance;
                guides.OnGuideLogicComplete = change(guides.OnGuideLogicComplete, OnGuideGroupEnded);
                break;
        }
    }

    public void OnCutSceneEnded() => Tell(Environment_Sensor_Type.Sensor_CutSceneEnded);
    public void OnStartPlayQingGong() => Tell(Environment_Sensor_Type.Sensor_PlayerStartUseQingGong);
    public void OnPlayLastQingGongStep() => Tell(Environment_Sensor_Type.Sensor_StartLastQingGong);
    public void OnPlayQingGongEnded() => Tell(Environment_Sensor_Type.Sensor_PlayerUseQingGongEnded);
    public void OnMainCameraMoveEnded() => Tell(Environment_Sensor_Type.Sensor_MainCameraMoveEnded);
    public void OnStoryDialogLogicEnded() => Tell(Environment_Sensor_Type.Sensor_StoryDialogEnded);
    public void OnGuideGroupEnded() => Tell(Environment_Sensor_Type.Sensor_GuideGroupEnded);

    static void Tell(Environment_Sensor_Type type)
    {
        if (NewbieLogic.instance.Lives(out var night)) night.OnEvent(type);
    }
}

/// <summary>Functions with which the tutorial steps control the scene.</summary>
public static class Environment_Handler
{
    const float CameraSeconds = 2f;

    public static SceneObject? FindObjByTag(string tagName) => SceneObject.FindTagged(tagName);

    /// <summary>Makes the player enter the scene at its first portal.</summary>
    public static void InitEnterScenePosition()
    {
        var game = GameManager.gameManager;
        if (SceneMng.Instance.portalList is [var portal, ..]) game.PlayerDataPool.EnterSceneCache.EnterScenePos = new Vector3(portal.gpPos.x, 0f, portal.gpPos.y);
        if (game.SceneLogic.Lives(out var scene)) scene.InitMainCameraPositionForEnterScene();
    }

    /// <summary>Returns one of the tagged objects that the tutorial uses, or null if it does not exist.</summary>
    internal static SceneObject? Tagged(string tag) =>
        NewbieLogic.instance.Lives(out var night) && night.allTagedObjs.GetValueOrDefault(tag).Lives(out var found) ? found : null;

    internal static ClipPlayer? TaggedClips(string tag) => Tagged(tag).Lives(out var found) ? found.Get<ClipPlayer>() : null;

    public static void PlayAnimation(string animationObjName, string animation)
    {
        if (!Tagged(animationObjName).Lives(out var o)) return;
        o.Active = true;
        if (o.Get<ClipPlayer>().Lives(out var clips)) clips.Queue(animation);
    }

    public static void ChangeCameraState(Vector3 targetPosition, Quaternion targetQuaternion)
    {
        if (!MainCameraControl.Instance().Lives(out var control)) return;
        control.MoveCamera(control.Transform.Position, control.Transform.Rotation, targetPosition, targetQuaternion, 0f, CameraSeconds);
    }

    public static void ChangeMainCameraControlPauseState(bool bPause)
    {
        if (MainCameraControl.Instance().Lives(out var control)) control.Pause = bPause;
    }

    public static void ChangeCameraMoveEndRecoverState(bool bRecover)
    {
        if (MainCameraControl.Instance().Lives(out var control)) control.bRecoverAfterMove = bRecover;
    }
}

/// <summary>References to objects in the scene that the tutorial shows and hides.</summary>
public class SceneObjHolder : Component
{
    public static SceneObjHolder? Instance { get; private set; }

    public SceneObject?[] AllSceneObj = [];
    public Material?[] AllMaterial = [];
    public ClipPlayer?[] AllAnimation = [];

    static SceneObjHolder() => GameStatics.EndWithGame(static () => Instance = null);

    public override void OnWake() => Instance = this;

    internal static SceneObject? Get(int entry) => Instance.Lives(out var holder) && holder.AllSceneObj.ElementAtOrDefault(entry).Lives(out var found) ? found : null;

    internal static void Show(int entry, bool isShown)
    {
        if (Get(entry).Lives(out var found)) found.Active = isShown;
    }
}
