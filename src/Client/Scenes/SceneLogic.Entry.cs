/*
 * Controls the last stage of entering a scene, between its setup and the moment the server is told
 * that it is ready. JugeNeedDelayEnterScene chooses a reason from the player's first-visit flags,
 * and HandleLogicBeforEnterLogicScene acts on it by playing an animation or finishing at once. An
 * animation finishes through a callback to the same completion method, which informs the server,
 * places the camera and resets the reason. The reason is static, so it is shared by successive
 * scenes.
 */
using Engine;
using GCGame.Table;
using WLPNetwork.Packet;
using static GlobalDefine;
using static GlobalDefine.SCENE_DEFINE;

namespace Games.Scene;

public partial class SceneLogic
{
    /// <summary>
    /// The reason decides who calls the completion method: the handler itself for 0, and the end of
    /// the animation for 2. For 1 the handler does nothing, so completion is left to another
    /// caller.
    /// </summary>
    public enum DelayEnterSceneReason { NoDelayLogicAndNeedCallDelayCallBack = 0, NoDelayLogicAndDonotCallCallBack = 1, PlayCurrentSceneEnterAnimation = 2 }

    static DelayEnterSceneReason delayEnterSceneReason;

    /// <summary>The flag that suppresses all entry animations.</summary>
    const int NoEntryAnimations = 1401;

    /// <summary>
    /// The scenes that play a cutscene or story dialogue on the first visit. Each has a player flag that records the visit, and the value of that
    /// flag before the visit.
    /// </summary>
    static readonly Dictionary<SCENE_DEFINE, (WlpFlag Flag, int Value, int Cutscene, int Drama)> entryAnimations = new()
    {
        [SCENE_BINGYU] = (WlpFlag.FirstBingYu, 1, 39, 0),
        [SCENE_ZHUCHENG] = (WlpFlag.FirstZhuCheng, 1, 7, 0),
        [SCENE_YAOZU] = (WlpFlag.FirstYaoZu, 0, 0, 3),
        [SCENE_RENZU] = (WlpFlag.FirstXianZu, 0, 0, 4),
        [SCENE_NANJUN] = (WlpFlag.FirstNanJun, 1, 13, 0),
        [SCENE_WADANG] = (WlpFlag.FirstWaDang, 0, 15, 0),
        [SCENE_PENGLAI] = (WlpFlag.FirstPengLai, 1, 31, 0),
        [SCENE_HUANGQUANZHAI] = (WlpFlag.FirstHuangQuanZhai, 1, 61, 0),
        [SCENE_JIMOCHENG] = (WlpFlag.FirstJiMoCheng, 0, 75, 0),
    };

    /// <summary>
    /// The ID of the picture shown on entering the first of the four Shenwu scenes. The pictures of the other three have the IDs that follow.
    /// </summary>
    const int FirstPicture = 11;

    /// <summary>
    /// JugeNeedDelayEnterScene overwrites the reason, so a value set before that call is lost.
    /// </summary>
    public static void SetDelayEnterScene(DelayEnterSceneReason reason) => delayEnterSceneReason = reason;

    public static void JugeNeedDelayEnterScene(int sceneId)
    {
        // Set before the checks, so that a scene without an entry animation, or a missing player,
        // leads to entry without delay.
        delayEnterSceneReason = DelayEnterSceneReason.NoDelayLogicAndNeedCallDelayCallBack;
        if (!entryAnimations.TryGetValue((SCENE_DEFINE)sceneId, out var entry) || ClientCI.GetClientCI() is not { } player) return;
        // The value that means "not visited" differs by scene: SCENE_YAOZU plays while its flag is
        // 0, SCENE_BINGYU while its flag is 1. The flag is only read here, so this check does not
        // record the visit.
        if (player.GetFlag((int)entry.Flag) == entry.Value && player.GetFlag(NoEntryAnimations) != 1)
            delayEnterSceneReason = DelayEnterSceneReason.PlayCurrentSceneEnterAnimation;
    }

    public static void HandleLogicBeforEnterLogicScene()
    {
        switch (delayEnterSceneReason)
        {
            case DelayEnterSceneReason.PlayCurrentSceneEnterAnimation:
                PlayEntryAnimation();
                break;
            case DelayEnterSceneReason.NoDelayLogicAndNeedCallDelayCallBack:
                // The sum relies on the four scenes having consecutive enum values: the third
                // shows picture 11 + 2 = 13. Entry does not wait for the picture to close.
                if (Place is >= SCENE_SHENWU1 and <= SCENE_SHENWU4)
                    Scripts.Call("StoryPicShowUILogic.ShowPic", 0, FirstPicture + (Place - SCENE_SHENWU1));
                OnLogicBeforEnterLogicSceneComplete();
                break;
        }
    }

    static void PlayEntryAnimation()
    {
        // Without the animation manager no callback would come, so entry is completed here.
        // Otherwise the server would not be notified and packets would stay on hold.
        if (!DramaAnimManager.Instance.Lives(out var player))
        {
            OnLogicBeforEnterLogicSceneComplete();
            return;
        }
        if (Place == SCENE_WADANG) SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.PlayWadangCutScene);
        // The indexer throws for a scene that is not in the table. JugeNeedDelayEnterScene ensures
        // that there is an entry, but a caller that sets this reason through SetDelayEnterScene
        // must ensure it too.
        var entry = entryAnimations[Place];
        if (entry.Drama > 0)
        {
            player.SetDramaAnimData(entry.Drama, 0f);
            player.OnSetDramaAnimEnded = OnLogicBeforEnterLogicSceneComplete;
        }
        else
        {
            player.StartPlayCutScene(entry.Cutscene, -1);
            player.OnCutSceneEnded = OnLogicBeforEnterLogicSceneComplete;
        }
    }

    public static void OnLogicBeforEnterLogicSceneComplete()
    {
        SendInitSceneOkToServer();
        if (GameManager.gameManager.SceneLogic.Lives(out var logic)) logic.InitMainCameraPositionForEnterScene();
        delayEnterSceneReason = DelayEnterSceneReason.NoDelayLogicAndNeedCallDelayCallBack;
        UIEventDefaultHandler.OnLoadNewScene();
    }

    /// <summary>Continues processing packets, and notifies the server that the scene has loaded.</summary>
    public static void SendInitSceneOkToServer()
    {
        var network = ClientNetMng.GetInstance();
        if (network != null)
        {
            network.SetLoadingScn(false);
            ClientNetMng.SendOldClientData(new SPacket_Byte((byte)ePacketByte.CTS_BYTE_InScnOK, 0));
        }
        // The start time is stored when the scene packet is processed, so the result also includes
        // the length of any entry animation.
        ClientCI.loadingScnTime = DateTime.Now - ClientCI.beginLoadScnTime;
        Scripts.Call("ClientCI.ClientEnterScn", RunningScene);
    }

    public void InitMainCameraPositionForEnterScene()
    {
        var camera = Camera.Main;
        if (camera == null || RunningScene <= 0 || TableManager.GetSceneInfoByID(RunningScene, 0) is not { } scene) return;
        camera.FieldOfView = scene.FOV;
        var rotation = Quaternion.FromEuler(scene.DefaultPitch, scene.DefaultRaw, 0f);
        var entry = GameManager.gameManager.PlayerDataPool.EnterSceneCache.EnterScenePos;
        // The casts drop the fraction: an entry at (12.7, 30.2) takes the height of cell (12, 30).
        var height = Map.GetNodePosition((int)entry.x, (int)entry.z).y;
        camera.Transform.Rotation = rotation;
        // Moves back from a point 1 above the ground, against the viewing direction. With no
        // rotation, a distance of 10, an entry at x 50, z 60 and ground at 3, the camera stands at
        // (50, 4, 50).
        camera.Transform.Position = rotation * new Vector3(0f, 0f, -scene.DefaultDistance) + new Vector3(entry.x, height + 1f, entry.z);
        if (!camera.Get<MainCameraControl>().Lives(out var control)) return;
        control.SetCameraOffset();
        control.UpdateFollowTargetPos();
    }
}
