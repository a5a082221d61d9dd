/*
 * Shows one notice at a time and queues those that arrive meanwhile. bHasNoticeShow marks the
 * display as busy from the start of a load until OnTweenFinish, which removes the notice and
 * starts the next one. The tween has to end in OnTweenFinish, or the queue stops moving.
 */
using Engine;
using GCGame.Table;
using LuaFramework;
using WidgetKit;

/// <summary>Shows notices next to the player's frame, one after another.</summary>
public class PlayerFrameUINotice : Component
{
    static readonly Vector3 resting = new(0f, -94f, 0f);

    public static PlayerFrameUINotice? Instance;

    public SceneObject? RootObj, AttachObj;
    public TweenPosition? TweenLogic;
    public Vector3 DefaultPosition;

    /// <summary>The position from which notices slide in.</summary>
    public Vector3 HighPosition;
    readonly Queue<(UIPathData Template, object? Data)> allNeedNoticeConfig = [];
    bool bHasNoticeShow;
    SceneObject? itemObj;

    static PlayerFrameUINotice() => GameStatics.EndWithGame(static () => Instance = null);

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public void ShowPlayerFrameNotice(UIPathData NoticePathData, object? Data)
    {
        // With notices switched off the request is dropped, not queued for later.
        if (!PlayerPreferenceData.BShowNoticeUI) return;
        if (bHasNoticeShow) allNeedNoticeConfig.Enqueue((NoticePathData, Data));
        else LoadItemAndShow(NoticePathData, Data);
    }

    public void LoadItemAndShow(UIPathData NoticePathData, object? Data)
    {
        // Set before loading, because a load that calls back at once may already have moved on in
        // OnTweenFinish. Setting it afterwards would overwrite that result.
        bHasNoticeShow = true;
        if (!UIManager.LoadItem(NoticePathData, Show, Data)) OnTweenFinish();
    }

    void Show(EngineObject? resItem, object? data)
    {
        // The load may finish after this component is gone.
        if (IsNone || IsDoomed) return;
        itemObj = GCGame.Utils.BindObjToParent(resItem, AttachObj, null);
        if (itemObj == null)
        {
            // The template of this notice is missing, so continue with the next one.
            OnTweenFinish();
            return;
        }
        itemObj.Transform.LocalRotation = Quaternion.Identity;
        // The method is found by its name, as with AchievementHasComplete.Refresh, so renaming it
        // there would silently leave the notice unfilled.
        itemObj.Send("Refresh", data, needReceiver: false);
        if (RootObj != null) RootObj.Transform.LocalPosition = HighPosition;
        if (TweenLogic == null) return;
        TweenLogic.Rewind();
        TweenLogic.Forward();
    }

    public void OnTweenFinish()
    {
        if (AttachObj != null) AttachObj.Transform.LocalPosition = resting;
        if (itemObj != null) Destroy(itemObj);
        itemObj = null;
        // The result of the dequeue is the new busy state: true with a next notice, false once the
        // queue is empty.
        bHasNoticeShow = allNeedNoticeConfig.TryDequeue(out var next);
        if (bHasNoticeShow) LoadItemAndShow(next.Template, next.Data);
    }
}

/// <summary>The notice for a completed achievement. A script fills in the text.</summary>
public class AchievementHasComplete : UILogicModule
{
    public void Refresh(object? data)
    {
        if (LuaManager.GetInstance().Lives(out var scripts)) scripts.CallLuaFunctionScript("UIBehavior", NullName, TableInLua, "Refresh", [data]);
    }
}
