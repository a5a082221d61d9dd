using Engine;

public partial class AnimationController
{
    /// <summary>A hit freezes the figure for a moment; it catches up with what lies beyond.</summary>
    public void SetLockFrameTime(float seconds)
    {
        if (seconds > 0f) Lock(true, seconds);
    }

    void Lock(bool locked, float seconds)
    {
        (isLockFrame, lockFrameTime) = (locked, seconds);
        ApplyAnimationEnable();
        ApplyCurrAnimationEnable();
    }

    public override void OnFrame()
    {
        if (isLockFrame)
        {
            var remaining = lockFrameTime - Clock.Delta;
            if (remaining >= 0f)
            {
                lockFrameTime = remaining;
                return;
            }
            // The clip is about to run for this whole frame, of which the first part still belongs to the hold.
            if (currAnimationState is { } state) state.Time -= lockFrameTime * state.Speed;
            Lock(false, 0f);
        }
        GoOn();
    }

    /// <summary>The next clip of a sequence begins when the one before has ended.</summary>
    void GoOn()
    {
        // A clip that is held has not ended.
        if (!started || animationStateEnableNum > 0) return;
        if (modelAnimation != null && animationGroup is { } group && currAnimationIndex < group.Length && group[currAnimationIndex] is { } playing
            && !string.IsNullOrEmpty(playing.animationName))
        {
            if (modelAnimation.IsPlaying(playing.animationName)) return;
            OnAnimationEnd();
            do currAnimationIndex++;
            while (currAnimationIndex < group.Length && group[currAnimationIndex] is null);
            if (currAnimationIndex < group.Length) PlayOneAnimation(group[currAnimationIndex]);
            else started = false;
            return;
        }
        started = false;
    }

    /// <summary>Each "false" holds the animation until a "true" takes it back.</summary>
    public void EnableAnimation(bool enable)
    {
        animationEnableNum += enable ? -1 : 1;
        ApplyAnimationEnable();
    }

    public void EnableCurrAnimation(bool enable)
    {
        animationStateEnableNum += enable ? -1 : 1;
        ApplyCurrAnimationEnable();
    }

    void ApplyAnimationEnable()
    {
        if (modelAnimation == null) return;
        var enable = animationEnableNum <= 0 && !isLockFrame;
        // A figure that has just been built would stand as its bones were made.
        if (!enable && modelAnimation.Enabled) modelAnimation.Sample();
        modelAnimation.Enabled = enable;
    }

    void ApplyCurrAnimationEnable()
    {
        if (currAnimationState is { } state) state.Enabled = animationStateEnableNum <= 0 && !isLockFrame;
    }

    public void ApplyAnimationReset()
    {
        animationEnableNum = 0;
        if (modelAnimation != null) modelAnimation.Enabled = true;
    }

    /// <summary>Whether the figure moves although no camera sees it.</summary>
    public void SetAnimationCullType(bool always)
    {
        if (modelAnimation != null) modelAnimation.Always = always;
    }

    /// <summary>Binds the clips to bones that were exchanged.</summary>
    public void RefreshAnimationComponent()
    {
        if (modelAnimation == null || !modelAnimation.Enabled) return;
        modelAnimation.Enabled = false;
        modelAnimation.Enabled = true;
    }

    public void RefreshAnimationRoot()
    {
        if (!Object.Active) return;
        Object.Active = false;
        Object.Active = true;
    }
}
