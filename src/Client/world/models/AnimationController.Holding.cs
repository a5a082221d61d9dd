using Engine;

public partial class AnimationController
{
    /// <summary>A hit freezes the figure for a moment; it catches up with what lies beyond.</summary>
    public void SetLockFrameTime(float seconds)
    {
        if (seconds <= 0f) return;
        lockFrameTime = seconds;
        isLockFrame = true;
        ApplyHolds();
    }

    public override void OnFrame()
    {
        var remaining = lockFrameTime - Clock.Delta;
        if (isLockFrame && remaining >= 0f)
        {
            lockFrameTime = remaining;
            return;
        }
        if (isLockFrame)
        {
            lockFrameTime = 0f;
            isLockFrame = false;
            ApplyHolds();
            if (currAnimationState is { } state) state.Time -= remaining;
        }
        GoOn();
    }

    /// <summary>The next clip of a sequence begins when the one before has ended.</summary>
    void GoOn()
    {
        if (!started) return;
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
        ApplyHolds();
    }

    public void EnableCurrAnimation(bool enable)
    {
        animationStateEnableNum += enable ? -1 : 1;
        ApplyHolds();
    }

    void ApplyHolds()
    {
        if (modelAnimation != null) modelAnimation.Enabled = animationEnableNum <= 0 && !isLockFrame;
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

    public void AlwaysAnimate() => SetAnimationCullType(true);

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
