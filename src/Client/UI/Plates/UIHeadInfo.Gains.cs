/*
 * Queues gains and shows them as rising copies of a template, spaced out in time.
 * ShowMoveUpLogicNew fills the queue, and a repeating call to ShowMoveUpLogicInternal empties it
 * through Rise, but only while SetNeedRunMoveUpLogic has switched it on and the plate is enabled.
 * MoveUpLogic does not use the queue: it moves its own object and destroys it by its own timer.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

// Gains, which rise from the player's head one after another.
public partial class UIHeadInfo
{
    public record struct MoveUpArg(string desc, int nNum, int nColorID);

    const float SecondsBetween = 0.4f;
    const int MaxWaiting = 2;

    public EngineObject? MoveUpLogicPrefab;
    public int MoveLength = 60;
    public readonly Queue<MoveUpArg> moveUpQueue = new();
    public bool bNeedRunMoveUpLogic, bIsRun;

    public override void OnEnabled() => SetNeedRunMoveUpLogic(bNeedRunMoveUpLogic);

    public override void OnDisabled()
    {
        // Leaves bNeedRunMoveUpLogic as it is, so that OnEnabled can start the calls again.
        CancelCalls();
        bIsRun = false;
    }

    public void SetNeedRunMoveUpLogic(bool bIsNeedRun)
    {
        bNeedRunMoveUpLogic = bIsNeedRun;
        // bIsRun records whether the repeating call exists, so asking twice does not start a
        // second one.
        if (bIsNeedRun == bIsRun) return;
        bIsRun = bIsNeedRun;
        if (bIsNeedRun) CallRepeatedly(nameof(ShowMoveUpLogicInternal), 0f, SecondsBetween);
        else CancelCalls();
    }

    public void ShowMoveUpLogicNew(string text, int nNum, int nColorID)
    {
        if (PlayerPreferenceData.BShowNoticeUI && MoveUpLogicPrefab != null) moveUpQueue.Enqueue(new MoveUpArg(text, nNum, nColorID));
    }

    /// <summary>Does nothing. Existing scripts may still call it.</summary>
    public void ShowMoveUpLogic(string text, Colour textColor) { }

    /// <summary>Shows the next gain, or several if too many are waiting.</summary>
    public void ShowMoveUpLogicInternal()
    {
        // With five waiting, one call shows three and leaves two, which follow 0.4 seconds apart.
        // A gain that cannot be copied is already out of the queue, and ends the call.
        do
        {
            if (!moveUpQueue.TryDequeue(out var gain) || !Rise(gain)) return;
        }
        while (moveUpQueue.Count > MaxWaiting);
    }

    bool Rise(MoveUpArg gain)
    {
        var made = SceneObject.Copy(MoveUpLogicPrefab, CachedTranform);
        if (made == null) return false;
        if (made.Get<Label>().Lives(out var text) && made.Get<TweenPosition>().Lives(out var tween))
        {
            text.Text = gain.desc;
            if (made.Transform.ChildCount > 0 && made.Transform.Child(0).Object.Get<Label>().Lives(out var value))
            {
                value.Text = "+" + gain.nNum;
                RefreshFontStyle(value, gain.nColorID);
                // Replaces the scaled size from RefreshFontStyle with the table's own, such as 20
                // instead of 30 at a scale of 1.5.
                if (TableManager.GetFontStyleByID(gain.nColorID, 0) is { } style) value.FontSize = style.FontSize;
            }
            (tween.from, tween.to) = (Vector3.Zero, new Vector3(0f, MoveLength, 0f));
        }
        made.Active = true;
        return true;
    }

    /// <summary>Called when a gain has finished rising.</summary>
    public void TweenObjFinish(SceneObject obj) => Destroy(obj);
}

/// <summary>A label that rises, and disappears when its time is up.</summary>
public class MoveUpLogic : Component
{
    public float time = 1f;
    public float deltUpLength = 20f;
    public Label? label;

    public override void OnWake()
    {
        if (label != null) label.FontSize = (int)(HeadInfoManager.ScaleVector.x * label.FontSize);
    }

    public override void OnFrame()
    {
        // With the defaults, the label rises about 20 units in one second at any frame rate.
        time -= Clock.Delta;
        if (time < 0f) Destroy(Object);
        else Transform.LocalPosition += Vector3.Up * (deltUpLength * Clock.Delta);
    }

    public void RefreshTest(string text, Colour color)
    {
        if (label == null) return;
        label.Text = text;
        label.Colour = color;
    }
}
