using System.Collections;
using Engine;
using WidgetKit;

namespace NewbieLogicScripts;

// Steps for the camera, sounds and effects.

public class Guide_ImmediateChangeCamera : ShortStep
{
    public Vector3 targetPos;
    public Quaternion targetRotation;

    protected override void Do()
    {
        if (MainCameraControl.Instance().Lives(out var control)) control.SetCameraTransformFixed(targetPos, targetRotation);
    }
}

/// <summary>Moves the camera to a position where it stays.</summary>
public class Guide_MoveCamera : ILogicImpl
{
    const float Seconds = 2f, Narrow = 50f;

    static readonly Vector3 place = new(103.183f, 98.384f, 141.727f), turn = new(16.49f, -42.27f, 0f);

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        if (MainCameraControl.Instance().Lives(out var control)) control.Enabled = false;
        if (GameManager.gameManager.ActiveScene.MainCamera.Lives(out var eye))
        {
            TweenRotation.Begin(eye.Object, Seconds, turn);
            TweenPosition.Begin(eye.Object, Seconds, place);
        }
        NewbieLogic.instance!.StartTask(TickToTween(logicOwner));
        return true;
    }

    static IEnumerator TickToTween(ILogicOwner owner)
    {
        yield return Wait.Seconds(Seconds);
        if (GameManager.gameManager.ActiveScene.MainCamera.Lives(out var eye)) eye.FieldOfView = Narrow;
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}

/// <summary>Plays an animation on the main camera. <see cref="Guide_EndMainCameraAnim"/> restores normal camera control.</summary>
public class Guide_StartMainCameraAnim : ILogicImpl
{
    public string needPlayAnim = "";
    public bool bNeedShowHeadInfo = true;
    public float callBackTime;
    public Action? callBack;
    float waitTime;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        if (MainCameraControl.Instance().Lives(out var control)) control.Enabled = false;
        if (GameManager.gameManager.ActiveScene.MainCamera.Lives(out var eye) && eye.Get<ClipPlayer>().Lives(out var clips)) waitTime = clips.Queue(needPlayAnim)?.Length ?? 0f;
        NewbieLogic.instance!.StartTask(WaitToEnd(logicOwner));
        HeadInfoManager.ShowOrHideNameBoard(bNeedShowHeadInfo);
        if (callBackTime > 0f && callBack != null) NewbieLogic.instance.StartTask(CallBack());
        return true;
    }

    IEnumerator WaitToEnd(ILogicOwner owner)
    {
        yield return Wait.Seconds(waitTime);
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }

    IEnumerator CallBack()
    {
        yield return Wait.Seconds(callBackTime);
        callBack!();
    }
}

public class Guide_EndMainCameraAnim : ShortStep
{
    public bool bNeedShowHeadInfo = true;

    protected override void Do()
    {
        if (MainCameraControl.Instance().Lives(out var control))
        {
            control.Enabled = true;
            control.InvalidMainCameraParam();
            control.ForceCameraToLookAtTarget();
        }
        HeadInfoManager.ShowOrHideNameBoard(bNeedShowHeadInfo);
    }
}

/// <summary>Changes the drawing order so that the dark background of powerful skills is drawn before everything else.</summary>
public class Guide_ChangeRenderQueue : ShortStep
{
    const int First = 2000;

    protected override void Do()
    {
        if (!MainCameraControl.Instance().Lives(out var control) || !control.blackScreenCamera.Lives(out var camera) || camera.Transform.ChildCount == 0) return;
        if (camera.Transform.Child(0).Object.Get<Renderer>().Lives(out var dark) && dark.SharedMaterials is [var material, ..] && material != null) material.Queue = First;
    }
}

public class Guide_PlaySound : ShortStep
{
    const int None = -1;

    public int firstSoundID = None, secondSoundID = None;

    protected override void Do()
    {
        if (firstSoundID != None) StepTools.PlaySound(firstSoundID);
        if (secondSoundID != None) StepTools.PlaySound(secondSoundID);
    }
}

public class Guide_TriggerPlaySceneEffect : ShortStep
{
    public int sceneEffectId;
    protected override void Do() => NewbiePlayEffect.TriggerPlaySceneEffectGroup(sceneEffectId);
}
