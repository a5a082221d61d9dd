using System.Collections;
using Engine;
using static UserBehaviorDefine;

namespace NewbieLogicScripts;

// Steps that control objects in the scene.

/// <summary>The large lantern and its animations.</summary>
public static class Guide_Shijian
{
    public static string tagName = "ShiJian", animation01 = "idle02", animation01_01 = "idle01_01", animation01_02 = "idle01_02", animation01_03 = "idle01_03";
    public static string animation_posui01 = "posui01", animation_posui01_idle = "posui01_idle", animation_posui02 = "posui02", animation_posui02_idle = "posui02_idle",
        animation_posui03 = "posui03", animation_posui03_idle = "posui03_idle";
}

/// <summary>The camera that moves around the lantern.</summary>
public static class Guide_Camera
{
    public static string tagName = "Xinshoucun_ShiJian_Camera", animation1 = "camera_chuchang_01", animation2 = "camera_chuchang_02", animation3 = "camera_chuchang_03";
}

public static class Guide_MainCamera
{
    public static string tag = "MainCamera", animation2 = "camera_chuchangboss_01", animation1 = "camera_chuchangshangmen_01";
}

public class ChangeObjStateByObjRef : ShortStep
{
    public SceneObject? ObjRef;
    public bool ObjTargetState;

    protected override void Do()
    {
        ObjRef.SetShown(ObjTargetState);
    }
}

public class HideObj : ShortStep
{
    public string tag = "";

    protected override void Do()
    {
        if (Environment_Handler.Tagged(tag).Lives(out var found)) found.Active = false;
    }
}

public class ShowObj : ShortStep
{
    public string tag = "";

    protected override void Do()
    {
        if (Environment_Handler.Tagged(tag).Lives(out var found)) found.Active = true;
    }
}

public class Guide_ChangeObjLayer : ShortStep
{
    public int targetLayer;
    public SceneObject? targetObj;

    protected override void Do()
    {
        if (targetObj != null) targetObj.SetLayer(targetLayer, wholeTree: true);
    }
}

public class GuideShiJianPoSui : ILogicImpl
{
    public enum ShiJianPoSuiType { PoSui1 = 0, PoSui2 = 1, PoSui3 = 2 }

    public ShiJianPoSuiType shiJianPoSuiIndex;
    ClipPlayer? shijian;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        shijian = Environment_Handler.TaggedClips(Guide_Shijian.tagName);
        logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
        (string Breaks, string Stays)? clips = shiJianPoSuiIndex switch
        {
            ShiJianPoSuiType.PoSui1 => (Guide_Shijian.animation_posui01, Guide_Shijian.animation_posui01_idle),
            ShiJianPoSuiType.PoSui2 => (Guide_Shijian.animation_posui02, Guide_Shijian.animation_posui02_idle),
            ShiJianPoSuiType.PoSui3 => (Guide_Shijian.animation_posui03, Guide_Shijian.animation_posui03_idle),
            _ => null
        };
        if (clips is not var (breaks, stays) || !shijian.Lives(out var player)) return true;
        player.Queue(breaks);
        player.Queue(stays);
        return true;
    }
}

/// <summary>Shows the large lantern in three camera shots, while the player cannot move.</summary>
public class PlayAnimationAndFrezzMainPlayer : ILogicImpl
{
    const int Sound = 522;

    ClipPlayer? shijian, camera;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        ShowScreen(false);
        NewbieLogic.Report(EnumIndex.PlayMainCameraAnimation);
        shijian = Environment_Handler.TaggedClips(Guide_Shijian.tagName);
        if (Environment_Handler.Tagged(Guide_Camera.tagName).Lives(out var eye))
        {
            camera = eye.Get<ClipPlayer>();
            eye.Active = true;
        }
        Play(shijian, Guide_Shijian.animation01_01, stopAll: false);
        Play(camera, Guide_Camera.animation1, stopAll: false);
        NewbieLogic.FreezePlayer();
        NewbieLogic.instance!.StartTask(PlayOn(logicOwner));
        return true;
    }

    IEnumerator PlayOn(ILogicOwner owner)
    {
        StepTools.PlaySound(Sound);
        while (IsFlying(Guide_Camera.animation1)) yield return Wait.Frame;
        foreach (var (picture, flight) in new[] { (Guide_Shijian.animation01_02, Guide_Camera.animation2), (Guide_Shijian.animation01_03, Guide_Camera.animation3) })
        {
            Play(shijian, picture);
            Play(camera, flight);
            while (IsFlying(flight)) yield return Wait.Frame;
        }
        Play(shijian, Guide_Shijian.animation01);
        camera.SetShown(false);
        NewbieLogic.FreePlayer();
        owner.PopCurrentLogicImplAndExcuteNextImpl();
        ShowScreen(true);
    }

    bool IsFlying(string flight) => camera != null && camera.IsPlaying(flight);

    static void Play(ClipPlayer? player, string clip, bool stopAll = true)
    {
        if (player != null) player.Play(clip, stopAll);
    }

    static void ShowScreen(bool isShown)
    {
        HeadInfoManager.ShowOrHideNameBoard(isShown);
        if (UIManager.Instance.Lives(out var windows)) windows.HandleLayerFunction(isShown ? LayerFunctionType.ShowLayer : LayerFunctionType.HideLayer, UIPathData.UIType.TYPE_BASE);
    }
}

/// <summary>Kept for scripts. Does nothing.</summary>
public class PlayShiJianEffect : ShortStep
{
    protected override void Do() { }
}

/// <summary>Kept for scripts. Does nothing.</summary>
public class Guide_ShiJianPoSui : ShortStep
{
    protected override void Do() { }
}
